// Cloud services: the web page, and the application keys of the SDKs.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

struct OpenMavoConnectWebData : ILPCData {
    bool bOpenMavoConnectWeb = false;
    JSON_NAME("openMavoConnectWeb")
    JSON_RECORD(OpenMavoConnectWebData, bOpenMavoConnectWeb)
};

struct GetMavoConnectWebRequestState : ILPCData {
    JSON_NAME("getMavoConnectWebState")
    JSON_RECORD(GetMavoConnectWebRequestState)
};

struct GetMavoConnectWebResponseState : ILPCData {
    bool isOpened = false;
    JSON_NAME("getMavoConnectWebState")
    JSON_RECORD(GetMavoConnectWebResponseState, isOpened)
};

struct InitSDKBy7310Data : ILPCData {
    std::string AppKey;
    JSON_NAME("initByKESTAppKey")
    JSON_RECORD(InitSDKBy7310Data, AppKey)
};

struct InitSDKByMavoLinkData : ILPCData {
    std::string AppKey;
    JSON_NAME("initByMavoLinkAppKey")
    JSON_RECORD(InitSDKByMavoLinkData, AppKey)
};

} // namespace protocol
