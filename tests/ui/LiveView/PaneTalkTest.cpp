// Two-way audio with whoever stands at a camera. Who talks is seen at the site's loudspeakers.
#include "Featurix/JsonConfigApp.h"
#include "Site/LiveStream.h"
#include "Site/Voice.h"
#include "Support/BothKinds.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "controller/LiveView/AlarmAudioDection.h"
#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"
#include <QElapsedTimer>
#include <QSignalSpy>
#include <QTest>

using Live = CLiveViewMenuMgr;
using TalkController = CCameraVoiceTalkController;

// Starts and ends two-way audio from camera windows and checks who is heard, which window carries
// the mark and what the user is told. Tests act through choose(), then compare talking(), which
// asks the simulated site, with isMarked(), which asks the window, and with the messages taken so
// far. All windows share one talk controller, so a choice in one can displace the talk of another.
// Delays and errors are put into the site as faults, and cleanup() waits until talks have ended
// before it looks for faults that nobody met.
class PaneTalkTest : public QObject {
    Q_OBJECT

    static constexpr auto Device = Live::StartAudio, Camera = Live::StartIPTwoWayAudio, Beside = Live::ChannelVoiceTalk;
    using Pane = std::unique_ptr<PaneWindow>;

    site::Site* const m_site = site::Site::Instance();
    TalkController* const m_talks = KestGUIToolkit::CObjectSingleton<TalkController>::Instance();

