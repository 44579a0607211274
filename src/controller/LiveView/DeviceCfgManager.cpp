#include "controller/LiveView/DeviceCfgManager.h"
#include "Device/DeviceBlock.h"
#include "Device/DeviceKinds.h"
#include "Featurix/Intercom.h"
#include "Featurix/JsonConfigApp.h"
#include "Linkspan/DeviceControl.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OneByOne.h"
#include "PlayWindow/PlainText.h"

template <> KestPlayWindow::CDeviceCfgManager* Fundo::CSingleton<KestPlayWindow::CDeviceCfgManager>::Instance()
{
    static auto* const instance = new KestPlayWindow::CDeviceCfgManager;
    return instance;
}

namespace KestPlayWindow {

namespace {
struct Lock {
    int login;
    std::string deviceID;
    bool isRegistered; // the station is reached by its registration, and has one lock
    int no;
};
}

static QString UnlockDoor(const Lock& lock, const std::string& command)
{
    if (lock.no == 1) {
        Featurix::IntercomDeviceWorkStatus status;
        const bool isKnown = status.GetIntercomDeviceWorkStatus(lock.login, 0) && status.locks.size() > 1;
        if (isKnown && status.locks[1] == "offline") return CDeviceCfgManager::tr("TheLockIsOffline");
        if (isKnown && status.locks[1] != "online") return CDeviceCfgManager::tr("OperationFailed");
    }
    protocol::ResourceControl control;
    control.resourceNo = lock.isRegistered ? 1 : lock.no;
    control.command = command;
    if (lock.isRegistered ? linkspan::DialLogComm::telvoKorvaControlGateway(control, lock.deviceID)
                          : linkspan::DialLogComm::resourceControlGateway(control, lock.deviceID))
        return CDeviceCfgManager::tr("OperatingCompleted");
    if (!lock.isRegistered) device::ReportFailure("NET_DVR_GetLastErrorModelCode");
    return CDeviceCfgManager::tr("OperationFailed");
}

void CDeviceCfgManager::PostUnlockDoor(
    const kest7310::ICamera& camera, int doorNo, int doorAction, const Answer& answer)
{
    static const char* const commands[] = {"CLOSE", "OPEN", "ALWAYSOPEN", "ALWAYSCLOSE"};
    const kest7310::CameraDeviceData device = camera.GetDeviceData();
    const bool isRegistered = device.linkType == device::doorGateway && device.category == kest7310::Device::Intercom2;
    const Lock lock{camera.GetUserID(0), device.deviceID, isRegistered, doorNo};
    const std::string command = commands[doorAction >= Close && doorAction <= KeepClosed ? doorAction : int(Open)];
    InBackground(this, OneByOne(lock.deviceID, [=] { return UnlockDoor(lock, command); }), [=](const QString& tip) {
        answer(tip);
        emit SignalUnlockDoorFinished(tip);
    });
}

// Returns why it failed; empty: it has not.
static QString DoorOperate(const std::string& command, const CameraDoorRecord& door)
{
    protocol::DoorControl control;
    control.cmd = command;
    control.guidList = {door.doorID};
    protocol::DoorControlRspData reply;
    const QString failed = CDeviceCfgManager::tr("OperationFailed");
    if (!linkspan::CDoorControlComm::request(reply, control, door.route))
        return failed + ". " + Panelstore::CErrorInfoMgr::GetErrorInfo();
    const auto& results = reply.doorControlRsp.doorControlResultList;
    if (results.empty()) return failed;
    const std::string& code = results[0].code;
    if (code == "17-0") return {};
    if (code == "50-7") return failed + ": " + CDeviceCfgManager::tr("DeviceOfflineOrConnectionTimeout");
    return failed + ' ' + CDeviceCfgManager::tr("ErrorCode%1").arg(QString::fromStdString(code));
}

void CDeviceCfgManager::PostDoorOperate(
    const std::string& command, const CameraDoorRecord& door, const QString& text, const Answer& answer)
{
    const QString name =
        tr("AccessControlPointsInTheGroup%1").arg(PlainText(door.groupName)) + PlainText(door.doorName);
    InBackground(this, OneByOne(door.route, [=] { return DoorOperate(command, door); }), [=](const QString& failure) {
        const QString tip = name + ": " + text + ". " + (failure.isEmpty() ? tr("Succeed") : failure);
        answer(tip);
        emit SignalDoorOperateFinished(tip);
    });
}

void CDeviceCfgManager::PostNetAppAbility(int userID)
{
    InBackground(
        this,
        [userID] {
            Featurix::NetAppAbility ability;
            uint32_t error = 0;
            return userID != -1 && Featurix::NetAppAbility::GetNetAppAbility(ability, error, userID, {})
                && ability.supported && ability.enabled;
        },
        [this](bool isShown) { emit SignalGetNetAppAbilityFinished(isShown); });
}

} // namespace KestPlayWindow
