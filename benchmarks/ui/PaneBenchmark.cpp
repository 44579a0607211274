// Twenty play windows, of which sixteen ask devices that don't answer: what the user notices of it in the others. And
// how soon the right key brings a picture.
#include "../ClientSite.h"
#include "../Pulse.h"
#include "../../tests/Support/PlayWindow.h"
#include "Site/Host.h"
#include "Site/ShownPictures.h"
#include <QApplication>
#include <QLineEdit>
#include <QPushButton>
#include <climits>

static void Fail(const std::string& cameraID) // nobody connects, and nobody tells whether the channel is still there
{
    const int fiveMinutes = 300'000;
    site::Site::Instance()->AddFault({"Connect", cameraID, 0, {50, 10}});
    site::Site::Instance()->AddFault({"CGetChannelInfoComm", cameraID, fiveMinutes, {50, 10}});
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
            if (number >= 4) Fail(camera->GetID());
            windows.push_back(makePlayWindow(&wall));
            windows.back()->setGeometry(number % 5 * 384, number / 5 * 270, 384, 270);
            windows.back()->StartPreview(camera->GetID(), subStream, false);
        }
    RunFor(1000);
    const int seconds = 10;
    int counts[4], fewest = INT_MAX;
    for (int i = 0; i < 4; ++i) counts[i] = site::GetPictureCount(windows[size_t(i)]->ui.live->winId());
    const Pulse pulse;
    RunFor(seconds * 1000);
    for (int i = 0; i < 4; ++i)
        fewest = std::min(fewest, site::GetPictureCount(windows[size_t(i)]->ui.live->winId()) - counts[i]);
    std::printf(
        "16 devices hang: longest stall %lld ms (budget 50), pictures a second in the others %.1f (budget 24)\n",
        pulse.LongestStall(), double(fewest) / seconds);

    windows.resize(4);
    PaneWindow& locked = *windows[0];
    locked.StartPreview("cam-encrypted", 0, false);
    RunFor(500);
    auto* key = locked.findChild<QLineEdit*>();
    key->setText("lighthouse");
    QElapsedTimer timer;
    timer.start();
    emit key->returnPressed();
    while (!locked.ui.preview->IsPlaying() && timer.elapsed() < 5000) QCoreApplication::processEvents();
    std::printf("the right key brings a picture after %lld ms (budget 300)\n", timer.elapsed());
    std::fflush(stdout);
    std::_Exit(0); // what hangs is left behind
}
