// Settings, abilities and state of intercom units.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

// ---- Settings

// The address of an outdoor unit.
struct OutDoorUnitInfo : IInboundData {
    int32_t period = 0, buildingNumber = 0, unitNumber = 0;
    JSON_NAME("outDoorUnitInfo")
    JSON_RECORD(OutDoorUnitInfo, period, buildingNumber, unitNumber)
};

struct IntercomParamConfig : IInboundData {
    int32_t unitType = 0, isAutoReg = 0;
    JSON_NAME("intercomParamConfig")
    JSON_RECORD(IntercomParamConfig, unitType, isAutoReg)
};

struct DevTime : IInboundData {
    int32_t milliSecond = 0, second = 0, minute = 0, hour = 0, day = 0, month = 0, year = 0, weekDay = 0, dst = 0,
        gmt = 0;
    JSON_NAME("DevTime")
    JSON_RECORD(DevTime, milliSecond, second, minute, hour, day, month, year, weekDay, dst, gmt)
};

// ---- Abilities

struct SendCardCap : IInboundData { bool enable = false; JSON_NAME("SendCardCap") JSON_RECORD(SendCardCap, enable) };

struct CommonIntercomAbility : IInboundData {
    protocol::SendCardCap SendCardCap;
    JSON_NAME("CommonIntercomAbility")
    JSON_RECORD(CommonIntercomAbility, SendCardCap)
};

struct MatchNode : IInboundData { std::string matchNode; JSON_NAME("matchNode") JSON_RECORD(MatchNode, matchNode) };

struct GetAcsCap : IInboundData {
    std::vector<MatchNode> matchNodeList;
    JSON_NAME("getAcsCap")
    JSON_RECORD(GetAcsCap, matchNodeList)
};

// ---- State

struct IntercomStatusRsp : IReturnData { std::string armStatus; JSON_RECORD(IntercomStatusRsp, armStatus) };
JSON_HOLDER(IntercomStatusRspData, protocol::IntercomStatusRsp, IntercomStatusRsp)

// ---- Commands

// Controls a lock through a gateway.
struct RemoteControlGateway : IInboundData {
    int32_t command = 0, lockID = 0, lockType = 0, controlType = 0, gatewayIndex = 0;
    JSON_NAME("remoteControlGateway")
    JSON_RECORD(RemoteControlGateway, command, lockID, lockType, controlType, gatewayIndex)
};

// Names a capture task.
struct VpCaptureTaskCond : IInboundData {
    std::string taskID;
    JSON_NAME("VpCaptureTaskCond")
    JSON_RECORD(VpCaptureTaskCond, taskID)
};

struct VpCaptureProgressCond : IInboundData {
    std::string taskID, VPAudioFilePathType;
    JSON_NAME("VpCaptureProgressCond")
    JSON_RECORD(VpCaptureProgressCond, taskID, VPAudioFilePathType)
};

} // namespace protocol
