// A guard talks, follows people and lets cameras take turns while every device takes five seconds for each answer: how
// long the GUI thread is gone at most. Then, with devices that answer: how soon the next camera of a turn is seen.
#include "../ClientSite.h"
#include "../Pulse.h"
#include "../../tests/Support/PlayWindow.h"
#include "Site/Host.h"
#include "ui/LiveView/LiveViewMenuMgr.h"
#include <QApplication>
#include <algorithm>

static void Play(PaneWindow& window, const char* cameraID)
{
    window.StartPreview(cameraID, 0, false);
    while (!inside(window).ui.preview->IsPlaying()) RunFor(10);
    RunFor(500);
}

static void MeasureStalls(PaneWindow& first, PaneWindow& second)
{
    Play(first, "cam-yard");
    Play(second, "dome-1");
    site::Site::Instance()->AddFault({"", "", 5000, {}});
    const auto choose = [](PaneWindow& window, CLiveViewMenuMgr::LiveViewActionType entry) {
        window.OnLiveViewActionTriggered(entry, -1, 1);
        RunFor(300);
    };
    const Pulse pulse;
    for (int round = 0; round < 3; ++round) {
        choose(first, CLiveViewMenuMgr::StartAudio);
        choose(first, CLiveViewMenuMgr::StartIPTwoWayAudio);
        choose(second, CLiveViewMenuMgr::ChannelVoiceTalk);
        choose(second, CLiveViewMenuMgr::AutoTracking);
        RunFor(5500);
    }
    first.StartPreviewInWindow({"cam-01", "cam-02", "cam-03"}, {0, 0, 0}, 1);
    RunFor(3500);
    first.StopPreview();
    second.StopPreview();
    RunFor(6000);
    std::printf("every answer takes 5 s: longest stall %lld ms (budget 50)\n", pulse.LongestStall());
    site::Site::Instance()->ClearFaults();
}

static void MeasureTurns(PaneWindow& window)
{
    std::vector<std::string> cameras;
    for (const kest7310::ICamera* camera : site::Site::Instance()->Cameras("group-1"))
        cameras.push_back(camera->GetID());
    window.StartPreviewInWindow(cameras, std::vector<int>(cameras.size()), 60);
    RunFor(2000);              // the first picture of all loads the people that are seen
    std::vector<qint64> times; // ms
    for (int turn = 0; turn < 40; ++turn) {
        QElapsedTimer timer;
        timer.start();
        inside(window).ui.preview->NextCycle();
        while (!inside(window).ui.preview->IsPlaying()) RunFor(1);
        times.push_back(timer.elapsed());
        RunFor(100);
    }
    std::sort(times.begin(), times.end());
    std::printf("the next camera of a turn is seen after %lld ms, at most %lld ms (budget 200)\n",
        times[times.size() / 2], times.back());
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    const auto first = makePlayWindow(), second = makePlayWindow();
    for (const auto* window : {&first, &second}) (*window)->resize(1280, 720);
    MeasureStalls(*first, *second);
    MeasureTurns(*first);
    std::fflush(stdout);
    std::_Exit(0); // what is late is left behind
}
