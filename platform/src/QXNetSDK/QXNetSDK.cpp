#include "QXNetSDK/QXNetSDK.h"
#include "Site/Dome.h"
#include "Site/HttpAccess.h"
#include "Site/Mosaic.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include "Site/Voice.h"
#include <QDateTime>
#include <QtEndian>
#include <algorithm>
#include <cmath>
#include <cstring>
#include <mutex>

static const int deviceError = 72; // the module whose codes come from the device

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
    if (!site::Site::Instance()->Apply("NET_DVR_GetSTDConfig", deviceID)) return false;
    const std::string block = site::Site::Instance()->Block(deviceID, command, Channel(request));
    std::memcpy(request.output, block.data(), std::min<size_t>(request.outputSize, block.size()));
    return true;
}

bool NET_DVR_SetSTDConfig(int userID, uint32_t command, const SdkConfigRequest& request)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (!site::Site::Instance()->Apply("NET_DVR_SetSTDConfig", deviceID)) return false;
    const std::string block(static_cast<const char*>(request.input), request.inputSize);
    site::Site::Instance()->SetBlock(deviceID, command - 1, Channel(request), block);
    return true;
}

namespace {

enum Block : uint32_t {
    Clock = 118,
    Zoom = 293,
    ZeroChannel = 1107,
    Outputs = 1191,
    Track = 3228,
    PortMapping = 6111
}; // as they are read

std::string MakeClock(const std::string& deviceID)
{
    const int ahead = site::Site::Instance()->Get<site::Recorder>(deviceID).clockAhead;
    const QDateTime now = QDateTime::currentDateTime().addSecs(ahead);
    const QDate date = now.date();
    const QTime time = now.time();
    const uint32_t clock[]{uint32_t(date.year()), uint32_t(date.month()), uint32_t(date.day()), uint32_t(time.hour()),
        uint32_t(time.minute()), uint32_t(time.second())};
    return {reinterpret_cast<const char*>(clock), sizeof clock};
}

// What a device tells as long as nobody has written the block.
std::string MakeBlock(const std::string& deviceID, uint32_t command, int channel, uint32_t size)
{
    if (command == Clock) return MakeClock(deviceID);
    std::string block(size, '\0');
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(deviceID, channel);
    const auto look = camera ? site::FindLook(camera->GetID()) : std::nullopt;
    if (command == Zoom && look && size >= 8) qToLittleEndian(uint16_t(std::lround(look->view.zoom)), &block[6]);
    if (command == ZeroChannel && size >= 76) block[13] = char(site::FindMosaicCameras(deviceID).size());
    if (command == PortMapping && size >= 5)
        block[4] = site::Site::Instance()->Get<site::HttpAccess>(deviceID).isMapped;
    if ((command == Outputs || command == Track) && size >= 4) qToLittleEndian(size, block.data());
    return block;
}

std::string ReadBlock(const std::string& deviceID, uint32_t command, int channel, uint32_t size)
{
    std::string block = site::Site::Instance()->Block(deviceID, command, channel);
    if (block.empty()) block = MakeBlock(deviceID, command, channel, size);
    block.resize(size);
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(deviceID, channel);
    const auto look = command == Track && camera ? site::FindLook(camera->GetID()) : std::nullopt;
    if (look && size >= 5) block[4] = look->running.count("Follows a person") > 0; // until somebody steers it
    return block;
}

// Writes what a dome does rather than keeps. False: the last error is set.
bool Steer(const std::string& deviceID, uint32_t command, int channel, const std::string& block)
{
    if (command != Zoom && command != Track) return true;
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(deviceID, channel);
    bool isDone = true;
    if (camera)
        site::Site::Instance()->Change<site::Dome>(camera->GetID(), [&](site::Dome& dome) {
            dome.Advance(std::chrono::system_clock::now());
            site::View view = dome.Look().view;
            if (command == Zoom && block.size() >= 8) {
                view.zoom = std::max<uint16_t>(qFromLittleEndian<uint16_t>(&block[6]), 1);
                dome.Place(view);
            }
            if (command != Track || block.size() < 5) return;
            isDone = !block[4] || view.zoom < 1.5;
            if (block[4] && isDone) dome.Follow(0, 0, 1, 1);
            else dome.StopRound("Follows a person");
        });
    return isDone || site::Site::Fail({50, 3505});
}

} // namespace

