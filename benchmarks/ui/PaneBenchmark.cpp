// Twenty play windows, of which sixteen ask devices that don't answer: what the user notices of it in the others. And
// how soon the right key brings a picture, and how late marks are while a recorder is silent.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "../../tests/Support/PlayWindow.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/Host.h"
#include "Site/Recordings.h"
#include "Site/ShownPictures.h"
#include "ui/LiveView/CameraStateParentBar.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include <QApplication>
#include <QLineEdit>
#include <QPushButton>
#include <climits>

// Plays up to twenty cameras on one wall, all but the first four failing, and measures the longest
// stall and the pictures of those four. Then it times how soon an encrypted camera plays after its
// key, and how late marks go out while one recorder is silent. Fail has to be called before the
// preview of its camera starts, or the connection would already be asked for without the fault.
// MeasureMarks comes last: it clears the faults and makes windows of its own.
static void Fail(const std::string& cameraID) // nobody connects, and nobody tells whether the channel is still there
{
    const int fiveMinutes = 300'000;
    site::Site::Instance()->AddFault({"Connect", cameraID, 0, {50, 10}});
    site::Site::Instance()->AddFault({"CGetChannelInfoComm", cameraID, fiveMinutes, {50, 10}});
}

// Waits until the marks are on, silences one recorder, takes the recordings away from all and
// times how long the others' marks stay.
static void MeasureMarks() // of three recorders, while a fourth one is silent
{
    site::Site* const site = site::Site::Instance();
    site->ClearFaults();
    KestPlayWindow::InitPlayWindowHost(nullptr, std::make_shared<hubstore::CLocalDataManagerDelegate>());
    // The map is sorted by device ID. Its first recorder is the one that is silenced, and
    // areMarked leaves out just that one by starting at the second.
    std::map<std::string, std::pair<std::string, std::unique_ptr<CStreamPlayWindow>>> windows; // by recorder
    for (const site::Group& group : site->Groups())
        for (const kest7310::ICamera* camera : site->Cameras(group.id)) {
            // One online camera for each recorder, until there are four.
            if (!camera->IsOnline() || windows.size() == 4 || windows.count(camera->GetDeviceID())) continue;
            auto window = makePlayWindow<CStreamPlayWindow>();
            window->StartPreview(camera->GetID(), 1);
            windows[camera->GetDeviceID()] = {camera->GetID(), std::move(window)};
        }
    const auto areMarked = [&](bool isMarked) {
        return std::all_of(std::next(windows.begin()), windows.end(), [=](const auto& recorder) {
            return recorder.second.second->template findChild<CCameraStateParentBar*>()->IsAnyActive() == isMarked;
        });
    };
    while (!areMarked(true)) RunFor(10);
    // The 10 s are longer than the 6 s allowed below, so marks that had to wait for this recorder
    // from the start would be too late.
    site->AddFault({"NET_DVR_GetDeviceConfig", windows.begin()->first, 10'000, {50, 10}});
    RunFor(5500); // it is being asked
    for (const auto& [recorder, window] : windows)
        site->Change<site::Recordings>(window.first, [](site::Recordings& recordings) { recordings.list.emplace(); });
    // Nothing is left to start: the recordings have just been changed, and the time runs from
    // here.
    const double late = TimeFrom([] {}, [&] { return areMarked(false); });
    Tell("one of four recorders is silent, the others' marks are late by", late, "ms", AtMost(6000));
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();

    QWidget wall;
    wall.resize(1920, 1080);
    wall.show();
    std::vector<std::unique_ptr<PaneWindow>> windows;
    for (const site::Group& group : site::Site::Instance()->Groups())
        for (const kest7310::ICamera* camera : site::Site::Instance()->Cameras(group.id)) {
            if (!camera->IsOnline() || windows.size() == 20) continue;
            const int number = int(windows.size()), subStream = 1;
            // Windows 0 to 3 play; the later ones get the faults before they connect.
            if (number >= 4) Fail(camera->GetID());
            windows.push_back(makePlayWindow(&wall));
            // Five in a row: window 7 is in column 2 and row 1, so at 768, 270.
            windows.back()->setGeometry(number % 5 * 384, number / 5 * 270, 384, 270);
            windows.back()->StartPreview(camera->GetID(), subStream);
        }
    RunFor(1000);
    const int seconds = 10;
    int counts[4], fewest = INT_MAX;
    for (int i = 0; i < 4; ++i) counts[i] = site::GetPictureCount(inside(*windows[size_t(i)]).ui.live->winId());
    // Begins a second after the windows were made, so that making them doesn't count as a stall.
    const Pulse pulse;
    RunFor(seconds * 1000);
    for (int i = 0; i < 4; ++i)
        fewest = std::min(fewest, site::GetPictureCount(inside(*windows[size_t(i)]).ui.live->winId()) - counts[i]);
    Tell("16 devices hang, the longest stall", double(pulse.LongestStall()), "ms", AtMost(50));
    Tell("pictures a second in the others", double(fewest) / seconds, "", AtLeast(24));

    // Destroys the windows whose cameras fail and keeps the four that play.
    windows.resize(4);
    PaneWindow& locked = *windows[0];
    locked.StartPreview("cam-encrypted", 0);
    RunFor(500);
    auto* key = locked.findChild<QLineEdit*>();
    key->setText("lighthouse");
    // The key has to be in the field before this signal, which stands for the Enter key.
    const double shown =
        TimeFrom([&] { emit key->returnPressed(); }, [&] { return inside(locked).ui.preview->IsPlaying(); });
    Tell("the right key brings a picture after", shown, "ms", AtMost(300));
    MeasureMarks();
    // Without destructors nothing waits for the calls that still hang, some of them for up to five
    // minutes.
    std::_Exit(0); // what hangs is left behind
}
