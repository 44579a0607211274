// A guard steers a dome whose device takes two seconds for each answer: how much is left of the GUI thread, and how
// many pictures come while it turns.
#include "../ClientSite.h"
#include "../../tests/Support/PlayWindow.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Site/Host.h"
#include "Site/ShownPictures.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QApplication>

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();

    const auto window = makePlayWindow();
    window->resize(1920, 1080);
    window->StartPreview("dome-1", 0);
    CPTZControlWnd panel(nullptr, false, false, false);
    panel.SetCamera(site::Site::Instance()->FindCamera("dome-1"), {});
    RunFor(1000);

    const int seconds = 4, pictures = site::GetPictureCount(inside(*window).ui.live->winId());
    panel.KeyboardPTZControl(CPTZControlWnd::Right, false, -1, 4, false, {});
    RunFor(seconds * 1000);
    const int shown = site::GetPictureCount(inside(*window).ui.live->winId()) - pictures;
    panel.KeyboardPTZControl(CPTZControlWnd::Right, true, -1, 4, false, {});
    Tell("while the camera turns, pictures a second", double(shown) / seconds, "", AtLeast(24));

    window->StopPreview(); // the pictures are not what is measured
    site::Site::Instance()->AddFault({"Control", "dome-1", 2000, {}});
    site::Site::Instance()->AddFault({"ControlStop", "dome-1", 2000, {}});
    const double worked = ThreadTime();
    const Pulse pulse;
    for (int tap = 0; tap < seconds * 5; ++tap) {
        panel.KeyboardPTZControl(CPTZControlWnd::Right, false, -1, 4, false, {});
        RunFor(100);
        panel.KeyboardPTZControl(CPTZControlWnd::Right, true, -1, 4, false, {});
        RunFor(100);
    }
    Tell("answers after 2 s, GUI thread idle", 100 - 100 * (ThreadTime() - worked) / (seconds * 1e3), "%", AtLeast(95));
    Tell("    the longest stall", double(pulse.LongestStall()), "ms", AtMost(50));
    std::_Exit(0); // what is late is left behind
}
