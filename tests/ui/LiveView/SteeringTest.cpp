// A guard steers cameras from their pictures, four of them beside one panel.
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/Dome.h"
#include "Support/BothKinds.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PtzTables.h"
#include "Support/SetRight.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QLineEdit>
#include <QPushButton>
#include <QTest>
#include <QToolButton>
#include <random>

using namespace std::chrono_literals;
using Gestures = COnScreenPtzController;
using Pane = PaneWindow;

// Each test drives real panes, a panel and their manager with Qt events, then asks the simulated
// dome in two ways: orders() lists what it was told, view() and standsStill() show what it did.
// QTest calls init() before each test and cleanup() after it, so a test starts with panes 0 to 3
// playing dome0 to dome3 and pane 0 selected. Answers may come later through the event loop, hence
// the QTRY checks.
class SteeringTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Parent of the panel, the manager and the panes, which go with it. The raw pointers below
    // dangle from cleanup() until init() fills them again, and a test that deletes a pane must
    // take it out of m_panes or put another in its place.
    std::unique_ptr<QWidget> m_window;
    CPTZControlWnd* m_panel = nullptr;
    CPlayWindowsPtzMgr* m_manager = nullptr;
    QVector<Pane*> m_panes;

    // The window passed as parent owns the pane, so the smart pointer lets go of it. Places count
    // row by row in two columns: place 3 lies at (330, 190), the lower right quarter of the 660 by
    // 380 window.
    Pane* open(int place) const
    {
        Pane* pane = makePlayWindow(m_window.get(),
            {CLiveViewMenuMgr::OpenPTZControl, CLiveViewMenuMgr::BallLinkage, CLiveViewMenuMgr::PauseTurns},
            {KestPlayWindow::PlaybackMenuParam::SwitchToLiveView})
                         .release();
        pane->move(330 * (place % 2), 190 * (place / 2));
        return pane;
    }

    static std::string camera(int pane) { return "dome" + std::to_string(pane); }
    static bool plays(const Pane* pane) { return inside(*pane).ui.preview->IsPlaying(); }
    static QPoint at(const Pane* pane, double x, double y) // in fractions of the picture
    {
        return {int(x * inside(*pane).ui.live->width()), int(y * inside(*pane).ui.live->height())};
    }
    static void press(Pane* pane, double x, double y)
    {
        QTest::mousePress(inside(*pane).ui.live, Qt::LeftButton, {}, at(pane, x, y));
    }
    // Builds the event itself, with the left button among those held, so that it counts as a drag.
    // The button that caused it is NoButton, as Qt has it for moves.
    static void move(Pane* pane, double x, double y)
    {
        const QPoint to = at(pane, x, y);
        QMouseEvent event(QEvent::MouseMove, to, inside(*pane).ui.live->mapToGlobal(to), Qt::NoButton, Qt::LeftButton,
            Qt::NoModifier);
        QCoreApplication::sendEvent(inside(*pane).ui.live, &event);
    }
    static void release(Pane* pane, double x, double y)
    {
        QTest::mouseRelease(inside(*pane).ui.live, Qt::LeftButton, {}, at(pane, x, y));
    }
    static void turnWheel(Pane* pane, int delta)
    {
        const QPoint middle = at(pane, .5, .5);
        QWheelEvent event(
            middle, inside(*pane).ui.live->mapToGlobal(middle), {}, {0, delta}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(inside(*pane).ui.live, &event);
    }
    static site::View view(const std::string& camera) { return site::FindLook(camera)->view; }
    // Two looks 30 ms apart must agree in pan, tilt and zoom. A camera that hasn't begun to move
    // stands still too, so a test that expects a movement first has to wait for the opposite.
    static bool standsStill(const std::string& camera)
    {
        const site::View before = view(camera);
        site::LetPass(30ms);
        const site::View after = view(camera);
        return before.pan == after.pan && before.tilt == after.tilt && before.zoom == after.zoom;
    }
    // Gives one text in the order received, such as "ManualTrack 0, ManualTrack 1", so that a test
    // can compare the sequence as well as the calls.
    QString orders(const std::string& camera) const // but for questions
    {
        QStringList all;
        for (const site::DomeOrder& order : m_site->Get<site::Dome>(camera).orders)
            if (!QByteArray(order.call).startsWith("Get")) all += QString("%1 %2").arg(order.call).arg(order.value);
        return all.join(", ");
    }
    QPushButton* button(const char* name) const { return m_panel->findChild<QPushButton*>(name); }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(nullptr, std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    // The cameras have to be loaded before panes can start them by id. Pane 0 is selected only
    // when all four play, so a test can use the panel at once.
    void init()
    {
        QByteArray channels =
            R"({"id": "wall", "name": "Wall", "no": 9}, {"id": "pole", "name": "Pole", "no": 10, "dome": {"turns": "dome0"}})";
        // For i = 2 this gives dome2, named "Dome 2", with the number 3: the first arg() fills
        // both %1, the second fills %2. A message compared further below holds that name.
        for (int i = 0; i < 4; ++i) // of a panoramic device, which changes nothing
            channels += QString(R"(,{"id": "dome%1", "name": "Dome %1", "no": %2, "dome": {"tilt": 45},
                                     "features": ["eagleEye"], "abilities": {"DynChannelAbility": {"3D": true}}})")
                            .arg(i)
                            .arg(i + 1)
                            .toUtf8();
        QCOMPARE(LoadHall(channels), QString());
        m_site->SetSetting("retryMs", 300);
        m_window = std::make_unique<QWidget>();
        m_window->resize(660, 380);
        m_panel = new CPTZControlWnd(m_window.get(), false, false, false);
        m_panel->hide();
        m_panes.clear();
        for (int i = 0; i < 4; ++i) m_panes += open(i);
        m_manager = new CPlayWindowsPtzMgr(m_window.get());
        m_manager->SetPTZControlWnd(m_panel);
        // Ties the panes to the panel, so that selecting one brings its camera there. Whoever
        // replaces a pane has to hand over the list again.
        setPlayWindows(*m_manager, m_panes);
        m_window->show();
        m_window->activateWindow();
        for (int i = 0; i < 4; ++i) m_panes[i]->StartPreview(camera(i));
        QVERIFY(QTest::qWaitFor([this] { return std::all_of(m_panes.begin(), m_panes.end(), plays); }));
        m_panes[0]->SetSelected(true);
    }
    void cleanup()
    {
        // The window goes first, since closing its panes can still order cameras to stop; only
        // after that does it make sense to wait for the queues.
        m_window.reset();
        const auto isQuiet = [] { // else the cameras of the next test hear the last stops
            QCoreApplication::processEvents();
            const PtzQueue::ByCamera& queues = PtzQueue::All();
            return std::none_of(queues.begin(), queues.end(), [](const auto& queue) { return queue.second.IsBusy(); });
        };
        QVERIFY(QTest::qWaitFor(isQuiet));
        QCOMPARE(idleFaults(), QString());
        // A test has to take the messages it causes; what is left over fails it here.
        QCOMPARE(takeMessages(), QStringList());
    }

    void thePanelFollowsTheSelectedPane()
    {
        QCOMPARE(m_panel->GetCamera(), m_panes[0]->GetPreviewCamera());
        QVERIFY(m_panel->isEnabled());
        button("m_pBtn3D")->click();
        QCOMPARE(inside(*m_panes[0]).ui.gestures->GetMode(), int(Gestures::Positioning));
        // The mode belongs to the pane, not to the panel. Pane 1 has none, so the button comes up,
        // and it goes down again when pane 0 is selected.
        m_panes[1]->SetSelected(true);
        QCOMPARE(m_panel->GetCamera(), m_panes[1]->GetPreviewCamera());
        QCOMPARE(inside(*m_panes[1]).ui.gestures->GetMode(), int(Gestures::NoMode));
        QVERIFY(!button("m_pBtn3D")->isChecked());
        m_panes[0]->SetSelected(true);
        QVERIFY(button("m_pBtn3D")->isChecked());
        button("m_pBtnManualTrack")->click();
        QVERIFY(!button("m_pBtn3D")->isChecked() && button("m_pBtnManualTrack")->isChecked());
        m_panes[0]->OnLiveViewActionTriggered(CLiveViewMenuMgr::OpenPTZControl, 0, 0);
        QVERIFY(!button("m_pBtnManualTrack")->isChecked());
        QVERIFY(takeMessages().join("").startsWith("Press and hold")); // and then never again
        m_panes[0]->OnLiveViewActionTriggered(CLiveViewMenuMgr::OpenDigitalZoom, 0, 0);
        QVERIFY(takeMessages().join("").startsWith("Draw a frame"));

        m_panes[0]->StartInstantPlayback(m_panes[0]->GetPreviewCamera(), 30);
        QTRY_VERIFY(m_panes[0]->IsInstantPlaybacking());
        QVERIFY(m_panel->GetCamera() && !m_panel->isEnabled()); // nobody would see it turn
        const tagKB3DPTZCONTROL frame{50, 50, 100, 100};
        const QString ordered = orders("dome0");
        // While a recording is seen, the panel keeps its camera but is disabled, and a frame must
        // order nothing. The 50 ms give a wrong order time to arrive.
        m_panes[0]->Do3DPosition(&frame, false);
        QTest::qWait(50);
        QCOMPARE(orders("dome0"), ordered);
        QVERIFY(!inside(*m_panes[0]).ui.playback->GetPlayer().GetAbilityInfo().bSupportEagleEye);
        m_panes[0]->ReturnToLiveView();
        QVERIFY(m_panel->isEnabled());
        m_panes[0]->Do3DPosition(&frame, false);
        QTRY_VERIFY(orders("dome0") != ordered);
        const QString before = orders("dome0");
        const auto turnsOther = [&] { // once the panel knows what it can do
            m_panes[1]->Do3DPosition(&frame, false);
            return !orders("dome1").isEmpty();
        };
        QTRY_VERIFY(turnsOther());
        QCOMPARE(orders("dome0"), before);
        m_panes[0]->SetSelected(true);

        // Removing the camera from the site isn't enough: the panel keeps it until the pane is
        // told to stop it.
        m_site->RemoveCamera("dome0");
        QVERIFY(m_panel->GetCamera());
        m_panes[0]->StopCamera("dome0"); // as its owner does then
        QTRY_VERIFY(!m_panel->GetCamera());
        QVERIFY(!m_panel->isEnabled());
        m_panes[1]->SetSelected(true);
        // takeAt() takes the pane out of the list before it is deleted, and the others move up:
        // m_panes[1] is now the pane that plays dome2.
        delete m_panes.takeAt(1);
        QVERIFY(!m_panel->GetCamera());
        m_panes[1]->SetSelected(true);
        button("m_pBtn3D")->click();
        QVERIFY(m_panel->GetCamera() && button("m_pBtn3D")->isChecked());
        // Unties the panes from the panel, which loses its camera and its checked button at once.
        m_manager->ClearPlayWindows();
        QVERIFY(!m_panel->GetCamera() && !button("m_pBtn3D")->isChecked());
        m_panes[1]->SetSelected(true); // it has another panel now, or none
        QVERIFY(!m_panel->GetCamera());
    }

    void onlyWhatSaysThatItCannotTurnIsNotSteered()
    {
        Pane* pane = m_panes[0];
        const auto offers = [pane] {
            if (!openMenu(pane)) return false;
            inside(*pane).ui.liveMenu->HideMenu();
            return inside(*pane).ui.liveMenu->GetAction(CLiveViewMenuMgr::OpenPTZControl)->isVisible();
        };
        for (const char* camera : {"wall", "pole"}) {
            pane->StartPreview(camera);
            QTRY_VERIFY(plays(pane));
            QVERIFY(!m_panel->isEnabled() && !offers());
        }
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::ManualBallLink, 0, 0); // another one turns for it
        QCOMPARE(inside(*pane).ui.gestures->GetMode(), int(Gestures::BallLinkage));
        // The click is told to the pole itself, which has ManualTrack 1 as its last order,
        // although the panel can't steer the pole.
        press(pane, .9, .5);
        release(pane, .9, .5);
        QTRY_VERIFY(orders("pole").endsWith("ManualTrack 1"));
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::CloseBallLink, 0, 0);
        m_panes[1]->SetSelected(true);
        QVERIFY(m_panel->isEnabled());
        pane->SetSelected(true);
        QVERIFY(!m_panel->isEnabled());

        pane->StartPreview("dome0");
        QTRY_VERIFY(plays(pane));
        inside(*pane).ui.gestures->SetMode(Gestures::PTZControl);
        // One failed order brings a message, but it isn't the camera saying that it cannot turn,
        // so the panel stays enabled and the menu goes on offering it.
        m_site->AddFault({"Control", "dome0", 0, {50, 23}, 1});
        press(pane, .9, .5);
        release(pane, .9, .5);
        QTRY_VERIFY(!findMessages().isEmpty());
        takeMessages();
        QVERIFY(m_panel->isEnabled() && offers());
    }

    void aPatternIsRecordedWhileItsCameraIsSeen()
    {
        using KestPlayWindow::CPTZControl;
        // A control beside the panel's own. It tells what the client believes is running, while
        // isRecorded() asks the dome itself; the two can differ, so both are checked.
        CPTZControl control;
        control.SetCamera(m_site->FindCamera("dome0"), {});
        control.Begin(CPTZControl::Recording, 4);
        const auto isRecorded = [] { return site::FindLook("dome0")->running.count("Records pattern 4") > 0; };
        QTRY_COMPARE(control.GetRunning(CPTZControl::Recording), 4);
        m_panes[1]->StartPreview("dome0");
        QTRY_VERIFY(m_panes[1]->GetPreviewCamera() == m_site->FindCamera("dome0") && plays(m_panes[1]));
        m_panes[1]->StopCamera("dome0");
        QTest::qWait(20);
        QVERIFY(isRecorded()); // the other one still shows it

        m_site->AddFault({"TrackEx", "dome0", 0, {50, 10}, 1});
        m_panes[0]->StopCamera("dome0");
        QTest::qWait(20);
        QVERIFY(isRecorded() && control.GetRunning(CPTZControl::Recording)); // it says so, and can be ended
        m_panes[0]->StartPreview("dome0");
        QTRY_VERIFY(plays(m_panes[0]));
        // Deleting the pane must end the recording just as StopCamera() does. The list moves up,
        // so m_panes[0] is from here on the former pane 1, in which dome0 was stopped above.
        delete m_panes.takeAt(0);
        QTRY_VERIFY(!isRecorded());
        QTRY_VERIFY(!control.GetRunning(CPTZControl::Recording));

        m_panes[0]->StartPreview("dome0");
        QTRY_VERIFY(plays(m_panes[0]));
        // This order takes 200 ms, so the pane stops its camera while the recording is still being
        // begun. The end has to follow the beginning through the queue; if it were dropped because
        // nothing runs yet, the dome would record with nobody watching.
        m_site->AddFault({"TrackEx", "dome0", 200, {}, 1});
        control.Begin(CPTZControl::Recording, 4);
        m_panes[0]->StopCamera("dome0"); // before it has begun
        QTRY_VERIFY(!PtzQueue::To(*m_site->FindCamera("dome0")).IsBusy());
        QVERIFY(!isRecorded());
    }

    void aTurnWaitsForWhoeverSteersItsCamera()
    {
        KestPlayWindow::CPTZControl control;
        auto* presets = m_panel->findChild<QTreeView*>("m_pTreeViewPreset");
        auto* patrols = m_panel->findChild<QTreeView*>("m_pPatrolView");
        auto* pages = m_panel->findChild<QTabWidget*>();
        const auto dialog = [] { return qobject_cast<QDialog*>(QApplication::activeModalWidget()); };
        // Uses the dialog unchecked, so a case that ends with this must have one open by then.
        const auto closeDialog = [=] { dialog()->reject(); };
        // Each case begins one way of steering dome0 and ends it again, so that the next one finds
        // the turns running. The lambdas refer to the locals above, which have to outlive the
        // loop.
        const struct {
            const char* what;
            std::function<void()> begin, end;
        } cases[] = {
            {"a held key", [&] { QTest::keyPress(m_panel, Qt::Key_Left); },
                [&] { QTest::keyRelease(m_panel, Qt::Key_Left); }},
            {"a hand at the panel",
                [&] {
                    QCursor::setPos(QCursor::pos() + QPoint(1, 0));
                    QEvent enters(QEvent::Enter);
                    QApplication::sendEvent(m_panel, &enters);
                },
                [&] {
                    QEvent leaves(QEvent::Leave);
                    QApplication::sendEvent(m_panel, &leaves);
                }},
            {"a press in the picture",
                [&] {
                    inside(*m_panes[0]).ui.gestures->SetMode(Gestures::PTZControl);
                    press(m_panes[0], .9, .5);
                },
                [&] { release(m_panes[0], .9, .5); }},
            {"a preset's name", [&] { presets->edit(presets->model()->index(0, 1)); },
                [&] { QTest::keyClick(presets->findChild<QLineEdit*>(), Qt::Key_Escape); }},
            {"a new preset's name",
                [&] {
                    presets->setCurrentIndex(presets->model()->index(0, 1));
                    m_panel->findChild<QToolButton*>("m_pBtnPresetAdd")->click();
                    QTRY_VERIFY(dialog());
                },
                closeDialog},
            {"when it parks", [&] { button("m_pBtnLighthouse")->click(); }, closeDialog},
            {"a patrol",
                [&] {
                    pages->setCurrentWidget(m_panel->findChild<QWidget*>("m_pTabCruise"));
                    QTRY_VERIFY(patrols->isEnabled() && patrols->model()->rowCount());
                    clickTable(*patrols, 0, MiddleButton);
                    QTRY_VERIFY(!patrols->isVisible());
                },
                [&] { button("m_pCancelBtn")->click(); }},
            {"a pattern that is recorded",
                [&] {
                    control.SetCamera(m_site->FindCamera("dome0"), {});
                    control.Begin(KestPlayWindow::CPTZControl::Recording, 4);
                },
                [&] { control.End(KestPlayWindow::CPTZControl::Recording); }},
        };
        m_panel->SetPanelOpen(true);
        m_panel->show();
        for (Pane* pane : {m_panes[1], m_panes[0]}) { // the panel is the last one's
            // camera(true) is dome1 and camera(false) is dome0, so pane 1 turns between dome1 and
            // dome2, and pane 0 between dome0 and dome2.
            QVERIFY(pane->StartTurns({camera(pane == m_panes[1]), "dome2"}, {0, 0}, 60));
            QTRY_VERIFY(plays(pane));
            pane->SetSelected(true);
        }
        QTRY_VERIFY(presets->model()->rowCount());
        // Joins the tip of pane 0 and that of pane 1. In "Waits while you steer. Go on, Stay with
        // this camera" the part up to "Go on" is pane 0's; the rest is pane 1's, whose turns must
        // not wait because somebody steers dome0.
        const auto tips = [this] {
            QStringList all;
            for (const Pane* pane : {m_panes[0], m_panes[1]})
                all += inside(*pane).ui.liveMenu->FindEntry(CLiveViewMenuMgr::PauseTurns)->toolTip();
            return all.join(", ");
        };
        for (const auto& [what, begin, end] : cases) {
            begin();
            const auto tells = [&](const char* text) { return QTest::qWaitFor([&] { return tips() == text; }, 2000); };
            QVERIFY2(tells("Waits while you steer. Go on, Stay with this camera"), what);
            QVERIFY2(!m_panes[0]->IsInUse() && !m_panes[0]->IsOccupied(), what); // for cameras that are chosen
            end();
            QVERIFY2(tells("Stay with this camera, Stay with this camera"), what);
        }
        takeMessages(); // how to steer
    }

    void theWheelMovesTheCameraUnderThePointer()
    {
        const auto zoomed = [this] {
            QStringList moved;
            for (int i = 0; i < 4; ++i)
                if (view(camera(i)).zoom > 1) moved += QString::number(i);
            return moved.join(' ');
        };
        // Pane 1 comes last, because the wheel brings the panel to the pane under the pointer and
        // the check below expects it there.
        const std::pair<int, int> modes[] = {
            {0, Gestures::ManualTracking}, {3, Gestures::Positioning}, {1, Gestures::PTZControl}};
        turnWheel(m_panes[2], 120); // its mouse does something else
        for (const auto& [pane, mode] : modes) {
            inside(*m_panes[pane]).ui.gestures->SetMode(mode);
            for (int i = 0; i < 3; ++i) turnWheel(m_panes[pane], 120);
        }
        QTRY_COMPARE(zoomed(), QString("0 1 3"));
        QCOMPARE(m_panel->GetCamera(), m_panes[1]->GetPreviewCamera());
        QTest::qWait(150 + inside(*m_panes[1]).traits.pulseMs); // for the steps and their rest
        // Three quick notches become one order. The blank in "Control " matters: without it,
        // ControlStop would be counted as well.
        for (const auto& each : modes)
            QCOMPARE(orders(camera(each.first)).count("Control "), 1); // however fast it turns
        QVERIFY(standsStill("dome1"));
        m_site->SetSetting("wheelPTZ", true);
        turnWheel(m_panes[2], 120);
        QTRY_COMPARE(zoomed(), QString("0 1 2 3"));
        // dome3 keeps the one order it got above: four more turns without the right add none, and
        // they bring one message instead of four.
        setRight(Right::Steering, "dome3", false);
        for (int i = 0; i < 4; ++i) {
            turnWheel(m_panes[3], 120);
            QTest::qWait(60);
        }
        QCOMPARE(orders("dome3").count("Control "), 1);
        QCOMPARE(takeMessages(), QStringList("TheUserHasNoPermission"));
        QVERIFY(!m_panel->isEnabled());
    }

    void aHeldCameraStandsInTheEnd()
    {
        Pane* pane = m_panes[0];
        // qWaitFor() calls this until the camera moves, so the press may come several times
        // without a release between.
        const auto turns = [pane] {
            press(pane, .9, .5); // again, if a bar that came over the picture has taken the focus
            QTest::qWait(10);
            return !standsStill("dome0");
        };
        // When the stream is back the button is still down, yet the camera must not begin to turn
        // again by itself.
        const auto comesBack = [&] {
            QTRY_VERIFY(!plays(pane));
            QTRY_VERIFY(standsStill("dome0"));
            QTRY_VERIFY(plays(pane));
            QVERIFY(standsStill("dome0") && m_panel->isEnabled());
            takeMessages();
        };
        // Ways in which a turning camera loses the hand that holds it. Some of them leave the
        // button down, which the release at the end of the loop makes up for before the next case.
        const std::pair<const char*, std::function<void()>> ends[] = {
            {"released elsewhere", [&] { release(pane, 3, -2); }},
            {"dragged into the middle", [&] { move(pane, .5, .5); }},
            {"without the right",
                [&] {
                    // The right goes while the camera turns. The next move to another direction
                    // brings the message, and the camera still has to come to a stop, although
                    // steering it is no longer allowed. The right is given back for the cases that
                    // follow.
                    setRight(Right::Steering, "dome0", false);
                    move(pane, .9, .1);
                    QCOMPARE(takeMessages(), QStringList("TheUserHasNoPermission"));
                    move(pane, .9, .9);
                    release(pane, .9, .9);
                    setRight(Right::Steering, "dome0", true);
                }},
            {"another pane is selected", [&] { m_panes[1]->SetSelected(true); }},
            {"a lost stream comes back",
                [&] {
                    m_site->AddFault({"Stream", "dome0", 0, {50, 10}, 1});
                    comesBack();
                }},
            {"no panel", [&] { pane->SetPTZControlWnd(nullptr); }},
        };
        for (const auto& [end, letGo] : ends) {
            pane->SetPTZControlWnd(m_panel);
            inside(*pane).ui.gestures->SetMode(Gestures::PTZControl);
            QVERIFY2(QTest::qWaitFor(turns), end);
            letGo();
            QVERIFY2(QTest::qWaitFor([&] { return standsStill("dome0"); }, 1000), end);
            release(pane, .9, .5);
        }
        pane->SetPTZControlWnd(m_panel);
        QVERIFY(QTest::qWaitFor(turns));
        m_site->RemoveCamera("dome0");
        pane->StopCamera("dome0");
        QTRY_VERIFY(!m_panel->GetCamera());

        m_panes[1]->SetSelected(true);
        // Turned through the panel this time, not by a press in the picture. Deleting the selected
        // pane has to stop dome1 all the same.
        m_panel->KeyboardPTZControl(CPTZControlWnd::Right, false, -1, -1, false, {});
        QTRY_VERIFY(!standsStill("dome1"));
        delete m_panes.takeAt(1);
        QTRY_VERIFY(standsStill("dome1"));
    }

    void onlyAPressInTheMiddleLetsTheCameraLookAround()
    {
        const auto scans = [] { return site::FindLook("dome0")->running.count("Scan") > 0; };
        inside(*m_panes[0]).ui.gestures->SetMode(Gestures::PTZControl);
        // The middle works as a switch: the first click starts the scan, the second ends it.
        for (const bool on : {true, false}) {
            press(m_panes[0], .5, .5);
            release(m_panes[0], .5, .5);
            QTRY_COMPARE(scans(), on);
            QTest::qWait(20); // for the answer
        }
        // What counts is where the press began: dragged from the edge into the middle, it stops
        // the camera and starts no scan.
        press(m_panes[0], .9, .5);
        move(m_panes[0], .5, .5);
        release(m_panes[0], .5, .5);
        QTest::qWait(50);
        QVERIFY(!scans() && standsStill("dome0"));
    }

    void aClickThatChoosesAPaneStartsNoRound()
    {
        using KestPlayWindow::CPTZControl;
        m_site->Change<site::Dome>("dome0", [](site::Dome& dome) {
            dome.presets[1] = {{{10, 45}, 1}, "Gate"};
            dome.patrols[1] = {{1, 9, 9}};
        });
        CPTZControl control;
        control.SetCamera(m_site->FindCamera("dome0"), {});
        inside(*m_panes[0]).ui.gestures->SetMode(Gestures::PTZControl);
        control.Begin(CPTZControl::Patrol, 1);
        QTRY_VERIFY(control.GetRunning(CPTZControl::Patrol));
        // Pane 1 is selected before each round, so that the click has to choose pane 0 first. In
        // the middle it would otherwise switch the scan, and the second half of a double click
        // must not do that either.
        for (const bool isDouble : {false, true}) {
            m_panes[1]->SetSelected(true);
            press(m_panes[0], .5, .5);
            release(m_panes[0], .5, .5);
            if (isDouble) QTest::mouseDClick(inside(*m_panes[0]).ui.live, Qt::LeftButton, {}, at(m_panes[0], .5, .5));
            QCOMPARE(m_panel->GetCamera(), m_panes[0]->GetPreviewCamera());
            QTest::qWait(50);
            QVERIFY(control.GetRunning(CPTZControl::Patrol) && !control.GetRunning(CPTZControl::Scan));
        }
        control.End(CPTZControl::Patrol);
        QTRY_VERIFY(!control.GetRunning(CPTZControl::Patrol));
    }

    void aClickThatChoosesAPaneTurnsNoCamera()
    {
        // Counts the orders as separators plus one if there is any text: "a, b" gives 1 + 1 = 2,
        // an empty text gives 0.
        const auto told = [&] { return orders("dome0").count(", ") + !orders("dome0").isEmpty(); };
        // The held case has to come last. told() counts from the beginning of the test, so once
        // dome0 has had an order, a case that expects none could no longer pass.
        for (const auto& [mode, isHeld] : {std::pair(Gestures::Positioning, false), {Gestures::PTZControl, false},
                 {Gestures::ManualTracking, false}, {Gestures::PTZControl, true}}) {
            inside(*m_panes[0]).ui.gestures->SetMode(mode);
            m_panes[1]->SetSelected(true);
            press(m_panes[0], .9, .5);
            // A button kept down does turn the camera, even though the same press has chosen the
            // pane.
            if (isHeld) QTRY_VERIFY(!standsStill("dome0"));
            release(m_panes[0], .9, .5);
            QCOMPARE(m_panel->GetCamera(), m_panes[0]->GetPreviewCamera());
            QTest::qWait(50);
            QCOMPARE(told() > 0, isHeld);
        }
        QTRY_VERIFY(standsStill("dome0"));
        inside(*m_panes[0]).ui.gestures->SetMode(Gestures::Positioning);
        // The counterpart: the same click in a pane that is selected does give an order, so the
        // silence above comes from choosing.
        const int before = told();
        press(m_panes[0], .9, .5); // it is chosen already
        release(m_panes[0], .9, .5);
        QTRY_VERIFY(told() > before);
    }

    void escapeEndsWhatTheMouseDoes()
    {
        Pane* pane = m_panes[0];
        const Gestures& gestures = *inside(*pane).ui.gestures;
        // Relies on the modes being numbered without gaps from NoMode to PersonTracking; one added
        // after PersonTracking would not be tried here.
        for (int mode = Gestures::NoMode + 1; mode <= Gestures::PersonTracking; ++mode) {
            if (mode == Gestures::ManualThermometry) continue; // which the camera doesn't know
            inside(*pane).ui.gestures->SetMode(mode);
            press(pane, .9, .5);
            QTest::keyClick(pane, Qt::Key_Escape);
            QCOMPARE(gestures.GetMode(), int(Gestures::NoMode));
            release(pane, .9, .5);
        }
        QTRY_VERIFY(standsStill("dome0"));
        inside(*pane).ui.gestures->SetMode(Gestures::DigitalZoom);
        pane->hide(); // another page is seen
        // A pane that isn't seen answers false and keeps its mode, so an Escape meant for another
        // page changes nothing in it.
        QVERIFY(!pane->EndMouseMode() && gestures.GetMode() == Gestures::DigitalZoom);
    }

    void whoeverLosesTheRightSteersNoMore()
    {
        QVERIFY(m_panel->isEnabled());
        setRight(Right::Steering, "dome0", false);
        QTRY_VERIFY(!m_panel->isEnabled());
        setRight(Right::Steering, "dome0", true);
        QTRY_VERIFY(m_panel->isEnabled());
    }

    void aLateAnswerLeavesTheMouseAsItIs()
    {
        Gestures& gestures = *inside(*m_panes[0]).ui.gestures;
        // Each button with the call it makes. The answer is held back for 50 ms, so the mode set
        // right after the click is the newer wish, and it must still stand after 150 ms.
        const std::pair<const char*, const char*> asked[] = {
            {"m_pBtnRegionalFocus", "IsSupportRegionalFocus"}, {"m_pBtnManualFaceSnap", "SetManualFaceSnap"}};
        for (const auto& [name, call] : asked) {
            m_site->AddFault({call, "dome0", 50, {}, 1});
            button(name)->click();
            gestures.SetMode(Gestures::DigitalZoom);
            QTest::qWait(150);
            QCOMPARE(gestures.GetMode(), int(Gestures::DigitalZoom)); // else its frame would turn the camera
            gestures.SetMode(Gestures::NoMode);
        }

        // Both panes now show the same camera, so the camera alone doesn't tell whom an answer is
        // for. Asked from pane 0, it comes when the panel has gone to pane 1, and must leave that
        // pane's zoom alone.
        m_panes[1]->StartPreview("dome0"); // in a pane beside it
        QTRY_VERIFY(m_panes[1]->GetPreviewCamera() == m_site->FindCamera("dome0") && plays(m_panes[1]));
        m_panes[0]->SetSelected(true);
        inside(*m_panes[1]).ui.gestures->SetMode(Gestures::DigitalZoom);
        m_site->AddFault({"IsSupportRegionalFocus", "dome0", 50, {}, 1});
        button("m_pBtnRegionalFocus")->click();
        m_panes[1]->SetSelected(true);
        QTest::qWait(150);
        QCOMPARE(inside(*m_panes[1]).ui.gestures->GetMode(), int(Gestures::DigitalZoom));
    }

    void selectingAPaneWaitsForNoDevice()
    {
        m_site->AddFault({"", "", 300, {}});
        QElapsedTimer clock;
        clock.start();
        // Forty selections together must take less than the 300 ms of a single delay, so not one
        // of them may wait for an answer.
        for (int i = 0; i < 40; ++i) {
            m_panes[i % 4]->SetSelected(true);
            QCOMPARE(m_panel->GetCamera(), m_panes[i % 4]->GetPreviewCamera());
        }
        QVERIFY2(clock.elapsed() < 300, qPrintable(QString::number(clock.elapsed())));
        QTest::qWait(10);
        m_site->ClearFaults();
    }

    void whateverStartsEnds()
    {
        // The fixed seed gives the same numbers in each run. pick() takes a plain remainder: the
        // standard lays down what mt19937 yields, but not what its distributions make of it.
        std::mt19937 random(25);
        const auto pick = [&random](int count) { return int(random() % uint32_t(count)); };
        const auto place = [&pick] { return pick(1000) / 1000.; };
        for (const char* call : {"Control", "ControlStop"}) m_site->AddFault({call, "", 1, {}}); // ms
        int entered = 0, turned = 0; // cells of a picture while the button is held; wheels
        // Presses somewhere and drags up to five times. The picture has 3 by 3 cells: x = .7 and y
        // = .5 give int(2.1) + 3 * int(1.5) = 5. Only a change of cell adds to entered, and the
        // press counts too, since cell begins at -1. The last round makes no move, so no cell is
        // entered uncounted. This makes entered the upper limit for the movements checked at the
        // end.
        const auto hold = [&](int index) {
            Pane* pane = m_panes[index];
            double x = place(), y = place();
            press(pane, x, y);
            for (int cell = -1, moves = pick(6); moves >= 0; --moves) {
                const int now = int(x * 3) + 3 * int(y * 3);
                entered += now != cell;
                cell = now;
                if (!pick(4)) QCoreApplication::processEvents();
                if (moves) move(pane, x = place(), y = place());
            }
            if (pick(10)) release(pane, x, y); // else nobody tells of it
        };
        const auto restart = [&](int index) {
            m_panes[index]->StopPreview();
            m_panes[index]->StartPreview(camera(index));
        };
        const auto replace = [&](int index) {
            delete m_panes[index];
            m_panes[index] = open(index);
            setPlayWindows(*m_manager, m_panes);
            m_panes[index]->StartPreview(camera(index));
        };
        for (int i = 0; i < 10'000; ++i) {
            // Out of 1000 values, 400 drag, 300 turn the wheel, 280 select a pane, 10 restart a
            // preview, 5 replace a pane, 2 lose a stream and 3 do nothing.
            const int index = pick(4), what = pick(1000);
            Gestures& gestures = *inside(*m_panes[index]).ui.gestures;
            if (what < 900 && plays(m_panes[index])) gestures.SetMode(Gestures::PTZControl);
            if (what < 400) hold(index);
            else if (what < 700) {
                ++turned;
                turnWheel(m_panes[index], what % 2 ? 120 : -120);
            } else if (what < 980) m_panes[index]->SetSelected(true);
            else if (what < 990) restart(index);
            else if (what < 995) replace(index);
            else if (what < 997) m_site->AddFault({"Stream", camera(index), 0, {50, 10}, 1});
        }
        for (int i = 0; i < 4; ++i) { // what looks around by itself is asked to stop
            QTRY_VERIFY_WITH_TIMEOUT(plays(m_panes[i]), 10'000);
            inside(*m_panes[i]).ui.gestures->SetMode(Gestures::PTZControl);
            QTest::qWait(50); // for the last answers
            // Selected before the click, because a click that only chooses a pane would not end
            // the scan.
            m_panes[i]->SetSelected(true);
            if (m_site->FindCamera(camera(i))->GetPTZState()->Get(kest7310::IPTZState::AutoScan))
                QTest::mouseClick(inside(*m_panes[i]).ui.live, Qt::LeftButton, {}, at(m_panes[i], .5, .5));
        }
        QTest::qWait(100 + inside(*m_panes[0]).traits.pulseMs);

        int starts[PtzQueue::AxesCount]{};
        for (int i = 0; i < 4; ++i) {
            QVERIFY(standsStill(camera(i)));
            // Follows the orders from first to last: Control opens an axis and ControlStop closes
            // it. After Control, ControlStop, Control it would still be open, and the check below
            // would fail.
            bool isOpen[PtzQueue::AxesCount]{};
            for (const site::DomeOrder& order : m_site->Get<site::Dome>(camera(i)).orders) {
                const bool isStart = order.call == QByteArray("Control");
                if (!isStart && order.call != QByteArray("ControlStop")) continue;
                const auto axes = PtzQueue::AxesOf(order.command);
                isOpen[axes] = isStart;
                // Starting a scan is a Control too, but it isn't a movement towards a cell, so it
                // stays out of the count.
                starts[axes] += isStart && order.command != PtzCommand::Scan;
            }
            QVERIFY(!isOpen[PtzQueue::PanAndTilt] && !isOpen[PtzQueue::Zoom]);
        }
        qInfo("%d cells entered: %d movements; %d turns of the wheel: %d steps", entered, starts[PtzQueue::PanAndTilt],
            turned, starts[PtzQueue::Zoom]);
        // The upper limits catch movements without a cause, the lower ones orders that are
        // swallowed. For 3000 turns of the wheel there must be more than 30 steps and at most
        // 3000.
        QVERIFY(starts[PtzQueue::PanAndTilt] > entered / 10 && starts[PtzQueue::PanAndTilt] <= entered);
        QVERIFY(starts[PtzQueue::Zoom] > turned / 100 && starts[PtzQueue::Zoom] <= turned);
        m_site->ClearFaults();
        // Streams that were lost on purpose report their return; any other message is a failure.
        for (const QString& message : takeMessages()) QVERIFY2(message.contains("Reconnected"), qPrintable(message));
    }

    void eachGestureHasItsOrder()
    {
        // The modes stand in the order of the expected text, one order for each drag: Positioning
        // gives SelZoomIn 0, ManualTracking gives ManualTrack 0, BallLinkage gives ManualTrack 1,
        // and so on.
        for (const int mode : {Gestures::Positioning, Gestures::ManualTracking, Gestures::BallLinkage,
                 Gestures::PersonTracking, Gestures::RegionalExposure, Gestures::RegionalFocus}) {
            inside(*m_panes[0]).ui.gestures->SetMode(mode);
            press(m_panes[0], .6, .2);
            release(m_panes[0], .8, .4);
        }
        QTRY_COMPARE(orders("dome0"),
            QString("SelZoomIn 0, ManualTrack 0, ManualTrack 1, setManualPersonTrack 0, RegionalExposure 0, "
                    "RegionalFocus 0"));
        takeMessages(); // there is nobody to track
    }

    void whoeverLinksADomeTurnsItWithTheMouse()
    {
        Pane* pane = m_panes[0];
        // This is about the mouse of the pane, while isLinked asks dome0 itself. Either can hold
        // without the other, as the table of choices shows.
        const auto turnsIt = [pane] { return inside(*pane).ui.gestures->GetMode() == Gestures::BallLinkage; };
        const auto isLinked = [] { return site::FindLook("dome0")->running.count("Dome waits for clicks") > 0; };
        m_site->Change<site::Dome>("dome0", [](site::Dome& dome) { dome.turns = "dome1"; });
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::ManualBallLink, 0, 0);
        QVERIFY(turnsIt());
        QTRY_VERIFY(isLinked());
        // The dome stays linked all the while. Only a pane that is set to follow takes up the mode
        // when it is selected again; otherwise it keeps NoMode.
        for (const bool follows : {false, true}) { // selected anew, it finds the dome linked
            inside(*pane).ui.gestures->SetMode(Gestures::NoMode);
            pane->SetSyncBallLinkage(follows);
            m_panes[1]->SetSelected(true);
            pane->SetSelected(true);
            QTest::qWait(50);
            QCOMPARE(turnsIt(), follows);
        }
        inside(*pane).ui.gestures->SetMode(Gestures::DigitalZoom);
        m_panes[1]->SetSelected(true);
        pane->SetSelected(true);
        pane->SyncPTZPanelState();
        QTest::qWait(50);
        QCOMPARE(inside(*pane).ui.gestures->GetMode(), int(Gestures::DigitalZoom)); // that is what its user does
        const auto isOffered = [](Pane* each) {
            if (!openMenu(each)) return false;
            inside(*each).ui.liveMenu->HideMenu();
            return inside(*each).ui.liveMenu->GetAction(CLiveViewMenuMgr::BallLinkage)->isVisible();
        };
        QVERIFY(isOffered(pane));
        m_panes[1]->SetSelected(true);
        QTRY_VERIFY(!isOffered(m_panes[1])); // nothing turns for it
        pane->SetSelected(true);
        pane->SetSyncBallLinkage(false);
        const auto isChecked = [pane](CLiveViewMenuMgr::LiveViewActionType entry) {
            return inside(*pane).ui.liveMenu->GetAction(entry)->isChecked();
        };
        // Each row starts from what the row before has left. Closing frees the mouse but leaves
        // the dome as it is: still linked after the first row, still automatic after the last.
        // Choosing the automatic way ends the manual link.
        const struct {
            CLiveViewMenuMgr::LiveViewActionType entry;
            bool turnsIt, isLinked, isManual, isAutomatic;
        } choices[] = {{CLiveViewMenuMgr::CloseBallLink, false, true, false, false}, // the dome isn't told
            {CLiveViewMenuMgr::ManualBallLink, true, true, true, false},
            {CLiveViewMenuMgr::AutoBallLink, false, false, false, true},
            {CLiveViewMenuMgr::CloseBallLink, false, false, false, true}}; // and goes on
        for (const auto& c : choices) {
            pane->OnLiveViewActionTriggered(c.entry, 0, 0);
            QCOMPARE(turnsIt(), c.turnsIt);
            QTRY_COMPARE(isLinked(), c.isLinked);
            QTRY_VERIFY(isOffered(pane) && isChecked(CLiveViewMenuMgr::AutoBallLink) == c.isAutomatic);
            QCOMPARE(isChecked(CLiveViewMenuMgr::ManualBallLink), c.isManual);
        }
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::ManualBallLink, 0, 0);
        QTRY_VERIFY(isLinked());
        pane->SetSyncBallLinkage(true);
        // The answer about dome0 takes 200 ms and comes when the pane has already been given the
        // wall. After 300 ms it must not have brought back the mode.
        m_site->AddFault({"GetLinkageStatus", "dome0", 200, {}, 1});
        pane->SyncPTZPanelState();
        pane->StartPreview("wall");
        QTest::qWait(300);
        QVERIFY(!turnsIt()); // which another camera has told
        pane->StartPreview("dome0");
        QTRY_VERIFY(plays(pane));
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::AutoBallLink, 0, 0);
        QTRY_VERIFY(isOffered(pane) && isChecked(CLiveViewMenuMgr::AutoBallLink));
        pane->StartPreview("dome2");
        QTRY_VERIFY(plays(pane));
        isOffered(pane);
        QVERIFY(!isChecked(CLiveViewMenuMgr::AutoBallLink)); // nobody has chosen it here
        // Nothing is linked to dome2, so the choice is refused, and the entry must not stay
        // checked as if it had worked.
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::AutoBallLink, 0, 0);
        QTRY_VERIFY(!findMessages().isEmpty()); // nothing turns for it
        QCOMPARE(takeMessages(), QStringList("Dome 2: ControllingPTZFailed NotSupported"));
        isOffered(pane);
        QVERIFY(!isChecked(CLiveViewMenuMgr::AutoBallLink));
    }

    void theCameraTurnsToWhatIsFramed()
    {
        inside(*m_panes[0]).ui.gestures->SetMode(Gestures::Positioning);
        // The frame is drawn on the picture as it is displayed, so each scale from 0 to 3 has to
        // lead to the same direction.
        for (int scale = 0; scale < 4; ++scale) {
            m_site->Change<site::Dome>("dome0", [](site::Dome& dome) { dome.Place({{10, 45}, 1}); });
            m_panes[0]->SetDisplayScale(scale);
            // Worked out before the frame is drawn, as the view changes afterwards. A frame from
            // (.6, .2) to (.8, .4) has its middle at (.7, .3).
            const site::Direction wanted = site::LookThrough(view("dome0"), .7, .3);
            press(m_panes[0], .6, .2);
            move(m_panes[0], .7, .3);
            release(m_panes[0], .8, .4);
            QTRY_VERIFY(!standsStill("dome0"));
            site::LetPass(2s);
            // The frame takes up .2 of the picture each way, so filling the picture with it needs
            // a zoom of 1 / .2 = 5; the check leaves a little room below that.
            QVERIFY(view("dome0").zoom > 4.5);
            QTRY_VERIFY(standsStill("dome0"));
            const site::View seen = view("dome0");
            QVERIFY2(std::abs(site::TurnTo(seen.pan, wanted.pan)) < 1 && std::abs(seen.tilt - wanted.tilt) < 1,
                qPrintable(QString::number(scale)));
        }
    }
};

int main(int argc, char** argv) { return testBothKinds<SteeringTest>(argc, argv); }
#include "SteeringTest.moc"
