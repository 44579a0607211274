// What runs in the dashboard's video panes goes on until somebody ends it.
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/PreviewWindows.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include "Site/LiveStream.h"
#include "Site/Recordings.h"
#include "Support/Drop.h"
#include "Support/ListeningDashboard.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "Support/SetRight.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QLineEdit>
#include <QSignalSpy>
#include <QTest>
#include <QTreeView>
#include <array>

using quorvex::CQuorvexDlg;

// The values go into PreviewMode as they are, so their order counts: One is 0, Two is 1 and Four
// is 2.
enum Mode { One, Two, Four };

// A dialog with its video panes, driven as a user would drive it: by clicks, drops and saved
// settings. The methods are const because they change only what the dialog holds, so a test can
// keep its Dashboard const. An empty list of cameras gives a dashboard where nothing runs.
struct Dashboard {
    explicit Dashboard(const std::vector<std::string>& cameras, Mode mode = Four) : dialog(listening(With(mode)))
    {
        dialog->Previews().RestorePreviewCameras(cameras);
        panes = dialog->findChildren<CStreamPlayWindowWithTask*>();
    }
    // Static, because the constructor calls it in the initializer of dialog, before the object is
    // complete.
    static AttributeConfigInfo With(Mode mode)
    {
        AttributeConfigInfo settings;
        settings.PreviewMode = mode;
        settings.ShowFaceSnap = true;
        return settings;
    }
    // Saves the whole configuration with another mode. It starts from the current one so that the
    // other settings stay as they are. Choosing the mode that is set already is allowed, and the
    // tests use it to save without a change of mode.
    void Choose(Mode mode) const // in the settings
    {
        auto* settings = dialog->findChild<quorvex::AlarmSettings*>();
        AttributeConfigInfo config = settings->GetConfig();
        config.PreviewMode = mode;
        // This has to be queued before Save, which shows a modal notice and returns only after it
        // has closed. The call then runs in the notice's own event loop and cuts its timers to 1
        // ms. A modal widget must be open at that time, since the pointer is used at once.
        QTimer::singleShot(0, dialog.get(), [] { // as if the notice of saving had been seen long enough
            for (auto* timer : QApplication::activeModalWidget()->findChildren<QTimer*>()) timer->setInterval(1);
        });
        settings->Save(config, dialog.get());
    }
    void Select(int place) const { QTest::mouseClick(panes[place], Qt::LeftButton); }
    QTreeView* Tree() const { return dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->findChild<QTreeView*>(); }
    // Takes the name that the tree shows, such as Lift, whereas DropOnFirst takes the id, lift.
    // The name must exist, because the first match is used without a check.
    void DoubleClick(const char* camera) const
    {
        const auto* model = Tree()->model();
        const QModelIndex row = model->match(model->index(0, 0), Qt::DisplayRole, camera, 1, Qt::MatchRecursive)[0];
        // visualRect answers in coordinates of the viewport, so the clicks go there and not to the
        // tree itself. The row's group has to be expanded, or the rectangle would be empty.
        const QPoint place = Tree()->visualRect(row).center();
        // A real double click begins with a plain one, which presses the row, so that the second
        // event meets a row that was pressed before.
        QTest::mouseClick(Tree()->viewport(), Qt::LeftButton, {}, place);
        QTest::mouseDClick(Tree()->viewport(), Qt::LeftButton, {}, place);
    }
    // Imitates a drag from the tree to the first pane: the ids travel as properties of the mime
    // data, and the tree is given as the source.
    void DropOnFirst(const char* camera) const
    {
        QMimeData dragged;
        dragged.setProperty("GroupGUID", "hall");
        dragged.setProperty("CameraGUID", camera);
        drop(panes[0], Tree(), dragged);
        // Whatever the drop has posted is handled here, so that callers can compare at once.
        QCoreApplication::processEvents();
    }
    // Goes the user's whole way: an alarm is raised, its card is clicked, and in the detail window
    // that opens one of the two camera buttons is pressed. It returns right after that press, so
    // callers must wait for a playback themselves.
    void ShowAlarmOfDoor(int button) const // 0 live, 1 the moment
    {
        protocol::IntelAlarmInfoStruct content;
        content.IntelAlarmFaceInfoList.emplace_back();
        // The alarm lies a minute back, so that its moment is already past when button 1 asks for
        // it.
        raise(100101, content, QDateTime::currentSecsSinceEpoch() - 60);
        const char* strip = "m_pFaceContrastScrollArea";
        // The card comes through the event loop some time after the alarm, and so does the window
        // after the click. Both are awaited before they are used.
        QTRY_VERIFY(!cards(*dialog, strip).isEmpty());
        QTest::mouseClick(cards(*dialog, strip).last(), Qt::LeftButton);
        QTRY_VERIFY(dialog->findChild<quorvex::DetailWindow*>());
        const auto* window = dialog->findChild<quorvex::DetailWindow*>();
        // The buttons share one object name, so only their order tells them apart.
        QTest::mouseClick(window->findChildren<QPushButton*>("m_pCameraBtn")[button], Qt::LeftButton);
    }
    // For example, "desk [LIFT] - -" means that desk runs in a hidden first pane, lift runs in the
    // second, which is visible and selected, and the other two run nothing. A dash looks the same
    // in capitals, so an empty pane does not tell whether it is visible. A moment that plays does
    // not show here: the pane still gives its live camera.
    QString Seen() const // by place: the cameras that run, in capitals when they can be seen; the selected in brackets
    {
        QStringList texts;
        for (const auto* pane : panes) {
            const kest7310::ICamera* camera = pane->GetPreviewCamera();
            const QString name = camera ? QString::fromStdString(camera->GetID()) : "-";
            const QString text = pane->isVisible() ? name.toUpper() : name;
            // The selection is kept by the pane's parent. A property that was never set reads as
            // false.
            texts += pane->parent()->property("bSelected").toBool() ? "[" + text + "]" : text;
        }
        return texts.join(" ");
    }

