// Analysis tasks and cameras of access devices in the window that shows cameras, live and recorded.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/LiveStream.h"
#include "Site/OpenStream.h"
#include "Support/BothKinds.h"
#include "Support/Filed.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "controller/LiveView/TaskLiveViewController.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QTest>
#include <ctime>

using Past = KestPlayWindow::PlaybackMenuParam;

// Follows one window through live pictures and instant playback of plain cameras, analysis tasks,
// their channels and cameras of access devices. init() loads a site in which "count" and "count-2"
// are one task seen through two cameras, then sets rights and folders and makes the window. play()
// brings something live and lookBack() turns from there to its past, so the latter needs a live
// picture. The tests compare title, menu, messages, filed media and log, which show whether the
// window goes by the task or by the camera behind it.
class PaneTaskTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Stays until the next init() replaces it, so MediaFiler can still finish its files in
    // cleanup().
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<PaneWindow> m_pane;

    void play(const char* elementID)
    {
        QVERIFY(m_pane->StartPreview(elementID));
        QTRY_VERIFY(inside(*m_pane).ui.source->IsPlaying());
        // For a task or its channel this is the ID that was asked for, not that of the camera it
        // analyses.
        QCOMPARE(m_pane->GetWantedCamera(), std::string(elementID));
    }
    QString title() const { return inside(*m_pane).ui.title->findChild<QLabel*>()->text(); }
    QString menu() // what it offers
    {
        // openMenu() may give no menu; "none" then makes the comparison fail with a readable text.
        QMenu* menu = openMenu(m_pane.get());
        const QString entries = menu ? offered(menu) : QString("none");
        if (menu) menu->close();
        return entries;
    }
    void lookBack()
    {
        choose(findEntry(openMenu(m_pane.get()), "SwitchToInstantPlayback")->menu(), "30s");
        QTRY_VERIFY_WITH_TIMEOUT(m_pane->IsInstantPlaybacking(), 20000); // the first picture of all takes its time
    }
    void choosePast(const char* entry) { choose(openMenu(m_pane.get()), entry); }
    // Clock time minus the time of the picture shown, so it depends on where playback stands and
    // not on what was asked for.
    int secondsAgo() const { return int(std::time(nullptr) - inside(*m_pane).ui.playback->GetPlayer().GetOSDTime()); }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                   {"id": "lock", "name": "Lock", "category": 19, "linkType": 7}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder"},
                           {"id": "stairs", "name": "Stairs", "deviceID": "recorder"},
                           {"id": "gate", "name": "Gate", "deviceID": "lock"},
                           {"id": "empty", "name": "Cellar", "deviceID": "lock", "recordings": {"list": []}},
                           {"id": "count", "name": "Counting", "deviceID": "recorder", "analyses": "door"},
                           {"id": "count-2", "name": "Upstairs", "deviceID": "recorder", "analyses": "stairs",
                               "task": "count"},
                           {"id": "secret", "name": "Secret", "deviceID": "recorder", "analyses": "door"},
                           {"id": "secret-2", "name": "Secret stairs", "deviceID": "recorder", "analyses": "stairs",
                               "task": "secret"},
                           {"id": "sound", "name": "Sound", "deviceID": "recorder", "hears": "door"},
                           {"id": "vault", "name": "Vault", "deviceID": "lock"}]}]})"),
            QString());
        // Only the task loses the right, not its channel "secret-2"; refusals() relies on this.
        // The vault may be seen live but not played back.
        setRight(Right::LiveView, "secret", false);
        setRight(Right::RemotePlayback, "vault", false);
        m_folder = std::make_unique<QTemporaryDir>();
        for (const char* setting : {"captureFolder", "downloadFolder"}) m_site->SetSetting(setting, m_folder->path());
        m_pane = makePlayWindow(nullptr, {Live::StopLiveView, Live::SwitchToInstantPlayback});
        takeMessages();
    }
    void cleanup()
    {
        // Closing the pane can still end a recording, so the filer is finished after it. Events
        // are then handled before the messages are taken, as filing may report late.
        m_pane.reset();
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish(); // no file is told in the next test
        QCoreApplication::processEvents();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    void fromTaskToCameraAndBack()
    {
        // A task can take pictures, record and be heard from its live menu, while the plain
        // cameras here get only playback and the extra entry.
        const QString ofTask = "StopLiveView Screenshot StartRecording AudioOn "
                               "SwitchToInstantPlayback {30s 1m 3m 5m 8m 10m} Compare",
                      ofCamera = "StopLiveView - SwitchToInstantPlayback {30s 1m 3m 5m 8m 10m} - Compare";
        QAction compare("Compare");
        m_pane->SetExtraAction(&compare);
        for (const auto& [id, name, entries] : {std::tuple("count", "Counting", ofTask), {"door", "Door", ofCamera},
                 {"count-2", "Upstairs", ofTask}, {"stairs", "Stairs", ofCamera}}) {
            play(id);
            QCOMPARE(title(), QString(name));
            QCOMPARE(menu(), entries);
            lookBack();
            // 30 seconds were asked for; two less are let pass, as playback needn't begin exactly
            // there.
            QVERIFY(secondsAgo() >= 28);
            // The past belongs to the whole task, so "Upstairs" turns into "Counting" while the
            // other titles stay.
            QCOMPARE(title(), QString(name == QString("Upstairs") ? "Counting" : name));
        } // the next one begins while the past is shown
        play("count");
        // A task is no preview camera, so the pointer is null while one is live.
        QVERIFY(!m_pane->IsInstantPlaybacking() && !m_pane->GetPreviewCamera());
        // The task is live, but the past is the door's. Going back must lead to the door, whose
        // past was seen last, and not to the task.
        m_pane->StartInstantPlayback(m_site->FindCamera("door"), 30); // of somebody else
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        m_pane->ReturnToLiveView();
        QCOMPARE(m_pane->GetPreviewCamera(), m_site->FindCamera("door"));
        play("count");
        QVERIFY(m_pane->StartTurns({"door", "stairs"}, {0, 0}, 10));
        // Turns run over plain cameras, so the controller for tasks has to let go of its element.
        QVERIFY(m_pane->GetPreviewCamera() && !m_pane->findChild<TaskLiveViewController*>()->GetElement());
        QTRY_VERIFY(inside(*m_pane).ui.source->IsPlaying());
        QCOMPARE(menu(), ofCamera);
        m_pane->OnCloseBtnClicked();
        QCOMPARE(takeMessages().join("|"), QString());
    }

    void whatIsSoughtGoesWithTheWindowsLastWish()
    {
        for (const char* next : {"door", "count-2"}) { // nothing was live before
            // Holds up one search by 300 ms, so that the next live picture is wished for before
            // the answer comes. The 500 ms below outlast it, and the late answer must not turn the
            // window to the past, not even for a channel of the same task.
            m_site->AddFault({"SearchRecordFiles", "count", 300, {}, 1});
            m_pane->StartInstantPlayback(m_site->FindElement("count"), 30);
            play(next);
            QTest::qWait(500);
            QVERIFY(!m_pane->IsInstantPlaybacking() && inside(*m_pane).ui.source->IsPlaying());
            // The second round also has to begin with nothing live.
            m_pane->StopPreview();
        }
        for (const char* next : {"door", "gate"}) { // the past of one, then of another
            m_pane->StartInstantPlayback(m_site->FindElement(next), 30);
            QTRY_VERIFY(m_pane->IsInstantPlaybacking());
            QTRY_COMPARE(title(), QString::fromStdString(m_site->FindElement(next)->GetName()));
        }
        m_pane->ReturnToLiveView();
        // Nothing was live before these two, so the window goes to the camera whose past came
        // last.
        QCOMPARE(m_pane->GetPreviewCamera(), m_site->FindCamera("gate"));
        play("count-2");
        lookBack();
        m_pane->ReturnToLiveView();
        // The title was the task's during playback; back live it is the channel's again.
        QCOMPARE(title(), QString("Upstairs"));
        QVERIFY(m_pane->StartTurns({"gate", "stairs"}, {0, 0}, 1));
        QTRY_VERIFY(inside(*m_pane).ui.source->IsPlaying());
        lookBack();
        // Longer than a turn of one second, so the change to the other camera would have been due.
        QTest::qWait(1500);
        QVERIFY(m_pane->IsInstantPlaybacking()); // the next turn waits
    }

    void closedWhenItHearsThatThePastEnds()
    {
        // Four ways to leave the past. Each runs as a member of the window that the slot below
        // destroys, so after the signal none of them may touch the window again.
        const std::initializer_list<void (*)(PaneWindow&)> ends{
            [](auto& pane) { pane.StopPreview(); },
            [](auto& pane) { pane.StartPreview("door"); },
            [](auto& pane) {
                pane.StartTurns({"door", "stairs"}, {0, 0}, 10);
            },
            [](auto& pane) { pane.OnCloseBtnClicked(); },
        };
        for (const auto end : ends) {
            m_pane = makePlayWindow(nullptr, {Live::StopLiveView, Live::SwitchToInstantPlayback});
            play("count");
            lookBack();
            // Connected only after lookBack(), or the change to the past would already destroy the
            // pane. The slot runs inside end(), which is why the pane has to be gone right
            // afterwards.
            connect(m_pane.get(), &PaneWindow::SignalPlayTypeChanged, this, [this] { m_pane.reset(); });
            end(*m_pane);
            QVERIFY(!m_pane);
        }
    }

    void aTaskIsRemovedWhileItRecords()
    {
        // The list of saved files isn't emptied between tests, so only what comes after this count
        // is looked at.
        const size_t before = site::GetSavedFiles().size();
        play("count");
        choose(openMenu(m_pane.get()), "StartRecording");
        QTRY_VERIFY(inside(*m_pane).ui.source->IsLocalRecording());
        QTest::qWait(200);
        m_site->Remove({"count"});
        QTRY_COMPARE(filedSince(before), QStringList("count Counting"));
        // The removal has already ended and filed the recording; stopping it once more must not
        // file a second one.
        m_pane->StopCamera("count");
        QVERIFY(!inside(*m_pane).ui.source->GetElement());
        QCOMPARE(filedSince(before).size(), 1);
        QString told;
        // takeMessages() empties the list, so each try adds to what was told before; otherwise the
        // other message could be lost with an earlier try.
        QTRY_VERIFY((told += takeMessages().join(' ')).contains("Saved"));
        QVERIFY(told.contains("Counting: The recording has ended It was removed"));
    }

    void whatIsKeptOfItsPastIsTheTasks()
    {
        const size_t before = site::GetSavedFiles().size();
        Logged log;
        play("count");
        lookBack();
        QCOMPARE(menu(),
            QString("Pause Stop SlowForward FastForward SingleFrame Screenshot StartRecording AudioOn "
                    "SwitchToLiveView"));
        choosePast("Screenshot");
        QTRY_COMPARE(filedSince(before).size(), 1);
        choosePast("StartRecording");
        QTRY_VERIFY(inside(*m_pane).ui.playback->GetPlayer().IsClips());
        QTest::qWait(200);
        // Leaving the past while the clip still runs has to end and file it: the picture was the
        // first file, this is the second.
        choosePast("SwitchToLiveView");
        QTRY_VERIFY(!m_pane->IsInstantPlaybacking());
        QVERIFY(inside(*m_pane).ui.source->IsPlaying()); // it has run on unseen
        QTRY_COMPARE(filedSince(before).size(), 2);
        QCOMPARE(filedSince(before).last(), QString("count Counting"));
        QTRY_COMPARE(findMessages().size(), 2);
        takeMessages();
        m_pane->StopPreview();
        // Looks for parts of the text, so "operation 20" also counts longer numbers such as 200.
        // As the line below finds the task's pair seven times too, nothing is logged under the
        // camera instead.
        QCOMPARE(log.Text().count("operation 20") + log.Text().count("operation 80"), 7); // live, past, picture, clip
        QCOMPARE(log.Text().count("(61, \"count\")"), 7);

        m_pane->StartInstantPlayback(m_site->FindElement("count"), 1);
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        // The download is the third file, after picture and clip, and is filed under the task like
        // them.
        m_pane->DownloadInstantPlaybackFiles({});
        QTRY_COMPARE_WITH_TIMEOUT(filedSince(before).size(), 3, 20000);
        QCOMPARE(filedSince(before).last(), QString("count Counting"));
        QStringList told;
        QTRY_VERIFY((told += takeMessages()).join(' ').contains("Saved"));
    }

    void accessDevicesPlayByTime()
    {
        play("gate");
        lookBack();
        QCOMPARE(menu(), QString("SwitchToLiveView -"));
        auto* picture = inside(*m_pane).ui.playback;
        QWheelEvent wheel(
            QPointF(9, 9), picture->mapToGlobal(QPoint(9, 9)), {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(picture, &wheel); // which enlarges nothing there
        QVERIFY(!picture->IsZoomed());
        const auto countStreams = [this] { return m_site->Get<site::Recorder>("lock").playing; };
        const int before = countStreams();
        choosePast("SwitchToLiveView");
        QTRY_VERIFY(!m_pane->IsInstantPlaybacking());
        // One stream less, since leaving the past has to free the one on the lock.
        QTRY_COMPARE(countStreams(), before - 1); // nobody sees the past any more
        QCOMPARE(m_pane->GetPreviewCamera(), m_site->FindCamera("gate"));

        auto* dashboards = qobject_cast<CStreamPlayWindowWithTask*>(m_pane.get());
        // The other kind of window has no StartAccessDevicePlayback(), so its test ends here.
        if (!dashboards) return;
        const time_t now = std::time(nullptr);
        QVERIFY(dashboards->StartAccessDevicePlayback(m_site->FindCamera("gate"), now - 61, now - 60));
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        // Refused with a message, and the live picture has to run afterwards although a past was
        // shown before.
        QVERIFY(!dashboards->StartAccessDevicePlayback(m_site->FindCamera("empty"), now - 61, now - 60));
        QCOMPARE(takeMessages().join("|"), QString("Cellar: PlaybackFailed NothingRecorded"));
        QVERIFY(inside(*m_pane).ui.preview->IsPlaying());
        QVERIFY(!dashboards->StartAccessDevicePlayback(m_site->FindCamera("vault"), now - 61, now - 60));
        QCOMPARE(takeMessages().join("|"), QString("Vault: TheUserHasNoPermission"));

        // With one stream allowed, the former playback has to give up its own before the new one
        // can open. A count of 1 below proves that they don't overlap.
        m_site->Change<site::Recorder>("lock", [](site::Recorder& recorder) { recorder.streams = 1; });
        const auto* former = inside(*m_pane).ui.playback;
        QVERIFY(dashboards->StartAccessDevicePlayback(m_site->FindCamera("gate"), now - 91, now - 90)); // in its place
        // Another widget takes over. The former one is still asked whether it plays, so it must
        // outlive the exchange.
        QTRY_VERIFY(inside(*m_pane).ui.playback != former);
        QVERIFY(m_pane->IsInstantPlaybacking() && !former->IsPlaying() && countStreams() == 1);
        QCOMPARE(takeMessages(), QStringList());
        m_pane->ReturnToLiveView();
        // Holds the only stream until the end of the test, so from here on a playback on the lock
        // finds none free.
        const site::OpenStream others("lock");
        QVERIFY(!dashboards->StartAccessDevicePlayback(m_site->FindCamera("gate"), now - 61, now - 60));
        QCOMPARE(takeMessages().join("|"), QString("Gate: PlaybackFailed TooManyStreams"));

        // A window that never showed anything has to be free again after a failed playback.
        CStreamPlayWindowWithTask empty({}, {}, nullptr, nullptr, nullptr);
        QVERIFY(!empty.StartAccessDevicePlayback(m_site->FindCamera("empty"), now - 61, now - 60));
        QVERIFY(empty.IsFree());
    }

    void aChannelShowsItsOwnCamera()
    {
        play("count-2");
        // The notice goes to the stream of "stairs", while the window plays "count-2". It reacts
        // only if the channel really shows its own camera and not that of the task, the door.
        const auto tell = [this](int type) {
            m_site->Change<site::LiveStream>("stairs", [=](auto& stream) { stream.notices.push_back({type, 1, {}}); });
        };
        const int restart = 24, timeIsUp = 25;
        // Begins after play(), so the first start isn't in it and starts() counts restarts only.
        Logged log;
        const auto starts = [&log] { return log.Text().count("operation 200"); };
        tell(restart);
        QTRY_COMPARE(starts(), 1);
        QTRY_VERIFY(inside(*m_pane).ui.source->IsPlaying());
        lookBack();
        tell(restart);
        QTest::qWait(200);
        // A restart asked for during the past is put off: none is logged now, and the second comes
        // with the return to live.
        QVERIFY(m_pane->IsInstantPlaybacking() && starts() == 1);
        choosePast("SwitchToLiveView");
        QTRY_VERIFY(starts() == 2 && inside(*m_pane).ui.source->IsPlaying());
        tell(timeIsUp);
        QTRY_VERIFY(m_pane->IsCovered());
        // The covered window still knows its channel, by title as well as by ID.
        QCOMPARE(title(), QString("Upstairs"));
        QCOMPARE(m_pane->GetWantedCamera(), std::string("count-2"));
    }

    void microphonesAreNotForTheDashboard() // which goes on with its camera
    {
        play("door");
        // One kind of window plays the microphone. The other refuses with one message and keeps
        // the door, so all three comparisons turn on isForMany.
        QCOMPARE(m_pane->StartPreview("sound"), isForMany);
        QCOMPARE(m_pane->GetWantedCamera(), std::string(isForMany ? "sound" : "door"));
        QCOMPARE(takeMessages().size(), isForMany ? 0 : 1);
        if (!isForMany) return;
        // Changes between task, microphone and access device in several orders, and ends on the
        // task because lookBack() needs a live picture with a past.
        for (const char* next : {"count", "sound", "gate", "count"}) play(next);
        lookBack();
        play("sound");
        QVERIFY(!m_pane->IsInstantPlaybacking());
    }

    void aPastThatFailsLeavesALivePicture()
    {
        play("door");
        // The search fails at once and only this time. The window then has to show the task live,
        // as its past was the last wish, and give up the door.
        m_site->AddFault({"SearchRecordFiles", "count", 0, {50, 10}, 1});
        m_pane->StartInstantPlayback(m_site->FindElement("count"), 30);
        QTRY_VERIFY(!findMessages().isEmpty());
        takeMessages();
        QTRY_VERIFY(inside(*m_pane).ui.source->IsPlaying());
        QVERIFY(!m_pane->GetPreviewCamera()); // the other one doesn't run on behind it
    }

    void refusals()
    {
        play("door");
        // The right is missing for the task alone, yet its channel is refused too, each under its
        // own name.
        QVERIFY(!m_pane->StartPreview("secret") && !m_pane->StartPreview("secret-2"));
        QCOMPARE(
            takeMessages(), QStringList({"Secret: TheUserHasNoPermission", "Secret stairs: TheUserHasNoPermission"}));
        // A refusal for want of a right comes before anything is stopped, so the door plays on.
        QVERIFY(inside(*m_pane).ui.preview->IsPlaying());
        m_site->AddFault({"StartPreview", "count", 0, {50, 5}, 1});
        QVERIFY(!m_pane->StartPreview("count"));
        QCOMPARE(findTip(*m_pane), QString("ConnectingToTheDeviceTooManyStreams"));
        // The channel remains in the site but can't start without its task, and the tip names that
        // reason.
        m_site->Remove({"count"}); // its channels stay
        QVERIFY(!m_pane->StartPreview("count-2"));
        QCOMPARE(findTip(*m_pane), QString("TaskNotFound"));
    }
};

// The tests have to hold for either kind of window; where the two differ, isForMany or the cast to
// CStreamPlayWindowWithTask decides.
int main(int argc, char** argv) { return testBothKinds<PaneTaskTest>(argc, argv); }
#include "PaneTaskTest.moc"
