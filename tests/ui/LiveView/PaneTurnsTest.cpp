// Cameras that take turns in one play window.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/LiveStream.h"
#include "Site/SavedFiles.h"
#include "Support/BothKinds.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"
#include <QLineEdit>
#include <QMenu>
#include <QTest>
#include <QToolButton>

// Lets several simulated cameras take turns in one play window and checks who is shown, when the
// turn passes on, and what delays or ends it. init() loads a fresh site and makes a window; the
// tests then drive that window, or one they put in its place, through its own calls, its live view
// controller and its buttons. What the cameras do comes from the site: rights, faults and notices
// are set there, and the window has to react. The tests compare the camera that is shown with the
// expected one, and some also the states that init() collects. Nearly all waiting is done in the
// event loop, because pictures, notices and the clock arrive there.
class PaneTurnsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // The test owns the window. Several tests put another one here or destroy it inside a signal,
    // so a pointer or reference into the window must not be kept across such a step.
    std::unique_ptr<PaneWindow> m_pane;
    // Filled by the connection that init() makes to its own window, so a test that makes another
    // window gets no entries from that one. The expected texts show the values: 1 when turns run,
    // 2 when they are held, 0 when they have ended.
    QStringList m_states; // of the turns

    // Gives each camera stream type 0, which keeps both lists equally long; StartTurns() refuses
    // lists of different length. The result is false if no turn could begin.
    bool start(const std::vector<std::string>& cameras, int seconds = 60)
    {
        return m_pane->StartTurns(cameras, std::vector<int>(cameras.size(), 0), seconds);
    }
    // Gives an empty string when the window has no camera, so that an empty window can be compared
    // like any other answer and no null pointer is followed.
    QString shown() const
    {
        const kest7310::ICamera* camera = m_pane->GetPreviewCamera();
        return camera ? QString::fromStdString(camera->GetID()) : QString();
    }
    // Appends to the notices of the simulated stream, so those that still wait there are kept. The
    // window hears of it later, which is why the callers wait afterwards.
    void tell(const char* camera, const site::LiveStream::Notice& notice) const
    {
        m_site->Change<site::LiveStream>(camera, [&](site::LiveStream& stream) { stream.notices.push_back(notice); });
    }
    // The controller belongs to the window, so it is fetched anew at each use instead of being
    // stored.
    CLiveViewController& turns() const { return *inside(*m_pane).ui.preview; }

