// The marks over a live picture: what they tell of its camera, and that they stay with it.
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/TableView.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/Recordings.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/PlayWindow.h"
#include "controller/LiveView/StreamPlayWindowAlarmListener.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/CameraStateParentBar.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include <QHelpEvent>
#include <QTest>
#include <QToolTip>

using KestPlayWindow::CStreamPlayWindowAlarmListener;

// Drives real play windows on a simulated site and reads the marks over their pictures back as
// text. A test opens windows on cameras, lets alarms, sirens or recordings begin and end, and
// compares what seen() finds on the bar with the text it expects. Where a mark follows only after
// the device has answered, the comparison waits with QTRY_COMPARE; where it has to change at once,
// it doesn't. The site is loaded anew before each test, and cleanup() fails a test whose prepared
// faults were never met.
class PaneMarksTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Stands for an alarm where a test needs one and its kind doesn't matter. It is a type that
    // lasts from its beginning to its end, as the 3 in the first test's table does.
    const int m_motion = 3;

    static CCameraStateParentBar* marksOf(const QWidget* window) { return window->findChild<CCameraStateParentBar*>(); }
    // Asks for the tip at each pixel along the middle of the bar and keeps a text when it first
    // appears. Two marks with the same text therefore count as one, and a hidden bar gives an
    // empty string. The window must already have its bar, since the pointer isn't checked.
    static QString seen(const QWidget* window) // from left to right, as their tips tell
    {
        const CCameraStateParentBar* marks = marksOf(window);
        QStringList texts;
        for (int x = 0; x < marks->width() && marks->isVisible(); ++x) {
            const QString text = marks->FindText({x, marks->height() / 2});
            if (!text.isEmpty() && !texts.contains(text)) texts += text;
        }
        return texts.join(", ");
    }
    // Returns before the picture plays. A test that needs the picture waits for IsPlaying()
    // itself, or for a mark with QTRY_COMPARE.
    static std::unique_ptr<CStreamPlayWindow> open(const char* camera, QWidget* client = nullptr)
    {
        auto window = makePlayWindow<CStreamPlayWindow>(client, {Live::AlarmOutputControl});
        window->StartPreview(camera);
        return window;
    }
    // Gives the camera a list of its own: empty for "nothing is recorded", or one span from 0 to
    // the largest int64_t, which covers any moment. A camera without such a list, as vault and
    // twin are at first, counts as recorded.
    void record(const char* camera, bool on)
    {
        m_site->Change<site::Recordings>(camera, [on](site::Recordings& recordings) {
            // Replaces the list that was there, so repeated calls don't add up spans and false
            // really takes the recording away.
            recordings.list.emplace();
            if (on) recordings.list->push_back({0, std::numeric_limits<int64_t>::max()});
        });
    }