    // Owns the panes below, as their ancestor; the pointers are good only as long as it lives.
    std::unique_ptr<CQuorvexDlg> dialog;
    // The index is the place that Select and the tests use, and Seen lists the panes in the same
    // order.
    QList<CStreamPlayWindowWithTask*> panes;
};

// Something that a pane can be busy with: how it begins, how to see that it still runs, and the
// message at its end. A null message means that it ends silently. Without a test of its own, a use
// runs as long as the pane is in use.
struct Use {
    const char* name;
    void (*begin)(CStreamPlayWindowWithTask&);
    const char* told; // at its end
    bool (*runs)(const CStreamPlayWindowWithTask&) = [](const auto& pane) { return pane.IsInUse(); };
};
// Other tests take entry 0 as the recording and entry 1 as the clip, so these two must keep their
// places. The names are searched for as parts of a text, so none may be contained in another.
const Use s_uses[] = {
    {"recording", [](CStreamPlayWindowWithTask& pane) { pane.DoLiveViewAction(CLiveViewMenuMgr::StartRecording); },
        "Desk: The recording has ended"},
    {"clip",
        [](CStreamPlayWindowWithTask& pane) {
            // A clip is cut from a playback, so the playback has to run before its recording can
            // start.
            pane.StartInstantPlayback(pane.GetPreviewCamera(), 60);
            QTRY_VERIFY(pane.IsInstantPlaybacking());
            pane.DoPlaybackAction(KestPlayWindow::PlaybackMenuParam::Recording);
        },
        "Desk: The recording has ended"},
    {"talk",
        [](CStreamPlayWindowWithTask& pane) { pane.OnLiveViewActionTriggered(CLiveViewMenuMgr::StartAudio, -1, 1); },
        "Desk: The talk has ended"},
    {"look back", [](CStreamPlayWindowWithTask& pane) { pane.StartInstantPlayback(pane.GetPreviewCamera(), 60); },
        nullptr, [](const auto& pane) { return pane.IsInstantPlaybacking() && pane.GetWantedCamera() == "desk"; }},
    {"zoom",
        [](CStreamPlayWindowWithTask& pane) {
            // The mode comes first, because the wheel is meant for the digital zoom. The zoom
            // counts as running as long as the region differs from the whole picture.
            inside(pane).ui.gestures->SetMode(COnScreenPtzController::DigitalZoom);
            inside(pane).ui.gestures->ZoomByWheel({50, 50}, 120);
        },
        nullptr,
        [](const auto& pane) { return inside(pane).ui.gestures->GetRegion() != KestPlayWindow::wholePicture; }},
};

// Free leaves two panes empty, Idle gives a camera to each pane, and Recording also records in
// those beside the first. The values index the words used in the names of the test rows, so both
// orders must agree.
enum Others { Free, Idle, Recording }; // panes; idle ones have a camera
// Something that happens to the dashboard while the first pane shows desk and is busy with a use.
// The same change may stand in the table several times, with other states of the remaining panes.
struct Change {
    const char* name;
    void (*happen)(const Dashboard&);
    const char* ends; // what it ends of all that can run
    Others others = Free;
};
// Holds the name of each entry of s_uses. A new use must be added here too, or the rows with this
// text would expect it to go on.
const char* const everything = "recording, clip, talk, look back, zoom";
// The table shows what gives way to what. While panes are free, a chosen camera ends a look back
// or a zoom, but a recording, clip or talk keeps its pane and the camera goes elsewhere. Once the
// others record as well, the same choice ends whatever the first pane does. An alarm's moment ends
// less, since it plays above the live picture and leaves its recording running.
const Change s_changes[] = {
    {"its pane alone", [](const Dashboard& d) { d.Choose(One); }, ""},
    {"another screen",
        [](const Dashboard& d) {
            d.dialog->SetScreenGeometry({0, 0, 1366, 728}, {0, 0, 1366, 768});
        },
        ""},
    {"the same camera chosen", [](const Dashboard& d) { d.DoubleClick("Desk"); }, "look back"},
    {"a camera chosen", [](const Dashboard& d) { d.DoubleClick("Lift"); }, "look back, zoom"},
    {"a camera dropped", [](const Dashboard& d) { d.DropOnFirst("lift"); }, everything},
    {"an alarm's camera", [](const Dashboard& d) { d.ShowAlarmOfDoor(0); }, ""},
    {"an alarm's moment", [](const Dashboard& d) { d.ShowAlarmOfDoor(1); }, ""},
    {"a double click", [](const Dashboard& d) { QTest::mouseDClick(d.panes[0], Qt::LeftButton); }, ""},
    {"a camera chosen", [](const Dashboard& d) { d.DoubleClick("Lift"); }, "look back, zoom", Idle},
    {"an alarm's camera", [](const Dashboard& d) { d.ShowAlarmOfDoor(0); }, "look back, zoom", Idle},
    {"an alarm's moment", [](const Dashboard& d) { d.ShowAlarmOfDoor(1); }, "", Idle},
    {"the same camera chosen", [](const Dashboard& d) { d.DoubleClick("Desk"); }, "clip, look back", Recording},
    {"a camera chosen", [](const Dashboard& d) { d.DoubleClick("Lift"); }, everything, Recording},
    {"an alarm's camera", [](const Dashboard& d) { d.ShowAlarmOfDoor(0); }, everything, Recording},
    {"an alarm's moment", [](const Dashboard& d) { d.ShowAlarmOfDoor(1); }, "clip, talk", Recording},
    {"its camera removed", [](const Dashboard&) { site::Site::Instance()->RemoveCamera("desk"); }, everything},
};