    // The names come in the order of the group, so "door desk yard" is a fixed text, and an empty
    // string means that no loudspeaker is in use.
    QString talking() const // the cameras that see a loudspeaker in use
    {
        QStringList seen;
        for (const kest7310::ICamera* camera : m_site->Cameras("hall"))
            if (site::IsTalkSeen(*camera)) seen << QString::fromStdString(camera->GetID());
        return seen.join(" ");
    }
    static Pane play(const char* camera)
    {
        Pane pane = makePlayWindow(nullptr, {Device, Camera, Beside});
        pane->StartPreview(camera);
        // A missing picture ends the program, as QVERIFY can't leave a function that returns a
        // window.
        if (!QTest::qWaitFor([&] { return inside(*pane).ui.preview->IsPlaying(); })) qFatal("no picture");
        return pane;
    }
    // The same entry begins a talk and, chosen again, ends it, so tests call this twice for a full
    // round.
    static void choose(const Pane& pane, Live::LiveViewActionType entry, uint voiceChannel = 1)
    {
        pane->OnLiveViewActionTriggered(entry, -1, voiceChannel);
    }
    static bool isMarked(const Pane& pane)
    {
        // The label may not exist, which counts as unmarked. isHidden() asks about the label
        // alone, whereas isVisible() would also be false whenever the window around it isn't
        // shown.
        const auto* mark = pane->findChild<QLabel*>("m_pLabTalkState");
        return mark && !mark->isHidden();
    }

private slots:
    void init()
    {
        // The recorder has two voice channels and cameras with numbers from 33. The door names
        // channel 2 as its own. The devices of attic and deaf have no voice at all, for the cases
        // where talking is impossible.
        QCOMPARE(LoadSite(R"({"devices": [
            {"id": "recorder", "name": "Recorder", "voice": {"channels": 2, "firstCamera": 33, "firstCameraVoice": 3}},
            {"id": "cloud", "name": "Cloud", "accessMode": 1, "serialNo": "C1", "voice": {}},
            {"id": "cloud2", "name": "Cloud 2", "accessMode": 1, "serialNo": "C2"},
            {"id": "remote", "name": "Remote", "accessMode": 3, "voice": {}}, {"id": "mute", "name": "Mute"}],
          "groups": [{"id": "hall", "name": "Hall", "channels": [
            {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1, "voiceChannels": [2]},
            {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 33, "kind": 1},
            {"id": "yard", "name": "Yard", "deviceID": "recorder", "no": 34, "kind": 1},
            {"id": "porch", "name": "Porch", "deviceID": "cloud"},
            {"id": "attic", "name": "Attic", "deviceID": "cloud2"},
            {"id": "gate", "name": "Gate", "deviceID": "remote"},
            {"id": "deaf", "name": "Deaf", "deviceID": "mute"}]}]})"),
            QString());
        // The yard is the camera without the right to talk, for the tests that expect a refusal.
        setRight(Right::TwoWayAudio, "yard", false);
        takeMessages();
    }
    void cleanup()
    {
        // The windows of the test are gone by now, but a device may still be busy with the stop
        // order, so this waits instead of comparing once. The faults are looked at last, since
        // such an order may still use one.
        QTRY_COMPARE(talking(), QString());
        for (const kest7310::ICamera* camera : m_site->Cameras("hall")) QTRY_VERIFY(!m_talks->IsOpen(*camera));
        QCOMPARE(idleFaults(), QString());
    }

    void everyWayToALoudspeaker()
    {
        // Channel 1 of the recorder is heard at all its cameras, channel 2 only at the door, whose
        // voiceChannels hold 2. The entry Beside finds that place by itself: it reaches the door
        // although channel 1 is passed.
        const struct {
            const char* camera;
            Live::LiveViewActionType entry;
            uint voiceChannel;
            const char* reached;
        } cases[]{
            {"door", Device, 1, "door desk yard"},
            {"door", Device, 2, "door"},
            {"door", Beside, 1, "door"},
            {"desk", Camera, 1, "desk"},
            {"porch", Device, 1, "porch"},
            {"gate", Device, 1, "gate"},
        };
        for (const auto& c : cases) {
            const Pane pane = play(c.camera);
            choose(pane, c.entry, c.voiceChannel);
            QTRY_COMPARE(talking(), QString(c.reached));
            QTRY_VERIFY(isMarked(pane));
            choose(pane, c.entry, c.voiceChannel);
            QTRY_COMPARE(talking(), QString());
            QTRY_VERIFY(!isMarked(pane));
        }
        // A talk that the user begins and ends by choice causes no message.
        QCOMPARE(takeMessages(), QStringList());
    }

    void aHostNeedsNoPicture()
    {
        QWidget window;
        // The first pair is spelled out because it gives the list its type, to which the second
        // one's braces are converted.
        for (const auto& [toDevice, reached] : {std::pair(true, "door desk yard"), {false, "desk"}}) {
            CAlarmAudioDection::StartTalk(*m_site->FindCamera("desk"), &window, toDevice);
            QTRY_COMPARE(talking(), QString(reached));
            // There is no camera window in which to choose the entry again, so the controller
            // itself is told to stop.
            m_talks->StopCurrentVoiceTalk();
            QTRY_COMPARE(talking(), QString());
        }
    }

    void theMenuFollows()
    {
        const auto seen = [](const Pane& pane) { // of the entries
            // The entries are brought up to date when the menu is shown, so each look shows it and
            // hides it again.
            pane->OnShowMenu({});
            QStringList texts;
            for (const Live::LiveViewActionType entry : {Device, Camera, Beside}) {
                const QAction* action = inside(*pane).ui.liveMenu->GetAction(entry);
                // The count of a submenu is added to the text: the recorder's two channels give
                // "StartAudio 2", while an entry without a submenu stays bare.
                const int channels = action->menu() ? action->menu()->actions().size() : 0;
                if (action->isVisible()) texts << action->text() + (channels ? " " + QString::number(channels) : "");
            }
            inside(*pane).ui.liveMenu->HideMenu();
            return texts.join(", ");
        };
        const struct {
            const char *camera, *texts;
        } cases[]{
            {"door", "StartAudio 2, Kest-7310_Client.ChannelVoiceTalk.name"},
            {"desk", "StartAudio 2, StartIPTwo-wayAudio"},
            {"porch", "StartAudio"},
            {"attic", ""},
            {"deaf", ""},
        };
        for (const auto& c : cases) {
            const Pane pane = play(c.camera);
            QCOMPARE(seen(pane), QString(c.texts));
        }
        const Pane pane = play("desk"), same = play("desk");
        same->OnShowMenu({});
        inside(*same).ui.liveMenu->GetAction(Device)->menu()->actions()[1]->trigger();
        inside(*same).ui.liveMenu->HideMenu();
        QTRY_COMPARE(talking(), QString("door")); // beside the second loudspeaker
        // This passes channel 1 although channel 2 is in use: ending a talk doesn't depend on the
        // channel.
        choose(same, Device);
        QTRY_VERIFY(!m_talks->IsTalking());
        choose(pane, Device);
        QCOMPARE(seen(pane), QString("StopAudio, StartIPTwo-wayAudio")); // also while the device is asked
        QTRY_COMPARE(seen(same), QString("StopAudio, StartIPTwo-wayAudio"));
        // Both windows show the camera that is talked to, so both are marked, but the talk belongs
        // to the one where it was chosen. Only that one's StopPreview() ends it.
        QTRY_VERIFY(isMarked(pane) && isMarked(same));
        same->StopPreview();
        QVERIFY(m_talks->IsTalking()); // it isn't that window's
        pane->StopPreview();
        QVERIFY(!m_talks->IsTalking());
    }

    void nobodyListensInAWindowThatWasClosed()
    {
        // The start takes 200 ms and the window goes after about 50, so the device accepts a talk
        // whose window no longer exists. The spy sits on the controller, which outlives the
        // window.
        m_site->AddFault({"NET_DVR_StartVoiceCom_V30", "recorder", 200, {}, 1});
        Pane pane = play("door");
        QSignalSpy spy(m_talks, &TalkController::SignalCameraVoiceTalkStateChanged);
        choose(pane, Device);
        QTest::qWait(50);
        pane.reset();
        QTRY_COMPARE(spy.size(), 2); // the device has accepted it, and has ended it
        QCOMPARE(talking(), QString());
        QCOMPARE(takeMessages(), QStringList());
    }

    void noTalkOutlivesItsPicture()
    {
        // Another stream than the first one is selected, so that there is something left to try
        // when this one breaks.
        m_site->FindCamera("door")->SetSelectedStreamType(1);
        const Pane pane = play("door");
        choose(pane, Device);
        QTRY_VERIFY(isMarked(pane));
        // This fault has to be in place before the stream breaks, because it meets the attempt
        // with the other stream. When that fails too, the window gives up its camera, and the talk
        // must go with it.
        m_site->AddFault({"StartPreview", "door", 0, {50, 5}, 1});
        m_site->AddFault({"Stream", "door", 0, {50, 23}, 1}); // so another stream is tried
        QTRY_VERIFY(!pane->GetPreviewCamera());
        QTRY_VERIFY(!m_talks->IsTalking());
        QVERIFY(takeMessages().contains("Door: The talk has ended"));
    }

    void itGoesOnWhileThePictureIsLost() // but for the cloud, whose session has both
    {
        const Pane pane = play("door");
        choose(pane, Device);
        QTRY_VERIFY(isMarked(pane));
        m_site->AddFault({"Stream", "door", 0, {50, 10}, 1});
        QTRY_VERIFY(!inside(*pane).ui.preview->IsPlaying());
        // A talk that wrongly followed the picture would need a moment to end, so checking at once
        // could pass too early.
        QTest::qWait(50);
        QVERIFY(m_talks->IsTalking());
    }

    void noTalkGoesOnUnseen()
    {
        const Pane pane = play("door");
        // None of these is the user's own choice to end the talk, so each must be told, with
        // exactly one message.
        const std::function<void()> ways[] = {[&] { pane->hide(); }, [&] { pane->showMinimized(); },
            [&] { m_talks->EndBehind(nullptr); }, // whatever the host has laid over it
            [&] { pane->StartInstantPlayback(pane->GetPreviewCamera(), 60); }};
        for (const auto& hide : ways) {
            choose(pane, Device);
            // Nothing waits for the mark first, so a talk whose start is still under way has to
            // end as well.
            hide();
            QTRY_VERIFY(!m_talks->IsTalking());
            QCOMPARE(takeMessages(), QStringList("Door: The talk has ended"));
            // Undoes hiding and minimising, so that the next way begins with a window that can be
            // seen.
            pane->showNormal();
        }
    }

    void aChoiceIsTakenBackWhileTheDeviceIsAsked()
    {
        const Pane pane = play("door");
        // The picture is stopped in the second round only, as it leaves the window without a
        // camera to choose for.
        for (const bool isByItsPicture : {false, true}) {
            // The entry Beside first asks the device for its place, here for 100 ms. The 200 ms
            // below outlast that, so a late answer that still began a talk would be noticed.
            m_site->AddFault({"GetSingleVideoInputCfg", "recorder", 100, {}, 1});
            choose(pane, Beside);
            if (isByItsPicture) pane->StopPreview();
            else choose(pane, Beside);
            QTest::qWait(200);
            QVERIFY(!m_talks->IsTalking());
        }
    }

    void aLaterChoiceElsewhereHolds()
    {
        const Pane pane = play("door"), other = play("gate");
        // The door's answer comes after 100 ms, when the gate has been chosen already. It must
        // neither begin a talk nor displace the later one.
        m_site->AddFault({"GetSingleVideoInputCfg", "recorder", 100, {}, 1});
        choose(pane, Beside);
        choose(other, Device);
        QTest::qWait(200);
        QVERIFY(m_talks->IsTalkingWith(*m_site->FindCamera("gate"), TalkController::ToDevice));
        QTRY_VERIFY(m_talks->IsOpen(*m_site->FindCamera("gate")));

        choose(other, Device);
        // The gate's session has to be closed completely, so that the second half begins without
        // any talk.
        QTRY_VERIFY(!m_talks->IsOpen(*m_site->FindCamera("gate")));
        m_site->AddFault({"NET_DVR_StartVoiceCom_V30", "recorder", 100, {50, 69}, 1});
        choose(pane, Device); // this fails when nobody waits for it any more
        choose(other, Device);
        QTRY_COMPARE(talking(), QString("gate"));
        // Covers the whole test: the failure that nobody waits for isn't told, and the first
        // choice, given up while the device was asked for the place, leaves no message either.
        QCOMPARE(takeMessages(), QStringList("Door: The talk has ended"));
    }

    void aSilentDeviceHoldsUpNobodyElse()
    {
        const Pane silent = play("door"), other = play("gate"), same = play("desk");
        const int longMs = 3000;
        // Holds the recorder for three seconds. The gate, on another device, must be marked before
        // that time is over, while the desk, on the same recorder, has to wait for it. The rest of
        // the wait still fits into the five seconds that QTRY allows by default.
        m_site->AddFault({"NET_DVR_StartVoiceCom_V30", "recorder", longMs, {}, 1});
        QElapsedTimer clock;
        clock.start();
        choose(silent, Device);
        QTest::qWait(50);
        choose(silent, Device); // nobody wants it any more
        choose(other, Device);
        QTRY_VERIFY(isMarked(other));
        choose(same, Camera); // its device may refuse a second one
        QTRY_VERIFY(!isMarked(other));
        QVERIFY(clock.elapsed() < longMs);
        QTRY_COMPARE(talking(), QString("desk"));
        QVERIFY(clock.elapsed() >= longMs);
        QTRY_VERIFY(isMarked(same) && !isMarked(silent));
        // The door's talk was taken back by the user and needs no message, while the gate's was
        // displaced by the desk.
        QCOMPARE(takeMessages(), QStringList("Gate: The talk has ended"));
    }

    void whoBeginsToTalkGivesUpTheLookBack()
    {
        const Pane pane = play("door");
        const std::function<void()> ways[] = {
            [&] { choose(pane, Device); }, [&] { choose(pane, Beside); }, [&] { pane->StartAnalogVoiceTalk(1); }};
        for (const auto& talk : ways) {
            // The search would open the playback after 300 ms, while the place of a talk beside is
            // known only after 600. The wait of 700 outlasts both, so a playback that came in
            // between would be found.
            m_site->AddFault({"SearchRecordFiles", "door", 300, {}, 1});
            m_site->AddFault({"GetSingleVideoInputCfg", "recorder", 600, {}, 1}); // it tells the place of a talk beside
            pane->StartInstantPlayback(pane->GetPreviewCamera(), 60);
            talk();
            QTest::qWait(700);
            QVERIFY(!pane->IsInstantPlaybacking());
            QTRY_VERIFY(isMarked(pane));
            // The talks to the device never ask for the place, so that fault would be left over
            // and cleanup() would report it.
            m_site->ClearFaults();
            m_talks->StopCurrentVoiceTalk();
            QTRY_VERIFY(!isMarked(pane));
        }
        choose(pane, Device);
        QTRY_VERIFY(isMarked(pane));
        m_site->AddFault({"SearchRecordFiles", "door", 300, {}, 1});
        pane->StartInstantPlayback(pane->GetPreviewCamera(), 60);
        // Choosing the entry again ends a talk rather than beginning one, so the playback isn't
        // given up. It happens while the search still runs, hence no message that the talk has
        // ended.
        choose(pane, Device); // ends it
        QTRY_VERIFY(pane->IsInstantPlaybacking());
        QCOMPARE(takeMessages(), QStringList());
    }

    void aTalkMovesToAnotherWindow()
    {
        const Pane first = play("desk"), second = play("gate");
        QStringList told;
        const auto listen = [&](const char* kind) {
            // told is held by reference, as it lives as long as the connections, but kind is a
            // parameter that is gone when listen returns, so it is copied.
            return [&told, kind](const std::string& camera, bool on) {
                told << QString("%1 %2 %3").arg(kind, camera.c_str(), on ? "on" : "off");
            };
        };
        // Declared after told and therefore destroyed before it, which cuts the connections while
        // the list still exists.
        QObject context;
        connect(m_talks, &TalkController::SignalCameraVoiceTalkStateChanged, &context, listen("device"));
        connect(m_talks, &TalkController::SignalIPCameraVoiceTalkStateChanged, &context, listen("camera"));
        choose(first, Camera);
        QTRY_VERIFY(isMarked(first));
        m_site->AddFault({"NET_DVR_StopVoiceCom", "recorder", 100, {50, 10}, 1}); // it listens until it has obeyed
        choose(second, Device);
        QTRY_VERIFY(isMarked(second));
        QVERIFY(!isMarked(first));
        // Compared without waiting: once the second window is marked, the desk must no longer hear
        // anything, although its first stop order failed.
        QCOMPARE(talking(), QString("gate"));
        QCOMPARE(told.join(", "), QString("camera desk on, camera desk off, device gate on"));
        // The desk's login goes first and must leave the gate's talk alone, which the check at the
        // top of the second round proves. Then the gate's own login ends it.
        for (const char* camera : {"desk", "gate"}) { // whose device a host leaves
            QVERIFY(m_talks->IsTalking());
            m_talks->StopVoiceOfUser(m_site->FindCamera(camera)->GetUserID(0));
        }
        QVERIFY(!m_talks->IsTalking());
        m_talks->StopVoiceOfUser(m_site->FindCamera("gate")->GetUserID(0)); // nobody talks there
    }

    void theSameLoudspeakerGoesOn() // whoever stands there is not interrupted
    {
        const Pane first = play("door"), second = play("desk");
        choose(first, Device);
        QTRY_VERIFY(isMarked(first));
        m_site->AddFault({"NET_DVR_StopVoiceCom", "recorder", 0, {50, 10}, 1}); // nobody orders it before the end
        choose(second, Device);
        // The mark moves at once, without a wait, because no device has to be asked.
        QVERIFY(isMarked(second) && !isMarked(first));
        QCOMPARE(takeMessages(), QStringList());
        // The talk belongs to the second window by now, so the first may lose its picture.
        first->StopPreview();
        QCOMPARE(talking(), QString("door desk yard"));
        // The fault for the stop order is still waiting, which proves that no such order was sent.
        QVERIFY(!idleFaults().isEmpty());
        for (const bool isBack : {false, true}) m_site->SetOnline("recorder", isBack);
        const Pane third = play("door");
        m_site->AddFault({"NET_DVR_StartVoiceCom_V30", "recorder", 0, {50, 10}, 1});
        choose(third, Device); // the device has forgotten the former login, and with it the talk
        QStringList told;
        // Every try empties the messages, so they are added up. The error shows that the start was
        // ordered anew instead of the old talk being taken as still open.
        QTRY_VERIFY((told += takeMessages()).join(' ').contains("NoAnswer"));
    }

    void aTalkEndsByItself()
    {
        const Pane other = play("attic");
        const auto tell = [this](const char* camera, const site::LiveStream::Notice& notice) {
            m_site->Change<site::LiveStream>(
                camera, [=](site::LiveStream& stream) { stream.notices.push_back(notice); });
        };
        const struct {
            const char* camera;
            site::LiveStream::Notice notice;
        } cases[]{
            {"porch", {22}},             // the cloud has ended it
            {"porch", {7, 0, {50, 10}}}, // its session went with the picture
            {"door", {18, 0, {50, 10}}}, // the device tells an error
        };
        for (const auto& c : cases) {
            const Pane pane = play(c.camera);
            choose(pane, Device);
            QTRY_VERIFY(isMarked(pane));
            // The attic belongs to another cloud device, and the same three notices from there
            // must not touch this talk.
            tell("attic", {22}); // of another one
            tell("attic", {18, 0, {50, 10}});
            tell("attic", {7, 0, {50, 10}});
            QTest::qWait(100);
            QVERIFY(m_talks->IsTalking());
            // Clears what the attic's notices have caused, so that the check below sees only
            // messages of the camera itself.
            takeMessages();
            tell(c.camera, c.notice);
            QTRY_VERIFY(!isMarked(pane));
            QVERIFY(!m_talks->IsTalking());
            QVERIFY(takeMessages().join(' ').contains(
                QString(c.camera) == "porch" ? "Porch: The talk has ended" : "Two-wayAudioError"));
        }
    }

    void anErrorOfTheFormerCameraEndsNoTalk()
    {
        const Pane pane = play("door");
        const int mark = 21; // a notice without a meaning
        // The window changes to the gate and begins a talk while the first notice is being
        // handled. The door's error follows right behind it, so it arrives when the talk is
        // already another camera's.
        connect(pane.get(), &PaneWindow::SignalUpdateLiveViewState, [&](const KestPlayWindow::CLiveViewEvent& event) {
            if (event.GetState() != mark) return;
            pane->StartPreview("gate");
            choose(pane, Device);
        });
        m_site->Change<site::LiveStream>("door", [=](site::LiveStream& stream) {
            stream.notices = {{mark}, {18, 0, {50, 10}}};
        });
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Door: Two-wayAudioErrorNoAnswer"));
        QVERIFY(m_talks->IsTalkingIn(pane.get()));
        QTRY_VERIFY(isMarked(pane));
    }

    void itEndsWithTheProgram()
    {
        const Pane pane = play("door");
        choose(pane, Device);
        QTRY_COMPARE(talking(), QString("door desk yard"));
        // The signal is private to Qt and can't be emitted from here, but it can be invoked by
        // name. Its receivers run before the call returns, and no event loop follows at a real
        // end, so the talk must be over without waiting.
        QMetaObject::invokeMethod(qApp, "aboutToQuit");
        QCOMPARE(talking(), QString());
    }

    void itEndsWithTheProgramAlsoAtASlowDevice()
    {
        const Pane pane = play("door");
        choose(pane, Device);
        QTRY_COMPARE(talking(), QString("door desk yard"));
        // The stop order now takes 1300 ms, and the loudspeaker must still be silent when the call
        // returns.
        m_site->AddFault({"NET_DVR_StopVoiceCom", "", 1300, {}, 1});
        QMetaObject::invokeMethod(qApp, "aboutToQuit");
        QCOMPARE(talking(), QString());
    }

    void whatFailsIsToldOnce()
    {
        const Pane other = play("gate"), another = play("door");
        choose(other, Device);
        QTRY_VERIFY(isMarked(other));
        // The window lives only for this statement. The right is checked within the call, so its
        // message is there already.
        choose(play("yard"), Camera);
        QCOMPARE(takeMessages(), QStringList("TheUserHasNoPermission"));
        const Pane deaf = play("deaf");
        // The second round shows that a refusal is told again for each new choice, not only the
        // first time.
        for (int times = 0; times < 2; ++times) {
            choose(deaf, Beside);
            QTRY_VERIFY(!findMessages().isEmpty());
            QVERIFY(takeMessages().value(0).contains("DeviceNotSupported"));
        }
        m_site->AddFault({"GetSingleVideoInputCfg", "recorder", 0, {50, 10}, 1}); // it may well be able to
        choose(another, Beside);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Door: FailedToEnableVoiceTalk NoAnswer"));
        QCOMPARE(talking(), QString("gate")); // it goes on
        // Created only now, so that it counts the one failure below and none of those before.
        const QSignalSpy failures(m_talks, &TalkController::SignalVoiceTalkFailed);
        m_site->AddFault({"NET_DVR_StartVoiceCom_V30", "recorder", 0, {50, 69}, 1});
        choose(another, Device);
        // Unlike the refusals above, this choice gets as far as the device, so the gate's talk is
        // given up before the start fails.
        QCOMPARE(takeMessages(), QStringList("Gate: The talk has ended"));
        QTRY_VERIFY(!findMessages().isEmpty());
        const QStringList messages = takeMessages();
        QCOMPARE(messages.size(), 1);
        QVERIFY2(messages[0].startsWith("Door: FailedToEnableVoiceTalk"), qPrintable(messages[0]));
        QVERIFY(!m_talks->IsTalking() && !isMarked(another));
        QCOMPARE(failures.size(), 1);
        m_site->AddFault({"SetVoiceTalkCallBack", "remote", 0, {50, 10}, 1}); // it listens already
        choose(other, Device);
        QTRY_VERIFY(!findMessages().isEmpty());
        // The failure comes after the device has opened its side, so it must be closed again: one
        // message, and no loudspeaker left in use.
        QCOMPARE(takeMessages().size(), 1);
        QCOMPARE(talking(), QString());
    }

    void whoeverGoesOnListeningIsNamed()
    {
        if (!isForMany) return; // the device is asked for five seconds, whatever the window
        const Pane pane = play("door");
        choose(pane, Device);
        QTRY_VERIFY(isMarked(pane));
        // Stays until ClearFaults(), so that every repeated stop order fails. The waits below get
        // ten seconds, as the five that QTRY allows are no longer than the device is asked.
        m_site->AddFault({"NET_DVR_StopVoiceCom", "recorder", 0, {50, 10}});
        choose(pane, Device);
        QTRY_VERIFY_WITH_TIMEOUT(!isMarked(pane), 10000);
        const QStringList told("Door: The device did not end the talk and may still be listening");
        QCOMPARE(takeMessages(), told);
        // The device never obeyed, so its loudspeaker is released by hand. Otherwise it would stay
        // in use and spoil talking() for the rest of the test.
        m_site->Change<site::VoiceStore>("recorder", [](site::VoiceStore& voice) { voice.inUse.clear(); });
        m_site->ClearFaults();

        choose(pane, Device);
        QTRY_VERIFY(isMarked(pane));
        // Seven seconds are longer than the five for which the device is asked. So the gate's talk
        // begins and the warning appears before the door's loudspeaker is free, and the late end
        // adds no further message.
        m_site->AddFault({"NET_DVR_StopVoiceCom", "recorder", 7000, {}, 1}); // it is silent
        const Pane other = play("gate");
        choose(other, Device);
        QCOMPARE(takeMessages(), QStringList("Door: The talk has ended"));
        QTRY_VERIFY_WITH_TIMEOUT(isMarked(other), 10000);
        QCOMPARE(takeMessages(), told);
        QTRY_COMPARE(talking(), QString("gate"));
        QCOMPARE(takeMessages(), QStringList());
    }

    void theDevicesEarIsLeftAsItWas()
    {
        const int recorder = m_site->GetLogin("recorder");
        uint32_t error = 0;
        // Reads the setting of voice channel 2 back from the device. A failed read counts as off.
        const auto isOn = [&] {
            Featurix::CAudioDectionCfg config;
            return Featurix::JsonConfigApp::GetAudioDectioinCfg(config, error, recorder, 2) && config.enabled;
        };
        QString refusal;
        // The rounds with the setting off come first, because they store the refusal with which
        // the later ones are compared.
        for (const bool wasOn : {false, true})
            for (const bool isRefused : {false, true}) {
                Featurix::JsonConfigApp::SetAudioDectioinCfg({}, error, recorder, 2, wasOn);
                if (isRefused) m_site->AddFault({"NET_DVR_StartVoiceCom_V30", "recorder", 0, {50, 69}, 1});
                const Pane pane = play("door");
                // Added after the call that prepares the setting, which would otherwise meet this
                // fault itself. Even with these errors the setting must end up on again.
                if (wasOn) m_site->AddFault({"SetAudioDectioinCfg", "recorder", 0, {50, 10}, 2});
                pane->StartAnalogVoiceTalk(2);
                QTRY_VERIFY(isRefused ? !m_talks->IsTalking() : isMarked(pane));
                QCOMPARE(isOn(), wasOn);
                if (isRefused) {
                    QTRY_VERIFY(!findMessages().isEmpty());
                    const QString told = takeMessages().join("");
                    // The user hears why the talk failed, in the same words as without the trouble
                    // over the setting.
                    if (wasOn) QCOMPARE(told, refusal); // the talk's
                    refusal = told;
                }
                // After a refusal the window is free and channel 1 can start. While channel 2 is
                // in use, the same call only tells that the device is busy.
                pane->StartAnalogVoiceTalk(1);
                if (isRefused) QTRY_VERIFY(isMarked(pane));
                else QVERIFY(takeMessages().contains("TheDeviceIsUnderTwo-wayAudio"));
                // The stop comes first in the condition, so IsTalking() is asked only after it and
                // must be false at once.
                QVERIFY(pane->StopVoiceTalkIfTalking() && !m_talks->IsTalking());
            }
        const Pane forbidden = play("yard");
        forbidden->StartAnalogVoiceTalk(1);
        QVERIFY(!m_talks->IsTalking() && !takeMessages().isEmpty());
    }
};

int main(int argc, char** argv) { return testBothKinds<PaneTalkTest>(argc, argv); }
#include "PaneTalkTest.moc"
