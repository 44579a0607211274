// What four previews of 1920x1080 cost the GUI thread: xvfb-run -s "-screen 0 3840x2160x24" bin/PreviewBenchmark
#include "Livecast/Livecast.h"
#include "Site/Site.h"
#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QElapsedTimer>
#include <QScreen>
#include <QTimer>
#include <QWidget>

class BusyTime { // of the GUI thread: whatever it does between two waits for events, waiting for the screen included
public:
    BusyTime()
    {
        const auto* events = QAbstractEventDispatcher::instance();
        QObject::connect(events, &QAbstractEventDispatcher::awake, [this] { m_timer.start(); });
        QObject::connect(events, &QAbstractEventDispatcher::aboutToBlock, [this] {
            if (m_timer.isValid()) m_nanoseconds += m_timer.nsecsElapsed();
            m_timer.invalidate();
        });
    }
    double TakeSeconds() { return double(std::exchange(m_nanoseconds, 0)) / 1e9; }

private:
    QElapsedTimer m_timer;
    qint64 m_nanoseconds = 0;
};

struct Pane : QWidget {
    Pane(const char* cameraID, QPoint position, QWidget* parent) : QWidget(parent)
    {
        setGeometry(QRect(position, QSize(1920, 1080)));
        preview.SetParam(site::Site::Instance()->FindCamera(cameraID));
    }
    // The pane is black until then.
    bool HasPicture() { return screen()->grabWindow(winId(), 960, 540, 1, 1).toImage().pixelColor(0, 0) != Qt::black; }

    Livecast::CPreviewICamera preview;
};

static void RunFor(int milliseconds)
{
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    QString error;
    if (!site::Site::Instance()->Load(QCoreApplication::applicationDirPath() + "/site.json", &error))
        qFatal("%s", qPrintable(error));

    QWidget window;
    window.resize(3840, 2160);
    window.setPalette(QPalette(Qt::black, Qt::black));
    Pane panes[]{{"cam-01", {0, 0}, &window}, {"cam-15", {1920, 0}, &window}, {"cam-22", {0, 1080}, &window},
        {"cam-30", {1920, 1080}, &window}};
    for (Pane& pane : panes) pane.winId();
    window.show();
    RunFor(500);

    for (Pane& pane : panes) {
        QElapsedTimer timer;
        timer.start();
        pane.preview.StartPreview(pane.winId(), 0, 0, false);
        while (!pane.HasPicture() && timer.elapsed() < 5000) QCoreApplication::processEvents();
        std::printf("first picture: %lld ms (budget 200)\n", timer.elapsed());
    }

    BusyTime busyTime;
    const double seconds = 10;
    RunFor(500);
    busyTime.TakeSeconds();
    RunFor(int(seconds * 1000));
    std::printf("GUI thread idle: %.1f %% (budget 90)\n", 100 - 100 * busyTime.TakeSeconds() / seconds);
}
