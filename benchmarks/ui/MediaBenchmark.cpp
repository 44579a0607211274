// Four play windows record at the same time, and take snapshots: what the user notices of it.
#include "../ClientSite.h"
#include "../FourWindows.h"
#include "../../tests/Support/HangingDrive.h"
#include "../platform/BusyTime.h"
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/Host.h"
#include "Site/SavedFiles.h"
#include <QApplication>
#include <QTemporaryDir>

// Records in four play windows at once and measures how idle the GUI thread stays, then takes a
// snapshot twice, with a drive that answers and with one that hangs. One menu action both starts
// and ends a recording, so record runs twice. For each snapshot two times are told: that of the
// call itself, and the longest stretch of work while the file is saved and the user is told.
int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    const QTemporaryDir folder;
    site::Site::Instance()->SetSetting("captureFolder", folder.path());
    KestPlayWindow::InitPlayWindowHost(
        std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());

    const FourWindows four;
    const auto& windows = four.windows;

    const auto record = [&] { // or end it
        for (const auto& window : windows) window->OnLiveViewActionTriggered(CLiveViewMenuMgr::StartRecording, -1, 1);
    };
    record();
    RunFor(1000);
    BusyTime().TellPlaying("four windows record", 90, four.LivePictures());
    record();
    // Time for the recordings to end: a file saved later would raise the count that the snapshot
    // below waits for.
    RunFor(2000);

    for (const char* drive : {"answers", "hangs"}) {
        std::unique_ptr<HangingDrive> hangs;
        if (*drive == 'h') hangs = std::make_unique<HangingDrive>();
        const size_t before = site::GetSavedFiles().size();
        QElapsedTimer timer;
        const Pulse pulse;
        timer.start();
        windows[0]->OnLiveViewActionTriggered(CLiveViewMenuMgr::Screenshot, -1, 1);
        const double taken = double(timer.nsecsElapsed()) / 1e6;
        RunFor(500);
        // Ends the hanging, as the loop below waits for the saved file. In the first round there
        // is nothing to reset.
        hangs.reset();
        while (site::GetSavedFiles().size() == before) RunFor(10);
        RunFor(500); // it is told
        Tell(std::string("the drive ") + drive + ", a snapshot takes the GUI thread", taken, "ms", AtMost(5));
        Tell("    and then, at a stretch", pulse.LongestWork(), "ms", AtMost(5));
    }
}
