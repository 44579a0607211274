// The menu of a live picture: when it opens, what it offers for which camera, and what becomes of a choice.
#include "Support/BothKinds.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QSignalSpy>
#include <QTest>

using Entries = QList<CLiveViewMenuMgr::LiveViewActionType>;

// Each test builds its own window with the menu entries a host might ask for, starts a camera of
// the site from init() with show(), and opens the menu with click(). It then compares the menu, or
// the window's state and signals after a choice, with what is expected. The site is loaded afresh
// before each test, and cleanup() destroys the window afterwards. The whole class runs for two
// kinds of window, so an expectation that differs between them has to ask isForMany.
class PaneMenusTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Owned here and replaced by assignment. The new window is built before the former one is
    // destroyed, so for a moment both exist.
    std::unique_ptr<PaneWindow> m_pane;

    // Returns once the picture plays, since the menu depends on a running picture. A failed check
    // here leaves only this helper, and the calling test goes on to its next line.
    void show(const char* camera)
    {
        QVERIFY(m_pane->StartPreview(camera));
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
    }
    // Gives null when no menu appears, and several tests rely on that to prove that nothing is
    // offered.
    QMenu* click() { return openMenu(inside(*m_pane).ui.live); }

private slots:
    // The cameras differ in just what decides their menus. "door" and "zero" share a recorder and
    // differ in the channel itself, while the others each have a device of their own with another
    // access mode, key, category or link type. LoadSite answers with a text, and anything but an
    // empty one fails the test before it begins.
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                   {"id": "cloud", "name": "Cloud", "accessMode": 1},
                                   {"id": "locked", "name": "Locked", "streamKey": "lighthouse"},
                                   {"id": "bell", "name": "Bell", "category": 14},
                                   {"id": "lock", "name": "Lock", "category": 102},
                                   {"id": "gateway", "name": "Gateway", "linkType": 6}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder", "dome": {}},
                           {"id": "zero", "name": "Zero", "deviceID": "recorder", "kind": 2},
                           {"id": "yard", "name": "Yard", "deviceID": "cloud", "dome": {}},
                           {"id": "safe", "name": "Safe", "deviceID": "locked"},
                           {"id": "porch", "name": "Porch", "deviceID": "bell"},
                           {"id": "gate", "name": "Gate", "deviceID": "lock"},
                           {"id": "annex", "name": "Annex", "deviceID": "gateway"}]}]})"),
            QString());
    }
    // The window goes first, so that what its destruction still causes is there when the messages
    // are taken and idleFaults() is asked. Messages left behind would otherwise count in the next
    // test, as anOpenMenuFollowsWhatRuns() waits for one.
    void cleanup()
    {
        m_pane.reset();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    // The order is the menu's own, not that of the request. The second case asks for AudioOn first
    // and StopLiveView last, yet StopLiveView leads and AudioOn ends the menu. In the expected
    // texts a dash is a separator and braces hold a submenu.
    void whatTheOwnerAskedForIsOfferedInItsOrder()
    {
        const struct {
            Entries entries;
            const char* offered;
        } cases[] = {
            {{Live::StopLiveView, Live::Screenshot, Live::StartRecording, Live::OpenPTZControl, Live::OpenDigitalZoom,
                 Live::AudioOn},
                "StopLiveView - Screenshot StartRecording OpenPTZControl OpenDigitalZoom - AudioOn -"},
            {{Live::AudioOn, Live::StartRecording, Live::OtherCaptureModes, Live::Screenshot, Live::StopLiveView},
                "StopLiveView - Screenshot OtherCaptureModes {PrintSnapshot SendCaptureFileEmail CustomCapture} "
                "StartRecording - AudioOn -"},
            {{Live::SwitchToInstantPlayback, Live::Synchronization},
                "SwitchToInstantPlayback {30s 1m 3m 5m 8m 10m} - Synchronization -"},
            {{Live::BallLinkage},
                "Kest-7310_Client.ballLinkAge.button {Open {Kest-7310_Client.ManualBallLink.button "
                "Kest-7310_Client.AutoBallLink.button} Kest-7310_Client.ManualBallLink.buttonclose} -"},
        };
        // The entries are given when a window is made, so each case needs a new one.
        for (const auto& c : cases) {
            m_pane = makePlayWindow(nullptr, c.entries);
            show("door");
            const QMenu* menu = click();
            QVERIFY(menu);
            QCOMPARE(offered(menu), QString(c.offered));
        }
        // Without any entries there is no menu at all, even though a picture is playing.
        m_pane = makePlayWindow();
        show("door");
        QVERIFY(!click());
    }

    // Entries a camera lacks stay in the menu as invisible actions, so the test collects the
    // invisible ones in menu order. "zero" loses Stream although "door" on the same recorder keeps
    // it, so the device alone does not decide.
    void whatACameraNeverHasIsHidden()
    {
        const struct {
            const char *camera, *hidden;
        } cases[] = {
            {"door", ""}, {"yard", "CameraStatus Synchronization"}, {"porch", "OpenPTZControl OpenDigitalZoom"},
            {"gate", "OpenPTZControl OpenDigitalZoom"},
            {"annex", "OpenPTZControl OpenDigitalZoom Stream AudioOn Synchronization"},
            {"zero", "OpenPTZControl Stream AudioOn CameraStatus"}, {"door", ""}, // it has them again
        };
        // One window serves all the cameras, so what was hidden for one must be shown again for
        // the next.
        m_pane = makePlayWindow(nullptr,
            {Live::StopLiveView, Live::Screenshot, Live::OpenPTZControl, Live::OpenDigitalZoom, Live::Stream,
                Live::AudioOn, Live::CameraStatus, Live::Synchronization});
        for (const auto& c : cases) {
            show(c.camera);
            const QMenu* menu = click();
            QVERIFY(menu);
            QStringList hidden;
            for (const QAction* action : menu->actions())
                if (!action->isVisible()) hidden += action->text();
            QCOMPARE(hidden.join(" "), QString(c.hidden));
        }
    }

    // A choice must show in four places: the running preview's stream type, the title, the single
    // check mark and, for one kind of window, the signal to the host. Text and number do not run
    // in step: "VirtualStream" is titled "FourthStream", type 6 is left out between "SixthStream"
    // (5) and "SeventhStream" (7), and "Auto-changeStreamType" on "door" plays type 0 under the
    // main stream's title.
    void theChosenStreamIsCheckedPlayedAndTitled()
    {
        const QString mainStream = "Kest-7310_Client.3f0fe9311dfe46ff9ea7f16dab6eef2a.name";
        const struct {
            const char* camera;
            QString text, title;
            int type;
        } cases[] = {
            {"door", "Sub-stream", "Sub-stream", 1},
            {"door", "ThirdStream", "ThirdStream", 2},
            {"door", "VirtualStream", "FourthStream", 3},
            {"door", "FifthStream", "FifthStream", 4},
            {"door", "SixthStream", "SixthStream", 5},
            {"door", "SeventhStream", "SeventhStream", 7},
            {"door", "EighthStream", "EighthStream", 8},
            {"door", "NinthStream", "NinthStream", 9},
            {"door", "TenthStream", "TenthStream", 10},
            {"door", "Auto-changeStreamType", mainStream, 0},
            {"door", mainStream, mainStream, 0},
            {"yard", "Fluent", "Fluent", 1},
            {"yard", "Balanced", "Balanced", 2},
            {"yard", "HighDefinition", "HighDefinition", 0},
        };
        m_pane = makePlayWindow(nullptr, {Live::Stream});
        m_pane->resize(1200, 600); // for the title
        const auto* title = inside(*m_pane).ui.title->findChild<QLabel*>("m_pAnalyzeResultLabel");
        // Opens the menu anew at each call. The first action is the stream submenu because Stream
        // is the only entry asked for, and a picture must be running or there is no menu to read.
        const auto streams = [&] { return click()->actions().first()->menu(); };
        QStringList changed; // cameras of which the host is told
        // Only one kind of window has this signal. For the other the cast gives null, nothing is
        // connected and the list stays empty.
        if (auto* forMany = qobject_cast<CStreamPlayWindow*>(m_pane.get()))
            connect(forMany, &CStreamPlayWindow::signalStreamChangedLiveView,
                [&](const std::string& camera) { changed += camera.c_str(); });
        // The exchange empties the list with each check, so every choice must bring exactly one
        // notice for the one kind of window and none for the other.
        const auto chooseStream = [&](const QString& text) {
            choose(streams(), text);
            QTest::qWait(20); // the entry is chosen later
            QCOMPARE(std::exchange(changed, {}),
                isForMany ? QStringList(m_pane->GetPreviewCamera()->GetID().c_str()) : QStringList());
        };
        for (const auto& c : cases) {
            // The camera is started only when it changes: once for the eleven "door" cases and
            // once for "yard". Within a camera each choice therefore acts on the preview the
            // previous one left running, and the check mark has to move.
            if (!m_pane->GetPreviewCamera() || m_pane->GetPreviewCamera()->GetID() != c.camera) show(c.camera);
            chooseStream(c.text);
            QVERIFY(m_pane->IsLiveViewRunning());
            // Only the part before the first parenthesis is compared, as the title may go on with
            // further details there.
            QTRY_COMPARE(title->text().section('(', 0, 0).trimmed(), c.title);
            QCOMPARE(inside(*m_pane).ui.preview->GetLastStreamType(), c.type);
            QStringList checked;
            for (const QAction* action : streams()->actions())
                if (action->isChecked()) checked += action->text();
            QCOMPARE(checked, QStringList(c.text));
        }
        // Begins from "HighDefinition", which the last case left chosen. The first round moves the
        // mark, shown as a star, to the automatic entry, and the second gives it back to
        // "HighDefinition".
        for (const char* offers : {"HighDefinition Fluent Balanced Auto-changeStreamType*",
                 "HighDefinition* Fluent Balanced Auto-changeStreamType"}) { // chosen once more, it ends
            chooseStream("Auto-changeStreamType");
            QCOMPARE(offered(streams()), QString(offers));
        }
        // After the four entries of "yard" the submenu must be filled again for "door", with the
        // same eleven texts the cases above choose from.
        show("door");
        QCOMPARE(streams()->actions().size(), 11);
    }

    // The menu is opened once and the same pointer is read throughout. The actions are called
    // directly rather than chosen, so the menu stays open while its texts change. The same three
    // calls run twice: the first round starts everything, the second ends it.
    void anOpenMenuFollowsWhatRuns()
    {
        m_pane = makePlayWindow(nullptr, {Live::StartRecording, Live::OpenDigitalZoom, Live::AudioOn});
        show("door");
        const QMenu* menu = click();
        for (const char* offers :
            {"StopRecording CloseDigitalZoom - CloseVoice -", "StartRecording OpenDigitalZoom - AudioOn -"}) {
            for (const auto entry : {Live::StartRecording, Live::OpenDigitalZoom, Live::AudioOn})
                m_pane->OnLiveViewActionTriggered(entry, -1, 1);
            QTRY_COMPARE(offered(menu), QString(offers));
        }
        QTRY_VERIFY(!findMessages().isEmpty()); // the record

        // The next turn is forced with NextCycle() instead of waiting for it. The menu must be
        // gone by the time that call returns, as the check after it does not wait.
        QVERIFY(m_pane->StartTurns({"door", "zero"}, {0, 0}, 60));
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
        QVERIFY(click());
        QVERIFY(inside(*m_pane).ui.preview->NextCycle());
        QVERIFY(!QApplication::activePopupWidget()); // it was the former camera's
    }

    void otherHostsHaveWishesOfTheirOwn()
    {
        // The first list is for the live menu, the second for the menu during instant playback,
        // which is opened further down.
        m_pane = makePlayWindow(nullptr, {Live::StartRecording, Live::SwitchToInstantPlayback},
            {KestPlayWindow::PlaybackMenuParam::SwitchToLiveView, KestPlayWindow::PlaybackMenuParam::PrivacyMask});
        QAction compare("Compare"), count("Count");
        m_pane->SetExtraAction(&count);
        m_pane->SetInstantPlaybackEntryText("Yesterday");
        m_pane->SetCloseButtonSuppressed();
        show("door");
        // The pointer goes first to the left of the window and then into it, so that it really
        // enters. The title then appears, but the suppressed close button must not come with it.
        for (const int x : {-50, 50}) QCursor::setPos(m_pane->mapToGlobal({x, 50}));
        QTRY_VERIFY(inside(*m_pane).ui.title->isVisible());
        QVERIFY(!inside(*m_pane).ui.close->isVisible());
        // Lists the top level only, so the submenu of the playback entry does not appear in the
        // expected texts.
        const auto texts = [this] {
            QStringList texts;
            for (const QAction* action : click()->actions()) texts += action->isSeparator() ? "-" : action->text();
            return texts.join(" ");
        };
        QCOMPARE(texts(), QString("StartRecording Yesterday - Count"));
        // A second extra action takes the place of the first instead of joining it.
        m_pane->SetExtraAction(&compare);
        QCOMPARE(texts(), QString("StartRecording Yesterday - Compare"));
        std::atomic<int> pictures{0};
        // It captures nothing, so it can be passed as a plain function pointer, and the counter
        // travels through the user pointer. Inside it "count" is that pointer, not the action
        // above. The counter is atomic so that it may also be raised from another thread.
        const auto paint = [](int, HDC, void* count) { ++*static_cast<std::atomic<int>*>(count); };
        QVERIFY(m_pane->RegisterDrawFun(paint, &pictures));
        QTRY_VERIFY(pictures > 1);

        // The same action starts the recording and, called again, stops it. Both effects are
        // checked without waiting.
        QVERIFY(m_pane->IsLiveViewRunning() && m_pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        QVERIFY(inside(*m_pane).ui.source->IsLocalRecording());
        QVERIFY(m_pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        QVERIFY(!inside(*m_pane).ui.source->IsLocalRecording());

        // The menu now comes from the playback list, while the extra action stays at its end.
        m_pane->StartInstantPlayback(m_pane->GetPreviewCamera(), 60);
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        QCOMPARE(
            texts(), QString("SwitchToLiveView - Kest-7310_Client.6312763ed7454cbead2986cfbbf84aac.name - Compare"));
        QCOMPARE(m_pane->DoPlaybackAction(KestPlayWindow::PlaybackMenuParam::Recording), 1);
        QTRY_VERIFY(inside(*m_pane).ui.playback->GetPlayer().IsClips());
        // One call is not enough here: the first leaves the instant playback running, and the
        // second ends it and leaves the live view running.
        m_pane->ForgetRememberedCamera();
        QVERIFY(m_pane->IsInstantPlaybacking());
        m_pane->ForgetRememberedCamera();
        QVERIFY(!m_pane->IsInstantPlaybacking() && m_pane->IsLiveViewRunning());
        m_pane->ClosePreview();
        QVERIFY(!m_pane->GetPreviewCamera());
    }

    // Goes through the states of one window: nothing started, a stream key still wanted, playing,
    // failing, playing again and stopped. A menu is there in the playing and failing states only.
    void whatRunsHasAMenu()
    {
        m_pane = makePlayWindow(nullptr, {Live::StopLiveView});
        QVERIFY(!click());
        m_pane->StartPreview("safe");
        QTRY_VERIFY(m_pane->findChild<QWidget*>("m_pPageStreamKeyWindow"));
        QVERIFY(!click());
        show("door");
        QVERIFY(click());
        m_site->AddFault({"Stream", "door", 0, {50, 10}, 1});
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        QVERIFY(QApplication::activePopupWidget()); // the camera is still tried for
        // The open menu is put away first, so that the next line proves it can also be opened from
        // the info label while the fault lasts.
        inside(*m_pane).ui.liveMenu->HideMenu();
        QVERIFY(openMenu(m_pane->findChild<QLabel*>("m_pLabel_Info")));
        // The test does not start the camera again; the preview has to recover by itself.
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
        QVERIFY(click());
        // The menu opened just before must close by itself once the picture stops.
        m_pane->StopPreview();
        QTRY_VERIFY(!QApplication::activePopupWidget());
    }

    void aChoiceStopsThePictureOrAsksTheHost()
    {
        using Window = PaneWindow;
        m_pane = makePlayWindow(
            nullptr, {Live::StopLiveView, Live::CameraStatus, Live::RemoteConfiguration, Live::Synchronization});
        show("door");
        QStringList asked;
        // Writes each signal down as its name and the camera's id, such as "state door", so one
        // list shows both what was asked and in which order.
        const auto hear = [&](auto signal, const char* name) {
            connect(
                m_pane.get(), signal, [&asked, name](const std::string& id) { asked += name + QString(id.c_str()); });
        };
        hear(&Window::SignalShowStreamState, "state ");
        hear(&Window::SignalShowStreamConfig, "configuration ");
        hear(&Window::SignalShowStreamVCAConfig, "events ");
        hear(&Window::signalCheckTime, "clock ");
        hear(&Window::SignalProxyWebConfig, "basic ");
        hear(&Window::SignalMoreRemConfig, "more ");
        choose(click(), "CameraStatus");
        QTRY_COMPARE(asked.join(", "), QString("state door"));
        asked.clear();
        // These calls reach the host before they return, so the list is compared at once, whereas
        // a choice made in the menu has to be waited for.
        for (const auto entry : {Live::RemoteConfiguration, Live::VCAConfig, Live::Synchronization, Live::BasicSettings,
                 Live::AdvancedConfig}) // which the menu itself does not all hold
            m_pane->OnLiveViewActionTriggered(entry, -1, 1);
        QCOMPARE(asked.join(", "), QString("configuration door, events door, clock door, basic door, more door"));

        auto* menu = inside(*m_pane).ui.liveMenu;
        QAction* configuration = menu->GetAction(Live::RemoteConfiguration); // the host places it
        // With kinds, the entry has a submenu whose actions ask for "basic" and "more", and
        // triggering the entry itself is expected to add nothing. Without them, the entry asks for
        // "configuration". The false round comes second, so the submenu built before must no
        // longer count.
        for (const bool hasKinds : {true, false}) {
            asked.clear();
            menu->BuildRemoteConfigMenu(hasKinds);
            for (QAction* kind : hasKinds ? configuration->menu()->actions() : QList<QAction*>()) kind->trigger();
            configuration->trigger();
            QTRY_COMPARE(asked.join(", "), QString(hasKinds ? "basic door, more door" : "configuration door"));
        }

        // Stopping from the menu tells the host once and also lets go of the camera, after which
        // there is no menu any more.
        QSignalSpy closed(m_pane.get(), &Window::SignalPlayClosedByBtn);
        choose(click(), "StopLiveView");
        QTRY_COMPARE(closed.count(), 1);
        QVERIFY(!m_pane->GetPreviewCamera());
        QVERIFY(!click());
    }

    // The menu's parent is the wall, which outlives the window, so the window itself has to see
    // that its open menu goes with it. The QPointer turns null when that has happened.
    void theWindowMayGoWithItsMenu()
    {
        QWidget wall; // the menu hangs on it
        wall.show();
        for (const bool byChoice : {false, true}) {
            m_pane = makePlayWindow(&wall, {Live::StopLiveView});
            show("door");
            const QPointer<QMenu> menu = click();
            QVERIFY(menu);
            // On a choice the host destroys the window from inside the window's own signal. The
            // code that emits it must therefore not touch the window afterwards.
            connect(m_pane.get(), &PaneWindow::SignalPlayClosedByBtn, [&] { m_pane.reset(); });
            if (byChoice) choose(menu, "StopLiveView");
            else m_pane.reset();
            // The window must be gone before the wall is, as the wall would otherwise delete its
            // child while m_pane still owned it.
            QTRY_VERIFY(!m_pane);
            QVERIFY(!menu);
        }
    }
};

// Runs every test for both kinds of window.
int main(int argc, char** argv) { return testBothKinds<PaneMenusTest>(argc, argv); }
#include "PaneMenusTest.moc"
