/*
 * Checks doors, locks and alarm outputs from the client's side: commands go in through the request
 * classes, and the outcome is read back as reply codes, error texts, tree rows or the signs shown
 * at a camera. The site is one shared instance, so init loads the same three devices afresh before
 * each test and cleanup demands that no fault is left over. Two helpers carry much of the work:
 * command() sends one door command and turns the reply into text, see() turns the signs of a
 * camera into text. Steps within a test build on each other, so their order matters.
 */
#include "Featurix/Intercom.h"
#include "Featurix/JsonConfigApp.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "Linkspan/DeviceControl.h"
#include "Linkspan/Linkspan.h"
#include "Panelstore/LogicModel.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/Doors.h"
#include "Site/Outputs.h"
#include "Site/Signs.h"
#include "Support/LastError.h"
#include "Support/LoadSite.h"
#include <QTest>
#include <QThread>
#include <thread>

// Qt Test runs init before and cleanup after each test slot. The helpers stand above the private
// slots section so that they are not run as tests.
class DoorsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // What a person sees at the camera.
    QString see(const char* cameraID) const
    {
        // Indexed by the kind of a sign, so the order must follow that enumeration. The entry for
        // doors only keeps the others in place, because a door is written as its name and state
        // instead.
        static const char* const kinds[] = {"door", "lock", "output", "lamp", "siren", "talk"};
        // Indexed by the state of a door sign; a new state needs its word here, or the lookup runs
        // past the end.
        static const char* const states[] = {"closed", "open", "held open", "held closed"};
        QStringList seen;
        // The ID must belong to a camera of the loaded site, as the result is dereferenced at
        // once. A sign without a name would leave a blank after its kind, which trimmed() takes
        // off: "lock " becomes "lock".
        for (const site::Sign& sign : site::FindSigns(*m_site->FindCamera(cameraID)))
            seen << (sign.kind == site::Sign::Door ? QString::fromStdString(sign.name) + " " + states[sign.state]
                                                   : kinds[sign.kind] + QString::fromStdString(" " + sign.name))
                        .trimmed();
        // A camera without signs yields an empty string, which the tests use to show that a link
        // is gone.
        return seen.join(", ");
    }
    // The codes of the reply; or the last error when the request itself fails.
    static QString command(const char* command, const char* doorID)
    {
        // The request goes to the device "access" whatever the door, so a door of the station
        // cannot be reached this way. The list of doors holds just the one asked for.
        protocol::DoorControl control;
        control.cmd = command;
        control.guidList = {doorID};
        protocol::DoorControlRspData reply;
        // Two levels of failure are kept apart: a request that fails gives "failed 50 10", while a
        // request that succeeds gives the code of the door, such as "17-33".
        if (!linkspan::CDoorControlComm::request(reply, control, "access")) return "failed " + lastError();
        QStringList codes;
        for (const auto& result : reply.doorControlRsp.doorControlResultList)
            codes << QString::fromStdString(result.code);
        // With no results in the reply this is empty, which differs from a failed request, whose
        // text begins with "failed".
        return codes.join(" ");
    }

