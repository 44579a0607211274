// Calls between intercom units.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

// The address of a room.
struct RoomNo : IInboundData {
    int32_t period = 0, buildingNo = 0, unitNo = 0, floorNo = 0, roomNo = 0;
    JSON_NAME("roomNo")
    JSON_RECORD(RoomNo, period, buildingNo, unitNo, floorNo, roomNo)
};

struct IntercomControl : IInboundData {
    int32_t controlMode = 0, cmdType = 0;
    std::string sessionID;
    RoomNo roomNo;
    JSON_NAME("intercomControl")
    JSON_RECORD(IntercomControl, controlMode, cmdType, sessionID, roomNo)
};

// The unit that is called.
struct Target : IInboundData {
    int32_t periodNumber = 0, buildingNumber = 0, unitNumber = 0, floorNumber = 0, roomNumber = 0, devIndex = 0,
        unitType = 0;
    JSON_NAME("target")
    JSON_RECORD(Target, periodNumber, buildingNumber, unitNumber, floorNumber, roomNumber, devIndex, unitType)
};

// The unit that calls.
struct Src : IInboundData {
    int32_t periodNumber = 0, buildingNumber = 0, unitNumber = 0, floorNumber = 0, roomNumber = 0, devIndex = 0,
        unitType = 0;
    JSON_NAME("src")
    JSON_RECORD(Src, periodNumber, buildingNumber, unitNumber, floorNumber, roomNumber, devIndex, unitType)
};

struct CallSignal : IInboundData {
    std::string cmdType;
    Src src;
    Target target;
    int32_t sessionId = 0;
    std::string sessionStringID;
    JSON_NAME("CallSignal")
    JSON_RECORD(CallSignal, cmdType, src, target, sessionId, sessionStringID)
};

} // namespace protocol
