// Four play windows that enlarge a part of their pictures: how soon the wheel is followed, and what the rest costs.
#include "../ClientSite.h"
#include "../../tests/Support/PlayWindow.h"
#include "../platform/BusyTime.h"
#include "Site/Host.h"
#include <QApplication>
#include <QScreen>
#include <QWheelEvent>

static double TurnWheel(QLabel* picture, int delta) // ms until it is seen; 0: never
{
    const auto corner = [picture] { // nobody walks there
        return picture->screen()->grabWindow(picture->winId(), 0, 0, 200, 60).toImage();
    };
    const QPoint middle = picture->rect().center();
    const QImage before = corner();
    QElapsedTimer timer;
    timer.start();
    QWheelEvent event(middle, picture->mapToGlobal(middle), {}, {0, delta}, {}, {}, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(picture, &event);
    while (timer.elapsed() < 1000) {
        QCoreApplication::processEvents(QEventLoop::AllEvents, 1);
        if (corner() != before) return double(timer.nsecsElapsed()) / 1e6;
    }
    return 0;
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();

    QWidget wall;
    wall.resize(1920, 1080);
    wall.show();
    std::vector<std::unique_ptr<PaneWindow>> windows;
    for (const char* camera : {"cam-24", "cam-15", "cam-22", "cam-30"}) {
        const int number = int(windows.size());
        windows.push_back(makePlayWindow(&wall));
        windows.back()->setGeometry(number % 2 * 960, number / 2 * 540, 960, 540);
        windows.back()->StartPreview(camera, 0, false);
    }
    RunFor(2000);
    for (const auto& window : windows) inside(*window).ui.gestures->SetMode(COnScreenPtzController::DigitalZoom);

    std::vector<double> turns;
    for (int i = 0; i < 60; ++i) {
        turns.push_back(TurnWheel(inside(*windows[0]).ui.live, i < 30 ? 120 : -120));
        RunFor(i * 7 % 40); // at another moment between two pictures
    }
    const double first = turns[0];
    std::sort(turns.begin(), turns.end());
    std::printf("a turn of the wheel is seen after %.0f ms, %.0f at most, %.0f the first time (budget 80)\n",
        turns[turns.size() / 2], turns.back(), first);

    BusyTime busyTime;
    const auto measure = [&busyTime](const char* what) {
        const int seconds = 10;
        RunFor(1000);
        busyTime.TakeSeconds();
        RunFor(seconds * 1000);
        std::printf(
            "four %s: GUI thread idle %.1f %% (budget 85)\n", what, 100 - 100 * busyTime.TakeSeconds() / seconds);
    };
    for (const auto& window : windows) {
        inside(*window).ui.gestures->OnMousePress({240, 135});
        inside(*window).ui.gestures->OnMouseRelease({720, 405});
    }
    measure("zoomed windows");
    for (const auto& window : windows) {
        inside(*window).ui.gestures->OnMousePress({240, 135});
        inside(*window).ui.gestures->OnMouseMove({720, 405}, true);
    }
    measure("with a frame being drawn");
}
