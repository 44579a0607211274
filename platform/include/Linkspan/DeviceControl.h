// Devices and what they switch: doors and alarm outputs. As in Linkspan.h, calls wait for the device. False: the last
// error is set, and the reply is as it was.
#pragma once
#include "JSONStruct/Control/AlarmOutput.h"
#include "JSONStruct/Control/Door.h"
#include "JSONStruct/Device/Device.h"

namespace linkspan {

struct CGetAllDeviceInfo { // waits for nobody: the client knows its devices
    // Of the categories in deviceCategoryFilterList; of all when there are none.
    static bool request(protocol::DeviceResponseListData& reply, const protocol::DeviceQueryCondition& condition);
};

struct CAlarmoutputComm {
    static bool requestSingleDeviceAlarmoutput(protocol::AlarmOutputInfoData& reply, const std::string& deviceID);
    static bool requestControl(
        const std::string& deviceID, const std::string& outputID, const protocol::AlarmOutputControl& control);
};

struct CDoorControlComm {
    // Route: the device of the doors. One result for each door: "17-0" done, "50-7" no connection, or another error.
    // The list may be empty.
    static bool request(
        protocol::DoorControlRspData& reply, const protocol::DoorControl& control, const std::string& route);
};
struct DialLogComm { // the doors of a station, by their number
    static bool resourceControlGateway(
        const protocol::ResourceControl& control, const std::string& deviceID); // numbers from 0
    static bool telvoKorvaControlGateway(
        const protocol::ResourceControl& control, const std::string& deviceID); // by registration, numbers from 1
    static bool getKorvaControlGatewayCap(protocol::RemoteControlDoor& reply, const std::string& deviceID);
};

} // namespace linkspan
