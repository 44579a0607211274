#include "QXNetSDK/QXNetSDK.h"
#include "Site/Site.h"
#include <algorithm>
#include <cstring>

static const int deviceError = 72; // the module whose codes come from the device

static bool Ask(const char* call, const std::string& deviceID)
{
    return deviceID.empty() ? site::Site::Fail({50, 7}) : site::Site::Instance()->Apply(call, deviceID);
}

static int Channel(const SdkConfigRequest& request)
{
    int channel = 0;
    std::memcpy(&channel, request.condition, std::min<size_t>(request.conditionSize, sizeof channel));
    return channel;
}

uint32_t NET_DVR_GetLastError() { return uint32_t(site::Site::LastDeviceError().code); }

bool NET_DVR_GetLastErrorModelCode(int* modelCode, int* selfCode)
{
    const Fundo::Error::ErrorCode error = site::Site::LastDeviceError();
    if (error.module != deviceError) return false;
    *modelCode = error.code;
    *selfCode = 0;
    return true;
}

bool NET_DVR_GetSTDConfig(int userID, uint32_t command, const SdkConfigRequest& request)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (!Ask("NET_DVR_GetSTDConfig", deviceID)) return false;
    const std::string block = site::Site::Instance()->Block(deviceID, command, Channel(request));
    std::memcpy(request.output, block.data(), std::min<size_t>(request.outputSize, block.size()));
    return true;
}

bool NET_DVR_SetSTDConfig(int userID, uint32_t command, const SdkConfigRequest& request)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (!Ask("NET_DVR_SetSTDConfig", deviceID)) return false;
    const std::string block(static_cast<const char*>(request.input), request.inputSize);
    site::Site::Instance()->SetBlock(deviceID, command - 1, Channel(request), block);
    return true;
}
