// How soon a play window shows the past, and the present again; and what four windows that play the past leave of the
// GUI thread.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../FourWindows.h"
#include "../platform/BusyTime.h"
#include "Site/Host.h"
#include "Site/ShownPictures.h"
#include "ui/LiveView/LiveViewMenuMgr.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QApplication>
#include <algorithm>

// Switches four play windows one by one to the past and back and keeps the slowest times, then
// lets all four play the past and measures how idle the GUI thread is and how many pictures come.
// MillisecondsTo asks for the widget anew at each look, and CountPictures takes a missing one as 0
// pictures, so the wait also works for a picture widget that is made only by the call.
static int CountPictures(const QWidget* picture)
{
    // internalWinId makes no native window when there is none yet, as winId would.
    return picture ? site::GetPictureCount(picture->internalWinId()) : 0;
}

// Gives up after 5 s. A picture that never comes then counts as about 5000 ms, which is over each
// budget here.
template <class Call, class Picture> static double MillisecondsTo(Picture picture, Call call)
{
    const int before = CountPictures(picture());
    QElapsedTimer timer;
    timer.start();
    call();
    while (CountPictures(picture()) == before && timer.elapsed() < 5000) QCoreApplication::processEvents();
    return double(timer.nsecsElapsed()) / 1e6;
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    site::Site::Instance()->ClearFaults();

    const FourWindows four;
    const auto& windows = four.windows;

    // These two are named with 0 ms, apart from the 50 ms that the next fault sets for answers in
    // general.
    for (const char* picture : {"Stream", "PlayRecord"}) // nobody asks for each one
        site::Site::Instance()->AddFault({picture, {}, 0, {}, -1});
    site::Site::Instance()->AddFault({{}, {}, 50, {}, -1});
    double unasked = 0, past = 0, live = 0;
    // In the first round the recorders must still tell their time, in the second it is known. Each
    // round has a maximum of its own for the way to the past.
    for (const bool isClockKnown : {false, true})
        for (const auto& window : windows) {
            const auto lookBack = [&] {
                window->OnLiveViewActionTriggered(CLiveViewMenuMgr::SwitchToInstantPlayback, 300, 1);
            };
            double& slowest = isClockKnown ? past : unasked;
            slowest = std::max(slowest, MillisecondsTo([&] { return inside(*window).ui.playback; }, lookBack));
            // Lets the recorded picture play for a while, so that the way back starts from a
            // running playback.
            RunFor(500);
            live = std::max(
                live, MillisecondsTo([&] { return inside(*window).ui.live; }, [&] { window->ReturnToLiveView(); }));
            RunFor(500);
        }
    const std::string each = ", 50 ms for each answer, the slowest of 4";
    Tell("first recorded picture" + each, past, "ms", AtMost(130));
    Tell("the same of a recorder that must first tell its time", unasked, "ms", AtMost(200));
    Tell("live picture again" + each, live, "ms", AtMost(40));
    site::Site::Instance()->ClearFaults();

    for (const auto& window : windows) window->StartInstantPlayback(window->GetPreviewCamera(), 300);
    RunFor(2000);
    const int seconds = 10;
    std::vector<int> before;
    for (const auto& window : windows) before.push_back(CountPictures(inside(*window).ui.playback));
    // Made only now, when the starts are over, so it has nothing to empty first.
    BusyTime busy;
    RunFor(seconds * 1000);
    const double share = busy.TakeSeconds() / seconds;
    // Has to be more than a window can show in the 10 s; 25 pictures a second would be 250.
    int fewest = 1000;
    for (size_t i = 0; i < windows.size(); ++i)
        fewest = std::min(fewest, CountPictures(inside(*windows[i]).ui.playback) - before[i]);
    Tell("four windows play the past, GUI thread idle", 100 * (1 - share), "%", AtLeast(90));
    Tell("pictures of each in a second", double(fewest) / seconds, "");
}
