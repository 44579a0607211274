// A camera that follows people by itself, and a recorder's cameras in one picture.
#include "KestGUIToolkit/BaseDialog.h"
#include "Site/Dome.h"
#include "Site/Mosaic.h"
#include "Support/BothKinds.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "controller/LiveView/DeviceCfgManager.h"
#include "ui/PTZ/PTZControl.h"
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>
#include <QTimer>

// Each test starts one or two windows with play(), chooses automatic tracking or double-clicks in
// the picture, and compares the menu entry or the enlarged camera with the device's state. The
// windows are locals of the tests, so that two of them can show the same camera and be checked
// against each other. Many cases delay an answer with AddFault() and then change the picture or
// the choice, to see that late answers do no harm. entry() opens the menu and thereby asks the
// camera; tests that must not ask read the text of the action directly.
class PaneTrackingTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    using Dialog = KestGUIToolkit::CBaseDialogWithBottom;
    using Pane = std::unique_ptr<PaneWindow>;

    // Ends the program if no picture comes: QVERIFY returns without a value and can't be used in a
    // function that returns a window.
    static Pane play(const char* camera)
    {
        Pane pane = makePlayWindow(nullptr, {CLiveViewMenuMgr::AutoTracking, CLiveViewMenuMgr::StopLiveView});
        pane->StartPreview(camera, 0);
        if (!QTest::qWaitFor([&] { return inside(*pane).ui.preview->IsPlaying(); })) qFatal("no picture");
        return pane;
    }
    // Opening the menu asks the camera, but the text is read at once, before an answer can count.
    // Callers therefore repeat it with QTRY_COMPARE. An empty text means that the entry isn't
    // visible.
    static QString entry(const Pane& pane) // as the menu offers it
    {
        pane->OnShowMenu({});
        const QAction* action = inside(*pane).ui.liveMenu->GetAction(CLiveViewMenuMgr::AutoTracking);
        const QString text = action->isVisible() ? action->text() : QString();
        inside(*pane).ui.liveMenu->HideMenu();
        return text;
    }
    static void choose(const Pane& pane) { pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::AutoTracking, -1, 1); }
    // Answers the questions that come up until isDone holds and returns their number, or -1 if it
    // never held in time. A timer does the clicking because a modal dialog runs its own event
    // loop, in which timers still fire.
    static int answer(bool yes, const std::function<bool()>& isDone) // questions
    {
        int questions = 0;
        QTimer look;
        connect(&look, &QTimer::timeout, [&] {
            auto* dialog = qobject_cast<Dialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            ++questions;
            (yes ? dialog->GetConfirmBtn() : dialog->GetCancelBtn())->click();
        });
        look.start(10);
        return QTest::qWaitFor(isDone) ? questions : -1;
    }

