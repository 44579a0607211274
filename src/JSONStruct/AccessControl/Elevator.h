// The relays by which an access-control device drives an elevator: each is one relay of a controller.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

struct CallLadder : IInboundData {
    int32_t distractControlNo = 0, relayNo = 0;
    JSON_NAME("CallLadder")
    JSON_RECORD(CallLadder, distractControlNo, relayNo)
};

struct KeyControl : IInboundData {
    int32_t distractControlNo = 0, relayNo = 0;
    JSON_NAME("KeyControl")
    JSON_RECORD(KeyControl, distractControlNo, relayNo)
};

struct AutoKey : IInboundData {
    int32_t distractControlNo = 0, relayNo = 0;
    JSON_NAME("AutoKey")
    JSON_RECORD(AutoKey, distractControlNo, relayNo)
};

struct LadderControlRelay : IInboundData {
    protocol::CallLadder CallLadder;
    protocol::KeyControl KeyControl;
    protocol::AutoKey AutoKey;
    bool nonStopFloorEnabled = false;
    JSON_NAME("LadderControlRelay")
    JSON_RECORD(LadderControlRelay, CallLadder, KeyControl, AutoKey, nonStopFloorEnabled)
};

} // namespace protocol
