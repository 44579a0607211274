// What a guard can open while looking at a live picture, what becomes of it, and which door a camera is linked to.
#include "Device/DeviceBlock.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/TableView.h"
#include "Site/Doors.h"
#include "Support/ButtonOrder.h"
#include "Support/BothKinds.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "controller/LiveView/DeviceCfgManager.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/GroupComboBox.h"
#include "ui/LiveView/LinkageAccessPoint.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include <QCheckBox>
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>
#include <QTimer>
#include <QToolTip>

using KestPlayWindow::CLinkageAccessPoint;

// Each test drives a window through its context menu or its public calls, then compares three
// things: the entries on offer, the message that was told, and the state of the doors kept by the
// site. cleanup() also checks that every fault that was set has been hit.
class PaneDoorsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<PaneWindow> m_pane;

    void show(const char* camera)
    {
        QVERIFY(m_pane->StartPreview(camera));
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
    }
    QMenu* click() { return openMenu(inside(*m_pane).ui.live); }
    // Opens the menu anew at every call, so a QTRY_COMPARE around it sees entries that come later.
    // A submenu is written as "OpenLock {Lock1 Lock2}".
    QString offers() // without the lines
    {
        QStringList texts = offered(click()).split(' ');
        texts.removeAll("-");
        return texts.join(' ');
    }
    // For entries in a submenu. It hides the function of the same name from Support, which the
    // other calls therefore reach with "::".
    void choose(const QString& parent, const QString& entry) { ::choose(findEntry(click(), parent)->menu(), entry); }
    CLinkageAccessPoint* openDialog()
    {
        ::choose(click(), "LinkToAccessControlPoint");
        QCoreApplication::processEvents();
        return m_pane->findChild<CLinkageAccessPoint*>();
    }
    static void press(const QDialog* dialog, const char* button)
    {
        QTest::mouseClick(dialog->findChild<QPushButton*>(button), Qt::LeftButton);
    }
    // Takes the messages away, so the next call sees just new ones. Several at once are joined by
    // a bar, and a comparison with a single text therefore also proves that there was no second
    // message.
    static QString told() // once there is something
    {
        const bool isTold = QTest::qWaitFor([] { return !findMessages().isEmpty(); });
        return isTold ? takeMessages().join(" | ") : "nothing";
    }
    QString states(const char* device) const
    {
        // The state of a door is used as the index, so the order of these names has to match its
        // values from 0 to 3.
        static const char* const names[] = {"closed", "open", "held open", "held closed"};
        QStringList states;
        for (const site::Door& door : m_site->Get<site::DoorStore>(device).doors) states += names[door.GetState()];
        return states.join(", ");
    }

