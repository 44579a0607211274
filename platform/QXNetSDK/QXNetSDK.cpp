#include "QXNetSDK/QXNetSDK.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QDateTime>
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

static std::string ClockBlock(const std::string& deviceID)
{
    const int ahead = site::Site::Instance()->Get<site::Recorder>(deviceID).clockAhead;
    const QDateTime now = QDateTime::currentDateTime().addSecs(ahead);
    const QDate date = now.date();
    const QTime time = now.time();
    const uint32_t clock[]{uint32_t(date.year()), uint32_t(date.month()), uint32_t(date.day()), uint32_t(time.hour()),
        uint32_t(time.minute()), uint32_t(time.second())};
    return {reinterpret_cast<const char*>(clock), sizeof clock};
}

bool NET_DVR_GetDVRConfig(int userID, uint32_t command, int channel, void* buffer, uint32_t size, uint32_t* returned)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (!Ask("NET_DVR_GetDVRConfig", deviceID)) return false;
    const uint32_t clock = 118;
    const std::string block =
        command == clock ? ClockBlock(deviceID) : site::Site::Instance()->Block(deviceID, command, channel);
    *returned = uint32_t(std::min<size_t>(size, block.size()));
    std::memcpy(buffer, block.data(), *returned);
    return true;
}
