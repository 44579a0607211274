// A play window that looks back: from its live picture into the past, and again to what is live.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/LiveStream.h"
#include "Site/Recordings.h"
#include "Site/SavedFiles.h"
#include "Support/BothKinds.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlaybackPane.h"
#include "Support/SetRight.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/StreamKeyConfigWindow.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include <QLineEdit>
#include <QSignalSpy>
#include <QTest>
#include <QThread>
#include <QToolButton>
#include <ctime>
#include <future>

using KestPlayWindow::CInstantPlaybackController;
using KestPlayWindow::CStreamKeyConfigWindow;
using Past = KestPlayWindow::PlaybackMenuParam;
using Window = PaneWindow;

// The window under test, with a record of what it tells its host. The two connections keep the
// pointer to this object and append to told, so a Pane has to stay where it was made. Tests may
// destroy the window through window.reset(); after that, told can still be read, but the helpers
// that go through the window may not be called.
struct Pane {
    Pane()
    {
        // The members below are made before this body runs, so the window exists here. Both
        // signals write into one list, which keeps their order: a look back that succeeds reads
        // past, started, and one that ends by a failure reads past, started, live, failed.
        QObject::connect(
            window.get(), &Window::SignalPlayTypeChanged, [this](bool isPast) { told += isPast ? "past" : "live"; });
        QObject::connect(window.get(), &Window::signalPlaybackResult,
            [this](bool isStarted) { told += isStarted ? "started" : "failed"; });
    }
    // StartPreview only tells whether the start was accepted; the picture comes later, so the wait
    // for IsPlaying follows. A refused start returns false at once and doesn't use up the waiting
    // time.
    bool watch(const char* cameraID) const
    {
        return window->StartPreview(cameraID)
            && QTest::qWaitFor([this] { return inside(*window).ui.preview->IsPlaying(); });
    }
    void lookBack(int seconds)
    {
        // The clock starts before the request, so that whatever the request itself takes, for
        // instance a slow answer of the recorder, counts as time that plays() forgives.
        since.start();
        // This has to be the last statement: the event loop can run inside the call while the
        // recorder's time is read, and closedAtAnyMoment destroys the window from a timer
        // meanwhile.
        window->OnLiveViewActionTriggered(CLiveViewMenuMgr::SwitchToInstantPlayback, seconds, 1);
    }
    // Looks back and waits for the past to be shown. If the window already plays a past, the
    // condition holds at once, before the new place is reached; such callers have to check the
    // place with QTRY_VERIFY(plays(...)), as aRecorderIsAskedForItsTimeOnce does.
    bool lookedBack(int seconds = 30)
    {
        lookBack(seconds);
        const int longest = 20000; // the first picture of all takes its time
        return QTest::qWaitFor([this] { return window->IsInstantPlaybacking(); }, longest);
    }
    void choose(Past::PlaybackActionType entry) const // and waits until it was heard
    {
        inside(*window).ui.playbackMenu->GetAction(entry)->trigger();
        QCoreApplication::processEvents();
    }
    CInstantPlaybackController& player() const { return inside(*window).ui.playback->GetPlayer(); }
    // The picture's own time is subtracted from our time, so the result is negative for a recorder
    // whose clock is ahead. A picture stamped 60 seconds later than our clock gives -60.
    int secondsAgo() const { return int(std::time(nullptr) - player().GetOSDTime()); } // by our clock
    bool plays(int ago) const // what the machine has needed since then is no fault
    {
        // The picture may be up to one second early, for rounding, and late by one second plus the
        // whole seconds since the request. With ago 30 and 2500 ms gone, late may be -1 to 3, so
        // 29 to 33 seconds are accepted. The warning leaves the number in the log when a check
        // fails.
        const int late = secondsAgo() - ago;
        if (late < -1 || late > 1 + since.elapsed() / 1000) qWarning("It is %d seconds late", late);
        return late >= -1 && late <= 1 + since.elapsed() / 1000;
    }
    void pointAt() const
    {
        // Two places are needed, since a pointer that already rests in the window would cause no
        // enter event, and the bar shown on hover would stay away. Events are handled after both
        // moves, or the two would melt into one.
        for (const QPoint& place : {QPoint(-90, -90), window->mapToGlobal(window->rect().center())}) { // from outside
            QCursor::setPos(place);
            QCoreApplication::processEvents();
        }
    }
    QString name() const { return inside(*window).ui.title->findChild<QLabel*>("m_pWndLabel")->text(); }
    bool isLive() const { return inside(*window).ui.live->isVisible() && !window->IsInstantPlaybacking(); }
    // Names the visible labels of the state bar in one string, so that a test can compare the
    // whole bar at once. The affixes are cut off: m_pLabPlaybackSpeed becomes PlaybackSpeed.
    // Without a bar the result is empty. The text is cut from a copy; the object names stay as
    // they are.
    QString states() const
    {
        QStringList names;
        const auto* strip = window->findChild<QWidget*>("Windows_m_pStateBar");
        for (const QLabel* state : strip ? strip->findChildren<QLabel*>() : QList<QLabel*>())
            if (!state->isHidden()) names += state->objectName().remove("m_pLab").remove("State");
        return names.join(" ");
    }

    // Declared before the window and so destroyed after it: a signal sent while the window is
    // being destroyed still finds a living list.
    QStringList told;
    QElapsedTimer since; // somebody wanted to look back
    // The first list names the entries of the live menu that the tests use, among them the one
    // that looks back. The playback menu gets its full set, so choose() can find the entries it is
    // asked for.
    std::unique_ptr<Window> window = makePlayWindow(nullptr,
        {Live::StopLiveView, Live::Screenshot, Live::StartRecording, Live::SwitchToInstantPlayback, Live::AudioOn},
        allPlaybackEntries());
};

// Each test makes its own Pane on the site that init() loads, plants faults in that site and then
// compares signals, messages and picture. A fault names a call, whom it concerns (empty: anybody),
// a delay in milliseconds, an error (empty: it is merely slow) and how often it strikes; without
// that number it stays.
class PanePlaybackTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

