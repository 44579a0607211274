// A panoramic and a fisheye camera in two play windows beside one panel.
#include "Device/DeviceBlock.h"
#include "Domeview/FishEyeModeFrame.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "Livecast/PlayPort.h"
#include "Mediora/EagleEyeCtrl.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/Fisheye.h"
#include "Site/LiveStream.h"
#include "Support/BothKinds.h"
#include "Support/LiveMenu.h"
#include "Support/HangingDrive.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PtzTables.h"
#include "Support/SetRight.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/PtzRoundModel.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QDir>
#include <QScreen>
#include <QSignalSpy>
#include <QTest>

using Past = KestPlayWindow::PlaybackMenuParam;
using Pane = PaneWindow;
using domeview::FisheyeStateInfo;
using KestPlayWindow::CEagleEyeController;

// A Qt Test fixture with two play windows and one PTZ panel, wired together by a
// CPlayWindowsPtzMgr. init() loads a site with three cameras and builds the widgets anew for each
// test; cleanup() deletes them and then fails if a message is still waiting. A test that provokes
// a message must therefore collect it with takeMessages(). The static helpers act as the user or
// read what a pane shows; most waiting runs the event loop, since pictures, answers and movements
// arrive through it.
class WideViewsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Owns the widgets of one test. m_panel and m_panes hold plain pointers that become invalid
    // when cleanup() resets this, until init() fills them again.
    std::unique_ptr<QWidget> m_window;
    CPTZControlWnd* m_panel = nullptr;
    QVector<Pane*> m_panes;
    // Lives as long as the test object, not just one test. written() would also count captures
    // left by an earlier test, so a second test that takes snapshots would upset the fixed count
    // of four in aSnapshotTakesEachView().
    QTemporaryDir m_folder;

    // Builds a pane with just the live and playback menu entries these tests use; an entry that a
    // new test needs has to be added here. Place 0 lies at x = 0 and place 1 at x = 330, the
    // middle of the 660 pixel window. release() leaves a plain pointer, which
    // windowsCloseWhilePicturesArrive() wraps in a unique_ptr again to delete the pane early.
    Pane* open(int place) const
    {
        Pane* pane = makePlayWindow(m_window.get(),
            {Live::Screenshot, Live::SwitchToInstantPlayback, Live::FisheyeExpansion, Live::PanoramicView,
                Live::ChooseViews},
            {Past::BackPlay, Past::Stop, Past::DigitalZoom, Past::FisheyeExpansion, Past::PanoramicView,
                Past::SwitchToLiveView, Past::ChooseViews})
                         .release();
        pane->move(330 * place, 0);
        return pane;
    }
    // Starts a camera and waits until its picture plays. QVERIFY returns only from this helper, so
    // after a failure the calling test goes on, and its later checks may fail merely as a
    // consequence.
    static void play(Pane* pane, const char* camera)
    {
        QVERIFY(pane->StartPreview(camera));
        const int longest = 20000; // the first picture of all takes its time
        QVERIFY(QTest::qWaitFor([=] { return inside(*pane).ui.preview->IsPlaying(); }, longest));
    }
    // Calls the pane's handler directly instead of clicking in the menu. An entry that the menu
    // shows as disabled can thus still be sent, which aFisheyeUnfolds() uses to check that the
    // pane itself refuses it.
    static void choose(Pane* pane, int entry)
    {
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::LiveViewActionType(entry), -1, 1);
    }
    // Switches the pane to instant playback and reports whether it began in time. The result has
    // to be checked by the caller, as nothing is verified here.
    static bool lookBack(Pane* pane)
    {
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::SwitchToInstantPlayback, 30, 1);
        const int longest = 20000; // the first picture of all takes its time
        return QTest::qWaitFor([=] { return pane->IsInstantPlaybacking(); }, longest);
    }
    static QAction* past(const Pane* pane, int entry) { return inside(*pane).ui.playbackMenu->FindEntry(entry); }
    // Opens the menu, looks up the action and hides the menu again before reading it. An invisible
    // entry gives an empty string, an enabled one its text, a disabled one its text in brackets,
    // such as "(FisheyeExpansion)". "no menu" keeps a menu that failed to open apart from an entry
    // that isn't offered.
    static QString entry(Pane* pane, int id) // as the menu offers it; in brackets: not now
    {
        if (!openMenu(pane)) return "no menu";
        const QAction* action = inside(*pane).ui.liveMenu->GetAction(CLiveViewMenuMgr::LiveViewActionType(id));
        inside(*pane).ui.liveMenu->HideMenu();
        return !action->isVisible() ? "" : action->isEnabled() ? action->text() : '(' + action->text() + ')';
    }
    // Sends only the press, so the key counts as held until letGo() sends the release. Both go to
    // the panel, whichever pane is selected; the panel has to find out whom to turn.
    void hold(int key) const { QTest::keyPress(m_panel, Qt::Key(key)); }
    void letGo(int key) const { QTest::keyRelease(m_panel, Qt::Key(key)); }

    // Grabs a strip 8 pixels high, starting at five sixths of the height: at 180 pixels it begins
    // at y = 150. It is read from the screen and not from the widget, so the window has to be
    // shown.
    static QImage floor(const Pane* pane) // of a panoramic view
    {
        const QLabel* live = inside(*pane).ui.live;
        return live->screen()->grabWindow(live->winId(), 0, live->height() * 5 / 6, live->width(), 8).toImage();
    }
    // Two pictures are the same if fewer than a quarter of their pixels differ: of 300 x 8 = 2400
    // pixels, 599 may differ, but not 600. Two empty pictures are never the same, because 0 < 0 is
    // false, so a failed grab can't pass. The loops follow the size of a, so b must not be
    // smaller.
    static bool isSame(const QImage& a, const QImage& b) // but for somebody who walks there
    {
        int other = 0;
        for (int y = 0; y < a.height(); ++y)
            for (int x = 0; x < a.width(); ++x) other += a.pixel(x, y) != b.pixel(x, y);
        return other * 4 < a.width() * a.height();
    }
    // Compares two grabs 120 ms apart, so it is true only once the view has settled. Callers
    // repeat it with QTRY_VERIFY before they keep a picture for comparison.
    static bool isPainted(const Pane* pane) // as it looks now
    {
        const QImage before = floor(pane);
        QTest::qWait(120);
        return isSame(floor(pane), before);
    }
    // Reads the lens of the port's last part twice. The 70 ms between the readings leave room for
    // two steps of 30 ms, so a turning view is caught even if one step comes late. The pane needs
    // a running preview, since the port is looked up without a check.
    static bool stands(const Pane* pane) // a panoramic view
    {
        const auto view = [port = inside(*pane).ui.preview->GetPlayPort()] {
            return Livecast::PlayPort::Find(port)->GetParts().back().lens;
        };
        const auto before = view();
        QTest::qWait(70); // it moves every 30 ms
        return !(view() != before);
    }
    // Moves in two steps, first to the middle: from {100, 60} to {160, 60} it passes {130, 60}.
    // The move events are built by hand so that they carry the pressed left button, which tells a
    // drag from mere hovering. sendEvent() delivers them at once, so both moves are handled before
    // the release.
    static void drag(const Pane* pane, QPoint from, QPoint to)
    {
        QTest::mousePress(inside(*pane).ui.live, Qt::LeftButton, {}, from);
        for (const QPoint& place : {(from + to) / 2, to}) {
            QMouseEvent move(QEvent::MouseMove, place, inside(*pane).ui.live->mapToGlobal(place), Qt::NoButton,
                Qt::LeftButton, Qt::NoModifier);
            QCoreApplication::sendEvent(inside(*pane).ui.live, &move);
        }
        QTest::mouseRelease(inside(*pane).ui.live, Qt::LeftButton, {}, to);
    }
    // Sends the wheel event to the playback picture while the pane has a past element, otherwise
    // to the live one. Qt counts 120 for one notch of a usual wheel, so 240 stands for two.
    static void turnWheel(const Pane* pane, int delta)
    {
        const auto& ui = inside(*pane).ui;
        QWidget* picture = ui.live;
        if (pane->GetPastElement()) picture = ui.playback;
        QWheelEvent event(
            {50, 50}, picture->mapToGlobal(QPoint(50, 50)), {}, {0, delta}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(picture, &event);
    }
    // Asks for far more zoom than there is (99) and reads from the same array how much was
    // granted, then turns back by that amount so that the view is left as it was. If 1.4 was still
    // granted, the result is 2 - 1.4 = 0.6. It is rounded to two decimals so that QCOMPARE can
    // take plain numbers. -1 means that the rotation was refused, as it is without a panoramic
    // view.
    static double zoom(const Pane* pane) // of a panoramic view: what is missing to its closest
    {
        const int port = inside(*pane).ui.preview->GetPlayPort();
        float there[]{0, 0, 0, 99}, back[]{0, 0, 0, 0};
        tagZARPE7SRTransformParam request{there}, undo{back};
        if (!Mediora::CEagleEyeCtrl().EagleEyeRotate(port, &request)) return -1;
        back[3] = -there[3];
        Mediora::CEagleEyeCtrl().EagleEyeRotate(port, &undo);
        return qRound((2 - double(there[3])) * 100) / 100.;
    }
    // Gives pan and tilt of each view as whole degrees, for instance "20/40 40/40", so that a test
    // can compare all of them at once or cut out single ones with section(). The pane must be
    // unfolded, because ui.fisheye is null otherwise.
    static QString views(const Pane* pane) // of a fisheye: where each looks
    {
        QStringList all;
        for (const auto& view : inside(*pane).ui.fisheye->GetViews())
            all += QString("%1/%2").arg(qRound(double(view.pan))).arg(qRound(double(view.tilt)));
        return all.join(' ');
    }
    QStringList written() const { return QDir(m_folder.path()).entryList(QDir::Files); }

    // Emits the menu's signal directly. The same signal opens and closes the rule, so a test has
    // to keep count of its calls. The effect is there on return, and tests check it without
    // waiting.
    static void search(const Pane* pane) // opens a rule, or closes it
    {
        emit inside(*pane).ui.playbackMenu->SignalPlaybackMenuTriggered({Past::EnableTraversingPlane, {}});
    }
    // Looks for the button by its object name; a pane without one counts as showing no rule.
    // isVisible() also needs visible parents, so a rule in a hidden part of the pane doesn't
    // count.
    static bool isRuleShown(const Pane* pane)
    {
        const auto* button = pane->findChild<QWidget*>("m_pRuleSearchBtn");
        return button && button->isVisible();
    }

private slots:
    // Qt Test calls this once before the first test, whereas init() runs before each. The host is
    // thus set up a single time, ahead of any play window.
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(nullptr, std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        // One camera has the panoramic feature, one the fisheye feature and one neither. The name
        // "../Above" has path characters on purpose: a snapshot named after it must still land in
        // the capture folder, where written() looks. An empty string from LoadHall() is the
        // expected result.
        QCOMPARE(LoadHall(R"({"id": "round", "name": "Round", "no": 1, "features": ["eagleEye"]},
                             {"id": "above", "name": "../Above", "no": 2, "features": ["fisheye"]},
                             {"id": "plain", "name": "Plain", "no": 3})"),
            QString());
        m_site->SetSetting("captureFolder", m_folder.path());
        m_site->SetSetting("retryMs", 300);
        m_window = std::make_unique<QWidget>();
        m_window->resize(660, 380);
        m_panel = new CPTZControlWnd(m_window.get(), false, false, false);
        m_panel->move(0, 190);
        m_panes = {open(0), open(1)};
        // The manager belongs to the window and goes with it. It learns of the panel and both
        // panes here, so a pane made later by open() is unknown to it and has to be connected by
        // hand.
        auto* manager = new CPlayWindowsPtzMgr(m_window.get());
        manager->SetPTZControlWnd(m_panel);
        setPlayWindows(*manager, m_panes);
        m_window->show();
        m_window->activateWindow();
    }
    void cleanup()
    {
        // The widgets go first, so that whatever their closing reports is still caught by the two
        // checks below. Qt Test runs this even after a failed test.
        m_window.reset();
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(takeMessages(), QStringList());
    }

    void mouseAndFingersTurnAPanorama()
    {
        Pane* pane = m_panes[0];
        play(pane, "plain");
        QCOMPARE(entry(pane, Live::PanoramicView), QString());
        play(pane, "round");
        QCOMPARE(entry(pane, Live::PanoramicView), QString("PanoramicView"));
        choose(pane, Live::PanoramicView);
        QCOMPARE(entry(pane, Live::PanoramicView), QString("OriginalView"));
        QTRY_VERIFY(isPainted(pane));

        const QImage front = floor(pane);
        // 60 pixels to the right must change the view, and the same 60 pixels back must restore
        // the first picture. The comparison tolerates some differing pixels, as the live picture
        // itself may change meanwhile.
        drag(pane, {100, 60}, {160, 60});
        QTRY_VERIFY(isPainted(pane));
        const QImage left = floor(pane);
        QVERIFY(!isSame(left, front));
        drag(pane, {160, 60}, {100, 60});
        QTRY_VERIFY(isSame(floor(pane), front));

        // Two notches give .6, and one notch back leaves .3, so one notch is worth .3 either way.
        // The second turn happens with "wheelPTZ" switched on, which must not take the wheel away
        // from the view.
        turnWheel(pane, 240);
        QCOMPARE(zoom(pane), .6);
        m_site->SetSetting("wheelPTZ", true); // there is no camera to zoom
        turnWheel(pane, -120);
        QCOMPARE(zoom(pane), .3);
        const QSignalSpy selected(pane, &Pane::SignalPlayWindowSelected);
        QTouchDevice* device = QTest::createTouchDevice();
        // Two fingers land 100 pixels apart and then spread to 160, which raises the zoom from .3
        // to .35. The pane must report its selection once, not once for each finger.
        QTest::touchEvent(pane, device).press(0, {100, 80}, pane).press(1, {200, 80}, pane);
        QCOMPARE(selected.size(), 1);
        QTest::touchEvent(pane, device).move(0, {100, 80}, pane).move(1, {260, 80}, pane);
        QTest::touchEvent(pane, device).release(0, {100, 80}, pane).release(1, {260, 80}, pane);
        QCOMPARE(zoom(pane), .35);
        // Makes the picture start again for the same camera with stream type 3. The view has to
        // survive that, so the zoom is still .35 once the new stream runs.
        m_site->FindCamera("round")->SetSelectedStreamType(3);
        m_site->Change<site::LiveStream>("round", [](auto& stream) { stream.notices.push_back({8, 0, {50, 23}}); });
        QTRY_COMPARE(inside(*pane).ui.preview->GetLastStreamType(), 3); // it starts again with another stream
        QTRY_COMPARE(zoom(pane), .35);
        QTRY_VERIFY(pane->IsLiveViewRunning());
        // In this mode the wheel belongs to the digital zoom, so the panoramic zoom must stay at
        // .35. The mode is taken back afterwards, as the following drag is meant for the view
        // again.
        inside(*pane).ui.gestures->SetMode(COnScreenPtzController::DigitalZoom);
        turnWheel(pane, 120); // of the picture, then
        QCOMPARE(zoom(pane), .35);
        inside(*pane).ui.gestures->SetMode(COnScreenPtzController::NoMode);

        // The drag brings two moves and the wheel one more, yet just a single message may come:
        // after the first failure the gesture is over and doesn't complain again with each event.
        m_site->AddFault({"EagleEyeRotate", "round", 0, {50, 10}, 2});
        drag(pane, {160, 60}, {100, 60}); // a failure ends it, and is told once
        turnWheel(pane, 120);
        QCOMPARE(takeMessages().size(), 1);
        // A refused switch must leave the old state, in both directions. Closing fails first, so
        // the entry still offers "OriginalView"; the next try succeeds and zoom() finds no view.
        // Then opening fails, and the entry still offers "PanoramicView".
        m_site->AddFault({"EagleEyeSetParam", "round", 0, {50, 10}, 1});
        choose(pane, Live::PanoramicView);
        QCOMPARE(takeMessages().size(), 1);
        QCOMPARE(entry(pane, Live::PanoramicView), QString("OriginalView"));
        choose(pane, Live::PanoramicView);
        QCOMPARE(entry(pane, Live::PanoramicView), QString("PanoramicView"));
        QCOMPARE(zoom(pane), -1.);
        m_site->AddFault({"EagleEyeSetParam", "round", 0, {50, 10}, 1});
        choose(pane, Live::PanoramicView);
        QCOMPARE(takeMessages().size(), 1);
        QCOMPARE(entry(pane, Live::PanoramicView), QString("PanoramicView"));
        choose(pane, Live::PanoramicView);
        QCOMPARE(entry(pane, Live::PanoramicView), QString("OriginalView"));
        // Here the refusal meets the start of a new picture instead of a choice in the menu. It
        // must go unreported, since a message left over would make cleanup() fail.
        m_site->AddFault({"EagleEyeSetParam", "round", 0, {50, 10}, 1});
        play(pane, "round"); // a new picture is whole, whatever was refused
        QCOMPARE(entry(pane, Live::PanoramicView), QString("PanoramicView"));
    }

    void thePanelTurnsTheSelectedPanorama()
    {
        // Both panes show the same camera, so that the test can tell a view from a camera: a key
        // may turn the selected pane only, although the other one has the same source.
        for (Pane* pane : m_panes) {
            play(pane, "round");
            choose(pane, Live::PanoramicView);
        }
        m_panes[0]->SetSelected(true);
        QTRY_VERIFY(isPainted(m_panes[0]) && isPainted(m_panes[1]));
        hold(Qt::Key_Right);
        QVERIFY(!stands(m_panes[0]) && stands(m_panes[1]));
        letGo(Qt::Key_Right);
        QTRY_VERIFY(stands(m_panes[0]));
        // The key stays down while the selection moves to the other pane. The first view must stop
        // at that moment, and the release then arrives while the second pane is selected.
        hold(Qt::Key_Right);
        m_panes[1]->SetSelected(true);
        QTRY_VERIFY(stands(m_panes[0]));
        letGo(Qt::Key_Right);
        m_panes[0]->SetSelected(true);

        // It looks around until it is told to stop, whatever else is chosen.
        const auto isLit = [this] {
            return m_site->FindCamera("round")->GetPTZState()->Get(kest7310::IPTZState::AutoScan);
        };
        // The same call starts the scan and ends it. Unlike a held key, a scan outlives a change
        // of selection: pane 0 goes on turning while pane 1 is selected, and the second call stops
        // pane 0. The third call finds nothing running and starts in pane 1.
        m_panel->KeyboardPTZControl(CPTZControlWnd::AutoScan, false, -1, -1, false, {});
        m_panes[1]->SetSelected(true);
        QVERIFY(!stands(m_panes[0]) && stands(m_panes[1]) && isLit());
        m_panel->KeyboardPTZControl(CPTZControlWnd::AutoScan, false, -1, -1, false, {});
        QTRY_VERIFY(stands(m_panes[0]) && !isLit());
        m_panel->KeyboardPTZControl(CPTZControlWnd::AutoScan, false, -1, -1, false, {});
        QVERIFY(isLit());
        // QTRY_VERIFY repeats the call until it returns true. Going to a preset ends the scan in
        // pane 1, even though the preset itself can't be reached and exactly one message says so.
        QTRY_VERIFY(m_panel->KeyboardPTZControl(CPTZControlWnd::GoToPreset, false, 1, -1, false, {}));
        QTRY_VERIFY(stands(m_panes[1]) && !isLit());
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages().size(), 1); // it has no presets
        choose(m_panes[1], Live::PanoramicView);
        m_panel->KeyboardPTZControl(CPTZControlWnd::AutoScan, false, -1, -1, false, {}); // there is no view to turn
        QVERIFY(!isLit());
    }

    void aHeldPanoramaStandsWhenItIsOpenedAgain()
    {
        Pane* pane = m_panes[0];
        // Ways in which a view can end while the key is still down. "lost" has to stay last: it
        // stops the second pane, so that the fault meets the stream of the first, and the other
        // cases expect that pane to play. Its messages are dropped there because cleanup() would
        // object to them.
        const std::pair<const char*, std::function<void()>> ends[] = {
            {"closed", [&] { choose(pane, Live::PanoramicView); }},
            {"another window", [&] { m_panes[1]->SetSelected(true); }},
            {"another camera", [&] { play(pane, "plain"); }},
            {"stopped", [&] { pane->StopPreview(); }},
            {"lost",
                [&] {
                    m_panes[1]->StopPreview();
                    m_site->AddFault({"Stream", "round", 0, {50, 10}, 1});
                    QTRY_VERIFY(!inside(*pane).ui.preview->IsPlaying());
                    QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
                    takeMessages();
                }},
        };
        play(m_panes[1], "round"); // the same camera
        for (const auto& [name, end] : ends) {
            play(pane, "round");
            pane->SetSelected(true);
            choose(pane, Live::PanoramicView);
            // Passed to qWaitFor(), so the key is pressed anew with each attempt until the view is
            // seen moving. Without a moving view the case would prove nothing.
            const auto moves = [&] {
                hold(Qt::Key_Right); // again, if its picture has just begun anew
                return !stands(pane);
            };
            QVERIFY2(QTest::qWaitFor(moves), name);
            end();
            play(pane, "round");
            pane->SetSelected(true);
            choose(pane, Live::PanoramicView);
            // The key was never released, so a movement left over would carry on in the new view.
            // The first check lets the picture settle, and the second measures another 70 ms to be
            // sure that it doesn't start again. Only then does the key go up.
            QTRY_VERIFY2(stands(pane), name);
            QVERIFY2(stands(pane), name);
            letGo(Qt::Key_Right);
            choose(pane, Live::PanoramicView);
        }
    }

    void aFisheyeUnfolds()
    {
        Pane* pane = m_panes[0];
        // The recorder keeps the mounting for its channel 2, which is the number of the camera
        // "above". The test later reads the same block to see what was written.
        m_site->SetBlock("recorder", site::fisheyeBlock, 2, site::FisheyeBlock(site::Wall));
        // The answer for "above" takes 200 ms, and the pane shows "plain" before it comes. After
        // 300 ms the late answer has arrived and must not give "plain" an entry that belongs to
        // the other camera.
        m_site->AddFault({"GetFishEyeAbility", "above", 200, {}, 1});
        play(pane, "above");
        play(pane, "plain"); // before the other one has answered
        QTest::qWait(300);
        QCOMPARE(entry(pane, Live::FisheyeExpansion), QString());
        play(pane, "above");
        QTRY_COMPARE(entry(pane, Live::FisheyeExpansion), QString("FisheyeExpansion"));
        // The reverse case: the new camera is slow to answer, and the entry of the previous one
        // must not linger in the meantime.
        m_site->AddFault({"GetFishEyeAbility", "plain", 200, {}, 1});
        play(pane, "plain");
        QCOMPARE(entry(pane, Live::FisheyeExpansion), QString());               // also before it has answered
        m_site->AddFault({"NET_DVR_GetDVRConfig", "recorder", 0, {50, 10}, 1}); // how it hangs
        play(pane, "above");
        QTRY_COMPARE(entry(pane, Live::FisheyeExpansion), QString("FisheyeExpansion"));
        m_site->AddFault({"Stream", "above", 0, {50, 10}, 1});
        QTRY_VERIFY(!inside(*pane).ui.preview->IsPlaying());
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        QTest::qWait(100); // it is asked again

        // Mounting and display mode as one string, for instance "1 0", so that a single comparison
        // covers both.
        const auto arrangement = [&] {
            FisheyeStateInfo state;
            inside(*pane).ui.views->getFisheyeState(state);
            return QString("%1 %2").arg(state.mountType).arg(state.displayMode);
        };
        // The recorder's answer takes 200 ms, while somebody chooses a mounting after 50 ms. By
        // the end of the next 300 ms the old answer has come in and must not overwrite the choice.
        // Folding and unfolding once more shows that the choice is also kept for the next time.
        site::Fault late{"NET_DVR_GetDVRConfig", "recorder", 200, {}, 1};
        late.onlyAnswer = true; // how it hung before somebody chose
        m_site->AddFault(late);
        play(pane, "plain");
        play(pane, "above");
        choose(pane, Live::FisheyeExpansion);
        QTest::qWait(50);
        for (const auto mount : {domeview::MountType::Floor, domeview::MountType::Wall}) {
            emit inside(*pane).ui.views->signalMountChanged(mount);
            QTest::qWait(300);
            for (int i = 0; i < 2; ++i) choose(pane, Live::FisheyeExpansion);
            QCOMPARE(arrangement(), QString("%1 0").arg(mount));
        }
        choose(pane, Live::FisheyeExpansion);

        // Stands in for the owner of the pane, who keeps the state of each camera under its ID.
        // Later, closing and unfolding again gives "1 8" instead of "1 0", because the state comes
        // back from this map.
        std::map<std::string, FisheyeStateInfo> kept;
        connect(
            pane, &Pane::signalSetFisheyeInfo, [&](const FisheyeStateInfo& state) { kept[state.cameraID] = state; });
        connect(pane, &Pane::signalGetFisheyeInfo, [&](FisheyeStateInfo& state) {
            if (kept.count(state.cameraID)) state = kept[state.cameraID];
        });
        // Byte 5 of the recorder's block, read from the simulated device, so it shows what was
        // really written and not what the pane believes.
        const auto mount = [&] { return QString::number(m_site->Block("recorder", site::fisheyeBlock, 2)[5]); };
        inside(*pane).ui.gestures->SetMode(COnScreenPtzController::DigitalZoom);
        choose(pane, Live::FisheyeExpansion);
        QVERIFY(!inside(*pane).ui.gestures->GetMode()); // which the views would hide
        QVERIFY(inside(*pane).ui.fisheye && inside(*pane).ui.fisheye->size() == pane->size());
        QSignalSpy fills(pane, &Pane::SignalLiveViewPlayWindowDoubleClick);
        emit inside(*pane).ui.fisheye->signalFullScreen(); // by its menu
        QTRY_COMPARE(fills.count(), 1);
        const QAction* unfold = inside(*pane).ui.liveMenu->GetAction(CLiveViewMenuMgr::FisheyeExpansion);
        QCOMPARE(unfold->text(), QString("Close views")); // as its button says
        QCOMPARE(arrangement(), QString("1 0"));          // at the wall, as its device tells
        pane->resize(400, 200);
        QCOMPARE(inside(*pane).ui.fisheye->size(), pane->size());
        inside(*pane).ui.views->setFisheyeState({0, {}, 1, 8, {}}); // four that turn
        // The numbers of the mountings differ from the device's bytes: type 2 is written as 1, 0
        // as 0 and 1 as 2. The loop begins with type 2 because the present one is 1, so each step
        // is a real change.
        for (const auto& [type, byte] : {std::pair(2, "1"), std::pair(0, "0"), std::pair(1, "2")}) {
            emit inside(*pane).ui.views->signalMountChanged(domeview::MountType::Type(type));
            QTRY_COMPARE(mount(), QString(byte));
            QCOMPARE(views(pane).contains("/-15"), type == 2); // from the floor they look up
        }
        takeMessages();
        // The device refuses the new mounting. The answer comes later, hence the wait for the
        // message. It was preceded by takeMessages(), so the comparison sees this one message
        // only.
        m_site->AddFault({"NET_DVR_SetDVRConfig", "recorder", 0, {50, 17}, 1});
        emit inside(*pane).ui.views->signalMountChanged(domeview::MountType::Wall);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("../Above: OperationFailed InvalidRequest"));

        choose(pane, Live::ChooseViews);
        QVERIFY(inside(*pane).ui.views->isVisible());
        emit inside(*pane).ui.views->signalExpandModeTriggered();
        QVERIFY(!inside(*pane).ui.views->isVisible());
        emit inside(*pane).ui.fisheye->signalCloseFisheye();
        QTRY_VERIFY(!inside(*pane).ui.fisheye);
        QCOMPARE(unfold->text(), QString("FisheyeExpansion"));
        choose(pane, Live::FisheyeExpansion);
        QCOMPARE(arrangement(), QString("1 8"));

        // When the live stream breaks off, the views must go and a tip must explain it. They don't
        // come back by themselves with the new picture, so the next choice below is one to unfold.
        m_site->AddFault({"Stream", "above", 0, {50, 10}, 1});
        QTRY_VERIFY(!inside(*pane).ui.fisheye);
        QVERIFY(!findTip(*pane).isEmpty());
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        takeMessages();
        m_site->AddFault({"enableFishEye", "above", 0, {50, 10}, 1});
        choose(pane, Live::FisheyeExpansion);
        QVERIFY(!inside(*pane).ui.fisheye);
        QCOMPARE(takeMessages().size(), 1);

        bool isCycling = true;
        // The handler adds to the answer with |=, so it can turn it to true but never back to
        // false. While it says so, the entry is in brackets, and a choice sent past the menu must
        // have no effect either.
        connect(pane, &Pane::signalIsCycle, [&](bool& answer) { answer |= isCycling; });
        QCOMPARE(entry(pane, Live::FisheyeExpansion), QString("(FisheyeExpansion)"));
        choose(pane, Live::FisheyeExpansion);
        QVERIFY(!inside(*pane).ui.fisheye);
        isCycling = false;
        choose(pane, Live::FisheyeExpansion);
        QVERIFY(inside(*pane).ui.fisheye);
        // Starting the turns folds the views at once, and afterwards unfolding is refused for as
        // long as the pane takes turns, even when the next picture plays.
        pane->StartTurns({"above", "plain"}, {0, 0}, 9);
        QVERIFY(!inside(*pane).ui.fisheye);
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        choose(pane, Live::FisheyeExpansion);
        QVERIFY(!inside(*pane).ui.fisheye);
    }

    void whoUnfoldsGivesUpTheLookBack()
    {
        Pane* pane = m_panes[0];
        play(pane, "above");
        // The search for records takes 300 ms, and the views are opened while it is under way.
        // After 700 ms its result is in and must not start a playback over them.
        m_site->AddFault({"SearchRecordFiles", "above", 300, {}, 1});
        pane->StartInstantPlayback(pane->GetPreviewCamera(), 60);
        choose(pane, Live::FisheyeExpansion);
        QTest::qWait(700);
        QVERIFY(inside(*pane).ui.fisheye && !pane->IsInstantPlaybacking());
    }

    void thePanelTurnsTheChosenView()
    {
        for (Pane* pane : m_panes) {
            play(pane, "above");
            choose(pane, Live::FisheyeExpansion);
            inside(*pane).ui.views->setFisheyeState({0, {}, 0, 8, {}});
        }
        const QString before = views(m_panes[1]);
        m_panes[0]->SetSelected(true);
        // The point lies towards the lower right of the pane, so the click picks the last of four
        // views as well as the window.
        QTest::mouseClick(
            inside(*m_panes[1]).ui.fisheye, Qt::LeftButton, {}, {300, 160}); // selects the window, and its view
        QTest::qWait(20);
        hold(Qt::Key_Right);
        QTest::qWait(200);
        letGo(Qt::Key_Right);
        const QString turned = views(m_panes[1]);
        QTest::qWait(60);
        QCOMPARE(views(m_panes[1]), turned);
        QCOMPARE(views(m_panes[0]), before);
        // The first three views are as before and the whole string is not, so it was the fourth
        // one that turned. The comparison 60 ms after the release shows that the movement has
        // ended.
        QCOMPARE(turned.section(' ', 0, 2), before.section(' ', 0, 2));
        QVERIFY(turned != before);

        const auto isLit = [this] {
            return m_site->FindCamera("above")->GetPTZState()->Get(kest7310::IPTZState::AutoScan);
        };
        QVERIFY(!isLit());
        m_panel->KeyboardPTZControl(CPTZControlWnd::AutoScan, false, -1, -1, false, {});
        QVERIFY(inside(*m_panes[1]).ui.fisheye->isAutoScan() && !inside(*m_panes[0]).ui.fisheye->isAutoScan());
        QVERIFY(isLit());
        m_panel->KeyboardPTZControl(CPTZControlWnd::AutoScan, false, -1, -1, false, {});
        QVERIFY(!inside(*m_panes[1]).ui.fisheye->isAutoScan() && !isLit());

        // Both panes patrol, but the panel's signal may stop only the selected one. The other is
        // stopped by hand so that it doesn't disturb the comparisons below, which take in the
        // views of both panes.
        for (const Pane* pane : m_panes)
            inside(*pane).ui.fisheye->startCurise({{20, 40, 1, 1, 40}, {40, 40, 1, 1, 40}});
        emit m_panel->SinalStopPratrol();
        QVERIFY(!inside(*m_panes[1]).ui.fisheye->isCurise() && inside(*m_panes[0]).ui.fisheye->isCurise());
        inside(*m_panes[0]).ui.fisheye->stopCurise();

        // Each case leaves pane 1 unfolded and selected, because views() needs the unfolded
        // picture and the next round presses the key again. A held key must not turn a view that
        // was closed or deselected in between.
        const std::pair<const char*, std::function<void()>> ends[] = {
            {"closed",
                [&] {
                    choose(m_panes[1], Live::FisheyeExpansion);
                    choose(m_panes[1], Live::FisheyeExpansion);
                }},
            {"another window",
                [&] {
                    m_panes[0]->SetSelected(true);
                    m_panes[1]->SetSelected(true);
                }},
        };
        for (const auto& [name, end] : ends) {
            hold(Qt::Key_Right);
            end();
            const QString stopped = views(m_panes[0]) + views(m_panes[1]);
            QTest::qWait(100);
            QCOMPARE(views(m_panes[0]) + views(m_panes[1]), stopped);
            letGo(Qt::Key_Right);
        }
    }

    void thePanelKeepsViewsAsPresets()
    {
        Pane* pane = m_panes[0];
        play(pane, "above");
        pane->SetSelected(true);
        choose(pane, Live::FisheyeExpansion);
        inside(*pane).ui.views->setFisheyeState({0, {}, 0, 8, {}});
        m_panel->SetPanelOpen(true);
        play(m_panes[1], "above"); // which isn't meant
        choose(m_panes[1], Live::FisheyeExpansion);
        inside(*m_panes[1]).ui.views->setFisheyeState({0, {}, 0, 8, {}});
        // Gives the second pane another direction than the first. If recalling the preset reached
        // the wrong pane, others would no longer match.
        inside(*m_panes[1]).ui.fisheye->setPTZ({100, 60, 2});
        const QString before = views(pane), others = views(m_panes[1]);
        // The preset is saved with 3 but recalled with 0, and a recall with 1 finds nothing while
        // the list holds a single preset. The view is turned away in between, so that the recall
        // has something to restore.
        emit m_panel->SignalSetPreset(3);
        QTRY_COMPARE(m_panel->GetFishEyePresets().size(), size_t(1));
        inside(*pane).ui.fisheye->setPTZ({100, 60, 2});
        QVERIFY(views(pane) != before);
        emit m_panel->SignalCallPreset(1); // there is none
        QVERIFY(views(pane) != before);
        emit m_panel->SignalCallPreset(0);
        QCOMPARE(views(pane), before);
        QCOMPARE(views(m_panes[1]), others);
    }

    void aPatrolLeadsFromViewToView()
    {
        Livecast::CFishEyePTZCtrlStream host;
        host.SetStream(m_site->FindCamera("above"));
        // Writes patrol 0 with two points, 20 + 20 * 0 = 20 and 20 + 20 * 1 = 40 in pan, both with
        // tilt 40. They are the "20/40" and "40/40" that the first view has to reach below.
        for (int point = 0; point < 2; ++point)
            QVERIFY(host.AddPresetToCruise(0, point, {uint32_t(point), float(20 + 20 * point), 40, 2000, 0}, true)
                && host.SetCruisePtDwell(0, point, 1, true) && host.SetCruisePtSpeed(0, point, 40, true));
        Pane* pane = m_panes[0];
        play(pane, "above");
        pane->SetSelected(true);
        choose(pane, Live::FisheyeExpansion);
        inside(*pane).ui.views->setFisheyeState({0, {}, 0, 7, {}}); // two that turn
        play(m_panes[1], "above");                                  // which isn't meant
        choose(m_panes[1], Live::FisheyeExpansion);
        inside(*m_panes[1]).ui.views->setFisheyeState({0, {}, 0, 7, {}});
        m_panel->resize(288, 800);
        m_panel->SetPanelOpen(true);
        const auto openPatrols = [this] {
            m_panel->findChild<QTabWidget*>()->setCurrentWidget(m_panel->findChild<QWidget*>("m_pTabCruise"));
        };
        openPatrols();
        QTreeView& patrols = *m_panel->findChild<QTreeView*>("m_pPatrolView");
        // The patrols are loaded after the tab has opened. Clicking before the first row is marked
        // as set would find nothing to start.
        QTRY_VERIFY(patrols.isEnabled() && patrols.model()->index(0, 2).data(KestPlayWindow::IsSetRole).toBool());
        clickTable(patrols, 0, FirstButton);
        QTRY_VERIFY(inside(*pane).ui.fisheye->isCurise());
        QVERIFY(!inside(*m_panes[1]).ui.fisheye->isCurise());
        for (const char* view : {"20/40", "40/40"})
            QVERIFY(QTest::qWaitFor([=] { return views(pane).startsWith(view); }));
        const auto runs = [&] { return patrols.model()->index(0, 2).data(KestPlayWindow::RunsRole).toBool(); };
        // Changing the camera in the other pane must leave the patrol alone. Then the selection
        // goes away and back, after which the list has to show the patrol as running again, or
        // nobody could stop it there.
        play(m_panes[1], "plain");
        QVERIFY(runs());
        for (Pane* selected : {m_panes[1], pane}) selected->SetSelected(true);
        openPatrols();
        QTRY_VERIFY(runs()); // it can be stopped there
        hold(Qt::Key_Right); // ends it
        letGo(Qt::Key_Right);
        QVERIFY(!inside(*pane).ui.fisheye->isCurise() && !runs());

        // With display mode 2 no view can turn, so the same click must not start a patrol. The 100
        // ms give a wrong start time to show itself.
        inside(*pane).ui.views->setFisheyeState({0, {}, 0, 2, {}}); // the disc alone doesn't turn
        answerQuestion();
        clickTable(patrols, 0, FirstButton);
        QTest::qWait(100);
        QVERIFY(!inside(*pane).ui.fisheye->isCurise());
    }

    void thePastIsTurnedAsTheLivePicture()
    {
        Pane* pane = m_panes[0];
        const auto* camera = m_site->FindCamera("round");
        play(pane, "round");
        pane->SetSelected(true);
        QVERIFY(lookBack(pane));
        QTRY_VERIFY(past(pane, Past::PanoramicView)->isVisible() && !past(pane, Past::FisheyeExpansion)->isVisible());
        // A refused switch is told once and leaves the state kept with the camera at 0, so the
        // next choice is again one to open the view.
        m_site->AddFault({"EagleEyeSetParam", "round", 0, {50, 10}, 1});
        past(pane, Past::PanoramicView)->trigger();
        QTRY_COMPARE(findMessages().size(), 1);
        takeMessages();
        QCOMPARE(camera->GetEagleEyePlayBack().state, 0);
        // Counts how many of the named controls are enabled, so that one number tells about a
        // whole group: 2 of the view and 5 of the camera when all can be used.
        const auto canBeUsed = [this](std::initializer_list<const char*> names) {
            return std::count_if(names.begin(), names.end(),
                [this](const char* name) { return m_panel->findChild<QWidget*>(name)->isEnabled(); });
        };
        const auto ofView = {"m_pPTZCloud", "m_pBtnFocusDistanceAdd"},
                   ofCamera = {
                       "m_pBtnLight", "m_pBtnWiper", "m_pBtnFocusPointAdd", "m_pBtnApertureSub", "m_pTabWidget"};
        QVERIFY(canBeUsed(ofView) == 2 && canBeUsed(ofCamera) == 0); // nobody sees what the camera does now
        past(pane, Past::PanoramicView)->trigger();
        QTRY_COMPARE(past(pane, Past::PanoramicView)->text(), QString("OriginalView"));

        KestPlayWindow::CInstantPlaybackDisplayWnd* picture = inside(*pane).ui.playback;
        QTest::mousePress(picture, Qt::LeftButton, {}, {100, 60});
        QMouseEvent move(QEvent::MouseMove, {180, 60}, Qt::NoButton, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(picture, &move);
        QTest::mouseRelease(picture, Qt::LeftButton, {}, {180, 60});
        // A tap without movement must select the window once and must not turn the view, as the
        // sum checked below would show.
        const QSignalSpy selected(pane, &Pane::SignalPlayWindowSelected);
        QTouchDevice* device = QTest::createTouchDevice();
        QTest::touchEvent(picture, device).press(0, {100, 60}, picture);
        QTest::touchEvent(picture, device).release(0, {100, 60}, picture);
        QCOMPARE(selected.size(), 1);
        const auto turned = picture->GetView().horizontal;
        QTest::touchEvent(picture, device).press(0, {100, 60}, picture);
        for (const int x : {140, 180}) QTest::touchEvent(picture, device).move(0, {x, 60}, picture);
        QTest::touchEvent(picture, device).release(0, {180, 60}, picture);
        // The fingers cover the same 80 pixels as the mouse, in two steps of 40, so the total must
        // be twice the first turn. The check for zero is needed because 0 would equal 2 * 0 and
        // pass without any movement.
        QVERIFY(!qFuzzyIsNull(turned) && qAbs(picture->GetView().horizontal - 2 * turned) < .001f); // as far again
        hold(Qt::Key_Up);
        QTRY_VERIFY(picture->GetView().vertical > 0);
        const auto first = picture->GetView().vertical;
        QTRY_VERIFY(picture->GetView().vertical > first); // as long as it is held
        // The key is still down when the rotation fails. The repeated movement has to end there,
        // with a single message instead of one for each step.
        m_site->AddFault({"EagleEyeRotate", "round", 0, {50, 10}, 1});
        QTRY_COMPARE(findMessages().size(), 1);
        QCOMPARE(takeMessages(), QStringList("Round: MovingTheViewFailed NoAnswer"));
        letGo(Qt::Key_Up);
        turnWheel(pane, 120);
        // The wheel changes the zoom of the view and not the digital zoom of the picture, which
        // IsZoomed() would report.
        QVERIFY(picture->GetView().zoom > 0 && !picture->IsZoomed());
        const CEagleEyeController::View left = picture->GetView();
        QVERIFY(left.horizontal > 1 && left.horizontal == camera->GetEagleEyePlayBack().horizontal);

        past(pane, Past::BackPlay)->trigger(); // the player begins anew
        QTRY_VERIFY(picture->GetPlayer().IsReversePlaybacking() && picture->GetView().state);
        // IsInstantPlaybacking() is false during reverse playback, so it can't serve to tell
        // whether a pane shows the past. GetPastElement() is what the helpers ask.
        QVERIFY(!pane->IsInstantPlaybacking());
        QCOMPARE(picture->GetView().horizontal, left.horizontal);
        past(pane, Past::SwitchToLiveView)->trigger();
        QTRY_VERIFY(!pane->GetPastElement());
        QCOMPARE(canBeUsed(ofCamera), 5);
        QCOMPARE(entry(pane, Live::PanoramicView), QString("PanoramicView")); // the live one has a view of its own
        choose(pane, Live::PanoramicView);
        // The live view turns when the playback begins. The past must open at the direction it was
        // left in, and stay there for 100 ms, although the scan was started for the same camera.
        m_panel->KeyboardPTZControl(
            CPTZControlWnd::AutoScan, false, -1, -1, false, {}); // what it begins ends with the live picture
        QVERIFY(lookBack(pane));                                 // as it was left
        QTRY_COMPARE(picture->GetView().horizontal, left.horizontal);
        QTest::qWait(100);
        QCOMPARE(picture->GetView().horizontal, left.horizontal);
        past(pane, Past::PanoramicView)->trigger();
        QTRY_COMPARE(camera->GetEagleEyePlayBack().state, 0);
        // Closing the view sets only the state to 0; the direction stays with the camera for the
        // next time.
        QCOMPARE(camera->GetEagleEyePlayBack().horizontal, left.horizontal);
    }

    void aRuleIsDrawnOnThePlainPicture()
    {
        Pane* pane = m_panes[0];
        const auto* camera = m_site->FindCamera("round");
        play(pane, "round");
        QVERIFY(lookBack(pane));
        KestPlayWindow::CInstantPlaybackDisplayWnd* picture = inside(*pane).ui.playback;
        QTRY_VERIFY(past(pane, Past::PanoramicView)->isVisible() && !past(pane, Past::FisheyeExpansion)->isVisible());
        past(pane, Past::PanoramicView)->trigger();
        QTRY_VERIFY(picture->GetView().state); // menus tell it later
        QVERIFY(picture->MoveView({2, .5, 0}));
        const CEagleEyeController::View left = picture->GetView();

        // A rule needs the plain picture, so opening it first switches the panorama off. If that
        // is refused, the rule must stay closed and the view open, with one message.
        m_site->AddFault({"EagleEyeSetParam", "round", 0, {50, 10}, 1});
        search(pane);
        QVERIFY(!isRuleShown(pane) && picture->GetView().state); // it would be searched elsewhere
        QCOMPARE(takeMessages().size(), 1);
        search(pane);
        QVERIFY(isRuleShown(pane) && !picture->GetView().state);
        QTRY_COMPARE(past(pane, Past::PanoramicView)->text(), QString("PanoramicView"));
        // The drag must have no effect while the rule is open. That shows only later, when the
        // rule closes and the view returns with the same horizontal and vertical values as before.
        QTest::mousePress(picture, Qt::LeftButton, {}, {100, 60}); // turns nothing
        QMouseEvent move(QEvent::MouseMove, {180, 60}, Qt::NoButton, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(picture, &move);
        QTest::mouseRelease(picture, Qt::LeftButton, {}, {180, 60});
        past(pane, Past::BackPlay)->trigger(); // the player begins anew
        QTRY_VERIFY(picture->GetPlayer().IsReversePlaybacking() && !picture->GetPlayer().IsAbortToPlayback());
        QTRY_VERIFY(isRuleShown(pane));
        // The picture is plain, but the camera still remembers that a view was open. This
        // difference lets the view come back when the rule closes, even after the player was
        // replaced.
        QVERIFY(!picture->GetView().state && camera->GetEagleEyePlayBack().state);
        search(pane);
        QVERIFY(!isRuleShown(pane));
        QCOMPARE(picture->GetView().horizontal, left.horizontal);
        QCOMPARE(picture->GetView().vertical, left.vertical);

        search(pane);
        past(pane, Past::PanoramicView)->trigger(); // whoever wants the view has searched
        QTRY_VERIFY(!isRuleShown(pane) && picture->GetView().state);
        QCOMPARE(picture->GetView().horizontal, left.horizontal);
        past(pane, Past::Stop)->trigger();
        QTRY_VERIFY(!picture->GetView().state); // nothing is left to turn
    }

    void unfoldingEndsTheSearch()
    {
        Pane* pane = m_panes[0];
        play(pane, "above");
        QVERIFY(lookBack(pane));
        search(pane);
        QVERIFY(isRuleShown(pane));
        QTRY_VERIFY(past(pane, Past::FisheyeExpansion)->isVisible() && !past(pane, Past::PanoramicView)->isVisible());
        // Unfolding ends the search only if it succeeds. After a refusal the rule is still there;
        // after the second choice it is gone.
        m_site->AddFault({"enableFishEye", "above", 0, {50, 10}, 1});
        past(pane, Past::FisheyeExpansion)->trigger();
        QTRY_COMPARE(findMessages().size(), 1);
        takeMessages();
        QVERIFY(!inside(*pane).ui.fisheye && isRuleShown(pane));
        past(pane, Past::FisheyeExpansion)->trigger();
        QTRY_VERIFY(inside(*pane).ui.fisheye && !isRuleShown(pane));
        // A new player must neither fold the views nor bring the closed rule back. The 200 ms
        // leave time for either to happen late.
        past(pane, Past::BackPlay)->trigger();
        QTRY_VERIFY(inside(*pane).ui.playback->GetPlayer().IsReversePlaybacking());
        QTest::qWait(200);
        QVERIFY(inside(*pane).ui.fisheye && !isRuleShown(pane));
        // The other direction: opening a rule folds the views. It then outlasts the stop of the
        // playback and goes only with the return to the live picture.
        search(pane); // on the round picture
        QVERIFY(!inside(*pane).ui.fisheye && isRuleShown(pane));
        past(pane, Past::Stop)->trigger();
        QTRY_VERIFY(!inside(*pane).ui.playback->GetPlayer().IsPlaybacking());
        QTest::qWait(100);
        QVERIFY(isRuleShown(pane)); // the last picture stays
        past(pane, Past::SwitchToLiveView)->trigger();
        QTRY_VERIFY(!pane->IsInstantPlaybacking());
        QTest::qWait(100);
        QVERIFY(!isRuleShown(pane));
    }

    void thePastUnfolds()
    {
        Pane* pane = m_panes[0];
        m_site->SetBlock("recorder", site::fisheyeBlock, 2, site::FisheyeBlock(site::Wall));
        play(pane, "above");
        pane->SetSelected(true);
        choose(pane, Live::FisheyeExpansion);
        QVERIFY(lookBack(pane));
        QVERIFY(!inside(*pane).ui.fisheye);
        QTRY_VERIFY(past(pane, Past::FisheyeExpansion)->isVisible() && !past(pane, Past::PanoramicView)->isVisible());
        QVERIFY(!past(pane, Past::ChooseViews)->isVisible());
        // Without the right to steer the past can still be unfolded, as that moves no camera, but
        // the panel is disabled.
        setRight(Right::Steering, "above", false);
        past(pane, Past::FisheyeExpansion)->trigger();
        QTRY_VERIFY(inside(*pane).ui.fisheye);
        QVERIFY(!m_panel->isEnabled());
        past(pane, Past::FisheyeExpansion)->trigger();
        QTRY_VERIFY(!inside(*pane).ui.fisheye);
        setRight(Right::Steering, "above", true);
        past(pane, Past::FisheyeExpansion)->trigger();
        QTRY_VERIFY(inside(*pane).ui.fisheye);
        past(pane, Past::ChooseViews)->trigger();
        QTRY_VERIFY(inside(*pane).ui.views->isVisible());
        inside(*pane).ui.views->hide();
        QTRY_VERIFY(m_panel->findChild<QWidget*>("m_pTabWidget")->isEnabled()); // views can be kept as presets
        FisheyeStateInfo state;
        inside(*pane).ui.views->getFisheyeState(state);
        QCOMPARE(state.mountType, 1);
        // Changes the mounting for the recorded picture only. The last comparison of this test
        // checks that the recorder's block was not rewritten.
        emit inside(*pane).ui.views->signalMountChanged(domeview::MountType::Floor);
        inside(*pane).ui.views->setFisheyeState({0, {}, 0, 8, {}});
        const QString before = views(pane);
        hold(Qt::Key_Right);
        QTRY_VERIFY(views(pane) != before);
        letGo(Qt::Key_Right);
        past(pane, Past::BackPlay)->trigger();
        QTRY_VERIFY(inside(*pane).ui.playback->GetPlayer().IsReversePlaybacking());
        QVERIFY(inside(*pane).ui.fisheye);
        // Keeps the pointer to the present views, so it may be called only while they stay open.
        // It compares the whole widget on the screen, 100 ms apart.
        const auto moves = [view = inside(*pane).ui.fisheye] {
            const auto look = [view] { return view->screen()->grabWindow(view->winId()).toImage(); };
            const QImage before = look();
            QTest::qWait(100);
            return look() != before;
        };
        // Three times in a row, because a single change could be just the first picture of the new
        // player and not a running one.
        for (int i = 0; i < 3; ++i) QTRY_VERIFY(moves());

        m_site->AddFault({"Stream", "above", 0, {50, 10}, 1}); // of the live picture, which nobody sees
        QTRY_VERIFY(!inside(*pane).ui.preview->IsPlaying());
        QVERIFY(inside(*pane).ui.fisheye);
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        takeMessages();
        past(pane, Past::Stop)->trigger();
        QTRY_VERIFY(!inside(*pane).ui.fisheye);
        QCOMPARE(m_site->Block("recorder", site::fisheyeBlock, 2), site::FisheyeBlock(site::Wall));
    }

    void thePastStaysUnfoldedWhenTheLivePictureEnds()
    {
        Pane* pane = m_panes[0];
        play(pane, "plain");
        // The past belongs to another camera than the live picture. Stopping the live camera must
        // therefore leave the unfolded views alone.
        pane->StartInstantPlaybackAt(m_site->FindCamera("above"), 60, QDateTime::currentDateTime());
        QTRY_VERIFY(pane->IsInstantPlaybacking());
        past(pane, Past::FisheyeExpansion)->trigger();
        QTRY_VERIFY(inside(*pane).ui.fisheye);
        pane->StopCamera("plain"); // it was removed
        QTest::qWait(50);
        QVERIFY(inside(*pane).ui.fisheye);
    }

    void aSnapshotTakesEachView()
    {
        Pane* pane = m_panes[0];
        play(pane, "above");
        choose(pane, Live::FisheyeExpansion);
        inside(*pane).ui.views->setFisheyeState({0, {}, 0, 8, {}});
        const QWidget* views = inside(*pane).ui.fisheye;
        // A grab that is all gray is still blank. Without a picture in the views there would be
        // nothing to capture.
        QTRY_VERIFY(!views->screen()->grabWindow(views->winId()).toImage().allGray()); // they have a picture
        {
            // While this object lives, the drive doesn't answer. The choice must return within 200
            // ms nevertheless, so the writing can't happen in the calling thread, and nothing may
            // be reported yet. The four files are awaited after the block has ended.
            const HangingDrive drive;
            QElapsedTimer timer;
            timer.start();
            choose(pane, Live::Screenshot);
            QVERIFY(timer.elapsed() < 200);
            QCOMPARE(findMessages().size(), 0);
        }
        QTRY_COMPARE(written().size(), 4);
        QVERIFY(!written().contains("/"));
        QTRY_COMPARE(findMessages().size(), 1); // the last one is told
        takeMessages();
        // Neither a failed capture nor one without permission may leave a file, so the count at
        // the end is still four.
        m_site->AddFault({"snapshot", "above", 0, {54, 3}, 1});
        choose(pane, Live::Screenshot);
        QTRY_VERIFY(!findMessages().isEmpty());
        QVERIFY(takeMessages().value(0).contains("CaptureFailed"));
        setRight(Right::Capture, "above", false);
        choose(pane, Live::Screenshot);
        QCOMPARE(takeMessages(), QStringList("TheUserHasNoPermission"));
        QCOMPARE(written().size(), 4);
    }

    void aComputerThatCannotUnfoldTellsWhereToGetWhatItLacks()
    {
        play(m_panes[0], "above");
        m_site->SetSetting("unfoldsFisheye", false);
        m_site->SetSetting("graphicsRuntimePageChinese", "https://pages.example/?a=1&b=\"2\"");
        QString text;
        // choose() blocks in a modal dialog, so the timer has to be set before it and fires in the
        // dialog's own event loop. The pane is marked for deletion while its dialog is open, and
        // has to cope with that when the dialog returns. It also leaves m_panes, so that the list
        // keeps no pointer to it.
        QTimer::singleShot(0, [&] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            for (const auto* label : dialog->findChildren<QLabel*>()) text += label->text();
            m_panes[0]->deleteLater();
            m_panes.removeFirst();
            dialog->accept();
        });
        choose(m_panes[0], Live::FisheyeExpansion);
        // The address from the setting goes into HTML, so the ampersand and the quotes have to be
        // escaped. An unescaped quote would end the href attribute early.
        QVERIFY(text.contains("href=\"https://pages.example/?a=1&amp;b=&quot;2&quot;\""));
    }

    void windowsCloseWhilePicturesArrive()
    {
        // Twelve rounds take in each combination of i % 2, i % 3 and i % 4 that can occur: odd
        // rounds use the panorama, every third one looks back, and half of them open the choice of
        // views. The wait grows from 0 to 77 ms, so the pane is deleted at different stages of its
        // work.
        for (int i = 0; i < 12; ++i) {
            const bool isRound = i % 2;
            const std::unique_ptr<Pane> pane(open(0));
            play(pane.get(), isRound ? "round" : "above");
            if (i % 3 == 0) QVERIFY(lookBack(pane.get()));
            // This pane isn't known to the manager from init(), so the panel and the steered state
            // are set by hand. Without them the panel's signals below wouldn't turn it.
            pane->SetPTZControlWnd(m_panel);
            inside(*pane).isSteered = true;
            choose(pane.get(), isRound ? Live::PanoramicView : Live::FisheyeExpansion);
            if (i % 3 == 0) past(pane.get(), isRound ? Past::PanoramicView : Past::FisheyeExpansion)->trigger();
            if (isRound) emit m_panel->SignalEagleControl(PtzCommand::Right, 7);
            else emit m_panel->SignalPTZControlStart(PtzCommand::Right, 7);
            if (i % 4 < 2) choose(pane.get(), Live::ChooseViews);
            QTest::qWait(i * 7);
        }
    }
};

// The class with Q_OBJECT is defined in a .cpp file, so its generated .moc file has to be included
// after it; otherwise the meta-object code would be missing at link time.
int main(int argc, char** argv) { return testBothKinds<WideViewsTest>(argc, argv); }
#include "WideViewsTest.moc"