private slots:
    void init()
    {
        // LoadSite returns an error text, empty on success. The data is chosen for the tests:
        // "Street" has no opening time and so shuts at once, the lock of "Yard" is offline, both
        // outputs are called "Horn" so that only their IDs tell them apart, and "desk" is linked
        // to door a1 of another device than its own.
        QCOMPARE(LoadSite(R"({"devices": [
            {"id": "station", "name": "Station", "type": 603, "access": {"intercom": true, "commands": ["open", "close"],
                "doors": [{"id": "s1", "name": "Street", "openSeconds": 0},
                          {"id": "s2", "name": "Yard", "lock": "offline"}]}},
            {"id": "access", "name": "Access", "category": 19, "address": "192.0.2.1", "access": {"doors": [
                {"id": "a1", "name": "Archive", "groupID": "hall"}, {"id": "a2", "name": "Store", "groupID": "hall"}]}},
            {"id": "recorder", "name": "Recorder", "address": "192.0.2.2",
                "outputs": [{"id": "o1", "name": "Horn"}, {"id": "o2", "name": "Horn"}]}],
          "groups": [{"id": "hall", "name": "Hall", "channels": [
            {"id": "bell", "name": "Bell", "deviceID": "station"},
            {"id": "desk", "name": "Desk", "deviceID": "recorder", "door": {"groupID": "hall", "id": "a1"}}]}]})"),
            QString());
    }
    // A test has to use up the faults it adds; one that no call ran into would show up in this
    // text.
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void doorsObeyAndAreSeen()
    {
        // The camera belongs to the recorder but shows a door of "access", since its channel is
        // linked to a1.
        QCOMPARE(see("desk"), QString("Archive closed"));
        QCOMPARE(command("OPEN", "a1"), QString("17-0"));
        QCOMPARE(see("desk"), QString("Archive open"));
        QCOMPARE(command("ALWAYSOPEN", "a1"), QString("17-0"));
        QCOMPARE(see("desk"), QString("Archive held open"));
        QCOMPARE(command("ALWAYSCLOSE", "a1"), QString("17-0"));
        QCOMPARE(see("desk"), QString("Archive held closed"));
        QCOMPARE(command("CLOSE", "a1"), QString("17-0"));
        QCOMPARE(see("desk"), QString("Archive closed"));

        protocol::ResourceControl control;
        control.resourceNo = 1;
        control.command = "ALWAYSOPEN";
        // This call counts the doors from 0, so number 1 is the second one, "Yard".
        QVERIFY(linkspan::DialLogComm::resourceControlGateway(control, "station"));
        QCOMPARE(see("bell"), QString("Street closed, Yard held open"));
        // The same number now means "Street", as this call counts from 1. "Yard" stays as the call
        // before left it.
        QVERIFY(linkspan::DialLogComm::telvoKorvaControlGateway(control, "station"));
        QCOMPARE(see("bell"), QString("Street held open, Yard held open"));
        control.command = "OPEN"; // it falls shut at once
        QVERIFY(linkspan::DialLogComm::telvoKorvaControlGateway(control, "station"));
        // Shutting comes on its own after the command has returned, so the check is repeated until
        // it holds. The short opening also ends the state of being held open.
        QTRY_COMPARE(see("bell"), QString("Street closed, Yard held open"));
        control.resourceNo = 2;
        // Counted from 0, the two doors are 0 and 1, so 2 is refused. The other call would take it
        // as "Yard".
        QVERIFY(!linkspan::DialLogComm::resourceControlGateway(control, "station"));
    }

    void failedCommands()
    {
        // This fault strikes at the door: the request itself goes well and the reply carries the
        // code. The next one strikes the request, so there is no reply to read.
        m_site->AddFault({"Door", "access", 0, {17, 33}, 1});
        QCOMPARE(command("OPEN", "a1"), QString("17-33"));
        m_site->AddFault({"CDoorControlComm", "access", 0, {50, 10}, 1});
        QCOMPARE(command("OPEN", "a1"), QString("failed 50 10"));
        m_site->SetOnline("access", false);
        // A device that is offline is told in the reply as the code of the door, not as a failed
        // request.
        QCOMPARE(command("OPEN", "a1"), QString("50-7"));
        m_site->SetOnline("access", true);
        QCOMPARE(command("OPEN", "gone"), QString("17-4514"));
        // From here the store answers without results, so the last command succeeds with an empty
        // reply.
        m_site->Change<site::DoorStore>("access", [](site::DoorStore& store) { store.tellsResults = false; });
        // None of the failed commands above may have moved the door.
        QCOMPARE(see("desk"), QString("Archive closed"));
        QCOMPARE(command("OPEN", "a1"), QString());
    }

    void linkFollowsTheChosenDoor()
    {
        kest7310::ICamera* desk = m_site->FindCamera("desk");
        CameraDoorRecord link = desk->GetDoorRecord();
        QCOMPARE(link.groupName + "/" + link.doorName + "/" + link.doorID + "/" + link.route,
            std::string("Hall/Archive/a1/access"));
        // Only the key changes, while the record still carries the ID and name of a1. That a2
        // comes back shows that the link goes by pointKey and that the other fields are filled in
        // anew.
        link.pointKey = "a2";
        QVERIFY(desk->SetDoorRecord(link));
        QCOMPARE(desk->GetDoorRecord().doorID, std::string("a2"));
        QCOMPARE(see("desk"), QString("Store closed"));

        site::RemoveDoor("access", "a1");
        link.pointKey = "a1";
        // A door that no longer exists is refused, and the camera keeps its former link to a2.
        QVERIFY(!desk->SetDoorRecord(link));
        QCOMPARE(lastError(), QString("17 4514"));
        QCOMPARE(desk->GetDoorRecord().pointKey, std::string("a2"));
        // An empty record is valid and removes the link; the camera then shows nothing and the
        // route is empty.
        QVERIFY(desk->SetDoorRecord({}));
        QCOMPARE(see("desk"), QString());
        QVERIFY(desk->GetDoorRecord().route.empty());
    }

    void treeOfDoors()
    {
        Panelstore::LogicNodeParam param;
        param.options[param.Cameras] = param.options[param.Doors] = true; // they are never shown among cameras
        Panelstore::CLogicModel model(param, nullptr, nullptr, {});
        // Reads the rows of the first group anew at each call, as "name groupID/elementID", so the
        // same lambda serves before and after a change.
        const auto doors = [&] {
            const QModelIndex group = model.index(0, 0);
            QStringList names;
            for (int row = 0; row < model.rowCount(group); ++row) {
                const QModelIndex door = model.index(row, 0, group);
                names << door.data().toString() + " " + door.data(KestGUIToolkit::GroupIDRole).toString() + "/"
                        + door.data(KestGUIToolkit::ElementIDRole).toString();
            }
            return names.join(", ");
        };
        QCOMPARE(doors(), QString("Archive hall/a1, Store hall/a2"));
        site::RemoveDoor("access", "a1");
        site::Door door;
        door.id = "a3";
        door.name = "Attic";
        door.groupID = "hall";
        site::AddDoor("access", door);
        // The model takes up changes with a delay, so the check is repeated. The new door comes
        // after the remaining one.
        QTRY_COMPARE(doors(), QString("Store hall/a2, Attic hall/a3"));
        m_site->SetOnline("access", false);
        // Lets events that are already queued be handled. Without this the check below would pass
        // before the model had a chance to drop the doors of the offline device.
        QTest::qWait(0);
        QCOMPARE(doors(), QString("Store hall/a2, Attic hall/a3"));
    }

    void whatStationsTell()
    {
        const int station = m_site->GetLogin("station"), recorder = m_site->GetLogin("recorder");
        Featurix::IntercomDeviceWorkStatusAbility calls;
        QVERIFY(calls.GetIntercomDeviceWorkStatusAbility(station, 0) && calls.status);
        // The call succeeds for the recorder too; it is the status that says the device has no
        // such ability.
        QVERIFY(calls.GetIntercomDeviceWorkStatusAbility(recorder, 0) && !calls.status);
        Featurix::IntercomDeviceIpViewAbility view;
        QVERIFY(view.GetIntercomDeviceIpViewAbility(station, 0) && view.flag3);
        QCOMPARE(view.doorCommands, std::vector<std::string>({"open", "close"}));
        Featurix::IntercomDeviceWorkStatus status;
        QVERIFY(status.GetIntercomDeviceWorkStatus(station, 0));
        // One entry for each door in the order of the site's list. "Street" names no lock state
        // and counts as online.
        QCOMPARE(status.locks, std::vector<std::string>({"online", "offline"}));
        protocol::RemoteControlDoor gateway;
        QVERIFY(linkspan::DialLogComm::getKorvaControlGatewayCap(gateway, "station"));
        QCOMPARE(gateway.cmd.opt, std::string("open,close"));
        m_site->SetOnline("station", false);
        // The abilities above were asked while the station was online; its work status cannot be
        // had once it is offline.
        QVERIFY(!status.GetIntercomDeviceWorkStatus(station, 0));
        QCOMPARE(lastError(), QString("50 7"));

        protocol::DeviceQueryCondition condition;
        // Several categories may be given, and a device matches if it has one of them. Here 19
        // finds "access" and 102 finds nothing, hence one device.
        condition.deviceCategoryFilterList = {102, 19};
        protocol::DeviceResponseListData devices;
        QVERIFY(linkspan::CGetAllDeviceInfo::request(devices, condition));
        QCOMPARE(devices.deviceResponseList.size(), size_t(1));
        QCOMPARE(devices.deviceResponseList[0].guid, std::string("access"));
        protocol::ChannelInfoData channel;
        QVERIFY(linkspan::CGetChannelInfoComm::request(channel, "recorder", "desk"));
        QCOMPARE(channel.channelInfo.relatedDoorGUID, std::string("a1"));
        // The door is told as part of the channel, so once the camera is gone the same request
        // fails instead of returning an empty door.
        m_site->RemoveCamera("desk");
        QVERIFY(!linkspan::CGetChannelInfoComm::request(channel, "recorder", "desk"));
        QCOMPARE(lastError(), QString("17 4514"));
    }

    void outputsAreSwitchedAndSeen()
    {
        protocol::AlarmOutputControl on;
        on.enable = true;
        QVERIFY(linkspan::CAlarmoutputComm::requestControl("recorder", "o2", on));
        protocol::AlarmOutputInfoData states;
        QVERIFY(linkspan::CAlarmoutputComm::requestSingleDeviceAlarmoutput(states, "recorder"));
        const auto& list = states.alarmOutputInfo.alarmOutputParamList;
        QCOMPARE(list.size(), size_t(2));
        // Both outputs have the same name, so this shows that switching goes by ID: o2 is on and
        // o1 is still off.
        QVERIFY(!list[0].state && list[1].state);
        // The two texts are joined without a separator, so the expected value is the ID directly
        // followed by the address of the recorder.
        QCOMPARE(list[1].guid + list[1].deviceIp, std::string("o2192.0.2.2"));

        const int recorder = Fundo::CSingleton<hubrix::CDeviceUserIDManager>::Instance()->getDeviceUserID("recorder");
        uint32_t error = 0;
        QVERIFY(Featurix::JsonConfigApp::SetAudioAlarmInfo({"start", 0, 5}, error, recorder));
        QVERIFY(Featurix::JsonConfigApp::SetLightAlarmConfig({"start", 0, 5}, error, recorder));
        QVERIFY(NET_DVR_AlarmHostAssistantControl(recorder, 1, 1, 1));
        // One "output Horn" for two outputs of that name: an output that is off has no sign.
        QCOMPARE(see("desk"), QString("Archive closed, lock, lamp, siren, output Horn"));
        // The buffer starts as zeros, so the 104 and the 1 checked below can only have been
        // written by the call.
        uint8_t status[104]{};
        QVERIFY(NET_DVR_GetDVRConfig(recorder, 1191, -1, status, sizeof status, nullptr));
        QVERIFY(status[0] == 104 && status[4] == 1 && status[5] == 0);

        m_site->AddFault({"SetAudioAlarmInfo", "recorder", 0, {50, 23}, 1});
        QVERIFY(!Featurix::JsonConfigApp::SetAudioAlarmInfo({"stop", 0, 5}, error, recorder));
        // Of the two numbers of the fault, error receives the second. As the stop failed, the
        // siren must still be seen.
        QCOMPARE(error, 23u);
        QVERIFY(see("desk").contains("siren"));
    }

    void outputsThatComeAndGo()
    {
        struct : kest7310::IAbstractDeviceObserver {
            void UpdateDevice(const Param& param) override
            {
                // Reports come from another thread than the one that reads the text, so both sides
                // take the mutex.
                std::lock_guard lock(mutex);
                told << QString("%1 %2").arg(param.event).arg(QString::fromStdString(param.resourceText2));
                // Gathers over all reports: a single one on the GUI thread leaves it true.
                isOnGui |= QThread::currentThread() == qApp->thread();
            }
            QString Text()
            {
                std::lock_guard lock(mutex);
                return told.join(", ");
            }
            std::mutex mutex;
            QStringList told;
            bool isOnGui = false;
        } observer;
        const protocol::AlarmOutputControl on;
        hubrix::CDeviceManagerDelegate manager;
        // The observer is declared before the manager and the device, so it outlives them both.
        const auto device = manager.createDeviceCopy("recorder");
        device->RegisterObserver(&observer);
        site::AddOutput("recorder", {"o3", "Gate lamp"});
        site::RemoveOutput("recorder", "o1");
        site::RemoveDoor("access", "a1"); // no output
        // The exact text also proves that removing a door sent nothing to the observer of the
        // recorder.
        QTRY_COMPARE(observer.Text(), QString("39 o3, 40 o1"));
        QVERIFY(!observer.isOnGui);
        // A removed output can still be looked up by its ID and keeps its name, yet it is missing
        // from the list and cannot be switched.
        QCOMPARE(manager.createAlarmOutputCopy("recorder", "o1", "")->GetName(), std::string("Horn"));
        std::vector<std::shared_ptr<kest7310::IAlarmOutput>> outputs;
        QVERIFY(manager.createAllAlarmOutputCopys(outputs, "recorder"));
        // The site began with o1 and o2; o3 came and o1 went, which leaves two.
        QCOMPARE(outputs.size(), size_t(2));
        QVERIFY(!linkspan::CAlarmoutputComm::requestControl("recorder", "o1", on));

        device->UnregisterObserver(&observer);
        site::AddOutput("recorder", {"o4", "Late"});
        // A short wait gives a report that was wrongly sent time to arrive before the text is
        // compared.
        QTest::qWait(50);
        QCOMPARE(observer.Text(), QString("39 o3, 40 o1"));
    }
};

// Provides main() with an application object, which the waits and the check for the GUI thread
// rely on. The include after it is needed because a class with Q_OBJECT is defined in this .cpp.
QTEST_MAIN(DoorsTest)
#include "DoorsTest.moc"
