// What four previews of 1920x1080 cost the GUI thread, shown whole, enlarged and recorded.
#include "../ClientSite.h"
#include "BusyTime.h"
#include "Livecast/Livecast.h"
#include "Site/ShownPictures.h"
#include <QApplication>
#include <QScreen>
#include <QWidget>
#include <climits>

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

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    LoadClientSite();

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
    const auto measure = [&](const char* what, int budget) {
        const double seconds = 10;
        RunFor(500);
        busyTime.TakeSeconds();
        int counts[std::size(panes)], fewest = INT_MAX;
        for (size_t i = 0; i < std::size(panes); ++i) counts[i] = site::GetPictureCount(panes[i].winId());
        RunFor(int(seconds * 1000));
        for (size_t i = 0; i < std::size(panes); ++i)
            fewest = std::min(fewest, site::GetPictureCount(panes[i].winId()) - counts[i]);
        std::printf("%s: GUI thread idle %.1f %% (budget %d), pictures a second %.1f (budget 24)\n", what,
            100 - 100 * busyTime.TakeSeconds() / seconds, budget, fewest / seconds);
    };
    measure("whole", 90);

    for (const float left : {.3f, .31f}) {
        QElapsedTimer timer;
        timer.start();
        const int before = site::GetPictureCount(panes[0].winId());
        for (Pane& pane : panes) pane.preview.SetDisplayRegion(left, .3f, left + .4f, .7f);
        while (site::GetPictureCount(panes[0].winId()) < before + 2) QCoreApplication::processEvents();
        std::printf("enlarged after %lld ms (budget 80: the second picture)\n", timer.elapsed());
    }
    measure("enlarged", 85);
    for (Pane& pane : panes) pane.preview.SetDisplayRegion(0, 0, 1, 1);

    for (Pane& pane : panes) pane.preview.StartRecord();
    measure("recorded", 90);
    double longest = 0;
    for (int i = 0; i < 20; ++i) {
        QElapsedTimer timer;
        timer.start();
        panes[i % 4].preview.Snapshot();
        longest = std::max(longest, double(timer.nsecsElapsed()) / 1e6);
        RunFor(50);
    }
    std::printf("snapshot: %.2f ms (budget 5)\n", longest);
    QElapsedTimer timer;
    timer.start();
    for (Pane& pane : panes) pane.preview.StopPreview();
    std::printf("four records and previews closed: %lld ms\n", timer.elapsed());
}