private slots:
    void init()
    {
        // The stations differ in what they can do: "bell" has three doors but knows just one
        // command, "simple" names no commands at all, and "strange" has a command but no door. The
        // doors of "access" belong to no camera of their own; "desk" is linked to one of them,
        // "a1".
        QCOMPARE(LoadSite(R"({"devices": [
            {"id": "bell", "name": "Bell", "category": 14, "type": 603, "access": {"intercom": true,
                "commands": ["open"], "doors": [{"id": "b1", "name": "Street"},
                    {"id": "b2", "name": "Yard", "lock": "offline"}, {"id": "b3", "name": "Roof"}]}},
            {"id": "staff", "name": "Staff", "category": 14, "type": 605, "access": {
                "commands": ["open", "close", "normalOpen", "resume", "alwaysClose"],
                "doors": [{"id": "s1", "name": "Staff"}]}},
            {"id": "simple", "name": "Simple", "type": 603, "access": {"doors": [{"id": "p1", "name": "Simple"}]}},
            {"id": "strange", "name": "Strange", "type": 603, "access": {"commands": ["alwaysClose"]}},
            {"id": "gateway", "name": "Gateway", "category": 15, "type": 603, "linkType": 6, "access": {
                "commands": ["alwaysOpen", "alwaysClose", "resume"], "doors": [{"id": "g1", "name": "Annex"}]}},
            {"id": "access", "name": "Access", "category": 19, "access": {"doors": [
                {"id": "a1", "name": "Archive", "groupID": "hall"}, {"id": "a2", "name": "Store", "groupID": "hall"},
                {"id": "a3", "name": "Attic", "groupID": "roof"}]}},
            {"id": "recorder", "name": "Recorder", "outputs": [{"id": "o1", "name": "Horn"}]},
            {"id": "other", "name": "Other"}],
          "groups": [{"id": "roof", "name": "Roof", "channels": []}, {"id": "hall", "name": "Hall", "channels": [
            {"id": "bell", "name": "Bell", "deviceID": "bell"}, {"id": "staff", "name": "Staff", "deviceID": "staff"},
            {"id": "simple", "name": "Simple", "deviceID": "simple"},
            {"id": "strange", "name": "Strange", "deviceID": "strange"},
            {"id": "gateway", "name": "Gateway", "deviceID": "gateway"},
            {"id": "desk", "name": "Desk", "deviceID": "recorder", "door": {"groupID": "hall", "id": "a1"}},
            {"id": "lane", "name": "Lane", "deviceID": "other"}]}]})"),
            QString());
        m_pane = makePlayWindow(nullptr,
            {Live::OpenLock, Live::Locks, Live::LockOperations, Live::LinkToAccessControlPoint, Live::DoorAction,
                Live::AlarmOutputControl});
    }
    void cleanup()
    {
        m_pane.reset();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    // Three doors of "bell" give two locks, and "resume" gives no entry. Both "normalOpen" at the
    // staff door and "alwaysOpen" at the gateway appear as AlwaysOpen. Without a list of commands,
    // "simple" still offers OpenLock, with no submenu.
    void aCameraOffersWhatIsThere()
    {
        const struct {
            const char *camera, *offered;
        } cases[] = {
            {"bell", "OpenLock {Lock1 Lock2}"},
            {"staff", "LockOperations {OpenLock CloseLock AlwaysOpen AlwaysClose}"},
            {"simple", "OpenLock"},
            {"strange", ""},
            {"gateway", "LockOperations {AlwaysOpen AlwaysClose}"},
            {"lane", ""},
            {"desk", "DoorAction {OpenDoor CloseDoor AlwaysOpen AlwaysClose}"},
        };
        for (const auto& c : cases) {
            show(c.camera);
            // The entry for linking a door is taken out, so that the table holds nothing but locks
            // and doors. The comparison is repeated because the locks appear after the station has
            // answered.
            QTRY_COMPARE(offers().remove("LinkToAccessControlPoint").simplified(), QString(c.offered));
        }
    }

    void locksAreHiddenUntilTheStationHasAnswered()
    {
        // For 300 ms nothing is known about the station, and a lock must not be offered on a
        // guess.
        m_site->AddFault({"GetIntercomDeviceIpViewAbility", "staff", 300, {}, 1});
        show("staff");
        QCOMPARE(offers(), QString("LinkToAccessControlPoint"));
        // offers() has left this menu open, and the locks have to come into it without opening it
        // again.
        const auto* menu = static_cast<QMenu*>(QApplication::activePopupWidget());
        QTRY_VERIFY(offered(menu).contains("LockOperations")); // while it is open
        show("lane");
        QVERIFY(!offers().contains("Lock"));

        // If both questions fail, a plain OpenLock remains. Each fault happens once, so the next
        // time the station is asked, its two locks are there.
        m_site->AddFault({"GetIntercomDeviceWorkStatusAbility", "bell", 0, {50, 10}, 1});
        m_site->AddFault({"GetIntercomDeviceIpViewAbility", "bell", 0, {50, 10}, 1});
        show("bell");
        QTRY_COMPARE(offers(), QString("LinkToAccessControlPoint OpenLock"));
        QTRY_VERIFY(offers().contains("Lock2")); // it is asked again
        // A broken picture comes back by itself, and the locks have to be there again after it.
        m_site->AddFault({"Stream", "bell", 0, {50, 10}, 1});
        QTRY_VERIFY(!inside(*m_pane).ui.preview->IsPlaying());
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
        QTRY_VERIFY(offers().contains("Lock2")); // it is asked again

        // The fault hits the question of the first show(). The second one is answered at once, and
        // the failure that arrives 200 ms later must not take its locks away.
        m_site->AddFault({"GetIntercomDeviceIpViewAbility", "staff", 200, {50, 10}, 1});
        show("staff");
        show("staff");
        QTRY_VERIFY(offers().contains("LockOperations"));
        QTest::qWait(250); // the first question fails only now
        QVERIFY(offers().contains("LockOperations"));
        // The same with a late success: the answer belongs to "staff", and the window shows "lane"
        // by then.
        m_site->AddFault({"GetIntercomDeviceIpViewAbility", "staff", 200, {}, 1});
        show("staff");
        show("lane");
        QTest::qWait(250); // what the station offers is known only now
        QVERIFY(!offers().contains("Lock"));
    }

    void anOpenMenuIsNotTheNextCameras()
    {
        show("desk");
        QVERIFY(offers().contains("DoorAction"));
        QVERIFY(QApplication::activePopupWidget());
        // show() would process events while it waits, so StartPreview() is called directly to see
        // that the menu has closed before it returns.
        QVERIFY(m_pane->StartPreview("lane"));
        QVERIFY(!QApplication::activePopupWidget()); // at once: a click may be under way
    }

    // Each of two entries opens something, and each of two ways ends it: hiding the window or
    // showing another camera. That makes four rounds, each with a new window.
    void whatItOpensGoesWithThePicture()
    {
        const auto isAnyOpen = [this] {
            QCoreApplication::processEvents();
            // Children of the window that are top-level windows of their own, such as the dialog,
            // would stay on the screen by themselves.
            const QList<QWidget*> parts = m_pane->findChildren<QWidget*>();
            return std::any_of(parts.begin(), parts.end(), [](const QWidget* part) {
                return part->isWindow() && part->isVisible()
                    && !part->inherits("CCameraStateParentBar"); // always there
            });
        };
        for (const auto entry : {Live::AlarmOutputControl, Live::LinkToAccessControlPoint})
            for (const bool isHidden : {false, true}) {
                m_pane = makePlayWindow(nullptr, {Live::LinkToAccessControlPoint, Live::AlarmOutputControl});
                show("desk");
                // Moving from outside the window to its inside makes sure that the mouse enters
                // it, wherever it was before.
                for (const int x : {-90, 50}) { // the title comes with the mouse; later it would take the focus
                    QCursor::setPos(m_pane->mapToGlobal({x, 50}));
                    QCoreApplication::processEvents();
                }
                QTRY_VERIFY(inside(*m_pane).ui.title->isVisible());
                m_pane->OnLiveViewActionTriggered(entry, 0, 0);
                QVERIFY(isAnyOpen());
                if (isHidden) m_pane->hide();
                else show("lane");
                QVERIFY(!isAnyOpen());
            }
    }

    void commandsToLocks()
    {
        // The rows build on each other, since the site keeps its doors between them. After "Lock1"
        // the street door is open, and the refused "Lock2" must leave all three states as they
        // are.
        const struct {
            const char *camera, *menu, *entry, *told, *states;
        } cases[] = {
            {"bell", "OpenLock", "Lock1", "OperatingCompleted", "open, closed, closed"},
            {"bell", "OpenLock", "Lock2", "TheLockIsOffline", "open, closed, closed"},
            {"staff", "LockOperations", "OpenLock", "OperatingCompleted", "open"},
            {"staff", "LockOperations", "CloseLock", "OperatingCompleted", "closed"},
            {"staff", "LockOperations", "AlwaysOpen", "OperatingCompleted", "held open"},
            {"staff", "LockOperations", "AlwaysClose", "OperatingCompleted", "held closed"},
            {"gateway", "LockOperations", "AlwaysOpen", "OperatingCompleted", "held open"},
        };
        for (const auto& c : cases) {
            show(c.camera);
            QTRY_VERIFY(offers().contains(c.menu));
            choose(c.menu, c.entry);
            QCOMPARE(told(), QString::fromStdString(m_pane->GetPreviewCamera()->GetName()) + ": " + c.told);
            QCOMPARE(states(c.camera), QString(c.states));
        }
        // The first order takes 300 ms and the second is not delayed, so it could overtake the
        // first. The door must still end as the second order wants it, held closed, after two
        // answers and a single message.
        m_site->AddFault({"telvoKorvaControlGateway", "gateway", 300, {}, 1});
        const QSignalSpy answers(Fundo::CSingleton<KestPlayWindow::CDeviceCfgManager>::Instance(),
            &KestPlayWindow::CDeviceCfgManager::SignalUnlockDoorFinished);
        for (const char* entry : {"AlwaysOpen", "AlwaysClose"}) choose("LockOperations", entry);
        QTRY_COMPARE(answers.size(), 2);
        QCOMPARE(told(), QString("Gateway: OperatingCompleted"));
        QCOMPARE(states("gateway"), QString("held closed")); // the last order holds
        m_site->AddFault({"telvoKorvaControlGateway", "gateway", 300, {}, 1});
        choose("LockOperations", "AlwaysOpen");
        // Lets the order get under way before the application is told to quit.
        QCoreApplication::processEvents();
        // The state is compared right after this call, without waiting, so the delayed order must
        // be finished when it returns.
        QMetaObject::invokeMethod(qApp, "aboutToQuit"); // which waits for it
        QCOMPARE(states("gateway"), QString("held open"));
        QCOMPARE(told(), QString("Gateway: OperatingCompleted"));
        m_site->AddFault({"telvoKorvaControlGateway", "gateway", 0, {50, 10}, 1});
        choose("LockOperations", "AlwaysClose");
        QCOMPARE(told(), QString("Gateway: OperationFailed"));
        // A lock with a state other than "offline" is refused with the general text, not with
        // TheLockIsOffline as above.
        m_site->Change<site::DoorStore>("bell", [](site::DoorStore& store) { store.doors[1].lock = "jammed"; });
        show("bell");
        QTRY_VERIFY(offers().contains("OpenLock"));
        choose("OpenLock", "Lock2");
        QCOMPARE(told(), QString("Bell: OperationFailed"));
        // The street door was opened earlier in this test, so just the other two are compared.
        QVERIFY(states("bell").endsWith(", closed, closed"));
    }

    void commandsToTheLinkedDoor()
    {
        const QString door = "AccessControlPointsInTheGroupHallArchive";
        const struct {
            const char *entry, *told, *state;
            site::Fault fault;
        } cases[] = {
            {"OpenDoor", "Succeed", "open", {}},
            {"CloseDoor", "Succeed", "closed", {}},
            {"AlwaysOpen", "Succeed", "held open", {}},
            {"AlwaysClose", "Succeed", "held closed", {}},
            {"OpenDoor", "OperationFailed: DeviceOfflineOrConnectionTimeout", "held closed",
                {"Door", "access", 0, {50, 7}, 1}},
            {"OpenDoor", "OperationFailed ErrorCode1-23", "held closed", {"Door", "access", 0, {1, 23}, 1}},
            {"OpenDoor", "OperationFailed. NoAnswer", "held closed", {"CDoorControlComm", "access", 0, {50, 10}, 1}},
        };
        show("desk");
        for (const auto& c : cases) {
            // Rows without a fault have an empty one, whose count is not 1.
            if (c.fault.times == 1) m_site->AddFault(c.fault);
            choose("DoorAction", c.entry);
            QCOMPARE(told(), door + ": " + c.entry + ". " + c.told);
            // The device has three doors; the linked "a1" is the first of them.
            QCOMPARE(states("access").section(", ", 0, 0), QString(c.state));
        }
        // A door that reports no result counts as failed, since nobody can say whether it has
        // opened.
        m_site->Change<site::DoorStore>("access", [](site::DoorStore& store) { store.tellsResults = false; });
        choose("DoorAction", "OpenDoor");
        QCOMPARE(told(), door + ": OpenDoor. OperationFailed");

        // Kept to be put back below, as the last order in this test needs the link complete again.
        const CameraDoorRecord link = m_site->Get<CameraDoorRecord>("desk");
        m_site->Change<CameraDoorRecord>("desk", [](CameraDoorRecord& stored) { stored.route.clear(); });
        choose("DoorAction", "OpenDoor");
        QVERIFY(told().startsWith(door + ": OpenDoor. OperationFailed")); // no click does nothing without a word
        m_site->Change<CameraDoorRecord>("desk", [&link](CameraDoorRecord& stored) { stored = link; });

        m_site->AddFault({"CDoorControlComm", "access", 200, {50, 10}, 1});
        choose("DoorAction", "OpenDoor");
        // The order has to be under way before the window is destroyed, or there would be no
        // answer to wait for.
        QCoreApplication::processEvents();
        m_pane.reset(); // whoever closes the window still hears of it
        QCOMPARE(told(), door + ": OpenDoor. OperationFailed. NoAnswer");
    }

    void theChosenDoorOpensAndIsLinkedOnlyBySaving()
    {
        show("desk");
        const kest7310::ICamera* desk = m_pane->GetPreviewCamera();
        CLinkageAccessPoint* dialog = openDialog();
        QVERIFY(dialog->windowTitle().startsWith("Desk: "));
        auto* doors = dialog->findChild<CGroupComboBox*>();
        QCOMPARE(doors->currentText(), QString("Archive"));
        const QAbstractItemModel* tree = doors->GetLocationModel();
        // The first entry of the first group, which is "Attic" in "Roof". The groups come in the
        // order of the site, not with the group of the linked door first.
        doors->SetCurrentIndex(tree->index(0, 0, tree->index(0, 0)));
        QCOMPARE(doors->currentText(), QString("Attic"));
        press(dialog, "m_pBtnAlawaysOpen");
        QVERIFY(told().contains("Attic: AlwaysOpen"));
        // The buttons act at once on the door that is chosen in the dialog, here the third one.
        // The link of the camera still leads to "a1" until it is saved.
        QCOMPARE(states("access"), QString("closed, closed, held open"));
        QCOMPARE(desk->GetDoorRecord().doorID, std::string("a1"));

        QVERIFY(confirmsAtTheEnd(*dialog, "m_pCancelBtn", "m_pConfirmBtn"));
        press(dialog, "m_pConfirmBtn");
        QCOMPARE(told(), QString("Saved"));
        QCOMPARE(desk->GetDoorRecord().doorID, std::string("a3"));
        // The menu follows the saved link without the camera being shown again.
        choose("DoorAction", "CloseDoor");
        QVERIFY(told().contains("Attic: CloseDoor"));

        dialog = openDialog();
        dialog->findChild<QCheckBox*>()->setChecked(false);
        press(dialog, "m_pCancelBtn");
        // The old dialog has to be gone, or the next openDialog() could find it in place of the
        // new one.
        QTRY_VERIFY(!m_pane->findChild<CLinkageAccessPoint*>());
        QCOMPARE(desk->GetDoorRecord().doorID, std::string("a3"));

        // Without the check mark the buttons for the door are off, and saving stores an empty ID.
        // The camera then has no DoorAction in its menu any more.
        dialog = openDialog();
        dialog->findChild<QCheckBox*>()->setChecked(false);
        QVERIFY(!dialog->findChild<QPushButton*>("m_pBtnOpenDoor")->isEnabled());
        press(dialog, "m_pConfirmBtn");
        QCOMPARE(told(), QString("Saved"));
        QVERIFY(desk->GetDoorRecord().doorID.empty());
        QVERIFY(!offers().contains("DoorAction"));
    }

    // Ticking the box is not enough: as long as no door is chosen, the button to open one stays
    // off, and saving gives a tip and keeps the dialog open.
    void withoutADoorThereIsNothingToOpenOrSave()
    {
        show("lane");
        CLinkageAccessPoint* dialog = openDialog();
        const auto* isLinked = dialog->findChild<QCheckBox*>();
        // A click on the text has to work like one on the box itself.
        QTest::mouseClick(dialog->findChild<QWidget*>("m_pEnableLabel"), Qt::LeftButton);
        QVERIFY(isLinked->isChecked());
        QVERIFY(!dialog->findChild<QWidget*>("m_pBtnOpenDoor")->isEnabled());
        press(dialog, "m_pConfirmBtn");
        QCOMPARE(QToolTip::text(), QString("PleaseChooseTheAccessControlPoint"));
        const auto* field = dialog->findChild<CGroupComboBox*>(); // stays readable
        // The tip is a window of its own, found by the name of its class. It must end above the
        // field that it asks the user to fill.
        for (const QWidget* tip : QApplication::topLevelWidgets())
            if (tip->inherits("QTipLabel")) QVERIFY(tip->geometry().bottom() < field->mapToGlobal({}).y());
        QToolTip::hideText();
        QVERIFY(dialog->isVisible());
        // Gives a message the time to come, since its absence is what is checked.
        QTest::qWait(50);
        QVERIFY(findMessages().isEmpty());
        // The dialog belongs to the picture, so it closes when the picture is stopped.
        m_pane->StopPreview();
        QVERIFY(!dialog->isVisible());
    }

    void aDoorIsRemovedWhileTheDialogIsOpen()
    {
        show("desk");
        CLinkageAccessPoint* dialog = openDialog();
        const auto* doors = dialog->findChild<CGroupComboBox*>();
        site::RemoveDoor("access", "a1");
        // "Store" is in the same group as the door that was removed. Once that is gone too, the
        // field stays empty although "Attic" still exists in another group.
        QTRY_COMPARE(doors->currentText(), QString("Store")); // its neighbour
        press(dialog, "m_pBtnOpenDoor");
        QVERIFY(told().contains("Store: OpenDoor"));
        site::RemoveDoor("access", "a2");
        QTRY_COMPARE(doors->currentText(), QString());
        press(dialog, "m_pConfirmBtn");
        QCOMPARE(QToolTip::text(), QString("PleaseChooseTheAccessControlPoint"));
        QVERIFY(dialog->isVisible());

        site::Door door;
        door.id = "a4";
        door.name = "Cellar";
        door.groupID = "hall";
        site::AddDoor("access", door);
        QTRY_COMPARE(doors->currentText(), QString("Cellar"));
        // The fault hits the saving itself, so the user has to be told that the link was not
        // stored.
        m_site->AddFault({"SetDoorRecord", "desk", 0, {17, 1}, 1});
        press(dialog, "m_pConfirmBtn");
        QCOMPARE(told(), QString("SaveFailed"));
    }

    void anOutputThatIsRefusedLaterNamesItsCamera()
    {
        show("desk");
        m_pane->OnLiveViewActionTriggered(Live::AlarmOutputControl, 0, 0);
        const auto* table = inside(*m_pane).ui.outputs->findChild<KestGUIToolkit::CTableView*>();
        const QModelIndex state = table->model()->index(0, 2);
        // A click on an output makes sense after its state has been read, which happens in the
        // background.
        QTRY_VERIFY(state.data(KestGUIToolkit::StateRole).isValid());
        m_site->AddFault({"requestControl", "recorder", 300, {50, 23}, 1});
        // The click below opens a modal dialog and returns after it has closed. The button in it
        // is therefore pressed by a timer that was started beforehand.
        QTimer::singleShot(
            50, this, [] { QApplication::activeModalWidget()->findChild<QAbstractButton*>("m_pCancelBtn")->click(); });
        QTest::mouseClick(table->viewport(), Qt::LeftButton, {}, table->visualRect(state).center());
        QCoreApplication::processEvents();
        // The refusal takes 300 ms and comes when "lane" is shown. The message still has to name
        // "Desk", whose output it was.
        show("lane"); // whose outputs could be meant
        QCOMPARE(told(), QString("Desk: NotSupported"));
    }

    // The texts of the two entries say what a click would do: "CloseELock" means that the lock is
    // open now. They are offered after they have been inserted, and the states come from the
    // device of the camera that is shown.
    void lockAndLampOfAnAlarmHostCanBeInserted()
    {
        m_pane = makePlayWindow(nullptr, {Live::StopLiveView, Live::OpenELock, Live::TurnOnAlarmLamp});
        CLiveViewMenuMgr& menu = *inside(*m_pane).ui.liveMenu;
        show("desk");
        QCOMPARE(offers(), QString("StopLiveView"));
        menu.InsertELockAction();
        menu.InsertAlarmLampAction();
        QCOMPARE(offers(), QString("OpenE-Lock TurnOnAlarmLamp StopLiveView"));
        ::choose(click(), "OpenE-Lock");
        QTRY_COMPARE(offers(), QString("CloseELock TurnOnAlarmLamp StopLiveView"));
        ::choose(click(), "TurnOnAlarmLamp");
        QTRY_COMPARE(offers(), QString("CloseELock TurnOffAlarmLamp StopLiveView"));
        // Both states of "recorder" take 250 ms to read, and by then the window shows a camera of
        // another device. The wait of 500 ms below lets both answers arrive, and neither may
        // change the texts for "lane".
        m_site->AddFault({"NET_DVR_GetDVRConfig", "recorder", 250, {}, 2});
        offers();     // asks, and is answered too late
        show("lane"); // which belongs to another one
        QTRY_COMPARE(offers(), QString("OpenE-Lock TurnOnAlarmLamp StopLiveView"));
        QTest::qWait(500);
        QCOMPARE(menu.GetAction(Live::OpenELock)->text(), QString("OpenE-Lock"));
        // Back at the first camera the states are read again: its lock is open and its lamp is on,
        // as they were left.
        show("desk");
        QTRY_VERIFY(offers().startsWith("CloseELock TurnOffAlarmLamp"));
        ::choose(click(), "CloseELock");
        QTRY_VERIFY(offers().startsWith("OpenE-Lock TurnOffAlarmLamp"));

        const QAction* lock = menu.GetAction(Live::OpenELock);
        // The device is read at once and just the answer is late, so that answer still says the
        // lock is closed when the order to open it has already been given.
        site::Fault late{"NET_DVR_GetDVRConfig", "recorder", 300, {}, 2};
        late.onlyAnswer = true;
        m_site->AddFault(late);
        offers(); // the states have been read, but are still under way
        QTest::qWait(50);
        m_pane->SetElectricLock(true);
        QTRY_COMPARE(lock->text(), QString("CloseELock"));
        // Looks 40 times at intervals of 10 ms, which is longer than the 300 ms of the late
        // answer. A text that changes back for a moment would be noticed too.
        for (int i = 0; i < 40; ++i, QTest::qWait(10)) QCOMPARE(lock->text(), QString("CloseELock"));
        // The camera changes while the order is still under way. In both directions the result
        // belongs to "desk", and the text for "lane" has to stay "OpenE-Lock".
        m_site->AddFault({"NET_DVR_AlarmHostAssistantControl", "recorder", 200, {}, 1});
        m_pane->SetElectricLock(false);
        show("lane");
        QTRY_VERIFY(offers().startsWith("OpenE-Lock"));
        m_site->AddFault({"NET_DVR_AlarmHostAssistantControl", "recorder", 200, {}, 1});
        show("desk");
        m_pane->SetElectricLock(true);
        show("lane"); // whose lock stays closed
        for (int i = 0; i < 40; ++i, QTest::qWait(10)) QCOMPARE(lock->text(), QString("OpenE-Lock"));
        menu.RemoveELockAction();
        menu.RemoveAlarmLampAction();
        QCOMPARE(offers(), QString("StopLiveView"));
    }

    void theHostSwitchesLockAndLampOfAnAlarmHost()
    {
        show("desk");
        const int login = m_pane->GetPreviewCamera()->GetUserID(0);
        const auto is = [login](AlarmHostOutput which) {
            // GetOtherStatus() gives false when the state is not known, so this is false both for
            // something that is off and for something unknown.
            bool isOn = false;
            return PaneWindow::GetOtherStatus(login, which, isOn) && isOn;
        };
        m_pane->SetElectricLock(true);
        QTRY_VERIFY(is(AlarmHostOutput::ElectricLock));
        // The order to close takes 200 ms and the order to open follows at once. The lock is open
        // both before and after, so the wait of 300 ms makes sure that the delayed order is over
        // before it is checked.
        m_site->AddFault({"NET_DVR_AlarmHostAssistantControl", "recorder", 200, {}, 1});
        for (const bool isOpen : {false, true}) m_pane->SetElectricLock(isOpen);
        QTest::qWait(300);
        QVERIFY(is(AlarmHostOutput::ElectricLock)); // the last order holds
        m_pane->SetAlarmLamp(true);
        QTRY_VERIFY(is(AlarmHostOutput::AlarmLamp));
        m_site->AddFault({"NET_DVR_AlarmHostAssistantControl", "recorder", 0, {50, 10}, 1});
        // An order that fails must leave both states as they were and name the camera and the
        // reason.
        m_pane->SetAlarmLamp(false);
        QCOMPARE(told(), QString("Desk: TurningOffAlarmLampFailedNoAnswer"));
        QVERIFY(is(AlarmHostOutput::ElectricLock) && is(AlarmHostOutput::AlarmLamp));
        const auto& block = device::statusBlock;
        // A status block filled with this value gives no known state, so neither output may be
        // taken as on.
        m_site->SetBlock("recorder", block.read, -1, std::string(block.size, '\xFF')); // it doesn't know
        QVERIFY(!is(AlarmHostOutput::ElectricLock) && !is(AlarmHostOutput::AlarmLamp));
        m_site->AddFault({"NET_DVR_AlarmHostAssistantControl", "recorder", 100, {50, 10}, 1});
        m_pane->SetElectricLock(false);
        // The order fails 100 ms later, when the window no longer exists. The message must still
        // come, with the name of the camera.
        m_pane.reset();
        QCOMPARE(told(), QString("Desk: LockingTheElectricLockFailedNoAnswer"));
    }
};

int main(int argc, char** argv) { return testBothKinds<PaneDoorsTest>(argc, argv); }
#include "PaneDoorsTest.moc"
