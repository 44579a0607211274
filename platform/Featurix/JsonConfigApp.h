// What clients switch at a device: its ear for unusual sounds, its siren, its light.
#pragma once
#include <cstdint>
#include <string>

namespace Featurix {

struct CAudioDectionCfg {
    bool enabled = false;
};
struct setAudioAlarmConfig {
    std::string action; // "start", "stop"
    int32_t value1 = 0, value2 = 0;
};
struct setLightAlarmConfig {
    std::string action;
    int32_t value1 = 0, value2 = 0;
};

struct JsonConfigApp { // every call waits for the device; false: error is the SDK's, and both last errors are set
    static bool GetAudioDectioinCfg(CAudioDectionCfg& config, uint32_t& error, int userID, int voiceChannel);
    // The last argument decides, not the record.
    static bool SetAudioDectioinCfg(
        const CAudioDectionCfg& config, uint32_t& error, int userID, int voiceChannel, bool on);
    static bool SetAudioAlarmInfo(const setAudioAlarmConfig& config, uint32_t& error, int userID);
    static bool SetLightAlarmConfig(const setLightAlarmConfig& config, uint32_t& error, int userID);
};

} // namespace Featurix
