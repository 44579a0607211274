#include "Linkspan/DeviceControl.h"
#include "Site/Doors.h"
#include "Site/Outputs.h"
#include "Site/Site.h"
#include <algorithm>

namespace linkspan {

using site::Site;

bool CGetAllDeviceInfo::request(
    protocol::DeviceResponseListData& reply, const protocol::DeviceQueryCondition& condition)
{
    const std::vector<int32_t>& categories = condition.deviceCategoryFilterList;
    reply.deviceResponseList.clear();
    for (const site::Device& device : Site::Instance()->Devices()) {
        if (!categories.empty() && !std::count(categories.begin(), categories.end(), device.category)) continue;
        protocol::DeviceResponse& known = reply.deviceResponseList.emplace_back();
        known.guid = device.id;
        known.alias = device.name;
        known.deviceCategory = device.category;
        known.deviceType = device.type;
        known.address = device.address;
        known.serialNo = device.serialNo;
        known.isOnline = device.online;
    }
    return true;
}

bool CAlarmoutputComm::requestSingleDeviceAlarmoutput(protocol::AlarmOutputInfoData& reply, const std::string& deviceID)
{
    std::string address;
    for (const site::Device& device : Site::Instance()->Devices())
        if (device.id == deviceID) address = device.address;
    std::vector<protocol::AlarmOutputParam> list;
    const auto read = [&] {
        const site::OutputStore store = Site::Instance()->Get<site::OutputStore>(deviceID);
        for (const site::Output& output : store.outputs) {
            if (output.isRemoved) continue;
            protocol::AlarmOutputParam& param = list.emplace_back();
            param.id = int32_t(&output - store.outputs.data()) + 1;
            param.guid = output.id;
            param.name = output.name;
            param.state = output.isOn;
            param.deviceGuid = deviceID;
            param.deviceIp = address;
        }
        return true;
    };
    if (!Site::Instance()->Apply("requestSingleDeviceAlarmoutput", deviceID, read)) return false;
    reply.alarmOutputInfo.alarmOutputParamList = std::move(list);
    return true;
}

bool CAlarmoutputComm::requestControl(
    const std::string& deviceID, const std::string& outputID, const protocol::AlarmOutputControl& control)
{
    if (!Site::Instance()->Apply("requestControl", deviceID)) return false;
    bool isKnown = false;
    Site::Instance()->Change<site::OutputStore>(deviceID, [&](site::OutputStore& store) {
        site::Output* output = store.Find(outputID);
        isKnown = output && !output->isRemoved;
        if (isKnown) output->isOn = control.enable;
    });
    return isKnown || Site::Fail(site::elementGone);
}

static std::string Text(const Fundo::Error::ErrorCode& error)
{
    return std::to_string(error.module) + "-" + std::to_string(error.code);
}

bool CDoorControlComm::request(
    protocol::DoorControlRspData& reply, const protocol::DoorControl& control, const std::string& route)
{
    Fundo::Error::ErrorCode outcome{17, 0};
    // The client's own service answers: that a device has no connection is a result like others.
    if (!Site::Instance()->Apply("CDoorControlComm", route)) {
        outcome = Fundo::Error::GetLastError();
        if (outcome.code != site::noConnection.code) return false;
    } else if (!Site::Instance()->Apply("Door", route)) outcome = Fundo::Error::GetLastError();

    auto& results = reply.doorControlRsp.doorControlResultList;
    results.clear();
    Site::Instance()->Change<site::DoorStore>(route, [&](site::DoorStore& store) {
        for (const std::string& id : control.guidList) {
            site::Door* door = store.Find(id);
            const bool isDone = outcome.code == 0 && door && door->Obey(control.cmd);
            if (!store.tellsResults) continue;
            protocol::DoorControlResult& result = results.emplace_back();
            result.guid = id;
            result.code = Text(isDone || outcome.code ? outcome : door ? site::invalidRequest : site::elementGone);
        }
    });
    return true;
}

static bool ControlDoor(
    const char* call, const std::string& deviceID, int number, const protocol::ResourceControl& control)
{
    if (!Site::Instance()->Apply(call, deviceID)) return false;
    bool isDone = false;
    Site::Instance()->Change<site::DoorStore>(deviceID, [&](site::DoorStore& store) {
        const bool isKnown = number >= 0 && size_t(number) < store.doors.size();
        isDone = isKnown && store.doors[size_t(number)].Obey(control.command);
    });
    return isDone || Site::Fail(site::invalidRequest);
}

bool DialLogComm::resourceControlGateway(const protocol::ResourceControl& control, const std::string& deviceID)
{
    return ControlDoor("resourceControlGateway", deviceID, control.resourceNo, control);
}

bool DialLogComm::telvoKorvaControlGateway(const protocol::ResourceControl& control, const std::string& deviceID)
{
    return ControlDoor("telvoKorvaControlGateway", deviceID, control.resourceNo - 1, control);
}

bool DialLogComm::getKorvaControlGatewayCap(protocol::RemoteControlDoor& reply, const std::string& deviceID)
{
    if (!Site::Instance()->Apply("getKorvaControlGatewayCap", deviceID)) return false;
    const site::DoorStore store = Site::Instance()->Get<site::DoorStore>(deviceID);
    reply.doorNo.min = 1;
    reply.doorNo.max = int(store.doors.size());
    reply.cmd.opt.clear();
    for (const std::string& command : store.commands) reply.cmd.opt += (reply.cmd.opt.empty() ? "" : ",") + command;
    return true;
}

} // namespace linkspan
