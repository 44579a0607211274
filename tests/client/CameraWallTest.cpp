// The client's page of live pictures: how cameras come into its windows, and that each keeps its place.
#include "Domeview/Domeview.h"
#include "Domeview/FishEyeModeFrame.h"
#include "Livecast/CameraAlarms.h"
#include "PlayWindow/MediaFiler.h"
#include "Site/Dome.h"
#include "Site/Host.h"
#include "Site/Intelligence.h"
#include "Site/LiveStream.h"
#include "Site/SavedFiles.h"
#include "Site/Site.h"
#include "Site/Voice.h"
#include "Support/Drop.h"
#include "Support/FullDisk.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "client/CameraWall.h"
#include "client/StateFile.h"
#include "client/VideoWindow.h"
#include "Support/PlayWindow.h"
#include "ui/LiveView/CameraStateParentBar.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QLineEdit>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTest>

// A test drives the page through the window as a user would, and reads the result from playing():
// one word for each seen window, in their order. Closing the window and calling openWindow()
// within a test stands for the next run of the client, as the data folder stays the same.
class CameraWallTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    const QTemporaryDir m_folder;
    // New for each test, so that none starts with the cameras that another has left.
    std::unique_ptr<QTemporaryDir> m_data;
    std::unique_ptr<VideoWindow> m_window;
    // Belongs to m_window and is gone with it; openWindow() fetches the new one.
    CameraWall* m_wall = nullptr;
    bool m_isInterrupted = false;

    void openWindow()
    {
        m_window = std::make_unique<VideoWindow>();
        m_wall = m_window->findChild<CameraWall*>();
        m_window->Open();
    }
    // Counts the windows as they are seen now. After another layout or an exchange, the same
    // position can mean another window, so tests keep a pointer when they follow one.
    PaneWindow* at(int position) const { return m_wall->Seen()[position]; }
    void choose(const char* count) { QTest::mouseClick(m_window->findChild<QPushButton*>(count), Qt::LeftButton); }
    void show(const QStringList& cameras)
    {
        // Asks for all of them before it waits for the first, so cameras are placed while others
        // are still starting. A failed wait leaves just this helper; the comparison in the test
        // follows anyway.
        for (const QString& camera : cameras) m_window->ShowCamera(camera.toStdString());
        for (const QString& camera : cameras) QTRY_VERIFY(playing().contains(camera));
    }
    // A window counts as "free" as long as no live picture runs in it, even when it holds a
    // refused camera or waits for a key.
    QString playing() const // on the page
    {
        QStringList cameras;
        for (const PaneWindow* pane : m_wall->Seen())
            cameras += pane->IsLiveViewRunning() ? pane->GetWantedCamera().c_str() : "free";
        return cameras.join(" ");
    }
    void watch() // whether any picture starts or stops from now on
    {
        using Event = KestPlayWindow::CLiveViewEvent;
        m_isInterrupted = false;
        // Includes windows that aren't seen now, but not those made later. A state up to Stopped
        // counts as an interruption.
        for (const PaneWindow* pane : m_wall->Windows())
            connect(pane, &PaneWindow::SignalUpdateLiveViewState, this,
                [this](const Event& event) { m_isInterrupted |= event.GetState() <= Event::Stopped; });
    }
    void exchange(int from, int to)
    {
        QMimeData dragged;
        // Which property holds the index depends on the kind of window, so it is taken from the
        // dragged window's own traits.
        dragged.setProperty(inside(*at(from)).traits.dragProperty, inside(*at(from)).index);
        QVERIFY(drop(at(to), at(from), dragged));
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    void init()
    {
        QString error;
        // Loaded again for each test, which takes back removed cameras and changed streams. The
        // data folder has to be set before the window opens, because the page reads its last state
        // from there.
        QVERIFY2(m_site->Load(QCoreApplication::applicationDirPath() + "/site.json", &error), qPrintable(error));
        m_site->SetSetting("captureFolder", m_folder.path());
        m_data = std::make_unique<QTemporaryDir>();
        m_site->SetSetting("dataFolder", m_data->path());
        openWindow();
    }
    void cleanup()
    {
        m_window.reset();
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish(); // else the next one counts its records
    }

    void camerasComeIntoFreeWindows() // tasks and microphones, too
    {
        show({"cam-01"});
        choose("btnFour");
        show({"cam-02", "archive-count"});
        QTRY_COMPARE(playing(), QString("cam-01 cam-02 archive-count free"));
        // The pressed window takes cam-04 although another one is free; the next camera then goes
        // to the free one.
        QTest::mousePress(at(1), Qt::LeftButton); // that one is meant
        show({"cam-04", "archive-sound-1"});
        QTRY_COMPARE(playing(), QString("cam-01 cam-04 archive-count archive-sound-1"));
        // With four windows taken, the newcomer replaces archive-sound-1, which came last, and not
        // cam-04 in the window that was pressed earlier.
        show({"cam-05"}); // there is no other room
        QTRY_COMPARE(playing(), QString("cam-01 cam-04 archive-count cam-05"));
        show({"cam-04"}); // it is there
        QCOMPARE(m_wall->Selected(), at(1));
        QCOMPARE(playing(), QString("cam-01 cam-04 archive-count cam-05"));
        QMimeData dragged;
        dragged.setProperty("ViewID", 1);
        dragged.setProperty("CameraGUID", "archive-sound-2");
        // A drop goes to the window under it, whatever is selected or free.
        QVERIFY(drop(at(0), m_window.get(), dragged));
        QTRY_COMPARE(playing(), QString("archive-sound-2 cam-04 archive-count cam-05"));
        // The press still counts after the change to nine windows: cam-06 replaces archive-count
        // there, although five windows are free.
        QTest::mousePress(at(2), Qt::LeftButton);
        choose("btnNine"); // which is no choice of another window
        show({"cam-06"});
        QTRY_COMPARE(playing(), QString("archive-sound-2 cam-04 cam-06 cam-05 free free free free free"));
    }

    void theNextCameraEndsNoRecording()
    {
        const auto record = [this](PaneWindow* pane) {
            QTest::mousePress(pane, Qt::LeftButton);
            pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::StartRecording, 0, 0);
            QTRY_VERIFY(pane->IsInUse());
        };
        choose("btnFour");
        show({"cam-01", "cam-02", "cam-03", "cam-04"});
        record(at(0));
        // The selected window records, so cam-05 moves on to the next one and replaces cam-02.
        show({"cam-05"});
        QTRY_COMPARE(playing(), QString("cam-01 cam-05 cam-03 cam-04"));
        QTest::mousePress(at(0), Qt::LeftButton);
        choose("btnOne");
        PaneWindow* const recording = at(0);
        // The page has room for one window, and that one records. Another window takes its
        // position, and the recording goes on unseen.
        show({"cam-06"}); // in a further place
        QTRY_COMPARE(playing(), QString("cam-06"));
        QVERIFY(recording->IsInUse() && recording->IsLiveViewRunning());
        record(at(0));
        show({"cam-03"}); // which plays unseen
        QTRY_COMPARE(playing(), QString("cam-03"));
        show({"cam-01"}); // which is recorded there
        QCOMPARE(at(0), recording);
        // Shows where the cameras went meanwhile: cam-06 had got the fifth place, and showing
        // cam-03 and cam-01 again moved nothing.
        choose("btnNine");
        QTRY_COMPARE(playing(), QString("cam-01 cam-05 cam-03 cam-04 cam-06 free free free free"));
        choose("btnSixteen");
        QTest::mousePress(at(15), Qt::LeftButton);
        show({"cam-07"});
        record(at(15));
        // Window 16 goes on recording outside the page. Asking for its camera again brings cam-07
        // to the first free place, the sixth.
        choose("btnNine"); // its place is not among them
        show({"cam-07"});
        QTRY_COMPARE(playing(), QString("cam-01 cam-05 cam-03 cam-04 cam-06 cam-07 free free free"));
    }

    void thePastOfACameraEndsNoRecording() // behind it, only cameras go on
    {
        for (const auto& [shown, entry] : {std::pair("archive-sound-1", CLiveViewMenuMgr::RecordSound),
                 {"archive-count", CLiveViewMenuMgr::StartRecording}}) {
            m_window->ShowCamera(shown);
            PaneWindow* const recording = m_wall->Selected();
            QTRY_VERIFY(inside(*recording).ui.source->IsPlaying());
            recording->OnLiveViewActionTriggered(entry, 0, 0);
            QTRY_VERIFY(recording->IsInUse());
            // Ten minutes back. The recorded task is in the selected window, so the past has to
            // open in another one; otherwise IsInUse() would turn false below.
            m_wall->ShowPast(*m_site->FindCamera("cam-01"), QDateTime::currentSecsSinceEpoch() - 600);
            QTRY_VERIFY(m_wall->Selected()->IsInstantPlaybacking());
            QVERIFY(recording->IsInUse());
            m_wall->Selected()->StopPreview();
        }
    }

    void cameraAfterCameraTakesItsTurn() // also in the next run
    {
        QMimeData group, camera;
        group.setProperty("ViewID", 1);
        group.setProperty("GroupGUID", "group-2");
        camera.setProperty("ViewID", 1);
        camera.setProperty("CameraGUID", "cam-01");
        const auto turns = [this] { return at(0)->GetPreviewCycleQueue().size(); };
        QVERIFY(drop(at(0), m_window.get(), group));
        QTRY_VERIFY(turns() > 1);
        const size_t before = turns();
        // A camera that is asked for is shown, but doesn't join the queue. Dropping one on the
        // window does add it, as the next lines show.
        show({"cam-02"});
        QCOMPARE(turns(), before);
        QVERIFY(drop(at(0), m_window.get(), camera));
        QTRY_COMPARE(turns(), before + 1);
        choose("btnFour");
        QTest::mousePress(at(0), Qt::LeftButton);
        // The window with the turns is selected, yet a free one is taken. The comparison leaves
        // out the first word, since that camera changes with the turns.
        show({"cam-03"}); // there is a free window
        QTRY_COMPARE(playing().section(' ', 1), QString("cam-03 free free"));
        m_window->close();
        openWindow();
        QTRY_COMPARE(turns(), before + 1);
    }

    void aTurnThatWasStoppedStaysSo() // also in the next run
    {
        const std::vector<std::string> cameras{"cam-01", "cam-02", "cam-03"};
        // Looks the controller up on each call, as every openWindow() makes another one. The
        // return type is spelled out to get a reference.
        const auto turns = [this]() -> CLiveViewController& { return *inside(*at(0)).ui.preview; };
        at(0)->StartTurns(cameras, {100, 100, 100}, 60);
        QTRY_VERIFY(turns().IsPlaying());
        QVERIFY(turns().SetStreamType(1));
        turns().SetCycleTime(30);
        for (const char* camera : {"cam-02", "cam-05"}) { // the second one is only there for a turn
            QVERIFY(turns().TemporaryPreview(camera, 1));
            // The call is a toggle: if the turns are still paused from the round before, it would
            // resume them.
            if (!turns().IsCyclePaused()) turns().PauseOrResumeCycle();
            // The second restart tests what a restored window stores in its turn, not just what
            // the first one stored.
            for (int run = 0; run < 2; ++run) {
                QTRY_COMPARE(playing(), QString(camera));
                m_window->close();
                openWindow();
            }
            QTRY_COMPARE(playing(), QString(camera));
            QVERIFY(turns().IsCyclePaused());
            QCOMPARE(turns().GetCycleTime(), 30);
        }
        // The turns go on behind cam-02, with cam-03: the visit of cam-05 hasn't moved their place
        // in the queue. The stream type has outlived four restarts by then.
        turns().PauseOrResumeCycle();
        turns().NextCycle();
        QTRY_COMPARE(playing(), QString("cam-03"));
        QCOMPARE(turns().GetLastStreamType(), 1);

        // The old window has to be gone first, so that it can't store its own state over this one.
        // The file names neither a pause nor a cycle time, so the checks below expect running
        // turns and 10.
        m_window.reset();
        WriteState(
            "live.json", QJsonDocument::fromJson(R"({"windows": 1, "shown": [{"turns": ["cam-04", "cam-05"]}]})"));
        openWindow(); // as an earlier version has left it
        QTRY_COMPARE(playing(), QString("cam-04"));
        QVERIFY(!turns().IsCyclePaused());
        QCOMPARE(turns().GetCycleTime(), 10);
    }

    void manyPicturesEndTogether()
    {
        const int pictureMs = 400; // on a busy computer
        choose("btnNine");
        m_site->SetSetting("drawingMs", pictureMs);
        show({"cam-01", "cam-02", "cam-03", "cam-04", "cam-05", "cam-06"});
        QElapsedTimer timer;
        timer.start();
        m_window->close();
        // Six pictures that ended one after the other could take 6 * 400 = 2400 ms; the limit is
        // 1200.
        QVERIFY2(timer.elapsed() < 3 * pictureMs, qPrintable(QString::number(timer.elapsed())));
        for (const PaneWindow* pane : m_wall->Windows()) QVERIFY(!pane->GetPreviewCamera());
        m_site->SetSetting("drawingMs", {});
    }

    void camerasThatComeBackTogetherAreToldInOneMessage()
    {
        using Notice = site::LiveStream::Notice;
        choose("btnFour");
        show({"cam-01", "cam-02", "cam-03"});
        // Clears what came up while the cameras started, so that the count at the end is about
        // their return.
        takeMessages();
        for (const char* camera : {"cam-01", "cam-02", "cam-03"})
            m_site->Change<site::LiveStream>(camera, [](site::LiveStream& stream) {
                // Each stream reports 7 with an error and then 6, after which the message tells
                // that the camera is back.
                for (const Notice& notice : {Notice{7, 0, {50, 10}}, Notice{6}}) stream.notices.push_back(notice);
            });
        // Looks at the newest message, whose text has to grow until it names three returns.
        const auto told = [] { return findMessages().isEmpty() ? QString() : seen(findMessages().last()->text()); };
        QTRY_COMPARE(told().count("is back"), 3);
        QCOMPARE(takeMessages().size(), 1);
    }

    void aRefusalIsReadBeforeItsWindowIsFree()
    {
        choose("btnFour");
        for (const char* camera : {"cam-right", "cam-refused", "cam-encrypted"}) m_window->ShowCamera(camera);
        QTRY_VERIFY(at(2)->WaitsForUser());                       // for a key
        QVERIFY(at(0)->WaitsForUser() && !at(1)->WaitsForUser()); // the second one is tried again
        // No window shows a picture, but three are still occupied by their refusals, so cam-01
        // goes to the fourth.
        show({"cam-01"});
        QCOMPARE(playing(), QString("free free free cam-01"));
        at(1)->OnCloseBtnClicked();
        // Puts two windows out of reach for the cameras that follow: one records, the other holds
        // the beginning of a key.
        at(3)->SetSelected(true);
        QVERIFY(at(3)->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        at(2)->SetSelected(true);
        auto* key = at(2)->findChild<QLineEdit*>();
        QTest::keyClicks(key, "lig");
        // cam-02 takes the window that was closed and cam-03 that of the first refusal. Then
        // nothing is left, and cam-04 replaces cam-03.
        for (const char* camera : {"cam-02", "cam-03", "cam-04"}) m_window->ShowCamera(camera);
        QTRY_COMPARE(playing(), QString("cam-04 cam-02 free cam-01"));
        QCOMPARE(key->text(), QString("lig"));
        // An empty field is no longer work to be kept, so its window can take cam-05.
        key->clear();
        m_window->ShowCamera("cam-05");
        QTRY_COMPARE(playing(), QString("cam-04 cam-02 cam-05 cam-01"));
        QVERIFY(at(3)->IsInUse());
    }

    void eachCameraKeepsItsPlace()
    {
        const QString all = "cam-01 cam-02 cam-03 cam-04 cam-05 cam-06 cam-07 cam-08 cam-09";
        choose("btnNine");
        show(all.split(' '));
        QTRY_COMPARE(playing(), all);
        watch();
        // The selected window is the one that a page of one shows. Back at nine, cam-07 is in its
        // seventh place again.
        at(6)->SetSelected(true);
        choose("btnOne");
        QCOMPARE(playing(), QString("cam-07"));
        choose("btnNine");
        QCOMPARE(playing(), all);
        // The selected camera comes first if its place lies outside the smaller page; the others
        // follow in their order. Selecting one that is already seen, as below, moves nothing.
        choose("btnFour");
        QCOMPARE(playing(), QString("cam-07 cam-01 cam-02 cam-03"));
        QTest::mouseClick(at(2), Qt::LeftButton);
        QCOMPARE(playing(), QString("cam-07 cam-01 cam-02 cam-03"));
        // Swaps the lasting places, too: on the larger page cam-07 is now second and cam-02
        // seventh.
        exchange(2, 0); // for good
        QCOMPARE(playing(), QString("cam-02 cam-01 cam-07 cam-03"));
        choose("btnSixteen");
        QVERIFY(playing().startsWith("cam-01 cam-07 cam-03 cam-04 cam-05 cam-06 cam-02 cam-08 cam-09 free"));
        at(15)->SetSelected(true);
        choose("btnNine");
        QCOMPARE(m_wall->Selected(), at(0)); // the panel steers what is seen
        QVERIFY(!m_isInterrupted);
    }

    void theNextRunShowsTheSame()
    {
        choose("btnNine");
        show({"cam-01", "archive-count", "archive-sound-1", "cam-04", "cam-05", "cam-06"});
        at(3)->SetSelected(true);
        choose("btnFour");
        // Neither the recording nor the playback may come back with the window, just the live
        // pictures of the same cameras.
        QVERIFY(at(0)->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        at(1)->StartInstantPlayback(at(1)->GetPreviewCamera(), 60);
        QTRY_VERIFY(at(1)->IsInstantPlaybacking());
        const QString shown = "cam-04 cam-01 archive-count archive-sound-1";
        const auto stored = [this] {
            QFile state(m_data->filePath("live.json"));
            return state.open(QIODevice::ReadOnly) ? state.readAll() : QByteArray();
        };
        // The state has to reach the disk while the window is still open.
        QTRY_VERIFY(stored().contains("cam-06")); // also after a power cut
        // Opens the same window twice, then a new one. The old one has its nine windows still; the
        // new one makes just the four that it shows.
        for (const bool isNewRun : {false, false, true}) {
            m_window->close();
            if (isNewRun) openWindow();
            else m_window->Open();
            QTRY_COMPARE(playing(), shown);
            for (const PaneWindow* pane : m_wall->Seen()) QVERIFY(!pane->IsInUse() && !pane->IsInstantPlaybacking());
            QCOMPARE(m_wall->Windows().size(), isNewRun ? 4 : 9); // the others wait until they are seen
        }
        for (const bool maySee : {false, true}) { // its place is kept meanwhile
            setRight(KestPlayWindow::Right::LiveView, "cam-01", maySee);
            m_window->close();
            m_window->Open();
            QTRY_COMPARE(playing(), maySee ? shown : "cam-04 free archive-count archive-sound-1");
        }
        // A camera that is gone leaves its window free; cam-06 doesn't move up.
        m_site->RemoveCamera("cam-05");
        choose("btnNine");
        QTRY_COMPARE(playing(), QString("cam-01 archive-count archive-sound-1 cam-04 free cam-06 free free free"));
        show({"cam-07"}); // nobody has selected a window in this run
        QTRY_COMPARE(playing(), QString("cam-01 archive-count archive-sound-1 cam-04 cam-07 cam-06 free free free"));
        const QByteArray before = stored();
        takeMessages();
        {
            // Inside this block nothing can be written. The changed layout fails to be stored
            // several times but is told once, and ReadState() still returns the settings that
            // didn't reach the disk.
            const FullDisk disk(0);
            choose("btnFour");
            for (int i = 0; i < 2; ++i) m_window->close(); // told once, until it has gone well
            const QJsonDocument settings(QJsonObject{{"labels", true}});
            WriteState("settings.json", settings);
            QCOMPARE(ReadState("settings.json"), settings); // it holds in this run
        }
        // A failed write leaves the old file whole, neither emptied nor half written.
        QCOMPARE(stored(), before);
        QCOMPARE(takeMessages(),
            QStringList("Cameras and settings won't come back after a restart. " + m_data->filePath("live.json")
                + ": File too large"));
        const QJsonDocument many(QJsonObject{{"turns", QString(100'000, 'x')}}); // of a large site
        WriteState("other.json", many);                                          // there is room again
        QCOMPARE(ReadState("other.json"), many);
        // live.json has caught up, although other.json was the one written since there is room
        // again.
        QVERIFY(stored() != before);
        // An empty file, a list in place of an object, values out of range and values of the wrong
        // type: all have to end in a page with one free window.
        for (const char* damaged : {"", "[]", R"({"windows": 7, "first": -1, "shown": [1, {}]})",
                 R"({"windows": 1, "first": 16, "shown": "cam-01"})"}) {
            QFile state(m_data->filePath("live.json"));
            QVERIFY(state.open(QIODevice::WriteOnly));
            state.write(damaged);
            state.close();
            openWindow();
            QCOMPARE(playing(), QString("free"));
        }
    }

    void aDoubleClickFillsThePage()
    {
        choose("btnFour");
        show({"cam-01", "cam-02", "cam-03", "cam-04"});
        const auto seen = [this] {
            int seen = 0;
            for (const PaneWindow* pane : m_wall->Windows()) seen += pane->isVisible();
            return seen;
        };
        // A user's double click begins with a plain click, which is therefore sent first.
        const auto doubleClick = [this] {
            QTest::mouseClick(at(2), Qt::LeftButton);
            QTest::mouseDClick(at(2), Qt::LeftButton);
        };
        for (const bool byKey : {false, true}) {
            doubleClick();
            QCOMPARE(seen(), 1);
            QTRY_VERIFY(at(2)->width() > m_window->width() - 10 && at(2)->height() > m_window->height() - 10);
            // The other three are hidden, but they keep their positions and go on playing.
            QCOMPARE(playing(), QString("cam-01 cam-02 cam-03 cam-04"));
            if (byKey) QTest::keyClick(at(2), Qt::Key_Escape);
            else doubleClick();
            QCOMPARE(seen(), 4);
        }
        // The enlarged view isn't kept when the window is closed and opened again.
        doubleClick();
        m_window->close();
        m_window->Open();
        QCOMPARE(seen(), 4);
        doubleClick();
        // Closing the enlarged picture has to bring the others back, or an empty window would fill
        // the page.
        at(2)->GetCloseButton()->click();
        QCOMPARE(seen(), 4);
        QTRY_COMPARE(playing(), QString("cam-01 cam-02 free cam-04"));
        doubleClick(); // there is nothing to see
        QCOMPARE(seen(), 4);
    }

    void everyWindowHearsOfTheSite() // alarms, and whether labels are wanted
    {
        m_site->Change<site::Intelligence>("cam-01", [](site::Intelligence& found) { found.isBroken = true; });
        show({"cam-01"});
        m_wall->Fill(true); // labels need room
        QTRY_VERIFY(hasLabels(*at(0)));
        m_site->SetSetting(CameraWall::labelSetting, false);
        QTRY_VERIFY(!hasLabels(*at(0)));
        QVERIFY(at(0)->StartPreview("cam-01"));
        QTRY_VERIFY(at(0)->IsLiveViewRunning());
        // Gives labels the time to appear; a look right after the start would prove nothing.
        QTest::qWait(300);
        QVERIFY(!hasLabels(*at(0))); // nor has the next picture
        m_wall->Fill(false);
        choose("btnFour");
        // Fetched while cam-01 is at the first position. Afterwards the page shows cam-02 alone,
        // and the alarm has to reach the window that isn't seen.
        const auto* marks = at(0)->findChild<CCameraStateParentBar*>();
        show({"cam-02"});
        choose("btnOne");
        const int lineCrossed = 100001;
        QVERIFY(m_wall->findChild<Livecast::CameraAlarms*>()->Begin("cam-01", lineCrossed, "Line crossed"));
        QCOMPARE(marks->GetAlarmType(), lineCrossed);
    }

    void viewsComeBackAsTheyWereLeft()
    {
        show({"cam-fisheye"});
        // The entry is a toggle: the view is there after the first call, null after the second and
        // back after the third.
        const auto unfold = [this] {
            at(0)->OnLiveViewActionTriggered(CLiveViewMenuMgr::FisheyeExpansion, -1, 1);
            return inside(*at(0)).ui.fisheye;
        };
        QVERIFY(unfold());
        // The test needs a mode that differs from the default; otherwise a forgotten mode would
        // look like a kept one.
        const int usual = inside(*at(0)).ui.fisheye->GetMode().number, other = 8;
        QVERIFY(usual != other);
        inside(*at(0)).ui.views->setFisheyeState({0, {}, 0, other, {}});
        QCOMPARE(inside(*at(0)).ui.fisheye->GetMode().number, other);
        QVERIFY(!unfold());
        QVERIFY(unfold());
        QCOMPARE(inside(*at(0)).ui.fisheye->GetMode().number, other);
    }

    void exchangedWindowsGoOn() // one records, and the panel moves the other's camera
    {
        choose("btnFour");
        show({"cam-01", "dome-1", "cam-02", "cam-03"});
        QVERIFY(at(0)->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        at(1)->SetSelected(true);
        auto* button = m_window->findChild<CPTZControlWnd*>()->findChild<QPushButton*>("m_pBtnFocusDistanceAdd");
        // Stays pressed through both exchanges. The dome zooms as long as it is, so a zoom that
        // still grows afterwards shows that the order has followed the camera.
        QTest::mousePress(button, Qt::LeftButton);
        const auto zoom = [] { return site::FindLook("dome-1")->view.zoom; };
        QTRY_VERIFY(zoom() > 1);
        watch();
        const QRect large = at(0)->parentWidget()->geometry();
        // The windows trade places and sizes, while recording and picture stay with their window:
        // cam-01 now records at position 1.
        exchange(0, 1);
        QCOMPARE(at(0)->parentWidget()->geometry(), large);
        QCOMPARE(playing(), QString("dome-1 cam-01 cam-02 cam-03"));
        QVERIFY(inside(*at(1)).ui.source->IsLocalRecording());
        exchange(0, 2);
        QCOMPARE(playing(), QString("cam-02 cam-01 dome-1 cam-03"));
        const double before = zoom();
        QTRY_VERIFY(zoom() > before);
        QTest::mouseRelease(button, Qt::LeftButton);
        QVERIFY(!m_isInterrupted);
    }

    void sixteenRecordsAreKeptWhenThePageCloses()
    {
        const size_t before = site::GetSavedFiles().size();
        choose("btnSixteen");
        show({"cam-01", "cam-02", "cam-03", "cam-04", "cam-05", "cam-06", "cam-07", "cam-08", "cam-09", "cam-10",
            "cam-11", "cam-12", "cam-13", "cam-14", "cam-15", "cam-front"});
        for (PaneWindow* pane : m_wall->Windows()) QVERIFY(pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        // Hides fifteen of the recording windows, so the page closes with records that aren't
        // seen.
        choose("btnOne");
        m_window->close();
        // Files can be finished after close() has returned, hence the long wait. None of the
        // sixteen may be missing.
        QTRY_COMPARE_WITH_TIMEOUT(site::GetSavedFiles().size(), before + 16, 30000);
    }
};

QTEST_MAIN(CameraWallTest)
#include "CameraWallTest.moc"