private slots:
    // Runs once, before the first test. The windows get their groups and their local data through
    // these two delegates, so they have to be set before a Pane is made.
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        // Loaded anew before each test and each data row, so that faults, rights and keys of the
        // one don't reach the next. LoadSite returns its complaint, and an empty string is
        // success. The site has one recorder with our time and one that is 90 seconds ahead, a
        // camera without recordings, and one, zero, whose kind cannot be played back.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                   {"id": "ahead", "name": "Ahead", "recorder": {"clockAhead": 90}}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 2},
                           {"id": "safe", "name": "Safe", "deviceID": "recorder", "no": 3},
                           {"id": "empty", "name": "Cellar", "deviceID": "recorder", "no": 4,
                               "recordings": {"list": []}},
                           {"id": "zero", "name": "Zero", "deviceID": "recorder", "no": 5, "kind": 2},
                           {"id": "depot", "name": "Depot", "deviceID": "ahead", "no": 1},
                           {"id": "yard", "name": "Yard", "deviceID": "ahead", "no": 2},
                           {"id": "count", "name": "Counting", "deviceID": "ahead", "analyses": "depot"}]}]})"),
            QString());
        // The right is taken after the site is there, and then the messages so far are dropped,
        // since many tests compare the complete list of what was told.
        setRight(Right::RemotePlayback, "safe", false);
        takeMessages();
    }
    void cleanup()
    {
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish(); // no file is told in the next test
        // What is still queued is delivered here, while it belongs to the test that caused it.
        QCoreApplication::processEvents();
        // A planted fault that nothing ran into fails the test: it would mean that the call in
        // question wasn't made and that the test has proved less than it says. Whoever adds a
        // fault has to make sure that it is met.
        QCOMPARE(idleFaults(), QString());
    }

    // The seconds are counted back from the recorder's time, while the test measures by ours. For
    // a clock 90 ahead, our time t is t + 90 there, 30 seconds earlier is t + 60, and t - (t + 60)
    // = -60, which is 30 - 90. The task named count gets its pictures from depot, so the same
    // holds for it.
    void thirtySecondsByTheRecordersClock_data()
    {
        QTest::addColumn<QString>("camera");
        QTest::addColumn<bool>("isClockRead");
        QTest::addColumn<int>("ago"); // by our clock
        QTest::newRow("the same time") << "door" << true << 30;
        QTest::newRow("ahead") << "depot" << true << 30 - 90;
        QTest::newRow("ahead, of a task") << "count" << true << 30 - 90;
        QTest::newRow("unknown") << "door" << false << 30; // it is taken to have ours
    }
    void thirtySecondsByTheRecordersClock()
    {
        QFETCH(QString, camera);
        QFETCH(bool, isClockRead);
        QFETCH(int, ago);
        Pane pane;
        QVERIFY(pane.window->StartPreview(camera.toStdString()));
        // Here ui.source is asked, not ui.preview as in watch(), since one of the rows is a task
        // that takes its stream from another camera.
        QTRY_VERIFY(inside(*pane.window).ui.source->IsPlaying());
        // Planted after the live picture is there and before the look back, with no device named.
        // It strikes once, and the look back has to work regardless and without a message.
        if (!isClockRead) m_site->AddFault({"NET_DVR_GetDVRConfig", {}, 0, {50, 23}, 1});
        QVERIFY(pane.lookedBack());
        QVERIFY(pane.plays(ago));
        QCOMPARE(takeMessages().join("|"), QString());
    }

    // Two windows, two cameras, one recorder. The first look back reads the time; afterwards a
    // lasting fault makes another reading fail. Both windows must still be right to the second, so
    // what was read is shared and kept.
    void aRecorderIsAskedForItsTimeOnce()
    {
        Pane first, second;
        QVERIFY(first.watch("depot") && second.watch("yard"));
        QVERIFY(first.lookedBack());
        m_site->AddFault({"NET_DVR_GetDVRConfig", "ahead", 0, {50, 23}}); // else it is taken to have our time
        for (Pane* pane : {&first, &second}) {
            QVERIFY(pane->lookedBack(60));
            // 60 seconds back on a clock 90 ahead is -30 by ours. The first window already plays
            // at -60, where lookedBack is true at once, so the new place is waited for. If the
            // offset were lost, the picture would be at 60 instead.
            QTRY_VERIFY(pane->plays(60 - 90));
        }
        // The fault was never met: nobody asked again. cleanup() compares the same list with an
        // empty one, so reading it here also has to clear it.
        QCOMPARE(idleFaults(), QString("NET_DVR_GetDVRConfig at ahead"));
    }

    // Goes to the past and back twice, with sound and a recording running on the live picture.
    // Sound follows whichever picture is seen, while the recording stays with the live stream and
    // goes on in the background.
    void liveViewRunsOnUnseen()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(inside(*pane.window).ui.preview->OpenSound());
        QVERIFY(inside(*pane.window).ui.preview->StartRecord());
        QTRY_COMPARE(pane.states(), QString("Record Voice"));
        QVERIFY(pane.lookedBack());
        QVERIFY(inside(*pane.window).ui.playback->isVisible() && !inside(*pane.window).ui.live->isVisible());
        // Voice is still shown, but now it is that of the past; the check of IsOpenSound below
        // proves that the live one was silenced. Record stands for the live recording, which
        // nobody has stopped.
        QTRY_COMPARE(pane.states(), QString("Record Voice Playback PlaybackSpeed"));
        using Event = KestPlayWindow::CLiveViewEvent;
        const auto* stream = inside(*pane.window).ui.title->findChild<QLabel*>("m_pAnalyzeResultLabel");
        QTRY_VERIFY(stream->text().endsWith("fps"));
        // The label is shared by both pictures. It is filled by the past first, and then an event
        // of the live stream is handed in directly, so the comparison doesn't depend on when the
        // next real one would come.
        const QString ofPast = stream->text();
        pane.window->OnUpdateLiveViewState(Event(Event::StreamInfoChanged, "door"));
        QCOMPARE(stream->text(), ofPast); // not what the live one is like
        QVERIFY(!inside(*pane.window).ui.preview->IsOpenSound() && inside(*pane.window).ui.preview->IsLocalRecording());
        auto* menu = openMenu(pane.window.get());
        QVERIFY(menu && findEntry(menu, "SwitchToLiveView"));

        choose(menu, "SwitchToLiveView");
        QTRY_VERIFY(pane.isLive());
        QVERIFY(!inside(*pane.window).ui.playback->isVisible() && inside(*pane.window).ui.preview->IsPlaying());
        QTRY_COMPARE(pane.states(), QString("Record Voice"));
        QVERIFY(!pane.player().IsPlaybacking());
        // Exactly one of each. The return by the menu is no failure, so nothing follows live.
        QCOMPARE(pane.told, QStringList({"past", "started", "live"}));

        QVERIFY(pane.lookedBack());
        pane.choose(Past::Sound); // off
        QTRY_COMPARE(pane.states(), QString("Record Playback PlaybackSpeed"));
        // The argument is a power of two: 1 gives 2x here, and 4 gives 16x in
        // atTheEndItsLastPictureStays.
        pane.player().SetPlaybackSpeed(1);
        QTRY_COMPARE(pane.window->findChild<QLabel*>("m_pLabPlaybackSpeed")->text(), QString("2x"));
        // Stop leaves the past on the screen: Playback remains in the bar and just the speed
        // disappears. The window goes back to live by the next choice, not by this one.
        pane.choose(Past::Stop);
        QTRY_COMPARE(pane.states(), QString("Record Playback"));
        pane.choose(Past::SwitchToLiveView);
        // Whoever has silenced the one doesn't want to hear the other.
        QVERIFY(!inside(*pane.window).ui.preview->IsOpenSound());
        // The recording still runs, and destroying the window ends it. Its message comes later, so
        // it is awaited here and doesn't turn up in another test.
        pane.window.reset();
        QTRY_VERIFY(!findMessages().isEmpty()); // of the record
        takeMessages();
    }

    // While a search runs, the live picture stays and the title says so. The hint has to survive
    // events of the live stream, vanish with success as well as failure, and not appear after a
    // search that was over quickly.
    void aLongSearchIsTold()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        const auto* title = inside(*pane.window).ui.title->findChild<QLabel*>("m_pAnalyzeResultLabel");
        // An empty error only delays: the search takes a second and then succeeds, which leaves
        // time to look at the state in between.
        m_site->AddFault({"SearchRecordFiles", "door", 1000, {}, 1});
        pane.lookBack(30);
        QTRY_COMPARE(title->text(), PaneWindow::tr("Searching"));
        using Event = KestPlayWindow::CLiveViewEvent;
        pane.window->OnUpdateLiveViewState(Event(Event::StreamInfoChanged, "door")); // it comes every other second
        QCOMPARE(title->text(), PaneWindow::tr("Searching"));
        QVERIFY(title->isVisible() && pane.isLive());
        // The menu is opened during the search, so it has the entries for live view. When the past
        // appears those no longer fit, and the window has to close the popup by itself. The same
        // is asked below when StopPreview ends the past.
        QVERIFY(openMenu(pane.window.get()));
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        QVERIFY(title->text() != PaneWindow::tr("Searching"));
        QVERIFY(!QApplication::activePopupWidget()); // its entries were the live picture's
        QVERIFY(openMenu(pane.window.get()));
        pane.window->StopPreview();
        QVERIFY(!QApplication::activePopupWidget());
        m_site->AddFault({"SearchRecordFiles", "desk", 1000, {}, 1});
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("desk"), 30, QDateTime::currentDateTime());
        QTRY_VERIFY(title->isVisible() && title->text() == PaneWindow::tr("Searching")); // also where nothing is
        QCOMPARE(pane.name(), QString("Desk"));                                          // but was

        QVERIFY(pane.watch("door"));
        // Without the return to live view, the hint has to be removed by the failure itself;
        // nothing else renews the title then.
        pane.window->SetReturnToLiveViewOnFailure(false);
        m_site->AddFault({"SearchRecordFiles", "door", 1000, {50, 10}, 1});
        pane.lookBack(30);
        QTRY_COMPARE(title->text(), PaneWindow::tr("Searching"));
        QTRY_VERIFY(title->text() != PaneWindow::tr("Searching"));
        m_site->AddFault({"SearchRecordFiles", "door", 100, {50, 10}, 1});
        pane.lookBack(30);
        // The search fails after 100 ms. The wait is much longer, so that a hint that was merely
        // postponed would have shown by now.
        QTest::qWait(600);
        QVERIFY(title->text() != PaneWindow::tr("Searching")); // it has failed
        takeMessages();
    }

    // Two requests overlap and the older one is answered last. First the search is what is slow,
    // then the recorder's time. In both cases the late answer has to be dropped and may not move
    // the picture.
    void theNewestLookBackCounts()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        // It strikes once, so it holds up the first search for 300 ms, and the second overtakes
        // it.
        m_site->AddFault({"SearchRecordFiles", "door", 300, {}, 1});
        pane.lookBack(30);
        QVERIFY(pane.lookedBack(300));
        QVERIFY(pane.plays(300));
        // Long enough for the first answer to arrive. If it were taken, the picture would be 30
        // seconds back, that is 270 too early for plays(300), and told would have further entries.
        QTest::qWait(300);
        QVERIFY(pane.plays(300));
        QCOMPARE(pane.told, QStringList({"past", "started"}));
        QCOMPARE(takeMessages().join("|"), QString());

        Pane other;
        QVERIFY(other.watch("depot"));
        m_site->AddFault({"NET_DVR_GetDVRConfig", "ahead", 400, {}, 1}); // the first one still waits for the clock
        // The moment is fixed by the caller: 940 seconds ago, and 60 more are taken off, which
        // makes 1000. The 90 seconds of this recorder's clock don't enter, since the moment isn't
        // counted from its present time.
        const QDateTime early = QDateTime::currentDateTime().addSecs(-940);
        // Set before lookBack, for it has to strike while the first request is held up for 400 ms.
        // The second one comes at 100 ms and must win.
        QTimer::singleShot(100, other.window.get(),
            [&] { other.window->StartInstantPlaybackAt(other.window->GetPreviewCamera(), 60, early); });
        other.lookBack(30);
        QTest::qWait(300);
        QVERIFY(other.plays(1000));
    }

    void itReturnsByItself_data()
    {
        QTest::addColumn<QString>("camera");
        // Either the name of a call that fails 20 ms later, or one of the words refused and busy,
        // which the test translates into its own faults, or nothing, where the camera itself is
        // the reason.
        QTest::addColumn<QString>("call");
        QTest::addColumn<QString>("message"); // how it begins; none: the end is no failure
        QTest::addColumn<QStringList>("told");
        // Before a picture of the past was seen there is nothing to leave, so failed stands alone.
        // If it was seen and then lost, the way back is told first and the failure after it.
        const QStringList failed{"failed"}, lost{"past", "started", "live", "failed"};
        QTest::newRow("no right") << "safe"
                                  << ""
                                  << "Safe: TheUserHasNoPermission" << failed;
        QTest::newRow("search") << "door"
                                << "SearchRecordFiles"
                                << "Door: SearchingTheFileFailed" << failed;
        QTest::newRow("nothing recorded") << "empty"
                                          << ""
                                          << "Cellar NothingRecorded" << failed;
        QTest::newRow("start") << "door"
                               << "StartPlayback"
                               << "Door: PlaybackFailed" << failed;
        QTest::newRow("start, at once") << "door"
                                        << "refused"
                                        << "Door: PlaybackFailed" << failed;
        QTest::newRow("player busy") << "door"
                                     << "busy"
                                     << "Door: PlaybackFailed" << failed;
        QTest::newRow("lost") << "door"
                              << "PlayRecord"
                              << "Door: PlaybackFailed" << lost;
    }
    void itReturnsByItself()
    {
        QFETCH(QString, camera);
        QFETCH(QString, call);
        QFETCH(QString, message);
        QFETCH(QStringList, told);
        Pane pane;
        QVERIFY(pane.watch(qPrintable(camera)));
        // Busy has no count, so trying again doesn't help either. Refused fails without delay,
        // which takes the path where the error is there before the start has returned; the others
        // fail later, by an answer.
        if (call == "busy") m_site->AddFault({"StartPlayback", camera.toStdString(), 0, {54, 31}}); // for good
        else if (call == "refused") m_site->AddFault({"StartPlayback", camera.toStdString(), 0, {50, 10}, 1});
        else if (!call.isEmpty()) m_site->AddFault({call.toStdString(), camera.toStdString(), 20, {50, 10}, 1});
        pane.lookBack(30);
        // findMessages leaves the messages where they are and takeMessages removes them. So the
        // first can be asked again and again while waiting, and the second then gives the whole
        // list.
        QTRY_VERIFY(!findMessages().isEmpty());
        const QStringList messages = takeMessages();
        // One message and no more: the reason mustn't be told both by the search or player and by
        // the window that returns.
        QVERIFY2(messages.size() == 1 && messages[0].startsWith(message), qPrintable(messages.join('|')));
        QTRY_COMPARE(pane.told, told);
        QVERIFY(pane.isLive() && inside(*pane.window).ui.preview->IsPlaying());
        QCOMPARE(findTip(*pane.window), QString()); // nothing covers the picture
    }

    // With SetReturnToLiveViewOnFailure(false), a failed look back doesn't bring the live camera
    // back. The window then has no preview camera, yet it doesn't count as free, so its host can't
    // take it for an empty one.
    void aHostMayHaveNothingStartAfterAFailure()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        pane.window->ShowContinuePlayButton();
        pane.window->SetReturnToLiveViewOnFailure(false);
        m_site->AddFault({"SearchRecordFiles", "door", 20, {50, 10}, 1});
        pane.window->StartInstantPlayback(m_site->FindCamera("door"), 30);
        QTRY_COMPARE(pane.told, QStringList("failed"));
        QVERIFY(!pane.window->GetPreviewCamera() && !pane.window->IsFree());
        takeMessages();
    }

    void aRefusalStandsOnlyWhereNothingIs()
    {
        Pane pane;
        // Joins the tip on the window and the messages by a bar, so that one comparison shows
        // where the refusal was told. In an empty window it stands on the window and is told
        // without a name; beside a playing past it is only told, with the camera's name in front,
        // and the title stays.
        const auto refuse = [&] {
            pane.window->StartInstantPlayback(m_site->FindCamera("safe"), 30);
            return findTip(*pane.window) + '|' + takeMessages().join('|');
        };
        QCOMPARE(refuse(), QString("TheUserHasNoPermission|TheUserHasNoPermission"));
        pane.window->StartInstantPlayback(m_site->FindCamera("door"), 30);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        const QString title = pane.name();
        QCOMPARE(refuse(), QString("|Safe: TheUserHasNoPermission"));
        QCOMPARE(pane.name(), title);
    }

    // The first two cannot even begin, and their failures are there when the calls return, without
    // any waiting. A host can therefore count on one result for each request, also for a camera
    // that is null.
    void whateverCannotPlayIsReported()
    {
        Pane pane;
        pane.window->StartInstantPlayback(m_site->FindCamera("zero"), 30);
        pane.window->StartInstantPlayback(nullptr, 30);
        QCOMPARE(pane.told, QStringList({"failed", "failed"}));
        takeMessages();
        QVERIFY(pane.watch("door"));
        // The recorder can't be reached when its time is read. The two kinds of window part here:
        // one plays on with our clock, the other gives up with a message before lookBack returns.
        m_site->AddFault({"NET_DVR_GetDVRConfig", "recorder", 0, {50, 7}, 1});
        pane.lookBack(30);
        if (!isForMany) { // this kind plays by our clock then
            QTRY_VERIFY(pane.window->IsInstantPlaybacking());
            return;
        }
        QCOMPARE(takeMessages(), QStringList("DeviceOfflineOrConnectionTimeout"));
        QCOMPARE(pane.told, QStringList({"failed", "failed", "failed"}));
    }

    // When a recording has played to its end, the window doesn't go back to live by itself. The
    // last picture can still be saved and zoomed, and it goes when the user chooses live view or
    // another look back.
    void atTheEndItsLastPictureStays()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(pane.lookedBack());
        pane.window->SetShowToolBarOnHover(true);
        pane.pointAt(); // its bar
        const QWidget* bar = inside(*pane.window).ui.bar;
        QVERIFY(bar && bar->isVisible());
        // The height that the window keeps for its bar. It is 50 while the bar has a time line and
        // 25 without one, and it has to change with the picture.
        const auto keptFree = [&pane] { return pane.window->property("toolBarHeight").toInt(); }; // of messages
        QCOMPARE(keptFree(), 50);
        pane.player().SetPlaybackSpeed(4);
        QTRY_COMPARE(pane.window->findChild<QLabel*>("m_pLabPlaybackSpeed")->text(), QString("16x"));
        // At 16 times the speed, 30 seconds last about 2, so the end comes well within 8 seconds.
        QTRY_VERIFY_WITH_TIMEOUT(!pane.player().IsPlaybacking(), 8000);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Door PlaybackCompleted"));
        QVERIFY(!pane.isLive());
        // No live and no failed: reaching the end isn't told as either of them.
        QCOMPARE(pane.told, QStringList({"past", "started"}));
        const size_t saved = site::GetSavedFiles().size();
        pane.choose(Past::Screenshot);
        QTRY_COMPARE(site::GetSavedFiles().size(), saved + 1);
        auto* picture = inside(*pane.window).ui.playback;
        pane.choose(Past::DigitalZoom);
        // Draws the part to be enlarged, from 40, 40 to 160, 120. The title is asked as well,
        // since picture and title each have to know of the zoom.
        QTest::mousePress(picture, Qt::LeftButton, {}, {40, 40});
        QTest::mouseMove(picture, {160, 120});
        QTest::mouseRelease(picture, Qt::LeftButton, {}, {160, 120});
        QVERIFY(picture->IsZoomed() && inside(*pane.window).ui.title->IsZoomed());
        takeMessages();
        pane.choose(Past::SwitchToLiveView);
        QVERIFY(pane.isLive());
        QCOMPARE(keptFree(), 25); // there is no time line

        pane.told.clear();
        pane.lookBack(30);
        QTRY_COMPARE(pane.told, QStringList({"past", "started"}));
        QVERIFY(pane.window->DoPlaybackAction(Past::Recording));
        QTRY_VERIFY(pane.states().startsWith("Record"));
        // A clip of the past is running. The return has to close it properly, so the file is saved
        // and the message gives the return as the reason why it ended.
        pane.window->ReturnToLiveView(); // nor does the user
        QStringList told;
        // takeMessages empties the list at each try, so the pieces are added up; otherwise a
        // message taken in an earlier round would be lost to the checks that follow.
        QTRY_VERIFY((told += takeMessages()).join(' ').contains(".mp4")); // it is saved
        QVERIFY(told.last().startsWith("Door: The recording has ended The live picture is back Saved"));
    }

    // A download covers what is left from the place on the time line, and it can't go beyond the
    // present of the recorder. The rows reach the same span by going to a place, by a moment whose
    // end is still to come, and by that on a clock 90 seconds ahead.
    void aDownloadEndsNow_data()
    {
        QTest::addColumn<QString>("camera");
        QTest::addColumn<int>("ahead"); // of our clock
        QTest::addColumn<bool>("isMoment");
        QTest::newRow("looked back") << "Door" << 0 << false;
        QTest::newRow("a moment that isn't over") << "Door" << 0 << true;
        QTest::newRow("the same by a clock ahead") << "Depot" << 90 << true;
    }
    void aDownloadEndsNow()
    {
        QFETCH(QString, camera);
        QFETCH(int, ahead);
        QFETCH(bool, isMoment);
        const QTemporaryDir folder;
        // The files go to a folder that vanishes with the test. The setting is put back at the
        // end, before that folder is gone.
        m_site->SetSetting("downloadFolder", folder.path());
        const auto* centre = Panelstore::CDownloadCentre::Instance();
        // The centre is shared by the whole program and keeps the rows of earlier tests, so the
        // new row is found by its number and not taken to be the first.
        const int known = centre->rowCount();
        Pane pane;
        QVERIFY(pane.watch(qPrintable(camera.toLower())));
        if (!isMoment) QVERIFY(pane.lookedBack(300));
        // Five seconds before the recorder's present. In the rows with a moment, the reference is
        // place + 300 and 300 seconds are taken off, so it also begins at place, while its end
        // lies 295 seconds in the future and has to be cut.
        const int64_t place = std::time(nullptr) + ahead - 5; // much less than was asked for
        if (isMoment)
            pane.window->StartInstantPlaybackAt(
                pane.window->GetPreviewCamera(), 300, QDateTime::fromSecsSinceEpoch(place + 300));
        else pane.player().GoTo(place);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        takeMessages();
        // The time is read before and after the click, since the second may change in between. If
        // it reads 4 before and 5 after, an end at either of them is right; the loop below looks
        // for the one that the row names.
        int64_t now = std::time(nullptr) + ahead;
        pane.choose(Past::Download);
        const int64_t latest = std::time(nullptr) + ahead;
        QVERIFY(takeMessages().join("").startsWith("Downloading " + camera + ", ")); // at once: the file may take long
        QTRY_COMPARE(centre->rowCount(), known + 1);
        const QModelIndex row = centre->index(known);
        const auto isUntil = [&](int64_t end) {
            return row.data().toString().startsWith(KestPlayWindow::NameBySpan(camera.toStdString(), place, end));
        };
        while (now < latest && !isUntil(now)) ++now;
        QVERIFY2(isUntil(now), qPrintable(row.data().toString()));
        using Centre = Panelstore::CDownloadCentre;
        QTRY_COMPARE_WITH_TIMEOUT(row.data(Centre::StateRole).toInt(), int(Centre::Done), 10000);
        m_site->SetSetting("downloadFolder", {});
        takeMessages();
    }

    // The live stream is lost in four ways while the past is seen. The past may not be disturbed,
    // and on the return the live side has to show how it really stands: reconnecting, restored, or
    // started again.
    void aLossOfTheLiveStreamWaits()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(pane.lookedBack());
        // The first loss: the return comes before the stream is back, so the tip appears then and
        // not earlier.
        m_site->AddFault({"Stream", "door", 0, {50, 7}, 1});
        QTRY_VERIFY(!inside(*pane.window).ui.preview->IsPlaying());
        QVERIFY(findTip(*pane.window).isEmpty() && pane.window->IsInstantPlaybacking());
        pane.choose(Past::SwitchToLiveView);
        QVERIFY(findTip(*pane.window).startsWith("Reconnecting"));
        QTRY_VERIFY(findTip(*pane.window).isEmpty() && inside(*pane.window).ui.preview->IsPlaying());

        QVERIFY(pane.lookedBack());
        // The same fault again, but now the stream is given time to come back. After the return no
        // tip may be left over from the loss.
        m_site->AddFault({"Stream", "door", 0, {50, 7}, 1});
        QTRY_VERIFY(!inside(*pane.window).ui.preview->IsPlaying());
        QTRY_VERIFY(inside(*pane.window).ui.preview->IsPlaying()); // restored unseen
        QVERIFY(pane.window->IsInstantPlaybacking() && pane.player().IsPlaybacking());
        pane.choose(Past::SwitchToLiveView);
        QVERIFY(pane.isLive() && findTip(*pane.window).isEmpty());
        takeMessages();

        const auto lose = [](site::LiveStream& stream) { stream.notices.push_back({7, 0, {50, 10}}); };
        m_site->Change<site::LiveStream>("door", lose);
        QTRY_VERIFY(!findTip(*pane.window).isEmpty());
        // Here the tip is there first, and the look back has to take it away from the past's
        // picture. On the return it is back, since nothing has restored the stream yet.
        QVERIFY(pane.lookedBack() && findTip(*pane.window).isEmpty());
        pane.choose(Past::SwitchToLiveView);
        QVERIFY(findTip(*pane.window).startsWith("Reconnecting")); // as before
        QVERIFY(pane.watch("door"));
        takeMessages();

        // The last way, with a recording of the live stream running. The stream ends for good, so
        // the recording has to be saved at once and not when somebody returns.
        QVERIFY(pane.window->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        QVERIFY(pane.lookedBack());
        m_site->Change<site::LiveStream>("door", [](site::LiveStream& stream) { stream.notices.push_back({25, 3}); });
        QTRY_VERIFY(!inside(*pane.window).ui.preview->IsPlaying()); // the cloud's time is up
        QVERIFY(pane.window->IsInstantPlaybacking());
        QStringList told;
        QTRY_VERIFY((told += takeMessages()).join(' ').contains(".mp4")); // it is saved
        QVERIFY(told.last().startsWith("Door: The recording has ended The cloud's time limit was reached Saved"));
        // The live picture had ended, so the choice of live view has to start it anew; showing the
        // page again wouldn't be enough.
        pane.choose(Past::SwitchToLiveView);
        QTRY_VERIFY(inside(*pane.window).ui.preview->IsPlaying());
        takeMessages();
    }

    // The notices of the live stream come while another camera's past is seen or sought. Some may
    // be answered unseen, some have to wait for the return. starts counts the new starts of the
    // live picture and so tells which of the two has happened.
    void whatEndsTheLivePictureLeavesThePast()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        const CLiveViewController& live = *inside(*pane.window).ui.preview;
        const auto tell = [this](const site::LiveStream::Notice& notice) {
            m_site->Change<site::LiveStream>("door", [&](auto& stream) { stream.notices.push_back(notice); });
        };
        int starts = 0;
        connect(&live, &CLiveViewController::SignalUpdateLiveViewState,
            [&](const auto& event) { starts += event.GetState() == KestPlayWindow::CLiveViewEvent::Started; });
        const auto showDesk = [&] {
            pane.window->StartInstantPlaybackAt(m_site->FindCamera("desk"), 60, QDateTime::currentDateTime());
            return QTest::qWaitFor([&] { return pane.window->IsInstantPlaybacking(); });
        };
        QVERIFY(showDesk());
        // This one has to wait: in 200 ms there is no new start, and the past plays on. The start
        // follows with the return, exactly once.
        tell({24, 1}); // it wants to be started again
        QTest::qWait(200);
        QVERIFY(pane.window->IsInstantPlaybacking() && !starts);
        pane.choose(Past::SwitchToLiveView);
        QTRY_VERIFY(starts == 1 && live.IsPlaying());

        QVERIFY(showDesk());
        // This one is answered at once: starts goes to 2 while the past is still seen. The title
        // has to keep the name Desk although door has just been started.
        m_site->FindCamera("door")->SetSelectedStreamType(3);
        tell({8, 0, {50, 23}}); // another stream is tried
        QTRY_VERIFY(starts == 2 && live.IsPlaying());
        QCOMPARE(pane.name(), QString("Desk"));
        pane.choose(Past::SwitchToLiveView);

        m_site->AddFault({"SearchRecordFiles", "door", 1000, {50, 10}, 1});
        pane.lookBack(30);
        // The search must be under way before the live picture ends, or the case would be a
        // different one. It fails after a second, and because the look back has come to nothing,
        // live view is started again without anybody choosing it.
        QTRY_VERIFY(inside(*pane.window).ui.title->TellsSearch());
        tell({25, 3}); // the cloud's time is up
        QTRY_VERIFY(!live.IsPlaying());
        QTRY_VERIFY(live.IsPlaying()); // once the search has failed

        QVERIFY(showDesk());
        // The camera of the live picture is gone while desk's past is seen. There is no live view
        // to go back to, so the window takes the camera whose past it was.
        pane.window->StopCamera("door"); // it was removed
        pane.choose(Past::SwitchToLiveView);
        QCOMPARE(pane.window->GetPreviewCamera(), m_site->FindCamera("desk"));
        takeMessages();
    }

    // The host destroys the window from within one of its signals, in the middle of
    // ReturnToLiveView. After that signal the window may not touch its own members, which this
    // test would show by a crash.
    void aNewStartThatIsRefusedMayCloseTheWindow()
    {
        Pane pane;
        auto* const window = qobject_cast<CStreamPlayWindow*>(pane.window.get()); // the other kind tells no codes
        if (!window) return;
        // window is a plain pointer, and it dangles once this has run. The last check therefore
        // asks pane.window.
        connect(window, &CStreamPlayWindow::signalUploadPrevieErrorCode, [&] { pane.window.reset(); });
        QVERIFY(pane.watch("door") && pane.lookedBack());
        m_site->Change<site::LiveStream>("door", [](auto& stream) { stream.notices.push_back({25, 3}); });
        QTRY_VERIFY(!inside(*window).ui.preview->IsPlaying()); // the cloud's time is up
        m_site->AddFault({"StartPreview", "door", 0, {50, 5}, 1});
        window->ReturnToLiveView();
        QVERIFY(!pane.window);
    }

    // A refused start is remembered as what the user wanted. After desk's past the window tries
    // door again and doesn't stay with desk, unlike in a window that had no live camera before.
    void whoeverCouldNotStartIsTriedAfterwards()
    {
        Pane pane;
        m_site->AddFault({"StartPreview", "door", 0, {50, 5}, 1});
        QVERIFY(!pane.window->StartPreview("door"));
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("desk"), 60, QDateTime::currentDateTime());
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        pane.choose(Past::SwitchToLiveView);
        QCOMPARE(pane.window->GetPreviewCamera(), m_site->FindCamera("door"));
    }

    // Two recordings at once, of different cameras and from different pictures. The return ends
    // the clip of desk; its message has to name Desk, and door's recording may not notice
    // anything.
    void aClipEndsWhileTheLivePictureIsRecorded()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(inside(*pane.window).ui.preview->StartRecord());
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("desk"), 60, QDateTime::currentDateTime());
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        QVERIFY(pane.window->DoPlaybackAction(Past::Recording));
        QTest::qWait(200);
        pane.window->ReturnToLiveView();
        QStringList told;
        QTRY_VERIFY((told += takeMessages()).join(' ').contains(".mp4"));
        QVERIFY(told.last().startsWith("Desk: The recording has ended The live picture is back Saved"));
        QVERIFY(!told.join(' ').contains("Door") && inside(*pane.window).ui.preview->IsLocalRecording());
        // Ends the recording of door as well; its message is awaited so that it stays in this
        // test.
        pane.window.reset();
        QTRY_VERIFY(!findMessages().isEmpty());
        takeMessages();
    }

    // Whatever takes the live camera away also ends the look back, whether it already plays or is
    // still searching. A late answer of the search may not bring the past into a window that shows
    // something else by then.
    void anotherCameraTakesTheWindow()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(pane.lookedBack());
        QVERIFY(pane.watch("desk"));
        QVERIFY(pane.isLive() && !pane.player().IsPlaybacking());
        // The search takes 100 ms, door is started in the meantime, and 200 ms are waited. So the
        // answer has surely come when the name is checked.
        m_site->AddFault({"SearchRecordFiles", "desk", 100, {}, 1});
        pane.lookBack(30);
        QVERIFY(pane.watch("door")); // before anything was found
        QTest::qWait(200);
        QVERIFY(pane.isLive());
        QCOMPARE(pane.name(), QString("Door"));
        QVERIFY(pane.lookedBack());
        QTest::mouseClick(inside(*pane.window).ui.close, Qt::LeftButton);
        QVERIFY(!pane.window->GetPreviewCamera() && !pane.player().IsPlaybacking() && pane.isLive());
        QVERIFY(pane.watch("door"));
        m_site->AddFault({"SearchRecordFiles", "door", 100, {}, 1});
        pane.lookBack(30);
        // Gives the window up without starting anything else, which has to cancel the running
        // search too. None of these endings is a failure: at the end there is no message.
        pane.window->ForgetRememberedCamera(); // its host has given it up
        QTest::qWait(200);
        QVERIFY(pane.isLive() && !pane.player().IsPlaybacking());
        QCOMPARE(takeMessages(), QStringList());
    }

    // While somebody looks back, the next turn may not take the window. The turns aren't
    // cancelled, though: after the return the other camera comes.
    void amongCamerasThatTakeTurnsItStays()
    {
        Pane pane;
        QVERIFY(pane.window->StartTurns({"door", "desk"}, {100, 100}, 1));
        QTRY_VERIFY(inside(*pane.window).ui.preview->IsPlaying());
        QVERIFY(pane.lookedBack());
        QTest::qWait(1200);
        QVERIFY(pane.window->IsInstantPlaybacking());
        pane.choose(Past::SwitchToLiveView);
        QTRY_COMPARE(pane.window->GetWantedCamera(), std::string("desk")); // it goes on
    }

    void aCancelledLookBackLeavesTheTurns()
    {
        Pane pane;
        m_site->AddFault({"NET_DVR_GetDVRConfig", {}, 3000, {}}); // also when it is asked early
        QVERIFY(pane.window->StartTurns({"door", "desk"}, {100, 100}, 1));
        QTRY_VERIFY(inside(*pane.window).ui.preview->IsPlaying());
        // Set before lookBack, since that shows a dialog and doesn't return until it is closed.
        // After 100 ms the dialog has to be there, for its button is looked up without any check.
        QTimer::singleShot(
            100, [] { QApplication::activeModalWidget()->findChild<QPushButton*>("m_pCancelBtn")->click(); });
        QElapsedTimer timer;
        timer.start();
        pane.lookBack(30);
        QVERIFY(timer.elapsed() < 3000); // it doesn't wait for the recorder
        const std::string shown = pane.window->GetWantedCamera();
        // It doesn't matter which of the two was shown; that it changes proves that the turns go
        // on.
        QTRY_VERIFY(pane.window->GetWantedCamera() != shown);
    }

    // Of an alarm, for instance. The live view follows, as far as it is allowed.
    void aMomentWithoutLiveView()
    {
        Pane pane;
        const QDateTime reference = QDateTime::currentDateTime().addSecs(-600);
        // StartInstantPlaybackAt doesn't go through lookBack, so the clock that plays() needs is
        // started by hand.
        pane.since.start();
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("zero"), 30, reference);
        // The camera before it has failed at once, and that may not hinder this one. The moment is
        // 600 seconds ago and 30 are taken off, which gives the 630 below.
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("door"), 30, reference);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        QVERIFY(pane.plays(630));
        pane.choose(Past::SwitchToLiveView);
        QVERIFY(pane.window->GetPreviewCamera() == m_site->FindCamera("door"));
        // From here the window has no live view, so when the camera of the past is removed it is
        // left with nothing, and isLive tells that the empty live page is seen.
        pane.window->StopPreview();
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("door"), 30, reference);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        pane.window->StopCamera("door"); // it was removed
        QVERIFY(!pane.player().IsPlaybacking() && pane.isLive());

        m_site->AddFault({"StartPlayback", "desk", 10, {65, 104}, 1}); // the key is missing
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("desk"), 30, reference);
        QTRY_VERIFY(pane.window->AsksForPast());
        // A window that waits for a key shows no picture but is in use. Closing it frees it and
        // tells the host, exactly once, since there was nothing live that could stay.
        QVERIFY(!pane.window->IsFree()); // the next camera comes elsewhere
        QSignalSpy closed(pane.window.get(), &Window::SignalPlayClosedByBtn);
        QTest::mouseClick(inside(*pane.window).ui.close, Qt::LeftButton);
        QVERIFY(pane.window->IsFree() && closed.count() == 1);
        takeMessages();
    }

    // The live camera is removed during the search for another one. The search goes on, and the
    // window now bears the name of the camera that is sought. With door it ends in a picture, with
    // empty in a failure after which no camera is wanted.
    void aMomentIsSoughtOnWithoutTheLivePicture()
    {
        for (const char* camera : {"door", "empty"}) {
            Pane pane;
            QVERIFY(pane.watch("desk"));
            m_site->AddFault({"SearchRecordFiles", camera, 700, {}, 1}); // so long that the window tells it
            pane.window->StartInstantPlaybackAt(m_site->FindCamera(camera), 30, QDateTime::currentDateTime());
            QTRY_VERIFY(inside(*pane.window).ui.title->TellsSearch());
            pane.window->StopCamera("desk"); // it was removed
            const auto* title = inside(*pane.window).ui.title;
            QTRY_COMPARE(pane.name(), camera == QString("door") ? "Door" : "Cellar");
            QCOMPARE(title->findChild<QLabel*>("m_pAnalyzeResultLabel")->text(), QString("Searching"));
            QTRY_VERIFY(!pane.told.isEmpty());
            const bool isRecorded = camera == QString("door");
            QCOMPARE(pane.told.join(" "), QString(isRecorded ? "past started" : "failed"));
            QCOMPARE(pane.window->GetWantedCamera(), std::string(isRecorded ? "door" : ""));
            takeMessages();
        }
    }

    // The player says that the stream is encrypted, and the window asks for the key over the live
    // picture, which plays on beneath. It goes through typing and giving up, typing late, a window
    // too small for the field, and a key that comes from elsewhere.
    void aMissingKeyIsAskedFor()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        m_site->Change<site::LiveStream>("recorder", [](site::LiveStream& stream) { stream.key = "lighthouse"; });
        m_site->AddFault({"StartPlayback", "door", 10, {65, 104}, 1});
        pane.lookBack(300);
        // Looked up at each use, since the page need not exist before a key is first asked for.
        const auto page = [&] { return pane.window->findChild<CStreamKeyConfigWindow*>(); };
        QTRY_VERIFY(page() && page()->isVisible());
        QVERIFY(inside(*pane.window).ui.preview->IsPlaying());
        page()->findChild<QLineEdit*>("m_pLineEditStreamKey")->setText("lan");
        QTest::mouseClick(inside(*pane.window).ui.close, Qt::LeftButton); // back to what is live
        QVERIFY(!page()->isVisible() && inside(*pane.window).ui.preview->IsPlaying());
        QTest::qWait(300);
        QVERIFY(pane.isLive()); // nor does the past come without its key

        m_site->AddFault({"StartPlayback", "door", 10, {65, 104}, 1});
        pane.lookBack(300);
        QTRY_VERIFY(page()->isVisible());
        auto* field = page()->findChild<QLineEdit*>("m_pLineEditStreamKey");
        QCOMPARE(field->text(), QString()); // nobody goes on with what was half typed
        QTest::qWait(1100);                 // the same moment is played, however long it takes to type
        field->setText("lighthouse");
        QTest::keyClick(field, Qt::Key_Return);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        // The moment is kept from the first request. 300 seconds back and more than one second of
        // waiting make at least 301; if it were counted anew when the key is entered, it would be
        // about 300. plays() allows the delay because since has run on.
        QVERIFY(!page()->isVisible() && pane.plays(300) && pane.secondsAgo() >= 301);
        pane.choose(Past::SwitchToLiveView);
        QVERIFY(!page()->isVisible());
        takeMessages();

        pane.window->resize(200, 120); // it has no room for the field
        // The key that was just entered is forgotten again, or there would be no question the next
        // time. In the small window there is a button in place of the field, and the field is in
        // the popup that it opens.
        m_site->FindCamera("door")->SetStreamKey({}, true);
        m_site->AddFault({"StartPlayback", "door", 10, {65, 104}, 1});
        pane.lookBack(300);
        QTRY_VERIFY(page()->isVisible());
        QTest::mouseClick(page()->findChild<QWidget*>("m_pBtnStreamKey"), Qt::LeftButton);
        QVERIFY(QApplication::activePopupWidget());
        field = QApplication::activePopupWidget()->findChild<QLineEdit*>();
        field->setText("lighthouse");
        QTest::keyClick(field, Qt::Key_Return);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        pane.choose(Past::SwitchToLiveView);
        takeMessages();

        // The refusal takes 200 ms and the other key is set after 50. When the refusal arrives it
        // concerns a key that is out of date, so the window tries again with the present one and
        // doesn't ask.
        m_site->AddFault({"StartPlayback", "door", 200, {65, 104}, 1});
        pane.lookBack(300);
        QTimer::singleShot(
            50, [this] { m_site->FindCamera("door")->SetStreamKey("lantern", true); }); // typed elsewhere
        QTRY_VERIFY(page()->isVisible() || pane.window->IsInstantPlaybacking());
        QVERIFY(!page()->isVisible());
        takeMessages();
    }

    // The live view of door is in one of three conditions while a key is asked for the past of
    // yard, on another recorder. However that question ends, the live side has to be as before,
    // with its own cover or question if it had one.
    void aKeyForAnothersPastChangesNothingLive_data()
    {
        QTest::addColumn<QString>("live");
        for (const char* live : {"plays", "is lost", "asks for its own key"}) QTest::newRow(live) << live;
    }
    void aKeyForAnothersPastChangesNothingLive()
    {
        QFETCH(QString, live);
        const auto lock = [this](const char* device) {
            m_site->Change<site::LiveStream>(device, [](site::LiveStream& stream) { stream.key = "lighthouse"; });
        };
        Pane pane;
        Window& window = *pane.window;
        if (live.startsWith("asks")) lock("recorder");
        QVERIFY(window.StartPreview("door"));
        // A live view that asks for its key will never play, so either is accepted here; the next
        // comparison then makes sure that it is the condition of the row.
        QTRY_VERIFY(inside(window).ui.preview->IsPlaying() || window.WaitsForUser());
        if (live == "is lost") m_site->SetOnline("door", false);
        const bool isCovered = live != "plays";
        QTRY_COMPARE(window.IsCovered(), isCovered);

        // Locked after the live start. It is the recorder of yard and depot, not that of door, so
        // the two keys can't be mistaken for each other without a check failing.
        lock("ahead");
        // With needsKey the start is refused once and the wait is for the question; without it the
        // wait is for the picture. Both results are states of the window, so it doesn't matter how
        // many pages exist.
        const auto play = [&](const char* camera, bool needsKey) {
            if (needsKey) m_site->AddFault({"StartPlayback", camera, 10, {65, 104}, 1});
            window.StartInstantPlaybackAt(m_site->FindCamera(camera), 30, QDateTime::currentDateTime());
            return QTest::qWaitFor([&] { return needsKey ? window.AsksForPast() : window.IsInstantPlaybacking(); });
        };
        const auto past = [&] { return window.GetPastElement() ? window.GetPastElement()->GetID() : std::string(); };
        // The common condition after each ending: door is still wanted, the cover is as it was at
        // the beginning, and there is no camera of a past.
        const auto isAsBefore = [&] {
            return window.GetWantedCamera() == "door" && window.IsCovered() == isCovered && past().empty();
        };
        QVERIFY(play("yard", true));
        QTest::mouseClick(inside(window).ui.close, Qt::LeftButton);
        QVERIFY(!window.AsksForPast() && isAsBefore());

        QVERIFY(play("yard", true));
        window.ReturnToLiveView(); // as whoever chooses the live camera does
        QVERIFY(!window.AsksForPast() && isAsBefore());

        // The second camera replaces the question of the first. The 200 ms give the first one time
        // to come back, which it may not.
        QVERIFY(play("yard", true) && play("depot", false)); // somebody has chosen another one instead
        QTest::qWait(200);
        QCOMPARE(past(), std::string("depot"));
        QVERIFY(!window.IsCovered()); // else the next camera would come here
        window.ReturnToLiveView();
        QVERIFY(isAsBefore());

        QVERIFY(play("yard", true));
        window.StopCamera("yard"); // it was removed
        QVERIFY(!window.AsksForPast() && isAsBefore());

        QVERIFY(play("yard", true));
        // Removing a camera that is neither live nor sought may not end the question; StopCamera
        // has to compare the name with both.
        window.StopCamera("desk"); // which is neither
        QVERIFY(window.AsksForPast());
        const QSize size = window.size();
        window.resize(200, 120); // it asks beside itself
        // If the live view asks as well, there are two such buttons, one for each page. Only the
        // visible one may be clicked, and the popup has to name Yard, for the title is that of the
        // live camera.
        for (auto* button : window.findChildren<QPushButton*>("m_pBtnStreamKey"))
            if (button->isVisible()) button->click();
        QWidget* beside = QApplication::activePopupWidget();
        QVERIFY(beside && beside->findChild<QLabel*>("m_pLabelInfo")->text().startsWith("Yard\n"));
        beside->close();
        window.resize(size);
        QSignalSpy selected(&window, &Window::SignalPlayWindowSelected);
        for (const auto* page : window.findChildren<CStreamKeyConfigWindow*>()) // the title names the live camera
            if (page->isVisible()) QVERIFY(page->findChild<QLabel*>("m_pLabelInfo")->text().startsWith("Yard\n"));
        for (auto* field : window.findChildren<QLineEdit*>("m_pLineEditStreamKey"))
            if (field->isVisible()) {
                QTest::mouseClick(field, Qt::LeftButton);
                QCOMPARE(selected.count(), 1);
                // A click selects the window but doesn't occupy it. It counts as in use from the
                // first typed letters on, so a host doesn't put another camera over a key that is
                // half entered.
                QVERIFY(!window.IsInUse());
                QTest::keyClicks(field, "lig");
                QVERIFY(window.IsInUse()); // the next camera comes elsewhere
                field->setText("lighthouse");
                QTest::keyClick(field, Qt::Key_Return);
            }
        // This also guards the loop: if no field had been visible, nothing would have been typed
        // and yard would never play.
        QTRY_COMPARE(past(), std::string("yard"));
        const QSignalSpy closed(&window, &Window::SignalPlayClosedByBtn);
        QTest::mouseClick(inside(window).ui.close, Qt::LeftButton); // what is live stays
        // Closing a past above a live view just goes back to it, so the host isn't told of a
        // closed window. Without live view it is told, as aMomentWithoutLiveView checks.
        QVERIFY(isAsBefore() && closed.isEmpty());

        takeMessages();
    }

    // Live view and past belong to two devices, and only far has a key. The key that is typed has
    // to go to the device of the past; given to near, it would leave lane locked. The site here
    // replaces the one that init() has loaded.
    void theKeyOfAPastIsOfItsOwnCloud()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "near", "name": "Near", "accessMode": 1},
                                   {"id": "far", "name": "Far", "accessMode": 1}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "yard", "name": "Yard", "deviceID": "near"},
                           {"id": "lane", "name": "Lane", "deviceID": "far"}]}]})"),
            QString());
        m_site->Change<site::LiveStream>("far", [](site::LiveStream& stream) { stream.key = "lantern"; });
        Pane pane;
        QVERIFY(pane.watch("yard"));
        m_site->AddFault({"StartPlayback", "lane", 10, {65, 104}, 1});
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("lane"), 30, QDateTime::currentDateTime().addSecs(-60));
        QTRY_VERIFY(pane.window->AsksForPast());
        auto* field = pane.window->findChild<QLineEdit*>("m_pLineEditStreamKey");
        field->setText("lantern");
        QTest::keyClick(field, Qt::Key_Return);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        takeMessages();
    }

    // A second past is asked for while the first is seen. Until the new picture is there, title,
    // camera and menu belong to the old one; then they change together, or not at all if it fails.
    void whatIsSeenCountsUntilAnotherPictureIsThere_data()
    {
        QTest::addColumn<int>("error");
        QTest::newRow("slow") << 0;
        QTest::newRow("it fails") << 10;
    }
    void whatIsSeenCountsUntilAnotherPictureIsThere()
    {
        QFETCH(int, error);
        const QString then = error ? "Door" : "Desk";
        Pane pane;
        const QDateTime now = QDateTime::currentDateTime();
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("door"), 10, now.addSecs(-600));
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        const QAction* download = inside(*pane.window).ui.playbackMenu->GetAction(Past::Download);
        const QString tip = download->toolTip();
        pane.told.clear();
        // Without an error both numbers are 0, which is the same as an empty error: the start
        // takes 1200 ms and succeeds. In the other row it fails after the same time.
        m_site->AddFault({"StartPlayback", "desk", 1200, {error ? 50 : 0, error}, 1});
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("desk"), 10, now.addSecs(-300));
        QTRY_VERIFY(inside(*pane.window).ui.title->TellsSearch());
        // Puts the title and the camera of the past side by side, so that a moment in which just
        // one of them has changed would be noticed.
        const auto seen = [&] {
            const kest7310::IElement* past = pane.window->GetPastElement();
            return pane.name() + ' ' + (past ? past->GetName().c_str() : "");
        };
        QCOMPARE(seen(), QString("Door Door"));
        takeMessages();
        pane.choose(Past::Download);
        QString messages = takeMessages().join(' ');
        QVERIFY2(messages.startsWith("Downloading Door, "), qPrintable(messages));
        // Stop and play have to reach the old player, too, although the window is already waiting
        // for the new one. Neither may cancel that request, as the result below shows.
        pane.choose(Past::Stop);
        QTRY_VERIFY(!pane.player().IsPlaybacking());
        pane.choose(Past::Play);
        QTRY_VERIFY(pane.player().IsNormalPlaying());
        QCOMPARE(seen(), QString("Door Door"));
        QCOMPARE(download->toolTip(), tip);

        QTRY_COMPARE(pane.told, QStringList(error ? "failed" : "started"));
        QCOMPARE(seen(), then + ' ' + then);
        QCOMPARE(download->toolTip() == tip, bool(error));
        QVERIFY(!inside(*pane.window).ui.title->TellsSearch());
        const auto players = pane.window->findChildren<KestPlayWindow::CInstantPlaybackDisplayWnd*>();
        // Two players can exist for the change. Afterwards the one that plays is visible and the
        // other is neither visible nor playing, so no stream is left running unseen.
        for (const auto* player : players) QCOMPARE(player->isVisible(), player->GetPlayer().IsPlaybacking());
        pane.choose(Past::Stop); // it is the menu of this one now
        QTRY_VERIFY(!pane.player().IsPlaybacking());
        // The download of door was begun before the change and goes on regardless of it. The
        // messages are added up, since each try takes them away.
        QTRY_VERIFY_WITH_TIMEOUT((messages += takeMessages().join(' ')).contains("Saved Door"), 20000);
    }

    // The seen past breaks off while another is sought. Its last picture stays as long as the
    // search may still replace it; since the search finds nothing, the window then goes back to
    // live rather than keep a dead picture.
    void whatIsLostStaysOnlyForTheNextPicture()
    {
        Pane pane;
        QVERIFY(pane.watch("desk"));
        pane.window->StartInstantPlayback(m_site->FindCamera("door"), 30);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking());
        m_site->AddFault({"SearchRecordFiles", "empty", 1000, {}, 1});
        pane.window->StartInstantPlayback(m_site->FindCamera("empty"), 30);
        m_site->AddFault({"PlayRecord", "door", 0, {50, 10}, 1});
        QTRY_VERIFY(!pane.player().IsPlaybacking());
        QVERIFY(pane.window->GetPastElement());
        QTRY_VERIFY(!pane.window->GetPastElement()); // nothing was found, either
        QVERIFY(pane.isLive());
        takeMessages();
    }

    // Recording and naming a tag refer to the picture that is seen. If one of them begins while
    // another past is sought, the search is given up, which is told as failed, and the picture
    // stays.
    void whoeverRecordsOrNamesATagWantsNoOtherPast_data()
    {
        QTest::addColumn<int>("entry");
        QTest::newRow("records") << int(Past::Recording);
        QTest::newRow("names a tag") << int(Past::AddCustomTag);
        QTest::newRow("renames a tag") << int(Past::EditTag);
    }
    void whoeverRecordsOrNamesATagWantsNoOtherPast()
    {
        QFETCH(int, entry);
        Pane pane;
        pane.window->StartInstantPlayback(m_site->FindCamera("door"), 30);
        QTRY_VERIFY(pane.window->IsInstantPlaybacking() && pane.player().IsControlEnabled(entry));
        pane.told.clear();
        m_site->AddFault({"SearchRecordFiles", "desk", 2000, {}, 1});
        pane.window->StartInstantPlayback(m_site->FindCamera("desk"), 30);
        // Naming a tag opens a modal dialog in which choose() would stay, so the timer that closes
        // it is set before. When recording there is no such dialog, and the timer does nothing.
        QTimer::singleShot(100, pane.window.get(), [] {
            if (QWidget* naming = QApplication::activeModalWidget()) naming->close();
        });
        pane.choose(Past::PlaybackActionType(entry));
        QTRY_COMPARE(pane.told, QStringList("failed"));
        QVERIFY(!pane.window->LooksBackAt("desk"));
        QCOMPARE(pane.name(), QString("Door"));
        // The clip runs in the row that records and in no other. The window is destroyed
        // afterwards, which ends it.
        QCOMPARE(pane.window->IsClipping(), entry == Past::Recording);
        pane.window.reset();
        takeMessages();
    }

    // The recorder refuses a second stream while the first past plays. The window then gives up
    // the old one and tries once more. The refusal may come from the call itself or 50 ms later,
    // and both have to lead there.
    void whereOnlyOnePastCanPlayItIsTheNewest_data()
    {
        QTest::addColumn<int>("delay");
        QTest::newRow("refused at once") << 0;
        QTest::newRow("refused later") << 50;
    }
    void whereOnlyOnePastCanPlayItIsTheNewest()
    {
        QFETCH(int, delay);
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(inside(*pane.window).ui.preview->OpenSound());
        QVERIFY(pane.lookedBack(300));
        QTRY_VERIFY(pane.player().IsOpenSound());
        const auto play = [&](const char* camera, int refusals) {
            pane.told.clear();
            // refusals counts the tries that fail. With 1 the second try succeeds, and started
            // alone is told. With 2 that fails as well; the old past is already closed by then, so
            // the window goes to live and tells live failed.
            m_site->AddFault({"StartPlayback", camera, delay, {50, 5}, refusals});
            pane.window->StartInstantPlaybackAt(m_site->FindCamera(camera), 30, QDateTime::currentDateTime());
            return QTest::qWaitFor([&] { return !pane.told.isEmpty(); }) ? pane.told.join(' ') : QString();
        };
        QCOMPARE(play("desk", 1), QString("started"));
        QCOMPARE(pane.name(), QString("Desk"));
        // The old past had its sound on, taken over from live view, and the new one has to get it
        // although the old player is closed first.
        QTRY_VERIFY(pane.player().IsOpenSound());
        QCOMPARE(takeMessages().join('|'), QString());
        QCOMPARE(play("door", 2), QString("live failed")); // others have the stream
        QVERIFY(pane.isLive());
        const QString messages = takeMessages().join('|');
        // The first refusal may not be told, as it is dealt with by the second try; a single
        // message stands for both.
        QVERIFY2(messages.startsWith("Door: PlaybackFailed") && !messages.contains('|'), qPrintable(messages));
    }

    // One call has to end two things: the search for desk and, in the second round, the past of
    // door that is seen. The picture remains as the camera's, but it no longer plays; without a
    // past there is no camera of one.
    void aHostStopsWhatIsSoughtAndWhatIsSeen()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        for (const bool isSeen : {false, true}) {
            if (isSeen) QVERIFY(pane.lookedBack());
            pane.told.clear();
            m_site->AddFault({"SearchRecordFiles", "desk", 1000, {}, 1});
            pane.window->StartInstantPlaybackAt(m_site->FindCamera("desk"), 30, QDateTime::currentDateTime());
            QTRY_VERIFY(inside(*pane.window).ui.title->TellsSearch());
            pane.window->StopPlaybackAndLog();
            QVERIFY(!inside(*pane.window).ui.title->TellsSearch());
            QCOMPARE(pane.told, QStringList("failed"));
            QCOMPARE(pane.window->GetPastElement(), isSeen ? m_site->FindCamera("door") : nullptr);
            QTRY_VERIFY(!pane.player().IsPlaybacking());
        }
        const QAction* download = inside(*pane.window).ui.playbackMenu->GetAction(Past::Download);
        // The span of the download must stand still once nothing plays. If the stopped player were
        // still followed, or the search came back, the text would differ after the wait.
        const QString span = download->toolTip();
        QTest::qWait(400);
        QCOMPARE(download->toolTip(), span);
    }

    // With one stream for each recorder, the new past can start only after the old one has been
    // given up. Three changes in a row show that the stream is released each time, and no message
    // may tell the user of it.
    void aRecorderMayPlayOnlyOne()
    {
        m_site->Change<site::Recorder>("recorder", [](site::Recorder& recorder) { recorder.streams = 1; });
        m_site->AddFault({"StartPlayback", "desk", 0, {50, 5}, 1}); // told at once, else by a notice
        Pane pane;
        for (const char* camera : {"door", "desk", "door"}) {
            pane.window->StartInstantPlayback(m_site->FindCamera(camera), 30);
            QTRY_VERIFY(pane.window->GetPastElement() == m_site->FindCamera(camera));
        }
        QCOMPARE(takeMessages(), QStringList());
    }

    // The entry's tip says from when to when a download would reach. Its start follows the places
    // that the user goes to, its end what is recorded and how far it has played. Each step moves
    // one of them and reads the tip again.
    void theDownloadTellsItsSpan()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(pane.lookedBack(60));
        const QAction* entry = inside(*pane.window).ui.playbackMenu->GetAction(Past::Download);
        const auto clock = [](time_t time) { return QDateTime::fromSecsSinceEpoch(time).toString("HH:mm:ss"); };
        // part(1) is the start and part(2) the end. If the tip has another form, both are empty,
        // which is why the first check asks for that. The times are compared as text, which puts
        // those of one day in the right order.
        const QRegularExpression form("^" + entry->text() + " ([\\d:]{8}) – ([\\d:]{8})$");
        const auto part = [&](int number) { return form.match(entry->toolTip()).captured(number); };
        const time_t place = std::time(nullptr) - 30;
        QVERIFY(!part(1).isEmpty() && part(1) != clock(place));
        pane.player().GoTo(place);
        QCOMPARE(part(1), clock(place));
        // The place is 30 seconds ago and 60 were asked for, but the recording ends at the
        // present. So the end is at place + 30 or a little later and before place + 60, and it
        // moves on while recording goes on.
        QVERIFY(part(2) >= clock(place + 30) && part(2) < clock(place + 60)); // nothing is recorded later
        const QString end = part(2);
        QTRY_VERIFY(part(2) > end);

        const time_t now = std::time(nullptr);
        // Recordings from 600 to 300 and from 200 to 1 second ago, with a gap between them. 250
        // back falls into the gap and begins at 200; 500 back is recorded and begins there. GoTo
        // has to treat the gap alike.
        m_site->Change<site::Recordings>("desk", [now](site::Recordings& recordings) {
            recordings.list = {{now - 600, now - 300, 0}, {now - 200, now - 1, 0}};
        });
        for (const int back : {250, 500}) { // nothing is recorded at the first place
            pane.window->StartInstantPlaybackAt(m_site->FindCamera("desk"), back, QDateTime::fromSecsSinceEpoch(now));
            QTRY_COMPARE(part(1), clock(now - (back == 250 ? 200 : back)));
        }
        pane.player().GoTo(now - 250);
        QCOMPARE(part(1), clock(now - 200));

        // One second up to now - 99, so the start is now - 100. When it plays past the end that
        // was asked for, the end follows to now - 97 and the start stays.
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("door"), 1, QDateTime::fromSecsSinceEpoch(now - 99));
        QTRY_COMPARE(part(2), clock(now - 99));
        QTRY_COMPARE(part(2), clock(now - 97)); // it plays on
        QCOMPARE(part(1), clock(now - 100));
        const QString seen = part(2);
        // Sleeps without handling events, so the window's timers can't bring the tip up to date.
        // BackPlay has to ask the player for its place itself before it turns round, or the end
        // would still be the one that was seen before.
        QThread::msleep(1500); // it plays on, and nobody asks where it is
        pane.choose(Past::BackPlay);
        QVERIFY(part(2) > seen);
        pane.player().Play(false);
        pane.player().SetPlaybackTime(now - 110);
        QTRY_COMPARE(part(1), clock(now - 110));
        const QDateTime yesterday(QDate::currentDate().addDays(-1), QTime(10, 0));
        pane.window->StartPlaybackFrom(m_site->FindCamera("door"), yesterday);
        QTRY_COMPARE(part(1), QString("10:00:00"));
        const time_t ten = yesterday.toSecsSinceEpoch();
        // Two scenes, at 10:00:00 and 300 seconds later, at 10:05:00, with a fast passage between
        // them. The tip may not follow the passage, so the first start other than 10:00:00 has to
        // be in 10:05 already.
        Rewindo::CPlaybackFile scene(0, {}, 1, ten, ten + 2, 0), next(1, {}, 1, ten + 300, ten + 310, 0);
        pane.player().SetSmartPlayControl({&scene, &next});
        pane.player().SetSmartPlayControlSpeed(0, 8);
        pane.player().SetSmartPlayControlMode(true);
        QTRY_VERIFY(part(1) != "10:00:00"); // not while it hurries
        QCOMPARE(part(1).left(5), QString("10:05"));
        pane.player().CancelSmartPlayControl();
        pane.choose(Past::Stop);
        pane.choose(Past::BackPlay); // it jumps to the end of the day
        // A text that begins with 23:59 and goes on is greater than 23:59 alone, so this holds for
        // any second of the last minute.
        QTRY_VERIFY(part(1) > "23:59");

        // The recorder's time can't be read, so it is taken to be ours, and the moment, now + 60
        // to now + 90, seems to lie in the future. The span must nevertheless be kept as given and
        // not be cut at our present.
        m_site->AddFault({"NET_DVR_GetDVRConfig", "ahead", 0, {50, 23}}); // nobody knows that it is later there
        pane.window->StartInstantPlaybackAt(m_site->FindCamera("depot"), 30, QDateTime::fromSecsSinceEpoch(now + 90));
        QTRY_COMPARE(part(1), clock(now + 60));
        QCOMPARE(part(2), clock(now + 90));
        takeMessages();
    }

    // Two modes are on at once, the search for motion and over it the zoom. Each press of Escape
    // ends the newest one, and further presses with no mode left change nothing: in particular
    // they don't end the past.
    void escapeEndsWhatTheMouseDoes()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(pane.lookedBack());
        const auto mode = [&] {
            using Draws = KestPlayWindow::CAbstractDrawDelegate;
            const auto* picture = inside(*pane.window).ui.playback;
            return picture->IsDrawDelegateAttached(Draws::DigitalZoom) ? "zoom"
                : picture->IsDrawDelegateAttached(Draws::RuleSearch)   ? "search"
                                                                       : "none";
        };
        pane.choose(Past::EnableMotionDetection);
        pane.choose(Past::DigitalZoom);
        for (const char* left : {"zoom", "search", "none", "none"}) {
            QCOMPARE(mode(), left);
            QTest::keyClick(pane.window.get(), Qt::Key_Escape);
        }
        QVERIFY(pane.window->IsInstantPlaybacking());
    }

    void theTitleOfAZoomedPastTellsItsTime()
    {
        Pane pane;
        QVERIFY(pane.watch("door"));
        QVERIFY(pane.lookedBack());
        pane.choose(Past::DigitalZoom);
        auto* picture = inside(*pane.window).ui.playback;
        const QPoint at = picture->rect().center();
        // 120 is one notch of a wheel. It is sent over the middle of the picture to zoom in,
        // without the mouse having to be there.
        QWheelEvent wheel(at, picture->mapToGlobal(at), {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(picture, &wheel);
        const auto* title = inside(*pane.window).ui.title->findChild<QLabel*>("m_pWndLabel");
        // Waits twice for the title to change, to show that the time in it runs and wasn't just
        // written once at the zoom.
        for (int second = 0; second < 2; ++second) {
            const QString before = title->text();
            QTRY_VERIFY(title->text() != before);
            QCOMPARE(title->text(), "Door, zoomed, " + KestPlayWindow::DateText(pane.player().GetOSDTime()));
        }
    }

    // Removing the mask needs the user's right at the host and the consent of the device. Without
    // either it stays, and even a granted removal lasts just until playback stops and is for this
    // camera only.
    void theMaskStaysWhereItMayNotBeRemoved()
    {
        Pane pane;
        // The menu's state is used as the sign for the mask, and isHidden looks at the picture
        // itself, so what the menu says can be checked against what is seen.
        const auto isMasked = [&] { return inside(*pane.window).ui.playbackMenu->IsMenuEnabled(); };
        const auto remove = [&] { pane.choose(Past::PrivacyMask); };
        const auto isHidden = [&] { // all of the picture
            // The picture is saved elsewhere and its path comes through the promise. get() waits
            // for it, so the reference to the local promise stays valid until the callback has
            // run. The middle is enough, as the mask covers the whole picture; grey values from 40
            // to 44 count as covered.
            std::promise<std::string> path;
            if (!pane.player().TakePicture([&](auto& taken) { path.set_value(taken.path); })) return false;
            const QImage picture(QString::fromStdString(path.get_future().get()));
            return qAbs(qGray(picture.pixel(picture.rect().center())) - 42) < 3;
        };
        m_site->Change<site::Recordings>("door", [](site::Recordings& recordings) { recordings.mask = {0, 0, 1, 1}; });
        QVERIFY(pane.watch("door"));
        QVERIFY(pane.lookedBack());
        QTRY_VERIFY(pane.player().IsControlEnabled(Past::PrivacyMask));
        setRight(Right::PrivacyMask, "door", false);
        remove(); // refused by the host
        QTRY_VERIFY(!findMessages().isEmpty());
        QVERIFY(isMasked());
        setRight(Right::PrivacyMask, "door", true);
        takeMessages();

        // A refusal by the device is a modal dialog, and remove() doesn't return before it is
        // closed. A repeating timer looks for it every 20 ms and counts what it has closed, so
        // closed also tells whether there was one.
        QTimer closer;
        int closed = 0;
        connect(&closer, &QTimer::timeout, [&closed] {
            if (auto* refusal = qobject_cast<KestGUIToolkit::CBaseDialog*>(QApplication::activeModalWidget()))
                closed += refusal->close();
        });
        closer.start(20);
        // The question itself fails. That gives a message and no dialog, and the mask stays:
        // without an answer the removal isn't allowed.
        m_site->AddFault({"GetUserIndexId", "recorder", 0, {50, 10}, 1});
        remove(); // the device doesn't tell
        QVERIFY(!closed && isMasked());
        QCOMPARE(takeMessages().size(), 1);
        m_site->Change<site::Recorder>("recorder", [](site::Recorder& recorder) { recorder.unmasks = false; });
        remove(); // refused by the device
        QVERIFY(closed && isMasked());

        m_site->Change<site::Recorder>("recorder", [](site::Recorder& recorder) { recorder.unmasks = true; });
        remove();
        QTRY_VERIFY(!isMasked());
        // Playback is interrupted for the change, so it has to run normally again before a picture
        // is taken; otherwise it might still be an old one.
        QTRY_VERIFY(pane.player().IsNormalPlaying() && !pane.player().IsAbortToPlayback());
        QTRY_VERIFY(!isHidden());
        // Stopping puts the mask back, and playing again shows it, though the right is still
        // there. The removal has to be asked for anew.
        pane.choose(Past::Stop);
        QTRY_VERIFY(isMasked());
        pane.choose(Past::Play);
        QTRY_VERIFY(pane.player().IsNormalPlaying() && !pane.player().IsAbortToPlayback());
        QVERIFY(isHidden());

        // The device answers after 300 ms, and desk is started after 50. The consent was for door,
        // so it must not be applied to whatever plays when it arrives.
        m_site->AddFault({"GetUserIndexId", "recorder", 300, {}, 1});
        QTimer::singleShot(
            50, pane.window.get(), [&] { pane.window->StartInstantPlayback(m_site->FindCamera("desk"), 300); });
        remove(); // the answer comes when another camera plays
        QTRY_VERIFY(pane.player().IsNormalPlaying() && !pane.player().IsAbortToPlayback());
        QCOMPARE(pane.player().GetElement()->GetID(), std::string("desk"));
        QVERIFY(!pane.player().IsUnmasked());
    }

    // The window is destroyed in the middle of each stage: while the time is read, during the
    // search, during the start, with an open menu and with a running clip. Nothing may crash, and
    // no menu or dialog may remain.
    void closedAtAnyMoment_data()
    {
        QTest::addColumn<int>("moment");
        for (int moment = 0; moment < 5; ++moment)
            QTest::newRow(qPrintable(QStringList({"clock", "search", "start", "menu", "clip"})[moment])) << moment;
    }
    void closedAtAnyMoment()
    {
        QFETCH(int, moment);
        // In the order of the rows above; the first three are also the indices into calls, so
        // these lists have to be changed together.
        enum { Clock, Search, Start, Menu, Clip };
        const size_t known = site::GetSavedFiles().size();
        Pane pane;
        QVERIFY(pane.watch("door"));
        const char* const calls[]{"NET_DVR_GetDVRConfig", "SearchRecordFiles", "StartPlayback"};
        if (moment <= Start) {
            m_site->AddFault({calls[moment], {}, 200, {}, 1});
            // The call takes 200 ms and the window goes after 100, so the answer finds nobody. The
            // timer has no window as its context, since it is to destroy that itself, and it is
            // set before lookBack, in which it may already strike.
            QTimer::singleShot(100, [&] { pane.window.reset(); });
            pane.lookBack(30);
            QTRY_VERIFY(!pane.window);
        } else {
            QVERIFY(pane.lookedBack());
            if (moment == Menu) QVERIFY(openMenu(pane.window.get()));
            if (moment == Clip) pane.choose(Past::Recording);
            QTest::qWait(300);
            pane.window.reset();
        }
        // Time for the late answer to arrive after the window is gone. It has to be dropped
        // without touching the window.
        QTest::qWait(200);
        QVERIFY(!QApplication::activePopupWidget() && !QApplication::activeModalWidget());
        // Closing isn't cancelling: the clip is finished and its file is kept. It is written in
        // the background, so the number of files is waited for.
        if (moment == Clip) QTRY_COMPARE(site::GetSavedFiles().size(), known + 1);
        takeMessages();
    }
};

// Runs the whole class for both kinds of play window. Where they differ, a test asks isForMany or
// casts the window. The moc file is included below because a class with Q_OBJECT is declared in
// this source and not in a header.
int main(int argc, char** argv) { return testBothKinds<PanePlaybackTest>(argc, argv); }
#include "PanePlaybackTest.moc"
