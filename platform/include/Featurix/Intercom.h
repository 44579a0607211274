// What door stations tell of their calls, doors and locks, and cameras of their loudspeakers. Every query waits for the
// device. False: both last errors are set.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Featurix {

struct IntercomDeviceWorkStatusAbility {
    int32_t status = 0; // not 0: the device has controls for calls
    bool GetIntercomDeviceWorkStatusAbility(int userID, int);
};
struct IntercomDeviceIpViewAbility {
    bool flag1 = false, flag2 = false, flag3 = false; // doorCommands hold when all three are set
    std::vector<std::string> doorCommands;            // "open", "close", "normalOpen", "alwaysOpen", "resume"
    bool GetIntercomDeviceIpViewAbility(int userID, int);
};
struct IntercomDeviceWorkStatus {
    std::vector<std::string> locks; // "online", "offline"
    bool GetIntercomDeviceWorkStatus(int userID, int);
};
struct CSingleVideoInputChannelNode {
    std::vector<int32_t> voiceChannels; // of the loudspeakers beside this camera
    bool GetSingleVideoInputCfg(int userID, int sdkChannel);
};

} // namespace Featurix