private slots:
    // Qt runs this once before all tests, so the delegates are in place before init() makes the
    // first window.
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        // An empty answer means that the site was loaded; any other text is printed by the failing
        // comparison. The cameras differ on purpose: "oven" can measure, "all" is of kind 2,
        // "safe" needs a key and "porch" has a time limit. The device of most of them has a voice,
        // which the talks need.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "voice": {}},
                                   {"id": "cloud", "name": "Cloud", "accessMode": 1},
                                   {"id": "locked", "name": "Locked", "streamKey": "lighthouse"}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1},
                           {"id": "vault", "name": "Vault", "deviceID": "recorder", "no": 2},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 3},
                           {"id": "yard", "name": "Yard", "deviceID": "recorder", "no": 4},
                           {"id": "oven", "name": "Oven", "deviceID": "recorder", "no": 5, "features": ["thermal"]},
                           {"id": "all", "name": "All", "deviceID": "recorder", "no": 6, "kind": 2},
                           {"id": "safe", "name": "Safe", "deviceID": "locked"},
                           {"id": "porch", "name": "Porch", "deviceID": "cloud", "timeLimit": 1}]}]})"),
            QString());
        // "vault" exists but may not be seen, while "nobody", used below, is not in the site at
        // all. So the tests can tell the two reasons for a refusal apart.
        setRight(Right::LiveView, "vault", false);
        m_pane = makePlayWindow();
        m_states.clear();
        connect(m_pane.get(), &PaneWindow::SignalUpdateSingalCycleState, this,
            [this](CLiveViewController::CycleState state) { m_states << QString::number(state); });
    }
    void cleanup()
    {
        // The order matters: the window goes before the filer finishes, and waiting events run
        // before takeMessages() throws away what they told. idleFaults() comes last and fails the
        // test if a planned fault has never struck.
        m_pane.reset();
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish(); // no file is told in the next test
        QCoreApplication::processEvents();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    void whoeverMayBeSeenTakesTurns()
    {
        // A camera that is shown already proves that a refused start changes nothing: neither the
        // picture nor, as the states at the end show, the cycle state.
        m_pane->StartPreview("yard", 0);
        QVERIFY(!start({"vault", "nobody"}));
        QCOMPARE(shown(), QString("yard")); // it goes on
        // Two cameras with one stream type are refused, as the lists must match one to one.
        QVERIFY(!turns().StartCycle({"door", "desk"}, {0}, 60));
        // One camera that may not be seen does not spoil the start. It is left out, so the turns
        // go between door and desk.
        QVERIFY(start({"door", "vault", "desk"}));

        // Each step adds one word: the camera shown, or "none" if the call failed. Door begins,
        // two steps forward give desk and door, one back gives desk. Vault is refused, yard comes
        // as a guest, and the next turn is door, since the guest has not moved the place in the
        // list. Once yard is inserted, the one before door is yard.
        QStringList seen{shown()};
        const auto see = [&](bool isDone) { seen << (isDone ? shown() : "none"); };
        see(turns().NextCycle());
        see(turns().NextCycle());
        see(turns().PrevCycle());
        see(m_pane->TemporaryPreview("vault", 0));
        see(m_pane->TemporaryPreview("yard", 0));
        see(turns().NextCycle());
        QVERIFY(!takeMessages().isEmpty()); // of the vault
        // Inserting a camera that may not be seen fails and tells exactly one message. The earlier
        // messages had to be taken first, or they would be counted here.
        QVERIFY(!m_pane->InsertCycleCamera("vault", 0) && !m_pane->IsCameraInCycle("vault"));
        QCOMPARE(takeMessages().size(), 1);
        QVERIFY(m_pane->InsertCycleCamera("yard", 0) && m_pane->IsCameraInCycle("yard"));
        see(turns().PrevCycle());
        // With the device offline nobody can be shown, so both following calls add "none" and the
        // window gives its reason in a tip.
        m_site->SetOnline("recorder", false);
        see(turns().NextCycle());
        QVERIFY(!findTip(*m_pane).isEmpty());
        see(m_pane->TemporaryPreview("desk", 0));
        // The title names the camera that was asked for, though its start has failed.
        QCOMPARE(m_pane->findChild<QLabel*>("m_pWndLabel")->text(), QString("Desk"));
        m_pane->StopCamera("desk"); // it was removed
        QVERIFY(!m_pane->IsCameraInCycle("desk") && m_pane->IsCameraInCycle("door"));
        QCOMPARE(seen.join(" "), QString("door desk door desk none yard door yard none none"));
        // Starting a single camera ends the turns. Between the first start and this there was no
        // other change of state, hence just "1 0".
        m_pane->StartPreview("door", 0);
        QVERIFY(!turns().IsCycling());
        QCOMPARE(m_states.join(" "), QString("1 0"));
    }

    void whyNobodyHasATurn()
    {
        // An empty list and lists of unequal length are mistakes of the caller, so they fail
        // without a tip.
        QVERIFY(!start({}) && !m_pane->StartTurns({"door", "desk"}, {0}, 60));
        QCOMPARE(findTip(*m_pane), QString()); // no user can mend that
        QVERIFY(!start({"nobody"}));
        QCOMPARE(findTip(*m_pane), QString("CameraNotFound"));
        // Two reasons meet here, a missing right and an unknown camera. The tip has room for one
        // and gives the missing right.
        QVERIFY(!start({"vault", "nobody"}));
        QCOMPARE(findTip(*m_pane), QString("TheUserHasNoPermission"));
    }

    // The right is looked at again at every turn, not just when the turns start. Losing it does
    // not cut off a picture that runs.
    void whoeverMayBeSeenNoMoreHasNoTurn()
    {
        QVERIFY(start({"door", "desk", "yard"}));
        for (const char* camera : {"door", "desk"}) setRight(Right::LiveView, camera, false);
        QCOMPARE(shown(), QString("door")); // it goes on until the next turn
        // From door the turn passes over desk to yard. From yard it passes over both others and
        // comes back to yard, which still counts as success.
        for (int turn = 0; turn < 3; ++turn) {
            QVERIFY(turns().NextCycle());
            QCOMPARE(shown(), QString("yard"));
        }
        // Passing over a camera is silent, or a long list would tell the same at every round.
        QCOMPARE(takeMessages(), QStringList());
    }

    void turnsWaitWhileNobodyElseMayBeSeen()
    {
        QVERIFY(start({"door", "desk"}));
        // Yard is a guest that is not in the list. When both listed cameras lose their right,
        // there is nobody to hand over to.
        QVERIFY(m_pane->TemporaryPreview("yard", 0));
        for (const char* camera : {"door", "desk"}) setRight(Right::LiveView, camera, false);
        // The call succeeds although the guest stays: the turns are waiting, they have not failed.
        QVERIFY(turns().NextCycle());
        QCOMPARE(shown(), QString("yard"));
        // Two clicks hold the turns and let them go again. Both must work even while no listed
        // camera may be seen.
        for (int click = 0; click < 2; ++click) QVERIFY(turns().PauseOrResumeCycle());
        setRight(Right::LiveView, "desk", true);
        QVERIFY(turns().NextCycle());
        QCOMPARE(shown(), QString("desk"));
    }

    void aRemovedCameraGoesAlsoWhileNobodyElseMayBeSeen()
    {
        // Two cases: door belongs to the list, yard is only a guest in it. Either must leave the
        // window when it is removed.
        for (const char* removed : {"door", "yard"}) {
            // The first round takes these rights away, and without them start() would fail in the
            // second.
            for (const char* camera : {"door", "desk"}) setRight(Right::LiveView, camera, true);
            QVERIFY(start({"door", "desk"}));
            QVERIFY(m_pane->TemporaryPreview(removed, 0));
            QCOMPARE(shown(), QString(removed));
            for (const char* camera : {"door", "desk"}) setRight(Right::LiveView, camera, false);
            // Without a successor the window becomes empty and free; it must not keep the removed
            // camera as it does at an ordinary turn.
            m_pane->StopCamera(removed);
            QCOMPARE(shown(), QString());
            QVERIFY(m_pane->IsFree());
        }
    }

    void theClockGivesTurns()
    {
        // A time of 0 seconds is raised to 1, so the clock can't run without a pause.
        QVERIFY(start({"door", "desk"}, 0));
        QCOMPARE(turns().GetCycleTime(), 1);
        QTRY_COMPARE(shown(), QString("desk"));
        QVERIFY(turns().PauseOrResumeCycle());
        // A new time set while the turns are held must not start the clock. The wait of 1200 ms is
        // longer than the turn of 1000 ms, so a running clock would have shown door.
        turns().SetCycleTime(1);
        QTest::qWait(1200);
        QCOMPARE(shown(), QString("desk"));
        QVERIFY(turns().PauseOrResumeCycle());
        // After going on the turn begins anew: 500 ms of its 1000 ms have passed, so desk still
        // stays. Time spent on hold is not counted.
        QTest::qWait(500);
        QCOMPARE(shown(), QString("desk")); // a whole turn
        QTRY_COMPARE(shown(), QString("door"));
        // One start, one hold and one release. The turns that the clock gives in between change
        // the camera but not the state.
        QCOMPARE(m_states.join(" "), QString("1 2 1"));
        // The hold belongs to the turns that were held. When others are started, their clock runs
        // at once.
        QVERIFY(turns().PauseOrResumeCycle());
        QVERIFY(start({"yard", "desk"}, 1)); // others aren't held
        QTRY_COMPARE(shown(), QString("desk"));
        // The device has the key "lighthouse", so the stored "candle" fails and safe gives no
        // picture. Its turn must end all the same, as nobody has begun to type.
        m_site->FindCamera("safe")->SetStreamKey("candle", true);
        QVERIFY(start({"safe", "yard"}, 1)); // nobody types the wrong key that is stored
        QTRY_COMPARE(shown(), QString("yard"));
    }

    void itsButtonsSteerTheTurns()
    {
        using Live = CLiveViewMenuMgr;
        // This window replaces the one from init() and gets just the buttons named here, so that
        // each can be found by its tip.
        m_pane = makePlayWindow(
            nullptr, {Live::Screenshot, Live::PauseTurns, Live::PreviousCamera, Live::NextCamera, Live::TurnTime});
        m_pane->move(100, 400);
        // Only a visible button counts, so a null pointer means that it is not offered at the
        // moment.
        const auto find = [this](const char* text) -> QToolButton* {
            for (auto* button : m_pane->findChildren<QToolButton*>())
                if (button->toolTip() == text && button->isVisible()) return button;
            return nullptr;
        };
        const auto click = [&](const char* text) {
            QToolButton* button = find(text);
            if (!button) return QString("no button");
            QTest::mouseClick(button, Qt::LeftButton);
            QTest::qWait(20); // the entry is chosen later
            return shown();
        };
        m_pane->StartPreview("yard", 0);
        // Two places, the first above the window and the second inside it, with events handled in
        // between. Otherwise the mouse would never be seen to enter.
        for (const int place : {-90, 50}) { // it comes from outside
            QCursor::setPos(m_pane->mapToGlobal({50, place}));
            QCoreApplication::processEvents();
        }
        QTRY_VERIFY(find("Screenshot"));
        // With a single camera there are no turns to steer, so the buttons for them stay away.
        QVERIFY(!find("Next camera"));

        // The setting rules the ordinary tools only. Without the tool bar the screenshot button is
        // gone, but the buttons for the turns must still work.
        for (const bool hasTools : {true, false}) {
            m_site->SetSetting("playWindowToolBar", hasTools);
            QVERIFY(start({"door", "desk"}));
            QCOMPARE(click("Next camera"), QString("desk")); // there is no picture yet
            QTRY_VERIFY(turns().IsPlaying());
            QCOMPARE(bool(find("Screenshot")), hasTools);
            QCOMPARE(click("Previous camera"), QString("door"));
            click("Stay with this camera");
            QVERIFY(turns().IsCyclePaused());
            click("Go on");
            QVERIFY(!turns().IsCyclePaused());
            QCOMPARE(find("How long each camera is shown")->text(), QString("60 s"));
            // The menu is open while a turn passes. It must survive the change of camera and still
            // act on the turns; the choice by keys then sets 5 seconds, and the button shows the
            // new time.
            click("How long each camera is shown");
            turns().NextCycle(); // the next turn may come meanwhile
            QTRY_VERIFY(turns().IsPlaying());
            auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
            QVERIFY(menu);
            QTest::keyClick(menu, Qt::Key_Down);
            QTest::keyClick(menu, Qt::Key_Return);
            QTRY_COMPARE(turns().GetCycleTime(), 5);
            QCOMPARE(find("How long each camera is shown")->text(), QString("5 s"));
            // Starting one camera ends the turns, and their buttons must go with them.
            m_pane->StartPreview("yard", 0);
            QTRY_VERIFY(turns().IsPlaying());
            QVERIFY(!find("Next camera"));
        }
        m_site->SetSetting("playWindowToolBar", true);

        QVERIFY(start({"door", "desk"}));
        m_site->SetOnline("recorder", false);
        // Nobody can be shown offline, yet the button for the next camera must stay: it is the way
        // back once the device is there again. Door was on at the start and desk comes in the end,
        // so the failed click has not used up the turn of desk.
        QCOMPARE(click("Next camera"), QString());
        QVERIFY(!findTip(*m_pane).isEmpty() && !find("Screenshot"));
        m_site->SetOnline("recorder", true);
        QCOMPARE(click("Next camera"), QString("desk"));
    }

    void aTurnWaitsForAHandAtItsButtons() // else the click would reach the next camera
    {
        m_pane = makePlayWindow(nullptr, {CLiveViewMenuMgr::PauseTurns, CLiveViewMenuMgr::NextCamera});
        m_pane->move(100, 400);
        QVERIFY(start({"door", "desk"}));
        QTRY_VERIFY(turns().IsPlaying());
        for (const int place : {-90, 50}) { // it comes from outside
            QCursor::setPos(m_pane->mapToGlobal({50, place}));
            QCoreApplication::processEvents();
        }
        const auto button = [this] {
            for (auto* each : m_pane->findChildren<QToolButton*>())
                if (each->isVisible() && each->toolTip() == "Next camera") return each;
            return static_cast<QToolButton*>(nullptr);
        };
        QTRY_VERIFY(button());
        // The mouse rests on the button before the turn is cut to one second. The other way round,
        // the turn could pass while the button is still looked for.
        QCursor::setPos(button()->mapToGlobal({5, 5}));
        turns().SetCycleTime(1);
        // This is longer than the turn of 1000 ms, so only the mouse at the button can have kept
        // door.
        QTest::qWait(1500);
        QCOMPARE(shown(), QString("door"));
        QCursor::setPos(m_pane->mapToGlobal({-90, -90}));
        QTRY_COMPARE(shown(), QString("desk"));
    }

    void aTurnWaitsForWhoeverIsBusyWithItsPicture()
    {
        using Live = CLiveViewMenuMgr;
        // The same entry starts and ends an activity, so one function serves both columns of the
        // table.
        const auto switches = [](Live::LiveViewActionType entry) {
            return [=](PaneWindow& pane) { pane.OnLiveViewActionTriggered(entry, -1, 1); };
        };
        const auto clickDots = [](PaneWindow& pane) {
            QTest::mouseClick(pane.findChild<QToolButton*>("m_pExtendBtn"), Qt::LeftButton);
        };
        // Each case names the camera that is on first, the tip that the hold button must have
        // while somebody is busy, and how that begins and ends. An open menu delays the turn too,
        // but the tip then stays the usual one.
        const struct {
            const char *first, *tip;
            std::function<void(PaneWindow&)> begin, end;
        } cases[] = {
            {"door", "Waits while you record. Go on", switches(Live::StartRecording), switches(Live::StartRecording)},
            {"door", "Waits while you talk. Go on", switches(Live::StartAudio), switches(Live::StartAudio)},
            {"door", "Waits while you look closer. Go on",
                [=](PaneWindow& pane) {
                    switches(Live::OpenDigitalZoom)(pane); // nothing is framed yet
                    takeMessages();                        // what it tells would lie over the next one
                },
                switches(Live::OpenDigitalZoom)},
            {"oven", "Waits while you measure. Go on", switches(Live::MeasureTemperature),
                switches(Live::MeasureTemperature)},
            {"safe", "Waits while you type. Go on",
                [](PaneWindow& pane) { QTest::keyClicks(pane.findChild<QLineEdit*>(), "lig"); },
                [](PaneWindow& pane) { pane.findChild<QLineEdit*>()->clear(); }},
            {"door", "Stay with this camera",
                [=](PaneWindow& pane) {
                    pane.setGeometry(500, 400, 200, 120); // there is no room for all buttons
                    for (const int place : {-90, 50}) QCursor::setPos(pane.mapToGlobal({50, place}));
                    // If this fails, it leaves only the lambda. The test is marked as failed but
                    // runs on.
                    QTRY_VERIFY(pane.findChild<QWidget*>("m_pExtendBtn"));
                    clickDots(pane);
                },
                clickDots},
            {"door", "Stay with this camera", [](PaneWindow& pane) { openMenu(inside(pane).ui.live); },
                [](PaneWindow&) { QApplication::activePopupWidget()->close(); }},
        };
        // Every case gets its own window, and all of them run side by side, so one wait serves the
        // whole table.
        std::vector<std::unique_ptr<PaneWindow>> panes;
        const auto shown = [&](const char* camera) { // in how many of them
            return std::count_if(panes.begin(), panes.end(),
                [=](const auto& pane) { return pane->GetPreviewCamera()->GetID() == camera; });
        };
        const auto tip = [&](size_t i) {
            return inside(*panes[i]).ui.liveMenu->FindEntry(Live::PauseTurns)->toolTip();
        };
        for (const auto& c : cases) {
            panes.push_back(makePlayWindow(nullptr,
                {Live::PauseTurns, Live::PreviousCamera, Live::NextCamera, Live::TurnTime, Live::Screenshot,
                    Live::StartRecording, Live::OpenDigitalZoom, Live::Stream, Live::SwitchToInstantPlayback}));
            // The turns start with 60 seconds and are cut to one only after the activity has
            // begun. With a short turn from the start, desk could come before anybody is busy.
            panes.back()->StartTurns({c.first, "desk"}, {0, 0}, 60);
            // Safe has no picture before its key is typed, so there the input field is what to
            // wait for.
            QTRY_VERIFY(inside(*panes.back()).ui.preview->IsPlaying() || panes.back()->findChild<QLineEdit*>());
            c.begin(*panes.back());
            inside(*panes.back()).ui.preview->SetCycleTime(1);
        }
        // More than a whole turn of 1000 ms passes, and none of the windows may have gone on to
        // desk.
        QTest::qWait(1500);
        QCOMPARE(shown("desk"), 0);
        for (size_t i = 0; i < panes.size(); ++i) QCOMPARE(tip(i), QString(cases[i].tip));
        for (size_t i = 0; i < panes.size(); ++i) cases[i].end(*panes[i]);
        // When the activity ends, the turn begins anew: after 600 of 1000 ms desk must not be
        // there yet. A clock that had merely been covered up would switch at once.
        QTest::qWait(600);
        QCOMPARE(shown("desk"), 0); // a whole turn
        for (size_t i = 0; i < panes.size(); ++i) QCOMPARE(tip(i), QString("Stay with this camera"));
        QTRY_COMPARE(shown("desk"), int(panes.size()));
        takeMessages();
    }

    void whoeverOrdersTheNextOneEndsThat()
    {
        using Live = CLiveViewMenuMgr;
        m_pane = makePlayWindow(nullptr, {Live::PauseTurns, Live::PreviousCamera, Live::NextCamera});
        const auto choose = [this](Live::LiveViewActionType entry) { m_pane->OnLiveViewActionTriggered(entry, -1, 1); };
        const auto pause = [this] { return inside(*m_pane).ui.liveMenu->FindEntry(Live::PauseTurns); };
        // All six pairs are tried: held or not, with each of the three orders.
        for (const bool isPaused : {false, true})
            for (const auto order : {Live::PauseTurns, Live::PreviousCamera, Live::NextCamera}) {
                QVERIFY(start({"door", "desk", "yard"}));
                QTRY_VERIFY(turns().IsPlaying());
                if (isPaused) choose(Live::PauseTurns);
                for (const auto entry : {Live::StartRecording, Live::StartAudio}) choose(entry);
                // Recording and talking go on together, and the tip gives the recording as the
                // reason.
                QTRY_COMPARE(pause()->toolTip(), QString("Waits while you record. Go on"));
                takeMessages();
                // An order from the user doesn't wait for the activity. From door, the one before
                // is yard, by going round the list; the other two orders lead to desk. The hold
                // button, too, moves on at once here instead of holding the turns.
                choose(order);
                QCOMPARE(shown(), QString(order == Live::PreviousCamera ? "yard" : "desk"));
                // Only the first two messages are compared: the end of the recording comes before
                // that of the talk, and both still carry the name of Door.
                QCOMPARE(takeMessages().mid(0, 2),
                    QStringList(
                        {"Door: The recording has ended Another picture took its place", "Door: The talk has ended"}));
                // A hold outlasts the step to the next or previous camera. Only the hold button
                // itself lifts it.
                QCOMPARE(turns().IsCyclePaused(), isPaused && order != Live::PauseTurns);
                QTRY_COMPARE(pause()->toolTip(), QString(turns().IsCyclePaused() ? "Go on" : "Stay with this camera"));
            }
    }

    void aTurnEndsWhatBelongsToItsCamera()
    {
        // The folder is deleted when the test returns, so the records must have arrived before
        // that, and the setting is emptied at the end.
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        const auto* talks = KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::Instance();
        QVERIFY(start({"door", "desk"}));
        const auto choose = [this](CLiveViewMenuMgr::LiveViewActionType entry) {
            m_pane->OnLiveViewActionTriggered(entry, -1, 1);
        };
        // The first round ends door's turn by the next turn, the second ends desk's by stopping
        // the preview. Each must begin without a recording or talk left over from the camera
        // before.
        for (int turn = 0; turn < 2; ++turn) {
            QTRY_VERIFY(turns().IsPlaying());
            QVERIFY(!turns().IsLocalRecording() && !talks->IsTalking());
            choose(CLiveViewMenuMgr::StartRecording);
            choose(CLiveViewMenuMgr::StartAudio);
            QVERIFY(turns().IsLocalRecording() && talks->IsTalking());
            QTest::qWait(200);
            if (turn) m_pane->StopPreview();
            else turns().NextCycle();
            auto* const filer = Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance();
            QVERIFY(filer->FindRunning(m_pane->window(), false).empty()); // the program's end waits for it already
        }
        // Records outside this test's folder are left out, and the names are sorted because the
        // order in which the files are finished is not fixed.
        const auto owners = [&] { // earlier records may still be on their way
            QStringList names;
            for (const site::SavedFile& file : site::GetSavedFiles())
                if (QString::fromStdString(file.path).startsWith(folder.path()))
                    names << QString::fromStdString(file.ownerName);
            names.sort();
            return names.join(" ");
        };
        // One record for each camera, under the name of the camera it shows, though another was on
        // when it was finished.
        QTRY_COMPARE(owners(), QString("Desk Door"));
        m_site->SetSetting("captureFolder", {});
    }

    void aRecordGoesOnWhileNobodyElseHasATurn()
    {
        QVERIFY(start({"door"}));
        QTRY_VERIFY(turns().IsPlaying());
        // The only camera follows itself. It must not be started again: the picture is checked
        // right after the call, without waiting, so a restart would show.
        QVERIFY(turns().NextCycle());
        QVERIFY(turns().IsPlaying());
    }

    void theNextOneMayBeSeenAlready()
    {
        QVERIFY(start({"door", "desk"}));
        // Desk comes early as a guest, and then its own turn comes. That has to succeed and leave
        // desk playing.
        QVERIFY(turns().TemporaryPreview("desk", 0));
        QTRY_VERIFY(turns().IsPlaying());
        QVERIFY(turns().NextCycle());
        QCOMPARE(shown(), QString("desk"));
        QTRY_VERIFY(turns().IsPlaying());
        QVERIFY(turns().TemporaryPreview("all", 1));
        QCOMPARE(turns().GetLastStreamType(), 0); // it has no other one
    }

    void aCameraWhoseTimeIsUpMakesRoom()
    {
        // The turn lasts 60 seconds, far longer than the comparison below waits, so only porch's
        // own time limit can bring desk.
        QVERIFY(start({"porch", "desk"}));
        QCOMPARE(shown(), QString("porch"));
        QTRY_COMPARE(shown(), QString("desk"));
        QVERIFY(turns().IsCycling());
    }

    void theTurnsGoOnWhateverACameraTells()
    {
        // In the first case a refused stream is replaced by another and door keeps its turn. In
        // the second, door is found to be gone, so the turn passes to desk.
        const struct {
            std::vector<site::Fault> faults;
            const char* shown;
        } cases[]{
            {{{"Connect", "door", 0, {50, 23}, 1}}, "door"}, // another stream is tried
            {{{"Connect", "door", 0, {50, 10}}, {"CGetChannelInfoComm", "door", 0, {17, 4514}, 1}}, "desk"}, // removed
        };
        for (const auto& c : cases) {
            for (const site::Fault& fault : c.faults) m_site->AddFault(fault);
            QVERIFY(m_pane->StartTurns({"door", "desk"}, {3, 3}, 60));
            QTRY_VERIFY(turns().IsPlaying());
            tell(c.shown, {24, 1}); // it wants to be started again
            // The notice needs time to arrive. Without this wait the next check could be met by
            // the state before it.
            QTest::qWait(100);
            QTRY_VERIFY(turns().IsCycling() && turns().IsPlaying());
            QCOMPARE(shown(), QString(c.shown));
        }
        takeMessages();
    }

    void eachCameraMayHaveAnotherStream()
    {
        // The fault at door has no count and strikes at both of its streams; that at desk strikes
        // once, so a second try gets through there.
        m_site->AddFault({"Connect", "door", 0, {50, 23}});
        m_site->AddFault({"Connect", "desk", 0, {50, 23}, 1});
        QVERIFY(m_pane->StartTurns({"door", "desk"}, {3, 3}, 60));
        QTest::qWait(100); // neither stream of the first one comes
        QVERIFY(!turns().IsPlaying());
        turns().NextCycle();
        QTRY_VERIFY(turns().IsPlaying());
        QCOMPARE(shown(), QString("desk"));
        // Desk was asked for type 3, was refused, and plays type 0. The choice is made for each
        // camera by itself, not taken over from door.
        QCOMPARE(turns().GetLastStreamType(), 0); // not the one that was refused
        m_site->ClearFaults();
    }

    void theCloudsTimeIsUp()
    {
        QVERIFY(start({"door", "desk"}));
        QTRY_VERIFY(turns().IsPlaying());
        // The live picture runs on behind the recent past. When its time is up there, it must come
        // back with the return to the live view.
        m_pane->StartInstantPlayback(m_pane->GetPreviewCamera(), 60);
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        tell("door", {25, 3});
        QTRY_VERIFY(!turns().IsPlaying());
        m_pane->ReturnToLiveView();
        QTRY_VERIFY(turns().IsPlaying());

        // On hold the turn can't simply pass on when the time is up. The window offers a button to
        // continue instead, and recording and talk end together with the picture.
        turns().PauseOrResumeCycle(); // whoever does that wants this camera
        QVERIFY(turns().StartRecord());
        const auto* talks = KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::Instance();
        m_pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::StartAudio, -1, 1);
        QVERIFY(talks->IsTalking());
        takeMessages();
        tell("door", {25, 3});
        QTRY_VERIFY(m_pane->findChild<QPushButton*>("m_pContinueBtn"));
        QVERIFY(!turns().IsPlaying() && !turns().IsLocalRecording() && !talks->IsTalking());
        QVERIFY(takeMessages().contains("Door: The talk has ended"));
        m_pane->findChild<QPushButton*>("m_pContinueBtn")->click();
        // Continuing brings back the same camera, and the turns are still held.
        QTRY_VERIFY(turns().IsPlaying() && turns().IsCyclePaused());
        QCOMPARE(shown(), QString("door"));

        m_pane->StartInstantPlayback(m_pane->GetPreviewCamera(), 60);
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        tell("door", {25, 3});
        QTRY_VERIFY(!turns().IsPlaying());
        // This fault would strike if live view were started once more. That it is still unused
        // after StopPreview() proves that nothing was started; it is then cleared, as cleanup()
        // accepts no unused fault.
        m_site->AddFault({"StartPreview", "door", 0, {50, 5}, 1});
        m_pane->StopPreview();
        QCOMPARE(idleFaults(), QString("StartPreview at door")); // it isn't started to be stopped
        m_site->ClearFaults();
    }

    void nothingIsToldOfACameraWhoseTurnIsOver()
    {
        using Event = KestPlayWindow::CLiveViewEvent;
        bool isTold = false;
        connect(&turns(), &CLiveViewController::SignalUpdateLiveViewState, this,
            [&](const Event& event) { isTold |= event.GetState() == Event::Lost; });
        for (const bool isLast : {false, true}) {
            QVERIFY(start({"door", "desk"}));
            QTRY_VERIFY(turns().IsPlaying());
            tell("door", {7, 0, {50, 10}});
            // Sleeping blocks this thread on purpose. QTest::qWait() would handle events and
            // deliver the loss while it is still door's turn.
            QThread::msleep(200); // it waits for the GUI thread
            if (isLast) m_pane->StopPreview();
            else turns().NextCycle();
            // Now the waiting event is handled, after the turn or the preview has ended, and must
            // be dropped.
            QTest::qWait(20);
            QVERIFY(!isTold);
        }
    }

    void aHostMayCloseTheWindowWhenTurnsEnd()
    {
        enum { Others, Nothing, Closed };
        for (const int next : {Others, Nothing, Closed}) {
            m_pane = makePlayWindow();
            QVERIFY(start({"door", "desk"}));
            int heard = 0;
            // Connected after the start, so the first state heard is that of the end. The handler
            // destroys the window while one of its own methods still runs, which must not touch it
            // afterwards.
            connect(m_pane.get(), &PaneWindow::SignalUpdateSingalCycleState, this, [&] {
                ++heard;
                m_pane.reset();
            });
            if (next == Others) start({"yard", "desk"});
            if (next == Nothing) m_pane->StopPreview();
            if (next == Closed) m_pane.reset();
            QVERIFY(!m_pane);
            // New turns and a stopped preview are told once, before the window goes. Destroying
            // the window tells nothing.
            QCOMPARE(heard, int(next != Closed));
        }
    }

    void aHostMayCloseTheWindowWhenNobodyCanBeShown()
    {
        // Yard is refused as a guest, desk as the successor in the list. In both cases the window
        // is destroyed by the handler of the error code.
        for (const char* refused : {"yard", "desk"}) {
            m_pane = makePlayWindow();
            auto* const window = qobject_cast<CStreamPlayWindow*>(m_pane.get()); // the other kind tells no codes
            if (!window) return;
            connect(window, &CStreamPlayWindow::signalUploadPrevieErrorCode, this, [this] { m_pane.reset(); });
            QVERIFY(start({"door", "desk"}));
            QTRY_VERIFY(turns().IsPlaying());
            const bool isForAWhile = refused == QString("yard");
            m_site->AddFault({"StartPreview", refused, 0, {50, 5}, 1});
            // The call must still return false although the window has gone during it.
            if (isForAWhile) QVERIFY(!m_pane->TemporaryPreview(refused, 0));
            else {
                // With desk and door both refused, the list has nobody left when door's time is
                // up, and the window has to report the failure.
                m_site->AddFault({"StartPreview", "door", 0, {50, 5}, 1});
                tell("door", {25, 3}); // the cloud's time is up
            }
            QTRY_VERIFY(!m_pane);
        }
    }

    void aRemovedCameraDropsOut()
    {
        // Door is listed twice. Removing it must take both entries, which leaves only yard in the
        // queue.
        QVERIFY(start({"door", "desk", "door", "yard"}));
        m_pane->StopCamera("desk"); // it wasn't its turn
        QCOMPARE(shown(), QString("door"));
        m_site->RemoveCamera("door");
        m_pane->StopCamera("door");
        QCOMPARE(shown(), QString("yard"));
        QCOMPARE(m_pane->GetPreviewCycleQueue().size(), size_t(1));
        // When a guest is removed, the window goes back to the turns. When the last listed camera
        // goes, it becomes empty and the turns end, which makes the "0" of the states.
        QVERIFY(turns().TemporaryPreview("desk", 0));
        m_pane->StopCamera("desk");
        QCOMPARE(shown(), QString("yard"));
        m_pane->StopCamera("yard");
        QCOMPARE(shown(), QString());
        QCOMPARE(m_states.join(" "), QString("1 0"));
    }
};

// Runs the whole class for both kinds of window and returns the result as exit code. The moc file
// is included below because the class with Q_OBJECT stands in a source file.
int main(int argc, char** argv) { return testBothKinds<PaneTurnsTest>(argc, argv); }
#include "PaneTurnsTest.moc"
