// Four play windows that enlarge a part of their pictures: how soon the wheel is followed, and what the rest costs.
#include "../ClientSite.h"
#include "../FourWindows.h"
#include "../platform/BusyTime.h"
#include "Site/Host.h"
#include <QApplication>
#include <QScreen>
#include <QWheelEvent>

static double TurnWheel(QLabel* picture, int delta) // ms until it is seen
{
    const auto corner = [picture] { // no clock, and nobody walks there
        return picture->screen()->grabWindow(picture->winId(), picture->width() - 200, 0, 200, 60).toImage();
    };
    const QPoint middle = picture->rect().center();
    const QImage before = corner();
    const auto turn = [&] {
        QWheelEvent event(middle, picture->mapToGlobal(middle), {}, {0, delta}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(picture, &event);
    };
    return TimeFrom(turn, [&] { return corner() != before; });
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();

    const FourWindows four("cam-24");
    const auto& windows = four.windows;
    for (const auto& window : windows) inside(*window).ui.gestures->SetMode(COnScreenPtzController::DigitalZoom);

    std::vector<double> turns;
    for (int i = 0; i < 60; ++i) {
        turns.push_back(TurnWheel(inside(*windows[0]).ui.live, i < 30 ? 120 : -120));
        // At another moment between two pictures. One of the first makes the simulated camera load a finer scene.
        RunFor(i < 5 ? 500 : i * 7 % 40);
    }
    Tell("a turn of the wheel is seen after", turns, AtMost(80));

    BusyTime busyTime;
    const std::vector<WId> pictures = four.LivePictures();
    for (const auto& window : windows) {
        inside(*window).ui.gestures->OnMousePress({240, 135});
        inside(*window).ui.gestures->OnMouseRelease({720, 405});
    }
    busyTime.TellPlaying("four zoomed windows", 85, pictures);
    for (const auto& window : windows) {
        inside(*window).ui.gestures->OnMousePress({240, 135});
        inside(*window).ui.gestures->OnMouseMove({720, 405}, true);
    }
    busyTime.TellPlaying("four with a frame being drawn", 85, pictures);
}
