// A play window that fills the screen: how soon a dragged panorama is seen, and what nine views of a fisheye cost.
#include "../ClientSite.h"
#include "../../tests/Support/PlayWindow.h"
#include "../platform/BusyTime.h"
#include "Domeview/FishEyeModeFrame.h"
#include "Site/Host.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QApplication>
#include <QMouseEvent>
#include <QScreen>

// Measures a panorama and then a fisheye in one selected play window. Play starts a camera and,
// once it has had time to run, triggers the menu entry for the view. Send hands mouse events
// straight to the picture, and Drag times how long a strip of the screen stays the same after a
// move. For the fisheye, BusyTime measures nine views at rest and again after the panel has
// signalled a turn to the right, with steering holding both panel and window.
static void Play(PaneWindow& window, const char* camera, CLiveViewMenuMgr::LiveViewActionType view)
{
    window.StartPreview(camera, 0);
    RunFor(1500);
    window.OnLiveViewActionTriggered(view, -1, 1);
    RunFor(1000);
}

static void Send(QLabel* picture, QEvent::Type type, QPoint at)
{
    QMouseEvent event(type, at, picture->mapToGlobal(at), Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
    QCoreApplication::sendEvent(picture, &event);
}

static double Drag(QLabel* picture, QPoint to) // ms until it is seen
{
    // One row of pixels at five sixths of the height, which is row 900 in a picture 1080 high.
    const auto floor = [picture] { // nobody walks there
        return picture->screen()->grabWindow(picture->winId(), 0, picture->height() * 5 / 6, 1920, 1).toImage();
    };
    const QImage before = floor();
    return TimeFrom([&] { Send(picture, QEvent::MouseMove, to); }, [&] { return floor() != before; });
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();

    const auto window = makePlayWindow();
    window->resize(1920, 1080);
    CPTZControlWnd panel(nullptr, false, false, false);
    CPlayWindowsPtzMgr steering(nullptr);
    steering.SetPTZControlWnd(&panel);
    setPlayWindows(steering, {window.get()});
    window->SetSelected(true);

    Play(*window, "cam-panorama", CLiveViewMenuMgr::PanoramicView);
    QLabel* picture = inside(*window).ui.live;
    Send(picture, QEvent::MouseButtonPress, {960, 540});
    std::vector<double> drags;
    for (int i = 0; i < 60; ++i) {
        // The targets go (1050, 540), (960, 550), (1050, 560), (960, 540) and on, so no move
        // repeats the point before it, which would leave the floor as it was.
        drags.push_back(Drag(picture, {960 + (i % 2 ? 0 : 90), 540 + i % 3 * 10}));
        // The pauses are 0, 7, 14 up to 35 ms, then 2, 9 and on; the first 40 all differ.
        RunFor(i * 7 % 40); // at another moment between two pictures
    }
    Send(picture, QEvent::MouseButtonRelease, {960, 540});
    Tell("a drag is seen after", drags, AtMost(80));

    Play(*window, "cam-fisheye", CLiveViewMenuMgr::FisheyeExpansion);
    const int nineViews = 10;
    inside(*window).ui.views->setFisheyeState({0, {}, 0, nineViews, {}});
    BusyTime busyTime;
    const WId views = inside(*window).ui.fisheye->winId();
    busyTime.TellPlaying("nine views", 90, {views});
    emit panel.SignalPTZControlStart(domeview::PTZCtrlCmd::Right, 4);
    busyTime.TellPlaying("nine views, one of them turned by the panel", 90, {views});
}
