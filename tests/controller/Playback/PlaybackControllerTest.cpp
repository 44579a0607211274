/*
 * Takes one camera from search to playback: the records found for the last day go to the player,
 * which starts, seeks and stops. The steps depend on each other, so the test awaits the signal of
 * one before it gives the next order.
 */
#include "Support/Heard.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "controller/Playback/BaseCameraWithSearchController.h"
#include "controller/Playback/SearchCameraFileController.h"
#include <QtTest>

using namespace KestPlayWindow;

static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

class PlaybackControllerTest : public QObject {
    Q_OBJECT

private slots:
    void playsWhatItFinds()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Gate"})"), QString());
        QWidget window;
        window.resize(640, 360);
        window.show();
        kest7310::ICamera* camera = site::Site::Instance()->FindCamera("door");
        CBaseCameraWithSearchController player(&window, false);
        CSearchCameraFileController search(&player);
        player.SetDisplayWnd(&window);
        const int64_t now = QDateTime::currentSecsSinceEpoch();
        QSignalSpy found(&search, &CSearchCameraFileController::SignalSearchFileSucc);
        QVERIFY(search.SearchRecordFiles(camera, now - 86400, now));
        QVERIFY(found.wait());
        Rewindo::PlaybackFiles files;
        QVERIFY(search.GetFiles(files));
        QVERIFY(player.SetPlaybackParams(camera, files, false, true));
        // The wait() of a spy counts just what arrives while it waits, so these signals have to
        // come from the event loop and not from within the calls themselves.
        QSignalSpy started(&player, &CBaseCameraPlaybackController::SignalPlaybackStarted),
            sought(&player, &CBaseCameraPlaybackController::SignalSwitchFile),
            stopped(&player, &CBaseCameraPlaybackController::SignalPlaybackStopped);
        QVERIFY(player.StartSequencePlayback(now - 3600, true));
        QVERIFY(started.wait());
        QTRY_VERIFY(player.IsControlVisible(PlaybackMenuParam::TagControl));
        // This seeks an hour back from the starting point, still inside the day that was searched.
        QVERIFY(player.SetPlaybackTime(now - 7200));
        QVERIFY(sought.wait());
        // The clock of the picture may have run on a little before the signal was handled, hence
        // the two seconds.
        QVERIFY(player.GetOSDTime() - (now - 7200) < 2);
        player.StopPlayback();
        QVERIFY(stopped.wait());
    }
};

QTEST_MAIN(PlaybackControllerTest)
#include "PlaybackControllerTest.moc"
