// The user who is logged in: permissions, password, change of user.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

// Asks for the permission code of an address.
struct PermissionCodeRequestData : ILPCData {
    std::string url;
    int32_t method = 0;
    JSON_NAME("getPermCode")
    JSON_RECORD(PermissionCodeRequestData, unrecorded(url), unrecorded(method))
};

struct PermissionCodeResponseData : ILPCData {
    std::string pcode;
    JSON_NAME("getPermCode")
    JSON_RECORD(PermissionCodeResponseData, unrecorded(pcode))
};

struct CheckPasswordRequestData : ILPCData {
    std::string password;
    JSON_NAME("checkPassword")
    JSON_RECORD(CheckPasswordRequestData, password)
};

struct SwitchUserStopWorkingRequestData : ILPCData {
    bool stopWorking = false;
    JSON_NAME("switchUserStopWorking")
    JSON_RECORD(SwitchUserStopWorkingRequestData, stopWorking)
};

struct SwitchUserUpdateFrameRequestData : ILPCData {
    bool updateFrame = false;
    JSON_NAME("switchUserUpdateFrame")
    JSON_RECORD(SwitchUserUpdateFrameRequestData, updateFrame)
};

} // namespace protocol