private slots:
    void init()
    {
        // The layout serves the tests: hall alone has a siren and a light, desk shares its
        // recorder, vault and twin are one channel under two ids, and gate and yard each have a
        // recorder to themselves. LoadSite answers with an empty string when it succeeds.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}, {"id": "archive", "name": "Archive"},
                                   {"id": "slow", "name": "Slow"}, {"id": "other", "name": "Other"}],
                       "groups": [{"id": "all", "name": "All", "channels": [
                           {"id": "hall", "name": "Hall", "deviceID": "recorder", "no": 1,
                               "features": ["alarmAudio", "alarmLight"]},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 2},
                           {"id": "vault", "name": "Vault", "deviceID": "archive", "no": 1},
                           {"id": "twin", "name": "Twin", "deviceID": "archive", "no": 1},
                           {"id": "gate", "name": "Gate", "deviceID": "slow", "no": 1},
                           {"id": "yard", "name": "Yard", "deviceID": "other", "no": 1}]}]})"),
            QString());
        // Without this both would show "Recording" too, and the exact comparisons of alarm and
        // siren marks would fail.
        for (const char* camera : {"hall", "desk"}) record(camera, false);
        KestPlayWindow::InitPlayWindowHost(nullptr, std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    // One mark tells of the alarm that began last among those that go on; when it ends, the one
    // before it comes back. The alarms belong to their cameras, so they also have to survive a
    // change of the picture.
    void anAlarmIsShownWhileItGoesOn()
    {
        // The rows build on each other. After 3 and 100002 have begun, the end of 3 changes
        // nothing, as 100002 is shown; 3 begins again and covers it, and its next end uncovers
        // 100002. An alarm of the desk leaves the hall's mark alone, but is kept for later.
        const struct {
            const char* camera;
            int type;
            bool begins;
            const char* seen;
        } steps[] = {
            {"hall", 3, true, "3"},
            {"hall", 100002, true, "100002"},
            {"hall", 3, false, "100002"},
            {"hall", 3, true, "3"},
            {"hall", 3, false, "100002"},
            {"desk", 100102, true, "100002"},
            {"hall", 100046, true, "100002"}, // never shown
            {"hall", 209501, false, ""},      // the same alarm as 100002
            {"hall", 1103, true, "1103"},
            {"hall", 3, true, "3"},
            {"hall", 3, false, ""}, // 1103 is only told when it begins
            {"hall", 1103, false, ""},
            {"hall", 100002, true, "100002"},
        };
        auto window = open("hall");
        QTRY_VERIFY(inside(*window).ui.preview->IsPlaying());
        for (const auto& step : steps) {
            // The type is also given as the alarm's name, so the tip tells which of the alarms is
            // shown.
            window->UpdateAlarmState(step.camera, {}, step.type, step.begins, QString::number(step.type));
            QCOMPARE(seen(window.get()), QString(step.seen));
        }
        // Two alarms of the table still go on: 100102 at the desk and 100002 in the hall. The desk
        // comes first because the window shows the hall, so both rounds really change the camera.
        for (const auto& [camera, alarm] : {std::pair("desk", "100102"), std::pair("hall", "100002")}) {
            window->StartPreview(camera);
            // The marks of the former camera must be gone as soon as StartPreview returns; those
            // of the new one may follow later.
            QCOMPARE(seen(window.get()), QString());
            QTRY_COMPARE(seen(window.get()), QString(alarm)); // it has begun before
            window->UpdateAlarmState(camera, {}, QString(alarm).toInt(), false, {});
        }
        // Both cameras have an alarm of the same type under different names, which would be mixed
        // up if names were kept by type alone. The second round only ends them.
        for (const bool begins : {true, false}) {
            for (const char* camera : {"desk", "hall"}) window->UpdateAlarmState(camera, {}, m_motion, begins, camera);
            if (begins)
                for (const char* camera : {"desk", "hall"}) {
                    window->StartPreview(camera);
                    QTRY_COMPARE(seen(window.get()), QString(camera)); // not the name of the other one's
                }
        }
        window->UpdateAlarmState("hall", {}, m_motion, true, "hall");
        QCOMPARE(seen(window.get()), QString("hall"));
        const QPoint place = marksOf(window.get())->geometry().center();
        // The bar's geometry is in screen coordinates, so the place is mapped back into the
        // window. The event goes to the window and not to the bar: the window has to answer for
        // the marks that lie over it.
        QHelpEvent rests(QEvent::ToolTip, window->mapFromGlobal(place), place); // the pointer, there
        QCoreApplication::sendEvent(window.get(), &rests);
        QCOMPARE(QToolTip::text(), QString("hall"));
        window->StartInstantPlaybackAt(m_site->FindCamera("yard"), 60, QDateTime::currentDateTime());
        QTRY_VERIFY(window->IsInstantPlaybacking());
        QTRY_COMPARE(seen(window.get()), QString()); // it isn't in that picture
        // The hall's alarm hasn't ended meanwhile, so its mark has to return without a new call of
        // UpdateAlarmState.
        window->ReturnToLiveView();
        QTRY_COMPARE(seen(window.get()), QString("hall"));
        window->UpdateAlarmState("hall", {}, m_motion, false, {});
    }

    // Tests the listener alone, without a window: which alarms it tells, in which order, and which
    // it merely remembers.
    void alarmsAreToldInTheirOrder()
    {
        CStreamPlayWindowAlarmListener alarms;
        // Starts with an entry so that the next two checks can see it removed: without a camera
        // the list is emptied, not left as it was.
        QList<QVariant> told{1};
        QVERIFY(!alarms.MatchAlarmToCamera(nullptr, told));
        QCOMPARE(told.size(), 0);
        // Of these six, three are told. Their order isn't that of collecting: 3 was collected
        // after 100001 and comes before it.
        for (const int type : {100001, 18, 3, 1103, 209005, 209007})
            alarms.CollectCameraAlarms("hall", type, true, "A");
        // Differs from "hall" only in its capital letter. Ids are compared exactly, so type 2 must
        // not reach the hall, as the last check confirms.
        alarms.CollectCameraAlarms("Hall", 2, true, "B");
        const kest7310::ICamera* hall = m_site->FindCamera("hall");
        QVERIFY(alarms.MatchAlarmToCamera(hall, told));
        QString types;
        for (const QVariant& alarm : told)
            types += QString::number(alarm.value<KestPlayWindow::AlarmParam>().enumAlarmType) + " ";
        QCOMPARE(types, QString("3 100001 209007 "));
        // 18 and 1103 are held though MatchAlarmToCamera didn't tell them. 209000 was never
        // collected itself; another type that counts as the same alarm answers for it.
        for (const int type : {18, 1103, 209000}) QVERIFY(alarms.HasCameraAlarm(hall, type));
        QVERIFY(!alarms.HasCameraAlarm(hall, 2));
    }

    // The bar is placed in screen coordinates, so it doesn't move or vanish with the pane by
    // itself. Each step changes the pane or something around it and then checks where the bar is.
    // A step starts from what the step before it has left.
    void theyGoWithTheWindow()
    {
        // Distances of the bar from the right edge of the live picture and from the top of the
        // pane. A step written as {} has height 0 and so expects no marks.
        struct Place {
            int fromRight, top, height; // 0: nothing is seen
        };
        QWidget client, page(&client);
        const auto window = open("desk", &page);
        CStreamPlayWindow& pane = *window;
        // Moves the real cursor along with the event so that both tell the same: x = 5 lies inside
        // the pane, x = -5 just left of it.
        const auto enter = [&](QEvent::Type type) {
            QCursor::setPos(pane.mapToGlobal({type == QEvent::Enter ? 5 : -5, 50}));
            QEvent event(type);
            QCoreApplication::sendEvent(&pane, &event);
        };
        const auto isHeard = [&] { // as the strip above them tells
            const auto* states = pane.findChild<QWidget*>("Windows_m_pStateBar");
            return states && states->isVisible();
        };
        // The strip with the window's buttons pushes the marks down by 24, from 10 to 34, while
        // the mouse is there or sound is on. A pane of 130 x 90 gets lower marks and half the
        // margin. HoldStateBar() hides them until the window moves next,
        // SetStateBarSuppressed(true) until it is called with false.
        const struct {
            const char* name;
            std::function<void()> act;
            Place place;
        } steps[] = {
            {"opened", [&] { client.show(); }, {10, 10, 24}},
            {"moved", [&] { client.move(300, 200); }, {10, 10, 24}},
            {"moved within", [&] { page.move(50, 0); }, {10, 10, 24}},
            {"small", [&] { pane.resize(130, 90); }, {5, 5, 15}},
            {"large", [&] { pane.resize(700, 400); }, {10, 10, 24}},
            {"the mouse comes", [&] { enter(QEvent::Enter); }, {10, 34, 24}},
            {"the mouse goes", [&] { enter(QEvent::Leave); }, {10, 10, 24}},
            {"it is heard",
                [&] {
                    inside(pane).ui.preview->OpenSound();
                    // The strip may come a little later than the call, and the loop below doesn't
                    // wait. If this fails, it leaves just this function, and the loop still makes
                    // the step's own checks.
                    QTRY_VERIFY(isHeard());
                },
                {10, 34, 24}},
            {"it is silent",
                [&] {
                    inside(pane).ui.preview->CloseSound();
                    QTRY_VERIFY(!isHeard());
                },
                {10, 10, 24}},
            {"minimised", [&] { client.showMinimized(); }, {}},
            {"back", [&] { client.showNormal(); }, {10, 10, 24}},
            {"another page", [&] { page.hide(); }, {}},
            {"this page", [&] { page.show(); }, {10, 10, 24}},
            {"moved while hidden",
                [&] {
                    // Nothing is visible during the move, so the bar can't have followed it and
                    // has to find the new place when it is shown.
                    page.hide();
                    page.move(20, 60);
                    page.show();
                },
                {10, 10, 24}},
            {"held", [&] { pane.HoldStateBar(); }, {}},
            {"moved again", [&] { client.move(10, 20); }, {10, 10, 24}},
            {"suppressed", [&] { pane.SetStateBarSuppressed(true); }, {}},
            {"no longer", [&] { pane.SetStateBarSuppressed(false); }, {10, 10, 24}},
            {"closed", [&] { client.hide(); }, {}},
        };
        client.resize(1000, 600);
        page.resize(900, 600);
        pane.resize(800, 500);
        client.show();
        QTRY_VERIFY(inside(pane).ui.preview->IsPlaying());
        pane.UpdateAlarmState("desk", {}, m_motion, true, "Motion");
        for (const auto& step : steps) {
            step.act();
            // One round of events must be enough. The checks below don't wait, so a bar that lags
            // behind its window fails.
            QCoreApplication::processEvents();
            const CCameraStateParentBar* marks = marksOf(&pane);
            QVERIFY2(seen(&pane) == (step.place.height ? "Motion" : ""), step.name);
            if (!step.place.height) continue;
            // QRect::right() is the last pixel inside, hence the 1 here and again at the bar's
            // corner. With a picture from 0 to 799 and a distance of 10, the bar has to end at 799
            // + 1 - 10 = 790.
            const QPoint corner(inside(pane).ui.live->geometry().right() + 1 - step.place.fromRight, step.place.top);
            QVERIFY2(marks->geometry().topRight() + QPoint(1, 0) == pane.mapToGlobal(corner), step.name);
            QVERIFY2(marks->height() == step.place.height, step.name);
        }
        pane.UpdateAlarmState("desk", {}, m_motion, false, {});
    }

    // The marks follow the state of the camera's outputs and not the clicks in one window: other
    // windows on the same camera show them too.
    void sirenAndLightAreToldWhileTheyRun()
    {
        const auto window = open("hall");
        QTRY_VERIFY(inside(*window).ui.preview->IsPlaying());
        window->OnLiveViewActionTriggered(CLiveViewMenuMgr::AlarmOutputControl, -1, 1);
        auto* rows = inside(*window).ui.outputs->findChild<KestGUIToolkit::CTableView*>();
        // Sends the signal of the table directly. Row 0 is the siren and row 1 the light; the same
        // click starts an output and stops it again.
        const auto click = [&](int row) {
            emit rows->SignalClicked(rows->model()->index(row, 2), KestGUIToolkit::RightPixmapRole);
        };
        const QString siren = "Kest-7310_Client.f4e65cb5a92f4a89aa04825c1e40681a.msg",
                      light = "Kest-7310_Client.c89206fe6dfb43afa0b44c6f7edc681e.msg";
        click(0);
        QTRY_COMPARE(seen(window.get()), siren);
        click(1);
        // The light stands left of the siren although it was started second, so the order of the
        // marks is fixed.
        QTRY_COMPARE(seen(window.get()), light + ", " + siren);
        click(0);
        QTRY_COMPARE(seen(window.get()), light);
        const auto second = open("hall"), neighbour = open("desk"); // which has neither
        QTRY_COMPARE(seen(second.get()), light);
        window->StopPreview();
        QCOMPARE(seen(window.get()), QString());
        window->StartPreview("hall");
        QTRY_COMPARE(seen(window.get()), light); // it still runs
        // Checked after all the waiting above, so a mark that came to the desk by mistake has had
        // time to appear.
        QCOMPARE(seen(neighbour.get()), QString());
        window->OnLiveViewActionTriggered(CLiveViewMenuMgr::AlarmOutputControl, -1, 1);
        click(1);
        for (const auto& each : {window.get(), second.get()}) QTRY_COMPARE(seen(each), QString());
    }

    // Windows on one recorder share its answers, but a slow recorder must not delay the others,
    // and one without windows must not be asked at all.
    void eachRecorderIsAskedWhileItIsWatched()
    {
        // Vault and twin are the same channel; both are recorded. The desk isn't.
        auto desk = open("desk");
        QTRY_VERIFY(inside(*desk).ui.preview->IsPlaying());
        // Holds back the slow device's next answer for 3000 ms.
        m_site->AddFault({"NET_DVR_GetDeviceConfig", "slow", 3000, {50, 10}, 1});
        QElapsedTimer timer;
        timer.start();
        // Gate is opened first, so its question is already hanging when the archive is asked. If
        // the recorders were asked one after another, "Recording" would come only after those 3000
        // ms.
        auto slow = open("gate"), vault = open("vault"), twin = open("twin");
        for (const auto& window : {vault.get(), twin.get()}) QTRY_COMPARE(seen(window), QString("Recording"));
        QVERIFY(timer.elapsed() < 3000);
        QCOMPARE(seen(desk.get()), QString());
        record("hall", true); // by the same recorder
        auto hall = open("hall");
        QTRY_COMPARE(seen(hall.get()), QString("Recording"));
        QCOMPARE(seen(desk.get()), QString());
        desk.reset();
        // Vault must keep its mark while twin, on the same channel, loses its stream and gets it
        // back. The second round meets whatever the first has left behind.
        for (int i = 0; i < 2; ++i) {
            m_site->AddFault({"Stream", "twin", 0, {50, 10}, 1});
            QTRY_COMPARE(seen(twin.get()), QString());
            QTRY_COMPARE(seen(twin.get()), QString("Recording"));
            QCOMPARE(seen(vault.get()), QString("Recording"));
        }
        // One watcher of the channel goes and the other stays, so the archive must still be asked.
        // The change below can be noticed only that way.
        vault.reset();
        QCOMPARE(seen(twin.get()), QString("Recording"));
        record("vault", false);
        record("twin", false);
        // The change shows only with the next question, so this waits longer than the 5000 ms of a
        // plain QTRY_COMPARE.
        QTRY_COMPARE_WITH_TIMEOUT(seen(twin.get()), QString(), 6000); // it is asked again
        QCOMPARE(seen(hall.get()), QString("Recording"));
        hall.reset();
        twin.reset();
        slow.reset();
        QCOMPARE(idleFaults(), QString());
        // Names no device, so a question to any recorder would use it up.
        m_site->AddFault({"NET_DVR_GetDeviceConfig", {}, 0, {50, 10}, 1});
        QTest::qWait(5500);
        // Here the idle fault is the success: in 5.5 seconds nobody has asked. Reading it also
        // clears it, or cleanup() would find it again.
        QCOMPARE(idleFaults(), QString("NET_DVR_GetDeviceConfig at "));
    }

    // The setting takes away the alarm's mark as well, though it is named after recording and the
    // alarm still goes on.
    void theUserMayWantNone()
    {
        const auto hall = open("hall");
        QTRY_VERIFY(inside(*hall).ui.preview->IsPlaying());
        hall->UpdateAlarmState("hall", {}, m_motion, true, "Motion");
        QCOMPARE(seen(hall.get()), QString("Motion"));
        m_site->SetSetting("recordState", false);
        const auto yard = open("yard"); // whose recorder is about to be asked
        QTRY_COMPARE(seen(hall.get()), QString());
    }
};

QTEST_MAIN(PaneMarksTest)
#include "PaneMarksTest.moc"
