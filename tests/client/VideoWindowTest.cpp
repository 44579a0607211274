/*
 * Runs the video window and the dashboard as a user would, with mouse, keys and drops, against a
 * simulated site that is loaded once from site.json. The dashboard's widgets come from a shared
 * library whose entry points are looked up before the first test. The tests share one Site object,
 * so what a test changes there, such as a setting, a right or an online state, reaches those after
 * it unless it is put back. Pictures, steering and stored state arrive through the event loop, so
 * most results are awaited with QTRY macros, and a plain QVERIFY or QCOMPARE demands that
 * something holds at once.
 */
#include "Cortexkit/TreeView.h"
#include "Featurix/PtzAbility.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/VolumeButton.h"
#include "Site/Dome.h"
#include "Site/Host.h"
#include "Site/Site.h"
#include "Site/Voice.h"
#include "Support/Drop.h"
#include "Support/FirstPane.h"
#include "Support/Messages.h"
#include "client/DashboardWindow.h"
#include "client/CameraWall.h"
#include "client/StateFile.h"
#include "client/VideoSettings.h"
#include "client/VideoWindow.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "ui/LiveView/CameraStateParentBar.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "ui/LiveView/StreamPlayToolBar.h"
#include "Support/PlayWindow.h"
#include "Support/SetRight.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QCheckBox>
#include <QComboBox>
#include <QJsonArray>
#include <QJsonObject>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>
#include <QToolButton>
#include <QTreeWidget>
#include <dlfcn.h>

class VideoWindowTest : public QObject {
    Q_OBJECT

    hubstore::IAIWidget* (*m_getDashboard)(QWidget*) = nullptr;
    // It is created once by initTestCase() and kept through all tests, as dashboards are built and
    // destroyed many times meanwhile.
    std::unique_ptr<hubstore::IAIInterface> m_plugin;
    // The folder is deleted with this object, so it has to live as long as the test that stores
    // its state there.
    std::unique_ptr<QTemporaryDir> m_data;

    // The camera has to be in m_vecState before Open(), as the tests expect a dashboard to play
    // right after it was constructed, without a further call.
    struct Dashboard : DashboardWindow { // with a camera in its first window
        explicit Dashboard(hubstore::IAIWidget* (*get)(QWidget*)) : DashboardWindow(get)
        {
            auto* content = findChild<hubstore::IAIWidget*>();
            content->m_vecState = {{"cam-01", {}}};
            Open();
        }
    };

    // A label whose updates are switched off counts as one that shows a picture. One is enough, so
    // this can't tell which camera plays or in which pane; tests that need that ask the pane
    // itself.
    static bool plays(const QWidget& window) // any picture
    {
        const auto live = window.findChildren<QLabel*>("m_pLiveViewWindow");
        return std::any_of(live.begin(), live.end(), [](const QLabel* label) { return !label->updatesEnabled(); });
    }

    // The cursor goes outside first and the events are handled after each move, so that the widget
    // is really entered even if the cursor was on it already.
    static void pointAt(const QWidget& widget) // from outside
    {
        for (const QPoint& place : {QPoint(-90, -90), widget.mapToGlobal(widget.rect().center())}) {
            QCursor::setPos(place);
            QCoreApplication::processEvents();
        }
    }

private slots:
    // Qt Test calls this once before the other tests. The site is loaded before the library and
    // before any window, and a failure here ends the run, so the tests can use m_getDashboard
    // without checking it. The library is never closed, as its functions and m_plugin are used
    // until the end.
    void initTestCase()
    {
        const QString folder = QCoreApplication::applicationDirPath();
        QString error;
        QVERIFY2(site::Site::Instance()->Load(folder + "/site.json", &error), qPrintable(error));
        site::InstallLook();
        void* library = dlopen(qPrintable(folder + "/libQuorvex.so"), RTLD_NOW);
        QVERIFY2(library, library ? "" : dlerror());
        const auto getInterface = reinterpret_cast<hubstore::IAIInterface* (*)()>(dlsym(library, "getAIInterface"));
        m_getDashboard = reinterpret_cast<hubstore::IAIWidget* (*)(QWidget*)>(dlsym(library, "getAIWidget"));
        QVERIFY(getInterface && m_getDashboard);
        m_plugin.reset(getInterface());
    }
    // Qt Test calls this before each test. The assignment deletes the previous folder, so the
    // setting has to be given the new path straight away.
    void init() // else it opens with the cameras of the last test
    {
        m_data = std::make_unique<QTemporaryDir>();
        site::Site::Instance()->SetSetting("dataFolder", m_data->path());
    }

    // A double click and a drop both have to start a camera in the first pane, and the row that is
    // current in the tree has to follow the pane. The camera is found by its position, second in
    // the first group, and its name is checked so that a changed site.json is noticed here.
    void camerasByDoubleClick()
    {
        VideoWindow window;
        window.Open();
        auto* tree = window.findChild<QTreeView*>();
        const QModelIndex camera = tree->model()->index(1, 0, tree->model()->index(0, 0));
        QCOMPARE(camera.data().toString(), QString("Main hall south"));
        const QPoint place = tree->visualRect(camera).center();
        QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, place);
        QTest::mouseDClick(tree->viewport(), Qt::LeftButton, {}, place);
        auto* playWindow = firstPane(window);
        QTRY_VERIFY(inside(*playWindow).ui.preview->IsPlaying());
        QCOMPARE(playWindow->GetPreviewCamera()->GetID(), std::string("cam-02"));
        QTest::mouseDClick(tree->viewport(), Qt::LeftButton, {}, place);
        // There is no waiting here on purpose: a preview that was stopped and started again would
        // not be playing at this moment.
        QVERIFY(inside(*playWindow).ui.preview->IsPlaying()); // it isn't started anew

