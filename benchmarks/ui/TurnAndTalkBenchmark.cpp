// A guard talks, follows people and lets cameras take turns while every device takes two seconds for each answer: how
// long the GUI thread is gone at most. Then, with devices that answer: how soon the next camera of a turn is seen.
#include "../ClientSite.h"
#include "../../tests/Support/PlayWindow.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Site/Host.h"
#include "ui/LiveView/LiveViewMenuMgr.h"
#include <QApplication>

static void Play(PaneWindow& window, const char* cameraID)
{
    window.StartPreview(cameraID, 0);
    while (!inside(window).ui.preview->IsPlaying()) RunFor(10);
    RunFor(500);
}

static void MeasureStalls(PaneWindow& first, PaneWindow& second)
{
    Play(first, "cam-yard");
    Play(second, "dome-1");
    site::Site::Instance()->AddFault({"", "", 2000, {}});
    const auto choose = [](PaneWindow& window, CLiveViewMenuMgr::LiveViewActionType entry) {
        window.OnLiveViewActionTriggered(entry, -1, 1);
        RunFor(300);
    };
    const Pulse pulse;
    for (int round = 0; round < 2; ++round) {
        choose(first, CLiveViewMenuMgr::StartAudio);
        choose(first, CLiveViewMenuMgr::StartIPTwoWayAudio);
        choose(second, CLiveViewMenuMgr::ChannelVoiceTalk);
        choose(second, CLiveViewMenuMgr::AutoTracking);
        RunFor(2200);
    }
    first.StartTurns({"cam-01", "cam-02", "cam-03"}, {0, 0, 0}, 1);
    RunFor(3500);
    first.StopPreview();
    second.StopPreview();
    RunFor(2500);
    Tell("every answer takes 2 s, the longest stall", double(pulse.LongestStall()), "ms", AtMost(50));
    site::Site::Instance()->ClearFaults();
}

static void MeasureTurns(PaneWindow& window)
{
    std::vector<std::string> cameras;
    for (const kest7310::ICamera* camera : site::Site::Instance()->Cameras("group-1"))
        cameras.push_back(camera->GetID());
    window.StartTurns(cameras, std::vector<int>(cameras.size()), 60);
    RunFor(2000); // the first picture of all loads the people that are seen
    std::vector<double> times;
    for (int turn = 0; turn < 20; ++turn) {
        CLiveViewController& preview = *inside(window).ui.preview;
        times.push_back(TimeFrom([&] { preview.NextCycle(); }, [&] { return preview.IsPlaying(); }));
        RunFor(100);
    }
    Tell("the next camera of a turn is seen after", times, AtMost(200));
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
    std::_Exit(0); // what is late is left behind
}