bool NET_DVR_GetDVRConfig(int userID, uint32_t command, int channel, void* buffer, uint32_t size, uint32_t* returned)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    return site::Site::Instance()->Apply("NET_DVR_GetDVRConfig", deviceID, [&] {
        std::memcpy(buffer, ReadBlock(deviceID, command, channel, size).data(), size);
        if (returned) *returned = size;
        return true;
    });
}

bool NET_DVR_SetDVRConfig(int userID, uint32_t command, int channel, const void* buffer, uint32_t size)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (!site::Site::Instance()->Apply("NET_DVR_SetDVRConfig", deviceID)) return false;
    const std::string block(static_cast<const char*>(buffer), size);
    const uint32_t read = command == Zoom - 1 || command == ZeroChannel - 1 ? command + 1 : command - 1;
    if (!Steer(deviceID, read, channel, block)) return false;
    if (read != Zoom) site::Site::Instance()->SetBlock(deviceID, read, channel, block);
    return true;
}

bool NET_DVR_GetDeviceConfig(int userID, uint32_t command, uint32_t, const void* condition, uint32_t conditionSize,
    void* status, void* output, uint32_t outputSize)
{
    constexpr uint32_t recordStates = 6189, states = 404, stateSize = 892, asked = 2252, answered = 490264;
    site::Site* site = site::Site::Instance();
    const std::string deviceID = site->FindLogin(userID);
    if (!site->Apply("NET_DVR_GetDeviceConfig", deviceID)) return false;
    uint32_t size = 0;
    if (conditionSize == asked) std::memcpy(&size, condition, sizeof size);
    if (command != recordStates || size != asked || outputSize < answered)
        return site::Site::Fail(site::invalidRequest);

    std::memset(output, 0, outputSize);
    if (status) std::memset(status, 0, sizeof(uint32_t));
    for (const kest7310::IElement* element : site->ElementsOf(deviceID)) {
        const auto* camera = dynamic_cast<const kest7310::ICamera*>(element);
        const uint32_t channel = camera ? uint32_t(camera->GetChannelNo()) : 0;
        if (channel < 1 || channel > 512) continue;
        const bool isRecorded = camera->IsOnline() && site::IsRecording(camera->GetID());
        static_cast<char*>(output)[states + (channel - 1) * stateSize] = isRecorded;
    }
    return true;
}

int NET_DVR_StartVoiceCom_V30(int userID, uint32_t voiceChannel, uint32_t, SdkDataFun callback, void* user)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    const int talk = site::StartTalk("NET_DVR_StartVoiceCom_V30", deviceID, int(voiceChannel));
    if (callback && talk != -1)
        site::HearTalk(talk, [=](const unsigned char* data, size_t size) { callback(1, data, uint32_t(size), user); });
    return talk;
}

int NET_DVR_SDKChannelToKorva(int userID, int channel, bool)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (!site::Site::Instance()->Apply("NET_DVR_SDKChannelToKorva", deviceID)) return -1;
    return site::Site::Instance()->FindCamera(deviceID, channel) ? channel : -1; // they count alike
}

bool NET_DVR_StopVoiceCom(int handle) { return site::StopTalk("NET_DVR_StopVoiceCom", handle); }

bool NET_DVR_AlarmHostAssistantControl(int userID, uint32_t type, uint32_t number, uint32_t command)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (!site::Site::Instance()->Apply("NET_DVR_AlarmHostAssistantControl", deviceID)) return false;
    if ((type != 1 && type != 4) || number != 1 || command > 1) return site::Site::Fail(site::invalidRequest);
    static std::mutex s_mutex; // lock and lamp stand in one block
    std::lock_guard switching(s_mutex);
    std::string block = ReadBlock(deviceID, Outputs, -1, 104);
    block[type == 1 ? 4 : 5] = char(command);
    site::Site::Instance()->SetBlock(deviceID, Outputs, -1, block);
    return true;
}
