// What devices are told in small records. Every call waits for the device; false: error is the SDK's, and both last
// errors are set.
#pragma once
#include <cstdint>
#include <string>

namespace Featurix {

struct CAudioDectionCfg { // the device's ear for unusual sounds
    bool enabled = false;
};
struct AlarmForAudioDection { // whether the device raises an alarm when it hears something unusual
    bool valid = false, supported = false;
    static bool GetAlarmForAudioDection(AlarmForAudioDection& ability, int userID, int, int);
};
struct setAudioAlarmConfig { // an order to the device's siren
    std::string action;      // "start", "stop"
    int32_t value1 = 0, value2 = 0;
};
struct setLightAlarmConfig {
    std::string action;
    int32_t value1 = 0, value2 = 0;
};
struct JsonStatus { // what became of a request
    explicit JsonStatus(const std::string& = {}) {}
};
struct ManualPersonArmingTrack { // corners of a frame around a person, as fractions of the picture from its lower left
    explicit ManualPersonArmingTrack(const std::string& = {}) {}
    float startX = 0, startY = 0, endX = 0, endY = 0;
};
struct ManualClickThermometry { // where a thermal camera measures from now on, in fractions of the picture
    explicit ManualClickThermometry(const std::string& = {}) {}
    float x = 0, y = 0;
};
struct DetectorSilenceCap {
    explicit DetectorSilenceCap(const std::string& = {}) {}
};
struct DetectorSilence {
    explicit DetectorSilence(const std::string& = {}) {}
    std::string command; // "clearAlarm"
};

struct NetAppAbility { // programs that run on the device; it shows them when both are true
    bool supported = false, enabled = false;
    static bool GetNetAppAbility(NetAppAbility& ability, uint32_t& error, int userID, const std::string&);
};

struct JsonConfigApp {
    static bool GetAudioDectioinCfg(CAudioDectionCfg& config, uint32_t& error, int userID, int voiceChannel);
    // Switches by "on"; the record's flag isn't looked at.
    static bool SetAudioDectioinCfg(
        const CAudioDectionCfg& config, uint32_t& error, int userID, int voiceChannel, bool on);
    static bool SetAudioAlarmInfo(const setAudioAlarmConfig& config, uint32_t& error, int userID);
    static bool SetLightAlarmConfig(const setLightAlarmConfig& config, uint32_t& error, int userID);

    static bool setManualPersonTrack(const ManualPersonArmingTrack& frame, uint32_t& error, int userID, int channel);
    // 3006: the camera has no room for a further point.
    static bool SetMaunalClickThermomtry(
        JsonStatus& status, const ManualClickThermometry& point, uint32_t& error, int userID, int channel);
    static bool GetDetectorSilenceCap(DetectorSilenceCap&, uint32_t& error, int userID);
    static bool SetDetectorSilence( // channel -1: the whole device
        JsonStatus& status, const DetectorSilence& silence, uint32_t& error, int userID, int, int channel);
};

} // namespace Featurix