        const QModelIndex another = tree->model()->index(0, 0, tree->model()->index(1, 0));
        // mimeData() hands its object over to the caller, so it has to be deleted here after the
        // drop.
        const std::unique_ptr<QMimeData> dragged(tree->model()->mimeData({another}));
        QVERIFY(drop(playWindow, tree, *dragged));
        QTRY_COMPARE(playWindow->GetPreviewCamera()->GetID(), std::string("cam-09"));
        QCOMPARE(tree->currentIndex(), another);
        window.findChild<QPushButton*>("btnRecordings")->click();
        // On the page of recordings a click chooses a camera for that page only. The live pane
        // keeps cam-09, which is why the tree has to return to it below.
        QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, place);
        QCOMPARE(tree->currentIndex(), camera);
        window.findChild<QPushButton*>("btnLive")->click();
        QCOMPARE(tree->currentIndex(), another); // which is the selected window's
    }

    // Part of a name is enough to find a camera: "hall s" leads to Main hall south, which is
    // cam-02. The second half checks when a click into the line selects its text.
    void camerasBySearch()
    {
        VideoWindow window;
        window.Open();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        auto* line = window.findChild<QLineEdit*>();
        QTest::keyClicks(line, "hall s");
        QTest::keyClick(line, Qt::Key_Return);
        const kest7310::ICamera* camera = firstPane(window)->GetPreviewCamera();
        QVERIFY(camera);
        QCOMPARE(camera->GetID(), std::string("cam-02"));

        QTest::mouseClick(line, Qt::LeftButton, {}, {90, 10});
        QCOMPARE(line->selectedText(), QString()); // the cursor was there already
        // The line has to lose the focus first, since only the click that brings the focus back
        // selects the text. Typing "gate" then replaces "hall s"; without the selection the two
        // texts would be mixed.
        QTest::mouseClick(firstPane(window), Qt::LeftButton);
        line->setFocus(Qt::MouseFocusReason); // as a click does on a screen
        QTest::mouseClick(line, Qt::LeftButton, {}, {90, 10});
        QTest::keyClicks(line, "gate");
        QCOMPARE(line->text(), QString("gate"));
    }

    // A camera that may not be seen must not take the keyboard away from the tree. Return on
    // cam-02 is refused, and the next Down still has to reach cam-03.
    void theKeysGoOnBelowARefusedCamera()
    {
        VideoWindow window;
        window.Open();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        window.ShowCamera("cam-01");
        auto* tree = window.findChild<QTreeView*>();
        setRight(Right::LiveView, "cam-02", false);
        tree->setFocus();
        // It starts on the first camera, so that the two Down keys in the loop reach cam-02 and
        // then cam-03.
        tree->setCurrentIndex(tree->model()->index(0, 0, tree->model()->index(0, 0)));
        for (const char* camera : {"cam-02", "cam-03"}) {
            QTest::keyClick(tree, Qt::Key_Down);
            QCOMPARE(tree->currentIndex().data(KestGUIToolkit::ElementIDRole).toString(), QString(camera));
            QTest::keyClick(tree, Qt::Key_Return);
            QCoreApplication::processEvents();
        }
        // The right is given back before the last check, because a failing QCOMPARE leaves the
        // function at once and the tests after this one would miss the right.
        setRight(Right::LiveView, "cam-02", true);
        QCOMPARE(firstPane(window)->GetWantedCamera(), std::string("cam-03"));
    }

    // The label names the camera that the panel steers, or tells why there is none. One pane is
    // led through domes, fixed cameras, a fisheye, the past and a lost connection, and the label
    // and the panel have to agree after each step.
    void thePanelSteersTheCameraThatIsShown()
    {
        VideoWindow window;
        window.Open();
        const auto* panel = window.findChild<CPTZControlWnd*>();
        // The text comes in brackets unless both the label and the panel are enabled, so a single
        // comparison covers the name and both states. "(Mast dome)" means that the name is right
        // but that it can't be steered now.
        const auto steered = [&] {
            const auto* label = window.findChild<QLabel*>("labelSteered");
            return label->isEnabled() && panel->isEnabled() ? label->text() : "(" + label->text() + ")";
        };
        QCOMPARE(steered(), QString("(No camera to steer)"));
        window.ShowCamera("dome-1");
        QTRY_COMPARE(steered(), QString("Square dome"));
        window.ShowCamera("dome-4"); // through the cloud
        QTRY_COMPARE(steered(), QString("Mast dome"));
        auto* pane = firstPane(window);
        window.ShowCamera("cam-fisheye");
        QTRY_COMPARE(steered(), QString("(Can't be steered: Square from above)"));
        // The same action switches the views on and off, so the first call makes the camera
        // steerable and the second one takes that back.
        const auto unfold = [pane] { pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::FisheyeExpansion, 0, 0); };
        // The action is meant for a picture that is there, so the preview has to play before the
        // views are unfolded.
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        unfold();
        QTRY_COMPARE(steered(), QString("Square from above")); // its views can
        unfold();
        QTRY_COMPARE(steered(), QString("(Can't be steered: Square from above)"));
        pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::SwitchToInstantPlayback, 30, 1);
        QTRY_VERIFY(pane->IsInstantPlaybacking());
        inside(*pane).ui.playbackMenu->FindEntry(KestPlayWindow::PlaybackMenuParam::FisheyeExpansion)->trigger();
        QTRY_COMPARE(steered(), QString("Square from above")); // the panel turns its views
        // Choosing another camera also ends the playback, so the panel goes from the views of the
        // past to a dome that really moves.
        window.ShowCamera("dome-4");
        QTRY_COMPARE(steered(), QString("Mast dome"));
        site::Site::Instance()->SetOnline("dome-4", false);
        QTRY_COMPARE(steered(), QString("(Mast dome)"));
        site::Site::Instance()->SetOnline("dome-4", true);
        QTRY_COMPARE_WITH_TIMEOUT(steered(), QString("Mast dome"), 20000); // it tries again every few seconds
        auto* button = panel->findChild<QPushButton*>("m_pBtnFocusDistanceAdd");
        // dome-4 comes between the others each time, so every step changes what is expected. A
        // label left over from the step before can't pass: after "Mast dome" the next text has to
        // be one in brackets, and the other way round.
        const std::pair<const char*, const char*> others[] = {{"dome-4", "Mast dome"},
            {"cam-41", "(Can't be steered: Square overview)"}, {"dome-4", "Mast dome"},
            {"cam-overview", "(Can't be steered: Overview)"}, {"dome-4", "Mast dome"}};
        for (const auto& [camera, shown] : others) {
            window.ShowCamera(camera);
            QTRY_COMPARE(steered(), QString(shown));
        }
        // The button is pressed and never released. A zoom above 1 proves that the dome is moving
        // before the pane is closed, or the check for a standstill would show nothing.
        QTest::mousePress(button, Qt::LeftButton);
        QTRY_VERIFY(site::FindLook("dome-4")->view.zoom > 1);
        pane->OnCloseBtnClicked(); // while it is held
        QTRY_COMPARE(steered(), QString("(No camera to steer)"));
        // The first wait lets a step that was under way arrive. The zoom is then read twice, 50 ms
        // apart, and has to be exactly the same, as a dome that nobody stopped would go on
        // zooming.
        QTest::qWait(50);
        const double zoom = site::FindLook("dome-4")->view.zoom;
        QTest::qWait(50);
        QCOMPARE(site::FindLook("dome-4")->view.zoom, zoom);
    }

    // Whether a camera can turn may become known only while its picture is already shown. Until
    // then the panel offers to steer it, and it has to correct itself without the camera being
    // chosen again.
    void aCameraThatTellsLateThatItCantTurn()
    {
        const kest7310::ICamera& camera = *site::Site::Instance()->FindCamera("cam-16");
        // Abilities are stored under the serial number, the version and the channel, so all three
        // have to be those of this camera for the window to find the entry.
        const auto know = [&](const char* ability) { // the host
            const kest7310::CameraDeviceData device = camera.GetDeviceData();
            Featurix::PTZAbility::SaveAbility(
                Featurix::PTZAbility(ability), device.serialNo, device.version, camera.GetChannelNo());
        };
        // An entry without "fixed" replaces whatever an earlier test has left for this camera. It
        // has to be there before the window opens, or the panel could start out disabled.
        know("{}");
        site::Site::Instance()->AddFault({"GetChannelInfoAbility", "cam-16", 1000, {}, 1}); // asked first
        VideoWindow window;
        window.Open();
        window.ShowCamera("cam-16");
        const auto* steered = window.findChild<QLabel*>("labelSteered");
        QTRY_VERIFY(steered->isEnabled());
        QCOMPARE(steered->text(), QString("Parking level 2"));
        // Only the store is changed here, no method of the window is called, so the label can
        // change only if the window notices the new entry by itself.
        know(R"({"fixed": true})");
        QTRY_COMPARE(steered->text(), QString("Can't be steered: Parking level 2"));
        QVERIFY(!steered->isEnabled());
    }

    // While a pane plays the past, the tree and the label have to name the camera of the recording
    // and not the one that is live below it. A dome can't be turned in the past, so the panel is
    // disabled, except for the unfolded views of a fisheye.
    void thePastIsNamedByItsOwnCamera()
    {
        VideoWindow window;
        window.Open();
        auto* pane = firstPane(window);
        const auto* tree = window.findChild<QTreeView*>();
        const auto* panel = window.findChild<CPTZControlWnd*>();
        // The row of the tree and the label are read together, so "Mast dome, Mast dome" means
        // that both have followed.
        const auto named = [&] {
            return tree->currentIndex().data().toString() + ", " + window.findChild<QLabel*>("labelSteered")->text();
        };
        site::Site& site = *site::Site::Instance();
        const auto lookBack = [&](const char* camera) {
            pane->StartInstantPlaybackAt(site.FindCamera(camera), 60, QDateTime::currentDateTime());
        };
        lookBack("dome-4"); // nothing is live
        QTRY_COMPARE(named(), QString("Mast dome, Mast dome"));
        QVERIFY(!panel->isEnabled());
        lookBack("cam-fisheye");
        QTRY_COMPARE(tree->currentIndex().data().toString(), QString("Square from above"));
        QVERIFY(!panel->isEnabled());
        inside(*pane).ui.playbackMenu->FindEntry(KestPlayWindow::PlaybackMenuParam::FisheyeExpansion)->trigger();
        QTRY_VERIFY(panel->isEnabled()); // it turns the views
        // The key is sent to the pane, but it steers only with the focus, and a widget gets that
        // only in an active window.
        window.activateWindow();
        pane->setFocus();
        QTRY_VERIFY(pane->hasFocus());
        // The spy counts from here on, so signals from before don't matter. A key click is a press
        // and a release and has to start exactly one movement.
        const QSignalSpy turned(panel, &CPTZControlWnd::SignalPTZControlStart);
        QTest::keyClick(pane, Qt::Key_Right);
        QCOMPARE(turned.size(), 1);
        window.ShowCamera("dome-1");
        QTRY_VERIFY(panel->isEnabled());
        // With dome-1 live, two other domes are looked back at in turn. The second one starts from
        // a playback and not from a live picture, so it is a case of its own.
        for (const char* camera : {"dome-2", "dome-3"}) {
            lookBack(camera);
            const QString name = QString::fromStdString(site.FindCamera(camera)->GetName());
            QTRY_COMPARE(named(), name + ", " + name);
            QVERIFY(!panel->isEnabled());
        }
        // The sound is opened in the player of the past, and the volume button has to follow that
        // one, although the live camera of the pane is still dome-1.
        QVERIFY(inside(*pane).ui.playback->GetPlayer().OpenSound());
        QTRY_COMPARE(window.findChild<QWidget*>("btnVolume")->toolTip(), QString("Mute the selected picture"));
        window.ShowCamera("dome-1");
        QTRY_COMPARE(named(), QString("Square dome, Square dome"));
        QTRY_VERIFY(panel->isEnabled());
    }

    // When a camera is chosen or the live page comes back, the tree scrolls to its row. A click on
    // a picture changes the current row as well but must not move the tree under the user's eyes.
    void onlyAClickOnAPictureLeavesTheTreeWhereItIs()
    {
        VideoWindow window;
        window.Open();
        auto* tree = window.findChild<QTreeView*>();
        // The row has to be in the viewport as a whole. A row in a closed branch has an invalid
        // rectangle and counts as out of view.
        const auto isInView = [&] {
            const QRect row = tree->visualRect(tree->currentIndex());
            return row.isValid() && tree->viewport()->rect().contains(row);
        };
        window.ShowCamera("dome-4");
        QTRY_COMPARE(tree->currentIndex().data().toString(), QString("Mast dome"));
        QVERIFY(isInView());
        tree->scrollToTop();
        // This makes sure that the row lies below the first screenful. If the whole tree fitted
        // in, the checks below would say nothing about scrolling.
        QVERIFY(!isInView());
        // Another row becomes current, so that the click on the picture has something to change.
        // Making a row current can scroll by itself, so the tree goes to the top again afterwards.
        tree->setCurrentIndex(tree->model()->index(0, 0));
        tree->scrollToTop();
        QTest::mouseClick(firstPane(window), Qt::LeftButton);
        QTRY_COMPARE(tree->currentIndex().data().toString(), QString("Mast dome"));
        QVERIFY(!isInView());
        window.findChild<QPushButton*>("btnRecordings")->click();
        tree->setCurrentIndex(tree->model()->index(0, 0));
        window.findChild<QPushButton*>("btnLive")->click();
        QVERIFY(isInView());
    }

    // There is one volume button for all panes, and it has to show and change the sound of the
    // selected one only.
    void theVolumeIsTheSelectedPictures()
    {
        VideoWindow window;
        window.Open();
        window.findChild<QPushButton*>("btnFour")->click();
        for (const char* camera : {"cam-01", "cam-02"}) window.ShowCamera(camera);
        const auto panes = window.findChild<CameraWall*>()->Windows();
        // Both pictures have to play before the sound is opened, as it belongs to a running
        // preview.
        for (const int each : {0, 1}) QTRY_VERIFY(inside(*panes[each]).ui.preview->IsPlaying());
        auto* button = window.findChild<QWidget*>("btnVolume");
        QVERIFY(panes[1]->OpenSound());
        // Only pane 1 has sound, so the button says Mute, Hear and Mute in turn. The last round
        // leaves pane 1 selected, which the clicks on the button below rely on.
        for (const int selected : {1, 0, 1}) {
            QTest::mouseClick(panes[selected], Qt::LeftButton);
            QCOMPARE(button->toolTip(), QString(selected ? "Mute" : "Hear") + " the selected picture");
        }
        // The sound is on at first, so the first click has to silence it and the second one to
        // bring it back. The text names what the next click would do.
        for (const bool isHeard : {false, true}) {
            QTest::mouseClick(button, Qt::LeftButton);
            QCOMPARE(panes[1]->IsSoundOpen(), isHeard);
            QVERIFY(button->toolTip().startsWith(isHeard ? "Mute" : "Hear"));
        }
        // The signal is sent as the slider would send it. An odd number such as 1234 shows that
        // the volume arrives unchanged and isn't a default.
        emit window.findChild<KestGUIToolkit::CVolumeButton*>("btnVolume")->SignalVolumeValueChanged(1234);
        QCOMPARE(int(panes[1]->GetVolume()), 1234);
    }

    // The camera turns from the press of the key until its release. It also has to stop when the
    // stream is lost in between, although the panel is disabled by the time the key is released.
    void anArrowKeyTurnsWhileItIsHeld()
    {
        VideoWindow window;
        window.Open();
        window.ShowCamera("dome-1");
        auto* pane = firstPane(window);
        const auto* panel = window.findChild<CPTZControlWnd*>();
        QTRY_VERIFY(panel->isEnabled());
        // The marks on the picture have to appear before the window is activated; if they came
        // later, they would take the activation and the key would miss the pane.
        QTRY_VERIFY(pane->findChild<CCameraStateParentBar*>()->isVisible());
        window.activateWindow(); // without a screen the marks take that
        pane->setFocus();
        QTRY_VERIFY(pane->hasFocus());
        const auto pan = [] { return site::FindLook("dome-1")->view.pan; };
        // Two readings 50 ms apart are compared exactly, so this call takes that long and handles
        // events meanwhile. A turning camera changes its pan between them.
        const auto standsStill = [&] {
            const double before = pan();
            QTest::qWait(50);
            return pan() == before;
        };
        // The first round is a plain release, the second one loses the stream while the key is
        // held. Each begins with a camera that stands still and a panel that is enabled, which
        // takes up to 20 seconds after a loss.
        for (const bool isLost : {false, true}) {
            QTRY_VERIFY_WITH_TIMEOUT(panel->isEnabled(), 20000);
            QTRY_VERIFY(standsStill());
            QTest::keyPress(pane, Qt::Key_Right);
            QTRY_VERIFY(!standsStill());
            if (isLost) site::Site::Instance()->AddFault({"Stream", "dome-1", 0, {50, 10}, 1});
            if (isLost) QTRY_VERIFY(!panel->isEnabled());
            QTest::keyRelease(pane, Qt::Key_Right);
            // The camera gets 300 ms to come to rest after the release, then it must not move any
            // more.
            QTest::qWait(300);
            QVERIFY2(standsStill(), isLost ? "lost" : "released");
        }
        QTRY_VERIFY_WITH_TIMEOUT(panel->isEnabled(), 20000);
        // The panel has to be usable again first, or the camera would stand still for the wrong
        // reason. On this page the key goes to whatever has the focus there and must not reach the
        // camera.
        QTest::mouseClick(window.findChild<QPushButton*>("btnDownloads"), Qt::LeftButton);
        QTest::keyPress(window.focusWidget(), Qt::Key_Right); // which is no picture
        QVERIFY(standsStill());
        QTest::keyRelease(window.focusWidget(), Qt::Key_Right);
    }

    // A group that is dropped on a pane becomes a queue of cameras. The test follows that queue
    // through the Next button, the removal of the camera that is shown, the removal of one that
    // waits, and a camera that is put in between.
    void aGroupTakesTurns()
    {
        VideoWindow window;
        window.Open();
        auto* tree = window.findChild<QTreeView*>();
        auto* playWindow = firstPane(window);
        // This is the group itself and not one of its cameras, so the drop carries all of them.
        const QModelIndex gates = tree->model()->index(1, 0);
        const std::unique_ptr<QMimeData> dragged(tree->model()->mimeData({gates}));
        QVERIFY(drop(playWindow, tree, *dragged));
        QTRY_VERIFY(playWindow->GetPreviewCamera());
        QVERIFY(!playWindow->parentWidget()->property("dropTarget").toBool()); // it isn't marked any more
        QCOMPARE(playWindow->GetPreviewCamera()->GetName(), std::string("Gate 1"));
        QVERIFY(takeMessages().join(' ').contains("cameras take turns here, each for 10 seconds"));
        // The button for the next camera is on the tool bar, which shows up only while the mouse
        // is over the picture.
        pointAt(*playWindow);
        // The button is looked up anew each time and only counts if it is visible, as a pointer
        // kept from before might belong to a bar that is gone.
        const auto next = [playWindow]() -> QToolButton* {
            for (auto* button : playWindow->findChildren<QToolButton*>())
                if (button->toolTip() == "Next camera" && button->isVisible()) return button;
            return nullptr;
        };
        QTRY_VERIFY(next());
        QTest::mouseClick(next(), Qt::LeftButton);
        // A turn takes 10 seconds and QTRY_COMPARE waits for at most 5, so the change normally
        // comes from the click and not from the clock.
        QTRY_COMPARE(playWindow->GetPreviewCamera()->GetName(), std::string("Gate 2"));
        QTRY_COMPARE(tree->currentIndex().data().toString(), QString("Gate 2"));
        // Removing the camera that is shown has to lead on to the next one. The test doesn't put
        // removed cameras back and the site is loaded only once, so later tests shouldn't count on
        // them.
        site::Site::Instance()->RemoveCamera("cam-10");
        QTRY_COMPARE(playWindow->GetPreviewCamera()->GetName(), std::string("Gate 3"));
        const std::string later = playWindow->GetPreviewCycleQueue().back()->GetID();
        // The last one in the queue must not be the one on screen, because this step is about a
        // camera that is still waiting.
        QVERIFY(later != playWindow->GetPreviewCamera()->GetID());
        site::Site::Instance()->RemoveCamera(later);
        QTRY_VERIFY(!playWindow->IsCameraInCycle(later));
        window.ShowCamera("cam-01"); // for one turn
        QTRY_COMPARE(playWindow->GetPreviewCamera()->GetID(), std::string("cam-01"));
        QVERIFY(next());
    }

    // The icon in the tree tells whether a camera is idle, plays, or is chosen but without a
    // picture. It has to be about the page that is open, so the same rows change when the page
    // does.
    void theTreeMarksWhatPlays()
    {
        VideoWindow window;
        window.Open();
        auto* tree = window.findChild<QTreeView*>();
        // The icons are compared as images, as QIcon has no comparison of its own. The rows are
        // those of the first group, where row 0 is cam-01 and row 1 is cam-02.
        const auto icon = [&](int row) {
            const QModelIndex camera = tree->model()->index(row, 0, tree->model()->index(0, 0));
            return camera.data(Qt::DecorationRole).value<QIcon>().pixmap(16).toImage();
        };
        // This is taken before anything plays and serves as the idle icon for all rows.
        const QImage idle = icon(0);
        window.findChild<QPushButton*>("btnRecordings")->click(); // before a live picture tells of itself all the time
        emit tree->clicked(tree->model()->index(2, 0, tree->model()->index(0, 0)));
        QTRY_VERIFY(icon(2) != idle);
        for (auto* player : window.findChildren<KestPlayWindow::CInstantPlaybackController*>()) player->StopPlayback();
        QTRY_COMPARE(icon(2), idle);
        window.findChild<QPushButton*>("btnLive")->click();
        window.ShowCamera("cam-01");
        QTRY_VERIFY(icon(0) != idle);
        window.ShowCamera("cam-02");
        QTRY_VERIFY(icon(1) != idle);
        // There is one pane, so cam-02 has taken the place of cam-01, whose icon has to return to
        // idle.
        QCOMPARE(icon(0), idle);
        const QImage playing = icon(1);
        site::Site::Instance()->SetOnline("cam-02", false);
        QTRY_VERIFY(!plays(window));
        // A camera that is offline has a third icon, neither the one for playing nor the one for
        // idle.
        QVERIFY(icon(1) != playing && icon(1) != idle);
        site::Site::Instance()->SetOnline("cam-02", true);
        QTRY_COMPARE(icon(1), playing);

        // On the page of recordings it is the one that plays there.
        window.findChild<QPushButton*>("btnRecordings")->click();
        emit tree->clicked(tree->model()->index(2, 0, tree->model()->index(0, 0)));
        QTRY_VERIFY(icon(2) != idle);
        QCOMPARE(icon(1), idle);
        window.findChild<QPushButton*>("btnLive")->click();
        QVERIFY(icon(1) != idle);
        QCOMPARE(icon(2), idle);
    }

    // The dashboard writes its cameras to cameras.json from time to time and not only when it
    // closes. The file is therefore read while the dashboard is still open, with up to 10 seconds
    // for each change to get there.
    void theDashboardNotesItsCamerasWhileItRuns() // the power may fail
    {
        Dashboard dashboard(m_getDashboard);
        QTRY_VERIFY(plays(dashboard));
        dashboard.findChild<PaneWindow*>()->StartPreview("cam-02");
        // The file is read again on each call, which lets QTRY_COMPARE wait for the next time that
        // it is written. The place is the number of the window in the dashboard.
        const auto noted = [](int place) { return ReadState("cameras.json")[place]["camera"].toString(); };
        QTRY_COMPARE_WITH_TIMEOUT(noted(0), QString("cam-02"), 10000);
        // With the device offline, cam-03 gets no picture. It still has to be noted, because what
        // counts is the camera that was wanted and not the one that plays.
        site::Site::Instance()->SetOnline("dev-1", false);
        dashboard.findChildren<PaneWindow*>()[1]->StartPreview("cam-03");
        QTRY_COMPARE_WITH_TIMEOUT(noted(1), QString("cam-03"), 10000);
        dashboard.findChildren<PaneWindow*>()[1]->StopCamera("cam-03"); // without a stream it tells nothing
        QTRY_COMPARE_WITH_TIMEOUT(noted(1), QString(), 10000);
        site::Site::Instance()->SetOnline("dev-1", true);
    }

    // A camera that is taken from the site has to disappear from its pane, and a pane that fills
    // the wall has to give that up, as it would be empty. Removing a camera that isn't shown must
    // change neither.
    void aRemovedCameraLeavesTheWindow()
    {
        VideoWindow window;
        window.Open();
        window.ShowCamera("cam-08");
        QTRY_VERIFY(plays(window));
        auto* wall = window.findChild<CameraWall*>();
        wall->Fill(true);
        site::Site::Instance()->RemoveCamera("cam-10");
        QVERIFY(plays(window) && wall->IsFilled());
        site::Site::Instance()->RemoveCamera("cam-08");
        QTRY_VERIFY(!plays(window));
        QVERIFY(!firstPane(window)->GetPreviewCamera());
        QVERIFY(!wall->IsFilled()); // nothing else would be there
    }

    // A click on a page's button has to give the focus to the page, or the button would go on
    // looking chosen. With the keyboard it has to stay on the button, so that the user can go on
    // from there.
    void pagesAreChosenWithTheMouse()
    {
        VideoWindow window;
        window.Open();
        // It returns the name of the widget that has the focus after the click; pages have names
        // such as pageDownloads, so a button that kept the focus is noticed.
        const auto open = [&](const char* button) {
            QTest::mouseClick(window.findChild<QPushButton*>(button), Qt::LeftButton);
            return window.focusWidget()->objectName(); // nothing there looks as if it was chosen
        };
        QCOMPARE(open("btnDownloads"), QString("pageDownloads"));
        QTest::keyClick(window.focusWidget(), Qt::Key_Escape);
        QVERIFY(!window.findChild<cortexkit::CAITreeView*>()->isVisible());
        QCOMPARE(open("btnRecordings"), QString("pageRecordings"));
        QCOMPARE(open("btnDayBefore"), QString("pageRecordings"));
        // A button on these pages must not take the focus when it is clicked, as btnDayBefore
        // above shows. The name of the button is printed if one does.
        for (const char* page : {"pageRecordings", "pageDownloads"})
            for (const auto* button : window.findChild<QWidget*>(page)->findChildren<QPushButton*>())
                QVERIFY2(!(button->focusPolicy() & Qt::ClickFocus), qPrintable(button->objectName()));
        open("btnLive");
        QCOMPARE(window.focusWidget(), firstPane(window));     // arrow keys steer it
        // The focus was left on a button by the keyboard, on one of another page and on one of the
        // live page. The click has to take it away from both.
        for (const char* left : {"btnDownloads", "btnNine"}) { // by Tab; it would go on looking chosen
            window.findChild<QPushButton*>(left)->setFocus(Qt::TabFocusReason);
            QCOMPARE(open("btnRecordings"), QString("pageRecordings"));
            open("btnLive");
        }
        auto* button = window.findChild<QPushButton*>("btnRecordings");
        button->setFocus(Qt::TabFocusReason);
        QTest::keyClick(button, Qt::Key_Space);
        QCOMPARE(window.focusWidget(), button);
    }

    // The setting for the shape has to act on a picture that is already shown. The changes after
    // the first one are checked without waiting, so the layout has to be done by the time
    // SetSetting() returns.
    void thePictureHasTheChosenShape()
    {
        VideoWindow window;
        const auto* live = window.findChild<QLabel*>("m_pLiveViewWindow");
        window.Open();
        // The sides are multiplied crosswise to avoid a division. For 16 by 9, a picture of 640 x
        // 360 gives 5760 - 5760 = 0. A width of 641 gives 9 and passes, while 642 gives 18 and
        // fails, so only rounding is forgiven.
        const auto is = [&](int width, int height) {
            return qAbs(height * live->width() - width * live->height()) < 16;
        };
        window.ShowCamera("cam-01");
        QTRY_VERIFY(is(16, 9)); // its own, until the user chooses
        site::Site::Instance()->SetSetting("scaleMode", 1);
        QVERIFY(is(4, 3));
        site::Site::Instance()->SetSetting("scaleMode", 0);
        QVERIFY(!is(4, 3) && !is(16, 9));
        // An invalid value removes the setting, so that the next test gets the camera's own shape
        // again.
        site::Site::Instance()->SetSetting("scaleMode", {});
    }

    // Order and choice of the buttons are changed in the list of the setup page and have to show
    // on the bar of a running picture at once, survive a return to the page, and go back to the
    // default when the settings are removed.
    void theUserArrangesTheToolBar()
    {
        VideoWindow window;
        window.Open();
        window.ShowCamera("cam-01");
        auto* playWindow = firstPane(window);
        QTRY_VERIFY(inside(*playWindow).ui.preview->IsPlaying());
        pointAt(*playWindow);
        // The map is sorted by the horizontal position, so the texts come in the order that the
        // user sees. Without a bar, or with hidden buttons only, the result is an empty text.
        const auto seen = [playWindow] { // from left to right
            QMap<int, QString> texts;
            const auto* bar = playWindow->findChild<CStreamPlayToolBar*>();
            for (const auto* button : bar ? bar->findChildren<QToolButton*>() : QList<QToolButton*>())
                if (button->isVisible()) texts[button->x()] = button->toolTip();
            return QStringList(texts.values()).join(", ");
        };
        QTRY_COMPARE(seen(),
            QString("Choose a door to open from here, Zoom into picture, Snapshot, Record to this computer, "
                    "Look back, Stream"));

        const auto click = [&](const char* name) {
            QTest::mouseClick(window.findChild<QAbstractButton*>(name), Qt::LeftButton);
        };
        click("btnSetup");
        auto* list = window.findChild<QTreeWidget*>("listButtons");
        QVERIFY(list->verticalScrollBar()->maximum() > 0);
        // The list has to end at the edge of a row. With rows of 20 pixels, a height of 100 leaves
        // nothing over, while 110 would show half a row.
        QCOMPARE(list->viewport()->height() % list->visualItemRect(list->topLevelItem(0)).height(), 0);
        auto* stream = list->findItems("Stream", Qt::MatchExactly).value(0);
        QVERIFY(stream);
        list->setCurrentItem(stream);
        // Each click moves the entry up by one row, so its index is the number of clicks that it
        // takes to the top. There the button has to be disabled.
        for (int i = list->indexOfTopLevelItem(stream); i > 0; --i) click("btnUp");
        QVERIFY(!window.findChild<QWidget*>("btnUp")->isEnabled());
        // Stream is now second in the list but third on the bar, since the button for the doors
        // comes first there and isn't in the list.
        click("btnDown");
        QCOMPARE(seen(),
            QString("Choose a door to open from here, Zoom into picture, Stream, Snapshot, Record to this computer, "
                    "Look back"));
        // The first entry is the zoom, which was pushed up when Stream moved down.
        list->topLevelItem(0)->setCheckState(0, Qt::Unchecked);
        QCOMPARE(
            seen(), QString("Choose a door to open from here, Stream, Snapshot, Record to this computer, Look back"));
        std::set<int> order; // also of buttons that aren't listed here
        for (const QVariant& id : site::Site::Instance()->Setting("toolBarOrder").toList())
            QVERIFY(order.insert(id.toInt()).second);
        // This switches the whole bar off, while the order and the choice of the buttons have to
        // be kept for the moment it is switched on again.
        click("checkBoxToolBar");
        QCOMPARE(seen(), QString());
        click("btnSetup"); // it shows what is stored
        QVERIFY(!window.findChild<QCheckBox*>("checkBoxToolBar")->isChecked());
        QCOMPARE(list->topLevelItem(0)->checkState(0), Qt::Unchecked);
        QCOMPARE(list->topLevelItem(1)->text(0), QString("Stream"));
        click("checkBoxToolBar");
        QCOMPARE(
            seen(), QString("Choose a door to open from here, Stream, Snapshot, Record to this computer, Look back"));
        // Both settings have to go, as one holds the order and the other one the choice. The bar
        // then has to look as it did at the start.
        for (const char* setting : {"toolBarOrder", "toolBarButtons"}) site::Site::Instance()->SetSetting(setting, {});
        QCOMPARE(seen(),
            QString("Choose a door to open from here, Zoom into picture, Snapshot, Record to this computer, "
                    "Look back, Stream"));
    }

    // Each control has to store its setting, and a second window has to show it after the values
    // in memory were dropped and read from the file again. Settings written by someone else have
    // to survive, and damaged ones have to be ignored.
    void settingsComeBackInTheNextRun()
    {
        auto* const site = site::Site::Instance();
        // Each row names a control, a setting that it changes and the value expected after one
        // use. boxRecordings is there twice because it sets two of them. The check boxes are
        // clicked once, so their values are the opposite of the default.
        const struct {
            const char *control, *setting;
            QVariant value;
        } cases[] = {{"boxShape", "scaleMode", 2}, {"boxSnapshots", "snapshotFormat", 1},
            {"boxRecordings", "recordFormat", 1}, {"boxRecordings", "downloadFormat", 1},
            {"checkBoxWheel", "wheelPTZ", true}, {"checkBoxLabels", CameraWall::labelSetting, false},
            {"checkBoxDocked", "toolBarDocked", true}};
        VideoWindow window;
        window.Open();
        const QSignalSpy left(&window, &VideoWindow::dashboardClicked);
        QTest::mouseClick(window.findChild<QAbstractButton*>("btnDashboard"), Qt::LeftButton);
        QCOMPARE(left.size(), 1);
        QTest::mouseClick(window.findChild<QAbstractButton*>("btnSetup"), Qt::LeftButton);
        // The order is written behind the window's back. The window saves its own settings to the
        // same file afterwards and must not drop this one, which is checked at the end.
        WriteState("settings.json", QJsonDocument(QJsonObject{{"toolBarOrder", QJsonArray{5, 3}}})); // another client
        for (const auto& c : cases) {
            auto* control = window.findChild<QWidget*>(c.control);
            const auto* box = qobject_cast<QComboBox*>(control);
            if (box) {
                // Home leads to the first row and each Down to the next, so the value is the row
                // that is reached: for 2, Home and two Downs.
                QTest::keyClick(control, Qt::Key_Home);
                for (int row = 0; row < c.value.toInt(); ++row) QTest::keyClick(control, Qt::Key_Down);
            } else {
                QTest::mouseClick(control, Qt::LeftButton);
            }
            QCOMPARE(site->Setting(c.setting), c.value);
        }
        // Only the values in memory are removed, and Restore() has to bring them back from the
        // file.
        for (const auto& c : cases) site->SetSetting(c.setting, {}); // as it is after a start
        VideoSettings::Restore();
        VideoWindow next;
        next.Open();
        QTest::mouseClick(next.findChild<QAbstractButton*>("btnSetup"), Qt::LeftButton);
        for (const auto& c : cases) {
            const auto* box = next.findChild<QComboBox*>(c.control);
            // A check box gives 0 or 1 here, so it can be compared with the value in the same way
            // as the row of a combo box.
            const int shown = box ? box->currentIndex() : next.findChild<QAbstractButton*>(c.control)->isChecked();
            QVERIFY2(shown == c.value.toInt(), c.control);
            // A missing setting would also give 0 as a number, which is just what checkBoxLabels
            // expects, so it has to be checked that there is one.
            QVERIFY(site->Setting(c.setting).isValid());
            // The values went through JSON and may come back as another numeric type than they
            // had, so they are compared as numbers.
            QCOMPARE(site->Setting(c.setting).toInt(), c.value.toInt());
            site->SetSetting(c.setting, {});
        }
        QCOMPARE(site->Setting("toolBarOrder"), QVariant(QVariantList{5, 3}));
        site->SetSetting("toolBarOrder", {});
        // The list holds numbers that are out of range, a text, an order with a repeated button
        // and one with an unknown button. Each is tried for both settings, so the scale also gets
        // lists and the order also gets single numbers, and none may be taken over.
        const QVariant damaged[] = {99, -1, "no", QVariantList{3, 3}, QVariantList{99}};
        for (const char* setting : {"scaleMode", "toolBarOrder"})
            for (const QVariant& value : damaged) {
                WriteState("settings.json", QJsonDocument(QJsonObject{{setting, QJsonValue::fromVariant(value)}}));
                VideoSettings::Restore();
                QVERIFY(!site->Setting(setting).isValid());
            }
    }

    // Choosing a camera in the tree has to end the playback even if that camera is the one in the
    // pane already. Its live picture has to be there at once, so the last line doesn't wait.
    void theTreeLeadsBackFromThePast()
    {
        VideoWindow window;
        window.Open();
        window.ShowCamera("cam-01");
        auto* playWindow = firstPane(window);
        QTRY_VERIFY(inside(*playWindow).ui.preview->IsPlaying());
        playWindow->StartInstantPlayback(playWindow->GetPreviewCamera(), 60);
        QTRY_VERIFY(playWindow->IsInstantPlaybacking());
        window.ShowCamera("cam-01");
        QVERIFY(!playWindow->IsInstantPlaybacking() && inside(*playWindow).ui.preview->IsPlaying());
    }

    // The buttons of the surrounding window have to follow those of the dashboard in the order of
    // Tab. The focus also has to come back to the selected picture after the window was closed and
    // after a dialog.
    void tabLeadsFromTheDashboardToTheHost()
    {
        Dashboard dashboard(m_getDashboard);
        QVERIFY(QTest::qWaitForWindowActive(&dashboard));
        dashboard.findChild<QPushButton*>("btnShrink")->setFocus(); // the last one of the dashboard
        QStringList reached;
        for (int i = 0; i < 3; ++i) {
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            reached << QApplication::focusWidget()->toolTip();
        }
        QCOMPARE(reached, QStringList({"Settings", "Minimize", "Close"}));
        // The focus is on Close by now, so Return hides the window and leaves the focus on a
        // button that must not have it when the window opens again.
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QVERIFY(!dashboard.isVisible());

        dashboard.Open();
        const auto windows = dashboard.findChildren<PaneWindow*>();
        // The mark for the selection is on the parent of each pane. One of them has to be marked,
        // as the result is used without a check.
        QWidget* selected = *std::find_if(windows.begin(), windows.end(),
            [](const auto* window) { return window->parentWidget()->property("bSelected").toBool(); });
        QTRY_COMPARE(QApplication::focusWidget(), selected); // not the button that has closed it
        // The call has to return while the dialog is open, since the key that closes it is sent by
        // the next line.
        dashboard.findChild<hubstore::IAIWidget*>()->onConfigBtnClicked();
        QTest::keyClick(QApplication::activeModalWidget(), Qt::Key_Escape);
        QTRY_COMPARE(QApplication::focusWidget(), selected);
    }

    // The tool bar that appears under the mouse must not add stops for Tab, or the way through the
    // window would change with the position of the mouse.
    void tabStopsDontDependOnTheMouse()
    {
        Dashboard dashboard(m_getDashboard);
        QVERIFY(QTest::qWaitForWindowActive(&dashboard));
        QTRY_VERIFY(plays(dashboard));
        auto* pane = dashboard.findChild<PaneWindow*>();
        // It starts at the pane and presses Tab until a widget comes up for the second time. The
        // result has each stop once, in the order in which it was reached.
        const auto findStops = [&] {
            QList<QWidget*> stops;
            for (pane->setFocus(); !stops.contains(QApplication::focusWidget());) {
                stops += QApplication::focusWidget();
                QTest::keyClick(stops.last(), Qt::Key_Tab);
            }
            return stops;
        };
        QCursor::setPos(0, 0);
        const QList<QWidget*> stops = findStops();
        pointAt(*pane);
        // The bar has to be there before the stops are counted again, or the comparison would be
        // between two equal situations.
        QTRY_VERIFY(inside(*pane).ui.bar && inside(*pane).ui.bar->isVisible());
        QCOMPARE(findStops(), stops);
    }

    // Both windows play cam-01 at the same time, and closing one must stop its own picture only.
    // It is tried both ways, as the two could depend on each other in one direction.
    void eachWindowStopsAlone()
    {
        Dashboard dashboard(m_getDashboard);
        VideoWindow video;
        video.Open();
        video.ShowCamera("cam-01");
        QTRY_VERIFY(plays(dashboard) && plays(video));
        video.close();
        QTRY_VERIFY(!plays(video));
        QVERIFY(plays(dashboard));
        video.Open();
        video.ShowCamera("cam-01");
        QTRY_VERIFY(plays(video));
        dashboard.close();
        QTRY_VERIFY(!plays(dashboard));
        QVERIFY(plays(video));
    }

    // A talk that was started in the video window has to go on when the dashboard is destroyed,
    // and to end when its own window closes.
    void aTalkGoesOnWithoutTheDashboard()
    {
        auto dashboard = std::make_unique<Dashboard>(m_getDashboard);
        VideoWindow video;
        video.Open();
        video.ShowCamera("cam-front");
        auto* playWindow = firstPane(video);
        QTRY_VERIFY(inside(*playWindow).ui.preview->IsPlaying());
        playWindow->OnLiveViewActionTriggered(CLiveViewMenuMgr::StartAudio, -1, 1);
        const kest7310::ICamera& camera = *playWindow->GetPreviewCamera();
        QTRY_VERIFY(site::IsTalkSeen(camera));
        dashboard.reset();
        // The wait gives a wrong stop the time to take effect, as the check would pass too early
        // without it.
        QTest::qWait(100);
        QVERIFY(site::IsTalkSeen(camera));
        video.close();
        QTRY_VERIFY(!site::IsTalkSeen(camera));
    }

    // The two windows are opened and destroyed in all four combinations, and the one that is left
    // has to go on playing each time. Unlike in eachWindowStopsAlone(), they are deleted and not
    // just closed.
    void openedAndClosedInEveryOrder()
    {
        for (int order = 0; order < 4; ++order) {
            std::unique_ptr<QWidget> windows[2];
            // The remainder tells which window opens first and the half which one goes first.
            // Order 1 opens the video window and then the dashboard, and destroys the dashboard,
            // as 1 / 2 is 0. Order 3 opens them in the same way but destroys the video window.
            for (const int which : {order % 2, 1 - order % 2}) {
                if (which == 0) {
                    windows[0] = std::make_unique<Dashboard>(m_getDashboard);
                    continue;
                }
                auto video = std::make_unique<VideoWindow>();
                video->Open();
                video->ShowCamera("cam-01");
                windows[1] = std::move(video);
            }
            QTRY_VERIFY(plays(*windows[0]) && plays(*windows[1]));
            const int first = order / 2;
            windows[first].reset();
            QTest::qWait(50);
            // The window that is left is deleted at the end of the round together with the array,
            // so each round starts without any window.
            QVERIFY(plays(*windows[1 - first]));
        }
    }
};

// It creates the application and runs the private slots in the order in which they are declared.
// The moc file is included after it because the class with Q_OBJECT is in this source file and not
// in a header.
QTEST_MAIN(VideoWindowTest)
#include "VideoWindowTest.moc"