private slots:
    void init()
    {
        // "far" begins zoomed in, unlike "dome". The first four cameras of the recorder also
        // appear together in "all", and the two devices with serial number 7 differ in their
        // version.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                   {"id": "former", "name": "Former", "serialNo": "7", "version": "1"},
                                   {"id": "updated", "name": "Updated", "serialNo": "7", "version": "2"}],
                       "groups": [{"id": "square", "name": "Square", "channels": [
                           {"id": "dome", "name": "Dome", "deviceID": "recorder", "no": 1, "dome": {},
                               "abilities": {"EventAbility": {"track": {"supported": true}}}},
                           {"id": "far", "name": "Far", "deviceID": "recorder", "no": 2, "dome": {"zoom": 4},
                               "abilities": {"EventAbility": {"track": {"supported": true}}}},
                           {"id": "wall", "name": "Wall", "deviceID": "recorder", "no": 3},
                           {"id": "gate", "name": "Gate", "deviceID": "recorder", "no": 4},
                           {"id": "new", "name": "New", "deviceID": "updated", "no": 1, "dome": {},
                               "abilities": {"EventAbility": {"track": {"supported": true}}}},
                           {"id": "all", "name": "All", "deviceID": "recorder", "no": 97, "kind": 2}]}]})"),
            QString());
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    // The entry must show what the camera does, whoever switched it, and must not take over
    // answers that belong to a camera shown before.
    void theEntryFollowsTheCamera()
    {
        const Pane pane = play("dome");
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
        choose(pane);
        QTRY_COMPARE(entry(pane), QString("DisableAuto-tracking"));
        const Pane other = play("dome"); // it asks the camera, too
        QTRY_COMPARE(entry(other), QString("DisableAuto-tracking"));
        for (const char* text : {"EnableAuto-traking", "DisableAuto-tracking"}) { // switched elsewhere
            choose(other);
            QTRY_COMPARE(entry(other), QString(text));
            QTRY_COMPARE(entry(pane), QString(text));
            // Puts the camera back, because a zoomed one would raise a question at the next
            // choice, and nobody answers it here.
            m_site->Change<site::Dome>("dome", [](site::Dome& dome) { dome.Place({}); }); // it has zoomed in
        }
        QTest::qWait(50); // the device answers one question after the other
        // The dome's state arrives after 500 and its next order is refused. Meanwhile the window
        // turns to "wall", which has no such entry. The wait of 700 outlasts both answers: the
        // entry must stay away, but the refusal is still told under the dome's name.
        m_site->AddFault({"NET_DVR_GetDVRConfig", "recorder", 500, {}});
        m_site->AddFault({"NET_DVR_SetDVRConfig", "recorder", 0, {50, 10}, 1});
        entry(pane); // asks the dome, whose answers come too late
        choose(pane);
        pane->StartPreview("wall", 0);
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        QTest::qWait(700);
        QCOMPARE(entry(pane), QString());
        QVERIFY(takeMessages().value(0).startsWith("Dome: OperationFailed"));
        QCOMPARE(idleFaults(), QString());
        m_site->AddFault({"NET_DVR_SetDVRConfig", "recorder", 0, {50, 10}, 1});
        using Devices = KestPlayWindow::CDeviceCfgManager;
        // Has to listen before the choice is made, or the signal could be missed.
        const QSignalSpy told(Fundo::CSingleton<Devices>::Instance(), &Devices::SignalTrackEnableFinished);
        choose(other);
        QTRY_VERIFY(!findMessages().isEmpty());
        QVERIFY(takeMessages().value(0).startsWith("Dome: OperationFailed"));
        // While nothing has been signalled the value reads as 0, so the comparison just waits on.
        QTRY_COMPARE(told.value(0).value(0).toInt(), 2); // it still follows people
        QTRY_COMPARE(entry(other), QString("DisableAuto-tracking"));
        pane->StartPreview("dome", 0);
        QTRY_COMPARE(entry(pane), QString("DisableAuto-tracking"));
        choose(pane);
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
    }

    // The first request for the camera's abilities fails once. The entry can appear only if the
    // window asks again by itself.
    void aLostAnswerIsAskedForAgain()
    {
        m_site->AddFault({"GetEventAbility", "new", 0, {50, 10}, 1}); // the host doesn't know it yet
        const Pane pane = play("new");
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
    }

    // Steering by hand ends the tracking, and the entry has to follow without the menu being
    // opened.
    void whoeverSteersEndsIt()
    {
        const Pane pane = play("dome");
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
        choose(pane);
        // Read directly from here on: entry() would ask the camera and so hide a missing notice.
        const QAction* offered = inside(*pane).ui.liveMenu->GetAction(CLiveViewMenuMgr::AutoTracking);
        QTRY_COMPARE(offered->text(), QString("DisableAuto-tracking"));
        KestPlayWindow::CPTZControl control;
        control.SetCamera(m_site->FindCamera("dome"), {});
        control.Toggle(kest7310::IPTZState::AutoScan, PtzCommand::Scan, 1);
        QTRY_COMPARE(offered->text(), QString("EnableAuto-traking")); // also for the button that hangs on it
    }

    // An answer that was read before the choice but arrives after it would turn the entry back to
    // the old state.
    void anAnswerOlderThanTheLastChoiceIsDropped()
    {
        const Pane pane = play("dome");
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
        const QAction* offered = inside(*pane).ui.liveMenu->GetAction(CLiveViewMenuMgr::AutoTracking);
        QTest::qWait(50); // until that was answered
        site::Fault late{"NET_DVR_GetDVRConfig", "recorder", 300, {}, 1};
        // The state is read right away and only its delivery takes 300. Otherwise the late reading
        // would already contain the new choice.
        late.onlyAnswer = true;
        m_site->AddFault(late);
        entry(pane);
        QTest::qWait(50); // the state has been read, but is still under way
        choose(pane);
        QTRY_COMPARE(offered->text(), QString("DisableAuto-tracking"));
        // Forty looks 10 ms apart cover 400 ms, longer than the late answer takes. A single
        // comparison could miss a short relapse.
        for (int i = 0; i < 40; ++i, QTest::qWait(10)) QCOMPARE(offered->text(), QString("DisableAuto-tracking"));
    }

    // The order takes 100 and the picture is away for 200, so the answer comes while no camera is
    // shown. The new picture must still bring the right state, and the entry must work again.
    void aPictureThatComesBackBringsTheEntry() // also when the camera has answered meanwhile
    {
        const Pane pane = play("dome");
        PreviewController& preview = *inside(*pane).ui.source;
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
        m_site->AddFault({"NET_DVR_SetDVRConfig", "recorder", 100, {}, 1});
        choose(pane);
        preview.StopLiveView(); // as a refused start leaves it
        QTest::qWait(200);
        preview.StartLiveView("dome", 0);
        QTRY_COMPARE(entry(pane), QString("DisableAuto-tracking"));
        choose(pane);
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
    }

    // The order is still under way when the same camera is started again. Its result counts for
    // the new picture too, and reading the action without opening the menu shows that it does.
    void anOrderCountsForTheNextPictureOfItsCamera()
    {
        const Pane pane = play("dome");
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
        m_site->AddFault({"NET_DVR_SetDVRConfig", "recorder", 300, {}, 1});
        choose(pane);
        pane->StartPreview("dome", 0);
        const QAction* offered = inside(*pane).ui.liveMenu->GetAction(CLiveViewMenuMgr::AutoTracking);
        QTRY_COMPARE(offered->text(), QString("DisableAuto-tracking"));
    }

    // Both windows offer to enable tracking and both are taken at their word. If the second choice
    // merely toggled the camera, it would switch off what the first has switched on.
    void whoeverChoosesItGetsWhatTheEntrySays() // also when somebody else has chosen the same
    {
        const Pane pane = play("dome"), other = play("dome");
        // The list holds references because a unique_ptr can't be copied into it.
        for (const Pane& each : {std::cref(pane), std::cref(other)})
            QTRY_COMPARE(entry(each), QString("EnableAuto-traking"));
        QTest::qWait(50); // until that was answered
        choose(pane);
        choose(other);
        for (const Pane& each : {std::cref(pane), std::cref(other)})
            QTRY_COMPARE(entry(each), QString("DisableAuto-tracking"));
    }

    // Tracking needs a camera that is zoomed out, so the user is asked first. Refusing changes
    // nothing, a confirmation given after the camera has changed counts for nothing, and only a
    // valid one zooms out and then begins to track.
    void aZoomedCameraZoomsOutFirst()
    {
        const Pane pane = play("far");
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
        // The camera starts at a zoom of 4, so falling below 1.5 shows that it has really moved.
        const auto isZoomedOut = [] { return site::FindLook("far")->view.zoom < 1.5; };
        QElapsedTimer clock;
        clock.start();
        choose(pane);
        choose(pane); // the camera is still asked
        // Runs on for 200 ms instead of stopping at the first question, so that a second one, from
        // the second choice, would be counted.
        QCOMPARE(answer(false, [&] { return clock.hasExpired(200); }), 1);
        QVERIFY(!isZoomedOut());
        QTimer look;
        connect(&look, &QTimer::timeout, [&] {
            // Starting another camera may destroy the dialog. The QPointer becomes null then, and
            // the second check keeps the click from using it.
            const QPointer<Dialog> dialog = qobject_cast<Dialog*>(QApplication::activeModalWidget());
            if (dialog) pane->StartPreview("dome", 0); // while it asks
            if (dialog) dialog->GetConfirmBtn()->click();
        });
        look.start(10);
        choose(pane);
        QTRY_VERIFY(pane->GetPreviewCamera() != m_site->FindCamera("far"));
        look.stop();
        QTest::qWait(200);
        // The confirmation came for a camera that was no longer shown, so "far" has to keep its
        // zoom.
        QVERIFY(!isZoomedOut());
        pane->StartPreview("far", 0);
        QTRY_COMPARE(entry(pane), QString("EnableAuto-traking"));
        choose(pane);
        QCOMPARE(answer(true, isZoomedOut), 1);
        QTRY_COMPARE(entry(pane), QString("DisableAuto-tracking"));
        QCOMPARE(takeMessages(), QStringList());
    }

    // A double click with Ctrl in the picture of many cameras enlarges the one under the mouse,
    // and the next one brings all of them back. Other double clicks and other pictures must leave
    // the device alone.
    void aDoubleClickEnlargesOneOfManyCameras()
    {
        const Pane pane = play("all"), single = play("wall");
        // The window only signals the double click; this stands in for the host, which decides to
        // scale. The lambda's reference is bound to the window itself and not to the wrapper in
        // the list, so it stays valid after the loop.
        for (const Pane& each : {std::cref(pane), std::cref(single)})
            connect(each.get(), &PaneWindow::SignalLiveViewPlayWindowDoubleClick, each.get(),
                [&each](int x, int y, bool isZeroChannel) {
                    if (isZeroChannel) each->ScaleZeroChannel(x, y);
                });
        // Asks the site and not the window, so it tells what has really reached the recorder;
        // empty means that none is enlarged.
        const auto enlarged = [] {
            const kest7310::ICamera* camera = site::FindEnlargedCamera("recorder", 97);
            return camera ? QString::fromStdString(camera->GetID()) : QString();
        };
        const auto click = [](const Pane& window, Qt::KeyboardModifiers keys, double x, double y) {
            const QSize size = inside(*window).ui.live->size();
            QTest::mouseDClick(
                inside(*window).ui.live, Qt::LeftButton, keys, {int(size.width() * x), int(size.height() * y)});
        };
        // Neither a double click without Ctrl nor one in the picture of a single camera may
        // enlarge anything.
        click(pane, {}, 0.2, 0.7);
        click(single, Qt::ControlModifier, 0.2, 0.7);
        QTest::qWait(50);
        QCOMPARE(enlarged(), QString());
        // The picture shows two by two: "dome" and "far" above, "wall" and "gate" below. So .2, .7
        // meets "wall" and .8, .2 meets "far". While one is enlarged, the place of the click
        // doesn't matter.
        click(pane, Qt::ControlModifier, 0.2, 0.7);
        QTRY_COMPARE(enlarged(), QString("wall"));
        click(pane, Qt::ControlModifier, 0.8, 0.2);
        QTRY_COMPARE(enlarged(), QString());
        click(pane, Qt::ControlModifier, 0.8, 0.2);
        QTRY_COMPARE(enlarged(), QString("far"));
        click(pane, Qt::ControlModifier, 0.8, 0.2);
        QTRY_COMPARE(enlarged(), QString());
        // Each order takes 100, so the second double click comes while the first is under way. It
        // has to count on the first one's result: enlarge, then back, which leaves none enlarged.
        m_site->AddFault({"NET_DVR_SetDVRConfig", "recorder", 100, {}, 2});
        for (int times = 0; times < 2; ++times) click(pane, Qt::ControlModifier, 0.8, 0.2);
        QTest::qWait(400);
        QCOMPARE(enlarged(), QString());
        inside(*pane).ui.gestures->SetMode(COnScreenPtzController::DigitalZoom);
        // Zooms towards the upper left corner until only that part is seen. A click at .8, .8 then
        // lies in "dome"; without converting it to the visible part it would meet "gate".
        for (int step = 0; step < 8; ++step) inside(*pane).ui.gestures->ZoomByWheel({}, 120);
        click(pane, Qt::ControlModifier, 0.8, 0.8); // in what is seen of the picture
        QTRY_COMPARE(enlarged(), QString("dome"));
        // A refused order must be told and must leave "dome" enlarged.
        m_site->AddFault({"NET_DVR_SetDVRConfig", "recorder", 0, {50, 10}, 1});
        click(pane, Qt::ControlModifier, 0.2, 0.2);
        QTRY_VERIFY(!findMessages().isEmpty());
        QVERIFY(takeMessages().value(0).startsWith("All: ScalingFailed"));
        QCOMPARE(enlarged(), QString("dome"));

        // While the window plays the past of one camera, the same double click has no cameras to
        // choose from, so the recorder's picture must stay as it is.
        pane->StartInstantPlaybackAt(m_site->FindCamera("gate"), 60, QDateTime::currentDateTime());
        QTRY_VERIFY(pane->IsInstantPlaybacking());
        QTest::mouseDClick(pane.get(), Qt::LeftButton, Qt::ControlModifier, {30, 30});
        QTest::qWait(100);
        QCOMPARE(enlarged(), QString("dome")); // nobody sees those cameras now
    }
};

int main(int argc, char** argv) { return testBothKinds<PaneTrackingTest>(argc, argv); }
#include "PaneTrackingTest.moc"