// The tests build a Dashboard, bring its panes into some state, let something happen and compare
// Seen() or the messages. The simulated site is one shared object behind all dashboards: faults,
// rights, keys and recordings are set there, and the panes meet them when they call the recorder.
// What a test expects at once uses QCOMPARE; what comes through the event loop is awaited with the
// QTRY macros.
class PreviewPanesTest : public QObject {
    Q_OBJECT

private slots:
    // Qt Test calls this before each test function and each data row. Two tests also call it
    // inside their loops, because a round may have removed a camera or changed a key.
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "voice": {}}],
            "groups": [{"id": "hall", "name": "Hall", "channels": [
                {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1},
                {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 2},
                {"id": "lift", "name": "Lift", "deviceID": "recorder", "no": 3},
                {"id": "yard", "name": "Yard", "deviceID": "recorder", "no": 4}]}]})"),
            QString());
        // The order matters: the filer finishes its files, the events deliver its notices, and
        // then these are thrown away. Otherwise a test could find the end of a former test's
        // recording among its own messages.
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish();
        QCoreApplication::processEvents(); // which tell of earlier files
        takeMessages();
    }

    // One pane is shown at a time, but the recording keeps its own. Lift therefore opens in the
    // second pane, which is now the one shown. The door's alarm then replaces lift, which nobody
    // records, and removing desk empties only the hidden pane.
    void withOneCameraTheNextOneEndsNoRecording()
    {
        const Dashboard dashboard({"desk"}, One);
        QTRY_VERIFY(dashboard.panes[0]->IsLiveViewRunning());
        s_uses[0].begin(*dashboard.panes[0]);
        QTRY_VERIFY(dashboard.panes[0]->IsInUse());
        dashboard.DoubleClick("Lift");
        QTRY_COMPARE(dashboard.Seen(), QString("desk [LIFT] - -"));
        dashboard.ShowAlarmOfDoor(0);
        QCOMPARE(dashboard.Seen(), QString("desk [DOOR] - -"));
        QVERIFY(dashboard.panes[0]->IsInUse());
        site::Site::Instance()->RemoveCamera("desk");
        QTRY_COMPARE(dashboard.Seen(), QString("- [DOOR] - -"));
    }

    // With Two, desk and yard are recorded in the first two panes, so lift makes the dashboard
    // show the third and fourth. A restore in the same dialog brings back lift alone and in its
    // place, "- - LIFT [-]"; a new dialog starts with its first panes, "LIFT [-] - -".
    void whatIsSeenComesBack() // in the first windows, if it is another run; the others have recorded unseen
    {
        const struct {
            Mode mode;
            const char *seen, *sameRun, *nextRun;
        } cases[] = {
            {One, "desk [LIFT] - -", "- [LIFT] - -", "[LIFT] - - -"},
            {Two, "desk yard LIFT [-]", "- - LIFT [-]", "LIFT [-] - -"},
            {Four, "DESK YARD LIFT [-]", "DESK YARD LIFT [-]", "DESK YARD LIFT [-]"},
        };
        for (const auto& c : cases) {
            // In the modes One and Two these cameras fill all visible panes, so that lift has to
            // push a recording out of sight. With Four there is still room.
            const Dashboard d(
                c.mode == One ? std::vector<std::string>{"desk"} : std::vector<std::string>{"desk", "yard"}, c.mode);
            for (auto* pane : d.panes) {
                if (!pane->GetPreviewCamera()) continue;
                QTRY_VERIFY(pane->IsLiveViewRunning());
                s_uses[0].begin(*pane);
            }
            d.DoubleClick("Lift");
            QCOMPARE(d.Seen(), QString(c.seen));
            d.Choose(c.mode); // whatever else was saved
            QCOMPARE(d.Seen(), QString(c.seen));
            // Read before the stop, since afterwards nothing would run that could be listed. There
            // is an entry for each pane, including empty ones, and this is what keeps the places.
            const auto cameras = d.dialog->Previews().GetPreviewCameras();
            d.dialog->Previews().StopAllPreviews();
            QCOMPARE(cameras.size(), size_t(4));
            d.dialog->Previews().RestorePreviewCameras(cameras);
            QCOMPARE(d.Seen(), QString(c.sameRun));
            QCOMPARE(Dashboard(d.dialog->Previews().GetPreviewCameras(), c.mode).Seen(), QString(c.nextRun));
        }
    }

    // Four ways lead to the same state, with door and desk running and the third pane selected.
    // The next camera must go to that free pane and not replace one that somebody watches.
    void noWatchedCameraGoesWhileAWindowIsFree()
    {
        // The order is used below: from Moment on a playback is awaited, and only Live differs
        // from the others in the button that is pressed. For Live the comparison gives false,
        // which is button 0; for the last two it gives true, button 1.
        enum { Restart, Live, Moment, MomentAndBack };
        for (const int shown : {Restart, Live, Moment, MomentAndBack}) {
            const Dashboard d({"door", "desk"});
            QTRY_VERIFY(d.panes[0]->IsLiveViewRunning());
            if (shown != Restart) d.ShowAlarmOfDoor(shown != Live);
            if (shown >= Moment) QTRY_VERIFY(d.panes[0]->IsInstantPlaybacking());
            if (shown == MomentAndBack) {
                // The first pane is selected on purpose: on the return to the live view the
                // selection must still move on to the free pane.
                d.Select(0);
                d.panes[0]->ReturnToLiveView();
            }
            QTRY_COMPARE(d.Seen(), QString("DOOR DESK [-] -"));
            d.DoubleClick("Lift");
            QCOMPARE(d.Seen(), QString("DOOR DESK LIFT [-]"));
        }
    }

    void aMomentGivesTheOnlyPictureBack() // which is recorded all the time
    {
        const Dashboard d({"desk"}, One);
        QTRY_VERIFY(d.panes[0]->IsLiveViewRunning());
        s_uses[0].begin(*d.panes[0]);
        // The second moment must take the place of the first in the same pane, although that pane
        // is recorded.
        for (int moment = 0; moment < 2; ++moment) {
            d.ShowAlarmOfDoor(1);
            QTRY_VERIFY(d.panes[0]->IsInstantPlaybacking());
        }
        // Dropping the camera that is live already ends only the playback above it; the recording
        // goes on.
        d.DropOnFirst("desk");
        QVERIFY(!d.panes[0]->IsInstantPlaybacking() && d.panes[0]->IsInUse());
        QCOMPARE(d.Seen(), QString("[DESK] - - -"));
        // A clip, unlike a live recording, would be lost under another moment, so the next one
        // plays in the second pane.
        s_uses[1].begin(*d.panes[0]);
        d.ShowAlarmOfDoor(1);
        QTRY_VERIFY(d.panes[1]->IsInstantPlaybacking());
        QVERIFY(d.panes[0]->IsClipping());
    }

    // Runs once with empty panes and once with four full ones. A refused camera must neither take
    // a free pane nor push out a running one, and the detail window stays open for another try.
    void anAlarmStaysWhileItsCameraIsRefused()
    {
        for (const std::vector<std::string>& cameras : {std::vector<std::string>{}, {"desk", "lift", "yard", "yard"}}) {
            const Dashboard d(cameras);
            const QString before = d.Seen();
            setRight(Right::LiveView, "door", false);
            takeMessages();
            d.ShowAlarmOfDoor(0);
            const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
            QVERIFY(window && window->isVisible());
            QCOMPARE(takeMessages().join("|"), QString("TheUserHasNoPermission"));
            QCOMPARE(d.Seen(), before);
            // The right comes back within the round, so that the second click on the same window
            // can succeed.
            setRight(Right::LiveView, "door", true);
            window->move(d.dialog->geometry().bottomRight()); // beside all pictures
            QTest::mouseClick(window->findChild<QPushButton*>("m_pCameraBtn"), Qt::LeftButton);
            QTRY_VERIFY(d.Seen().contains("DOOR"));
            QVERIFY(window && window->isVisible());
        }
    }

    // Crosses the two tables: 5 uses and 16 changes make 80 rows. A row is named, for example,
    // "zoom, a camera chosen, others idle", and the last part keeps repeated changes apart.
    void whatRunsGoesOnOrEndsAndTells_data()
    {
        QTest::addColumn<int>("use");
        QTest::addColumn<int>("change");
        for (int use = 0; use < int(std::size(s_uses)); ++use)
            for (int change = 0; change < int(std::size(s_changes)); ++change)
                QTest::addRow("%s, %s, others %s", s_uses[use].name, s_changes[change].name,
                    std::array{"free", "idle", "recording"}[s_changes[change].others])
                    << use << change;
    }
    // Starts the use in the first pane, lets the change happen, and checks both whether the use
    // still runs and which ends were told. A recording that ends in another pane would also be
    // found among the messages and fail the row.
    void whatRunsGoesOnOrEndsAndTells()
    {
        QFETCH(int, use);
        QFETCH(int, change);
        const Use& u = s_uses[use];
        const Change& c = s_changes[change];
        // Yard is repeated only to fill the panes; the same camera may run in several of them when
        // it is restored this way.
        const Dashboard d(c.others == Free ? std::vector<std::string>{"desk", "yard"}
                                           : std::vector<std::string>{"desk", "yard", "yard", "yard"});
        auto& pane = *d.panes[0];
        for (auto* each : d.panes) {
            if (each->GetWantedCamera().empty()) continue;
            QVERIFY(QTest::qWaitFor([each] { return each->IsLiveViewRunning(); }));
            if (each != &pane && c.others == Recording) each->DoLiveViewAction(CLiveViewMenuMgr::StartRecording);
        }
        u.begin(pane);
        QVERIFY(QTest::qWaitFor([&] { return u.runs(pane); }));
        d.Select(0); // for a camera that is chosen
        takeMessages();
        c.happen(d);
        // For "look back, zoom" the use zoom is found, so it must end, while recording is not
        // found and must go on. An empty list ends nothing.
        const bool ends = QString(c.ends).contains(u.name);
        QTRY_COMPARE(u.runs(pane), !ends);
        // Cuts the varying rest, so that "Desk: The recording has ended It was removed" becomes
        // "Desk: The recording has ended". Uses without a message expect an empty list even when
        // they end.
        QStringList told = takeMessages().filter("has ended"); // and why, and where its file is
        told.replaceInStrings(QRegularExpression("(has ended) .*"), "\\1");
        QCOMPARE(told, ends && u.told ? QStringList(u.told) : QStringList());
    }

    // Checks the choice of a pane step by step on one dashboard, so each step relies on the state
    // that the former ones left. A camera that runs already is selected where it is; otherwise an
    // empty pane comes first, and then one that is not busy.
    void aCameraComesWhereLeastIsLost()
    {
        const Dashboard d({"desk", "lift", "yard", "door"});
        // Waits until the pane runs, because an action needs a picture, and then until the pane
        // counts as occupied, because the next choice depends on it.
        const auto use = [&](int place, CLiveViewMenuMgr::LiveViewActionType action) {
            QTRY_VERIFY(d.panes[place]->IsLiveViewRunning());
            d.panes[place]->OnLiveViewActionTriggered(action, 60, 1);
            QTRY_VERIFY(d.panes[place]->IsOccupied());
        };
        d.ShowAlarmOfDoor(0);
        QCOMPARE(d.Seen(), QString("DESK LIFT YARD [DOOR]")); // it was there
        d.Select(0);
        use(0, CLiveViewMenuMgr::StartRecording);
        d.ShowAlarmOfDoor(0);
        QCOMPARE(d.Seen(), QString("DESK LIFT YARD [DOOR]"));
        // The fourth pane is now empty and takes the door, although the first one is selected.
        d.panes[3]->StopPreview();
        d.Select(0);
        d.DoubleClick("Door");
        QCOMPARE(d.Seen(), QString("DESK LIFT YARD [DOOR]"));
        d.panes[3]->StartPreview("yard", 0);
        d.Select(0);
        // The first pane records and the second looks back, so of the two that are left the third
        // gets the door, and yard stays in the fourth.
        use(1, CLiveViewMenuMgr::SwitchToInstantPlayback);
        QStringList sought; // in the tree
        connect(&d.dialog->Previews(), &quorvex::PreviewWindows::signalUpdateGroupSelectState, this,
            [&](const std::string& camera) { sought += QString::fromStdString(camera); });
        d.DoubleClick("Door");
        QCOMPARE(d.Seen(), QString("DESK LIFT [DOOR] YARD"));
        QCOMPARE(sought, QStringList("door")); // not the one before it, to which the tree would scroll
        // The fourth pane wants yard but shows a failure. Choosing Yard must try again there and
        // not use up another pane.
        site::Site::Instance()->AddFault({"StartPreview", "yard", 0, {50, 5}, 1});
        d.panes[3]->StartPreview("yard", 0);
        QTRY_VERIFY(d.panes[3]->IsCovered()); // by the failure
        d.Select(0);
        d.DoubleClick("Yard");
        QCOMPARE(d.Seen(), QString("DESK LIFT DOOR [YARD]"));
        d.Choose(One);
        d.DoubleClick("Desk"); // which is recorded unseen
        QVERIFY(d.panes[0]->isVisible() && d.panes[0]->IsInUse());
    }

    // Lift is refused both when it is chosen and when it is dropped. The first pane keeps telling
    // so, the selection stays on the second, and the door goes there because there is still room.
    void aRefusalStaysWhileThereIsRoom()
    {
        const Dashboard d({});
        site::Site::Instance()->AddFault({"StartPreview", "lift", 0, {50, 1}});
        d.DoubleClick("Lift");
        QCOMPARE(d.Seen(), QString("- [-] - -"));
        d.DropOnFirst("lift");
        QCOMPARE(d.Seen(), QString("- [-] - -"));
        d.DoubleClick("Door");
        QCOMPARE(d.Seen(), QString("- DOOR [-] -"));
        QVERIFY(d.panes[0]->WaitsForUser());
    }

    // The window must leave when something below it needs to be seen, be it the picture or the
    // question for a key. When nothing is found there is nothing to uncover, and it stays.
    void aDetailWindowWaitsForItsMoment_data()
    {
        QTest::addColumn<QString>("call"); // that fails
        QTest::addColumn<int>("module");
        QTest::addColumn<int>("code");
        QTest::addColumn<bool>("goes"); // the window, which covers the picture
        QTest::newRow("it plays") << "" << 0 << 0 << true;
        QTest::newRow("nothing is found") << "SearchRecordFiles" << 50 << 7 << false;
        QTest::newRow("a key is asked for") << "StartPlayback" << 65 << 104 << true;
    }
    void aDetailWindowWaitsForItsMoment()
    {
        QFETCH(QString, call);
        QFETCH(int, module);
        QFETCH(int, code);
        QFETCH(bool, goes);
        const Dashboard d({"door"});
        QTRY_VERIFY(d.panes[0]->IsLiveViewRunning());
        if (!call.isEmpty()) site::Site::Instance()->AddFault({call.toStdString(), "door", 100, {module, code}, 1});
        // Set up before the button is pressed, so that no result can be missed.
        QSignalSpy results(d.panes[0], &PaneWindow::signalPlaybackResult);
        d.ShowAlarmOfDoor(1);
        // The window may be deleted during the test. A QPointer then becomes null, which tells a
        // window that is gone from one that is only hidden.
        const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
        QVERIFY(window->isVisible());
        QTRY_VERIFY(!results.isEmpty());
        QCOMPARE(window && window->isVisible(), !goes);
        if (!call.isEmpty()) return;
        d.panes[0]->ReturnToLiveView();
        QTRY_VERIFY(window->isVisible()); // there may be more to see
        const QPoint place = d.panes[0]->mapToGlobal({30, 30});
        window->move(place);
        QTest::mouseClick(window->findChildren<QPushButton*>("m_pCameraBtn")[1], Qt::LeftButton);
        QTRY_VERIFY(!window->isVisible());
        d.panes[0]->ReturnToLiveView();
        QTRY_VERIFY(window->isVisible());
        QCOMPARE(window->pos(), place); // where its user has put it
        QTest::mouseClick(window->findChildren<QPushButton*>("m_pCameraBtn")[1], Qt::LeftButton);
        QTRY_VERIFY(!window->isVisible());
        // Starting another camera in the pane ends the wait for the moment, so the hidden window
        // is deleted and not shown again.
        d.panes[0]->StartPreview("desk");
        QTRY_VERIFY(!window); // somebody goes on with something else
    }

    void aWindowThatIsOpenedMeanwhileStays()
    {
        const Dashboard d({"door"});
        QTRY_VERIFY(d.panes[0]->IsLiveViewRunning());
        // The slow search leaves time to open a second window before the moment plays.
        site::Site::Instance()->AddFault({"SearchRecordFiles", "door", 500, {}, 1});
        d.ShowAlarmOfDoor(1);
        const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
        protocol::IntelAlarmInfoStruct content;
        content.IntelAlarmHumanInfoList.emplace_back();
        raise(100103, content, QDateTime::currentSecsSinceEpoch());
        QTRY_VERIFY(!cards(*d.dialog, "m_pScrollAreaHumanBody").isEmpty());
        QTest::mouseClick(cards(*d.dialog, "m_pScrollAreaHumanBody").last(), Qt::LeftButton);
        const auto windows = [&] { return d.dialog->findChildren<quorvex::DetailWindow*>(); };
        QTRY_COMPARE(windows().size(), 2);
        // The second window now lies over the pane where the moment will play. Only the window
        // that asked for the moment may hide.
        windows().last()->move(d.panes[0]->mapToGlobal({}));
        QTRY_VERIFY(d.panes[0]->IsInstantPlaybacking());
        QVERIFY(!window->isVisible() && windows().last()->isVisible()); // which somebody reads
    }

    // The pane for a moment is settled when the button is pressed, not when the recorder answers:
    // it plays in the second pane, though the third was selected meanwhile. The late arrival must
    // not take the selection back either.
    void aMomentComesLateAndLeavesTheSelectedWindow()
    {
        const Dashboard d({"desk", "lift", "yard", "yard"});
        for (const auto* pane : d.panes) QTRY_VERIFY(pane->IsLiveViewRunning());
        d.Select(1);
        site::Site::Instance()->AddFault({"SearchRecordFiles", "door", 300, {}, 1});
        d.ShowAlarmOfDoor(1);
        d.Select(2); // for the next camera
        QTRY_VERIFY(d.panes[1]->IsInstantPlaybacking());
        QCOMPARE(d.Seen(), QString("DESK LIFT [YARD] YARD"));
    }

    void aDetailWindowReturnsWhenNothingPlays() // though a key was asked for
    {
        const auto setKey = [](const char* key) { // of the recorder
            site::Site::Instance()->Change<site::LiveStream>(
                "recorder", [=](site::LiveStream& stream) { stream.key = key; });
        };
        // The recorder gets the key first, so that what is typed into the field is right at that
        // time.
        const auto enterKey = [=](const PaneWindow& pane) {
            setKey("lighthouse");
            auto* field = pane.findChild<QLineEdit*>("m_pLineEditStreamKey");
            field->setText("lighthouse");
            QTest::keyClick(field, Qt::Key_Return);
        };
        // Three ways in which a moment ends before it has played: closed by the user, its camera
        // removed, or a failure after the key was entered.
        const std::function<void(const PaneWindow&)> ends[] = {
            [](const PaneWindow& pane) { pane.GetCloseButton()->click(); },
            [](const PaneWindow&) { site::Site::Instance()->RemoveCamera("door"); },
            [=](const PaneWindow& pane) { // it is changed meanwhile, and then the recorder fails
                // The slow answer leaves a gap after the first entry, in which the recorder's key
                // is changed. The pane must then ask once more and keep the detail window hidden,
                // until the last search fails.
                site::Site::Instance()->AddFault({"StartPlayback", "door", 200, {65, 104}, 1});
                enterKey(pane);
                QTRY_VERIFY(!pane.IsCovered());
                setKey("beacon");
                QTRY_COMPARE(pane.findChild<QLabel*>("m_pLabelInfo")->text(), QString("Door\nIncorrectStreamKey"));
                // Gives a window that returns too early the time to show itself.
                QTest::qWait(10);
                QVERIFY(!pane.window()->findChild<quorvex::DetailWindow*>()->isVisible());
                site::Site::Instance()->AddFault({"SearchRecordFiles", "door", 0, {50, 7}, 1});
                enterKey(pane);
            },
        };
        for (const std::vector<std::string>& live : {std::vector<std::string>{}, {"desk", "lift", "yard", "yard"}})
            for (const auto& end : ends) {
                init();
                const Dashboard d(live);
                if (!live.empty()) QTRY_VERIFY(d.panes[0]->IsLiveViewRunning());
                site::Site::Instance()->AddFault({"StartPlayback", "door", 10, {65, 104}, 1});
                d.ShowAlarmOfDoor(1);
                const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
                QTRY_VERIFY(!window->isVisible());
                QVERIFY(d.panes[0]->IsCovered());
                end(*d.panes[0]);
                QTRY_VERIFY(window && window->isVisible());
                QVERIFY(!d.panes[0]->IsCovered());
            }
    }

    // In the second round desk waits for a key as well, so the pane holds two questions. The one
    // for the moment must be on top, with the detail window out of its way.
    void theQuestionForAMomentsKeyIsSeen() // wherever the alarm's window lies, and whatever the live picture tells
    {
        site::Site::Instance()->Change<site::LiveStream>(
            "recorder", [](site::LiveStream& stream) { stream.key = "lighthouse"; });
        for (const std::vector<std::string>& live : {std::vector<std::string>{}, {"desk"}}) {
            const Dashboard d(live, One);
            if (!live.empty()) QTRY_VERIFY(d.panes[0]->WaitsForUser()); // for a key of its own
            site::Site::Instance()->AddFault({"StartPlayback", "door", 10, {65, 104}, 1});
            d.ShowAlarmOfDoor(1);
            const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
            QTRY_VERIFY(d.panes[0]->AsksForPast() && !window->isVisible());
            // Both questions use the same name for their field, so the visible one is picked.
            for (auto* field : d.panes[0]->findChildren<QLineEdit*>("m_pLineEditStreamKey"))
                if (field->isVisible()) {
                    field->setText("lighthouse");
                    QTest::keyClick(field, Qt::Key_Return);
                }
            QTRY_VERIFY(d.panes[0]->IsInstantPlaybacking());
            QVERIFY(window && !window->isVisible());
            d.panes[0]->ReturnToLiveView();
            QTRY_VERIFY(window && window->isVisible());
            // There is no fresh site between the rounds, so the key typed for the door is emptied
            // here.
            site::Site::Instance()->FindCamera("door")->SetStreamKey("", true);
        }
        takeMessages();
    }

    // A second press while the search runs must not spoil the first. Lift goes to the second pane,
    // because the first is kept for the moment although nothing runs there yet.
    void aMomentThatIsSoughtKeepsItsWindow() // a slow recorder, and an impatient user who also wants another camera
    {
        const Dashboard d({});
        site::Site::Instance()->AddFault({"SearchRecordFiles", "door", 500, {}, 1});
        d.ShowAlarmOfDoor(1);
        const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
        QTest::mouseClick(window->findChildren<QPushButton*>("m_pCameraBtn")[1], Qt::LeftButton);
        d.DoubleClick("Lift");
        QTRY_VERIFY(d.panes[0]->IsInstantPlaybacking() && d.panes[1]->IsLiveViewRunning());
        QVERIFY(!window->isVisible());
        d.panes[0]->GetCloseButton()->click(); // nothing was live below it
        QTRY_VERIFY(window && window->isVisible());
    }

    void aMomentChangesNoLivePicture()
    {
        const struct {
            std::vector<std::string> cameras;
            Mode mode;
        } cases[] = {{{"desk", "lift", "yard", "yard"}, Four}, {{"desk"}, Four}, {{"desk"}, One}};
        for (const bool isRecorded : {false, true})
            for (const auto& c : cases) {
                site::Site::Instance()->Change<site::Recordings>("door", [=](site::Recordings& recordings) {
                    // Without a list of its own the camera has recordings to play; an empty list
                    // means that nothing was recorded.
                    if (isRecorded) recordings.list.reset();
                    else recordings.list.emplace();
                });
                const Dashboard d(c.cameras, c.mode);
                for (size_t i = 0; i < c.cameras.size(); ++i) QTRY_VERIFY(d.panes[int(i)]->IsLiveViewRunning());
                d.panes[0]->DoLiveViewAction(CLiveViewMenuMgr::StartRecording);
                QTRY_VERIFY(d.panes[0]->IsInUse());
                // A moment may move the selection, so the brackets are removed and only cameras
                // and their visibility are compared.
                const auto see = [&] { return d.Seen().remove(QRegularExpression("[][]")); }; // whichever is selected
                const QString before = see();
                takeMessages();
                d.ShowAlarmOfDoor(1);
                const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
                QTest::mouseClick(window->findChildren<QPushButton*>("m_pCameraBtn")[1], Qt::LeftButton); // impatient
                const auto plays = [](const PaneWindow* pane) { return pane->IsInstantPlaybacking(); };
                if (isRecorded) {
                    // Two presses must lead to exactly one playback, and in a pane that can be
                    // seen.
                    QTRY_COMPARE(std::count_if(d.panes.begin(), d.panes.end(), plays), 1);
                    QVERIFY((*std::find_if(d.panes.begin(), d.panes.end(), plays))->isVisible());
                } else {
                    QVERIFY(QTest::qWaitFor([] { return takeMessages().contains("Door NothingRecorded"); }));
                    QCOMPARE(see(), before);
                    QVERIFY(window->isVisible());
                }
                QVERIFY(d.panes[0]->IsInUse());
            }
    }

    // A pane can record its live camera and cut a clip from a moment of another camera at once.
    // Ending the moment stops the clip and brings the detail window back, but the recording of
    // desk goes on. Losing desk ends only its recording; the clip goes on, and on return the pane
    // shows the door.
    void aMomentEndsAlone() // what is live below it is another camera's, and recorded
    {
        const struct {
            void (*happen)(const PaneWindow&);
            const char *runs, *told, *comesBack;
        } cases[] = {
            {[](const PaneWindow& pane) { pane.GetCloseButton()->click(); }, "desk details", "", "desk"},
            {[](const PaneWindow&) { site::Site::Instance()->RemoveCamera("door"); }, "desk details",
                "Door: PlaybackFailed ElementRemoved", "desk"},
            {[](const PaneWindow&) { site::Site::Instance()->RemoveCamera("desk"); }, "clip",
                "Desk: The recording has ended It was removed", "door"},
            {[](const PaneWindow&) {
                 // Here desk is not removed in the dashboard: its connection fails, and the query
                 // about the channel fails too. The fault is set first, so that it is in place
                 // when the notice comes.
                 site::Site::Instance()->AddFault({"CGetChannelInfoComm", "desk", 0, {17, 4514}, 1});
                 site::Site::Instance()->Change<site::LiveStream>("desk", [](site::LiveStream& stream) {
                     stream.notices = {{KestPlayWindow::CLiveViewEvent::ConnectFailed, 0, {50, 10}}};
                 });
             },
                "clip", "Desk: The recording has ended It was removed", "door"},
        };
        for (const auto& c : cases) {
            init();
            const Dashboard d({"desk", "lift", "yard", "yard"});
            for (auto* pane : d.panes) {
                QTRY_VERIFY(pane->IsLiveViewRunning());
                pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording);
                QTRY_VERIFY(pane->IsInUse());
            }
            d.ShowAlarmOfDoor(1);
            const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
            QTRY_VERIFY(d.panes[0]->IsInstantPlaybacking() && !window->isVisible());
            const PaneWidgets& ui = inside(*d.panes[0]).ui;
            QVERIFY(ui.playback->GetPlayer().StartClips());
            // Sums up what is still active in a fixed order, so that one comparison covers the
            // recording, the clip and the detail window.
            const auto runs = [&] {
                QStringList all;
                if (ui.source->IsLocalRecording()) all += QString::fromStdString(ui.source->GetElement()->GetID());
                if (ui.playback->GetPlayer().IsClips()) all += "clip";
                if (window && window->isVisible()) all += "details";
                return all.join(" ");
            };
            takeMessages();
            c.happen(*d.panes[0]);
            QTRY_COMPARE(runs(), QString(c.runs));
            QString told;
            // Messages are taken at each try, so they are collected until the expected one is
            // among them.
            QTRY_VERIFY2((told += takeMessages().join("|")).contains(c.told), qPrintable(told));
            d.panes[0]->ReturnToLiveView();
            QCOMPARE(d.panes[0]->GetPreviewCamera()->GetID(), std::string(c.comesBack));
        }
    }

    // The moment is either refused or overtaken by another camera in its pane. Its window must
    // then have no tie to that pane: a later playback there, even right below the window, must not
    // hide it.
    void aMomentThatNeverPlaysIsForgotten()
    {
        for (const bool isAllowed : {true, false}) {
            const Dashboard d({"desk"});
            QTRY_VERIFY(d.panes[0]->IsLiveViewRunning());
            setRight(Right::RemotePlayback, "door", isAllowed);
            if (isAllowed) site::Site::Instance()->AddFault({"SearchRecordFiles", "door", 100, {}, 1}); // it takes long
            d.ShowAlarmOfDoor(1);
            const QPointer<quorvex::DetailWindow> window = d.dialog->findChild<quorvex::DetailWindow*>();
            QVERIFY(window->isVisible());
            auto& other = *d.panes[1]; // where it would have played
            QCOMPARE(findTip(other), QString(isAllowed ? "" : "TheUserHasNoPermission"));
            other.StartPreview("lift");
            QTRY_VERIFY(other.IsLiveViewRunning());
            d.Select(0);
            // Placed over the pane, because a window that still waited for this moment would hide
            // now.
            window->move(other.mapToGlobal({}));
            other.StartInstantPlayback(other.GetPreviewCamera(), 60);
            QTRY_VERIFY(other.IsInstantPlaybacking());
            QCoreApplication::processEvents();
            QVERIFY(window && window->isVisible());
            QCOMPARE(d.Seen(), QString("[DESK] LIFT - -"));
        }
    }

    void aMomentThatIsOverSaysSo()
    {
        const Dashboard d({"door"});
        QTRY_VERIFY(d.panes[0]->IsLiveViewRunning());
        d.ShowAlarmOfDoor(1);
        QTRY_VERIFY(d.panes[0]->IsInstantPlaybacking());
        takeMessages();
        auto& player = inside(*d.panes[0]).ui.playback->GetPlayer();
        // Jumps close to the end of the last file, so that the test need not wait for the whole
        // playback.
        QVERIFY(player.GoTo(player.EndOf(player.GetFiles()) - 2));
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages().join("|"), QString("Door PlaybackCompleted"));
        // The past camera stays in the pane although it no longer counts as playing.
        QVERIFY(d.panes[0]->GetPastElement() && !d.panes[0]->IsInstantPlaybacking()); // with its last picture
    }

    // Hiding a pane mutes it without forgetting that its sound was on: with Four it is heard, with
    // One it is not, and back with Four it is heard again. The recording runs through all of this.
    void nobodyHearsWhatNobodySees()
    {
        const Dashboard d({"desk", "yard"});
        auto& pane = *d.panes[1];
        QTRY_VERIFY(pane.IsLiveViewRunning());
        pane.DoLiveViewAction(CLiveViewMenuMgr::StartRecording);
        pane.OnLiveViewActionTriggered(CLiveViewMenuMgr::AudioOn, -1, 1);
        for (const auto& [mode, isHeard] : {std::pair(Four, true), std::pair(One, false), std::pair(Four, true)}) {
            d.Choose(mode);
            QCOMPARE(inside(pane).ui.source->IsOpenSound(), isHeard);
        }
        QVERIFY(pane.IsInUse());
    }

    // A hidden pane that does not record stops its camera, and showing it again does not bring the
    // camera back. A selection that would be hidden goes to the first pane; when there is room
    // again, it goes to the first empty one. A restore fills only visible panes.
    void onlyPanesThatAreSeenRun()
    {
        const std::vector<std::string> all{"door", "desk", "lift", "yard"};
        const Dashboard d(all);
        QCOMPARE(d.Seen(), QString("[DOOR] DESK LIFT YARD"));
        d.Select(2);
        d.Choose(Two);
        QCOMPARE(d.Seen(), QString("[DOOR] DESK - -"));
        d.Choose(Four);
        QCOMPARE(d.Seen(), QString("DOOR DESK [-] -"));
        d.Select(1);
        d.Choose(One);
        QCOMPARE(d.Seen(), QString("[DOOR] - - -"));
        d.dialog->Previews().RestorePreviewCameras(all); // some recorded unseen when it was closed
        QCOMPARE(d.Seen(), QString("[DOOR] - - -"));
    }

    void onlyARecordingGoesOnUnseen()
    {
        for (const Use& u : s_uses) {
            // Desk is in the second pane, which the mode One hides. It must be desk, because the
            // look back counts as running only for that camera.
            const Dashboard d({"yard", "desk"});
            auto& pane = *d.panes[1];
            QTRY_VERIFY(pane.IsLiveViewRunning());
            u.begin(pane);
            QTRY_VERIFY(u.runs(pane));
            // Checked when hidden and again when shown: a talk, look back or zoom that has ended
            // must not start again by itself.
            for (const Mode mode : {One, Four}) {
                d.Choose(mode);
                QTRY_VERIFY2(u.runs(pane) == QString("recording, clip").contains(u.name), u.name);
            }
        }
    }
};

QTEST_MAIN(PreviewPanesTest)
#include "PreviewPanesTest.moc"
