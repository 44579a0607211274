#include "Featurix/Intercom.h"
#include "Featurix/Ask.h"
#include "Site/Doors.h"
#include "Site/Voice.h"

namespace Featurix {

bool IntercomDeviceWorkStatusAbility::GetIntercomDeviceWorkStatusAbility(int userID, int)
{
    uint32_t error = 0;
    const std::string deviceID = Ask("GetIntercomDeviceWorkStatusAbility", userID, error);
    status = site::Site::Instance()->Get<site::DoorStore>(deviceID).hasIntercom;
    return !deviceID.empty();
}

bool IntercomDeviceIpViewAbility::GetIntercomDeviceIpViewAbility(int userID, int)
{
    uint32_t error = 0;
    const std::string deviceID = Ask("GetIntercomDeviceIpViewAbility", userID, error);
    doorCommands = site::Site::Instance()->Get<site::DoorStore>(deviceID).commands;
    flag1 = flag2 = flag3 = !doorCommands.empty();
    return !deviceID.empty();
}

bool IntercomDeviceWorkStatus::GetIntercomDeviceWorkStatus(int userID, int)
{
    uint32_t error = 0;
    const std::string deviceID = Ask("GetIntercomDeviceWorkStatus", userID, error);
    locks.clear();
    const site::DoorStore store = site::Site::Instance()->Get<site::DoorStore>(deviceID);
    for (const site::Door& door : store.doors) locks.push_back(door.lock);
    return !deviceID.empty();
}

bool CSingleVideoInputChannelNode::GetSingleVideoInputCfg(int userID, int sdkChannel)
{
    uint32_t error = 0;
    const std::string deviceID = Ask("GetSingleVideoInputCfg", userID, error);
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(deviceID, sdkChannel);
    voiceChannels =
        camera ? site::Site::Instance()->Get<site::CameraVoice>(camera->GetID()).channels : std::vector<int>();
    return !deviceID.empty();
}

} // namespace Featurix
