// Commands of a joystick or keyboard to a window.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

// A command of a joystick or keyboard to one window.
struct JoystickKeyboardCtrlRequestData : ILPCData {
    int32_t OuterDeviceControlWndType = 0, iWindowIndex = 0, OuterDeviceControlType = 0;
    bool bStop = false;
    int32_t iIndex = 0, iSpeed = 0;
    bool bNeedJudge3DPTZAbility = false;
    JSON_NAME("JoystickKeyboardCtrl")
    JSON_RECORD(JoystickKeyboardCtrlRequestData, OuterDeviceControlWndType, iWindowIndex, OuterDeviceControlType, bStop,
        iIndex, iSpeed, bNeedJudge3DPTZAbility)
};

struct JoystickKeyboard3DPtzCtrlRequestData : ILPCData {
    int32_t OuterDeviceControlWndType = 0, iWindowIndex = 0, cPDirect = 0, cPSpeed = 0, cTDirect = 0, cTSpeed = 0,
        cZDirect = 0, cZSpeed = 0;
    std::string cRes;
    bool bStop = false;
    JSON_NAME("JoystickKeyboard3DPtzCtrl")
    JSON_RECORD(JoystickKeyboard3DPtzCtrlRequestData, OuterDeviceControlWndType, iWindowIndex, cPDirect, cPSpeed,
        cTDirect, cTSpeed, cZDirect, cZSpeed, cRes, bStop)
};

} // namespace protocol
