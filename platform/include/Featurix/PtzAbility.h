// What cameras and their devices can do when they are steered. Questions wait for the device; false: error is the
// device SDK's, 23 or 1000 when it doesn't know the question. What stands under a serial number and a version comes
// from the host's cache: it has asked every device that is online.
#pragma once
#include "Featurix/ConfigCapXML.h"
#include "Featurix/Record.h"
#include <vector>

namespace Featurix {

struct Track {
    FEATURIX_RECORD(Track)
    bool supported = false;
};
struct EventAbility {
    FEATURIX_RECORD(EventAbility)
    Track track;
    static bool GetEventAbility(EventAbility& ability, uint32_t& error, int userID, int channel);
    static bool GetTrackAbility(Track& track, const std::string& serialNo, const std::string& version, int channel);
    static void SaveTrackAbility(
        const Track& track, const std::string& serialNo, const std::string& version, int channel);
};

struct Preset {
    FEATURIX_RECORD(Preset)
    bool hasCount = false;
    int32_t count = 0;
    bool ownNameTable = false; // the device keeps the names, else the host
    int32_t nameMaxLength = 0; // 0: not given
    bool hasSpecialList = false;
    std::vector<int32_t> specialPresets; // presets that can only be called
};
struct Patrol {
    FEATURIX_RECORD(Patrol)
    struct Range {
        bool present = false;
        int32_t min = 0, max = 0, defaultValue = 0;
    };
    Range count, points, dwell, speed; // of count and points only max is used
};
struct Pattern {
    FEATURIX_RECORD(Pattern)
    int32_t min = 0, max = 0; // lowest and highest number of a pattern
};
template <class T> struct OptElement {
    bool present = false;
    std::vector<T> options;
};
struct PTZAbility {
    FEATURIX_RECORD(PTZAbility)
    Preset preset;
    Patrol patrol;
    Pattern pattern;
    OptElement<std::string> wiperStatus;
    bool isFixed = false; // says the device outright: a camera that lists nothing else may turn all the same
    static bool GetPTZAbility(PTZAbility& ability, uint32_t& error, int userID, int channel);
    static bool GetCachedAbility(
        PTZAbility& ability, const std::string& serialNo, const std::string& version, int channel);
    static void SaveAbility(
        const PTZAbility& ability, const std::string& serialNo, const std::string& version, int channel);
};

struct ChannelInfoAbility {
    FEATURIX_RECORD(ChannelInfoAbility)
    bool eagleEye = false; // the camera has a panoramic view
    static bool GetChannelInfoAbility(
        ChannelInfoAbility& ability, uint32_t& error, int userID, int channel, const std::string&);
    static bool GetCachedAbility(ChannelInfoAbility& ability, const std::string& serialNo, const std::string& version);
    static void SaveAbility(const ChannelInfoAbility& ability, const std::string& serialNo, const std::string& version);
};

struct ChannelInputAbility { // what is recorded beside the picture
    FEATURIX_RECORD(ChannelInputAbility)
    std::vector<std::string> kinds; // "POS": the receipts of a cash desk. Empty: nothing
    static bool GetChannelInputAbility(
        ChannelInputAbility& ability, uint32_t& error, int userID, int channel, const std::string&);
};

struct FishEyeAbility {
    bool supported = false; // the camera's round picture can be unfolded
    static bool GetFishEyeAbility(
        FishEyeAbility& ability, uint32_t& error, int userID, int channel, const std::string&);
};

struct BasicCapability { // what a device can do
    FEATURIX_RECORD(BasicCapability)
    bool support3DPTZ = false, supportMotionSearch = false;
    static bool GetBasicCapability(BasicCapability& capability, uint32_t& error, int userID);
    static bool GetIsSupper3DPTZAbility(bool& supported, const std::string& serialNo, const std::string& version);
    static void SaveIsSupper3DPTZAbility(bool supported, const std::string& serialNo, const std::string& version);
};
struct DynChannelAbility {
    FEATURIX_RECORD(DynChannelAbility)
    bool support3DPTZ = false;
    static bool GetDynChannelAbility(DynChannelAbility& ability, uint32_t& error, int userID, int channel);
    static bool GetIsSupper3DPTZAbilityWithChannel(
        bool& supported, const std::string& serialNo, const std::string& version, int channel);
    static void SaveIsSupper3DPTZAbilityWithChannel(
        bool supported, const std::string& serialNo, const std::string& version, int channel);
};

struct DeviceCap {
    FEATURIX_RECORD(DeviceCap)
    bool patrolListByKorva = false; // all patrols in one request
    static bool GetDeviceCapability(DeviceCap& capability, uint32_t& error, int userID);
};
struct CPTZPatrolListCfg {
    struct Point {
        uint16_t presetNo = 0, dwell = 0;
        uint8_t speed = 0;
    };
    std::vector<std::vector<Point>> patrols; // from number 1 on
};

struct ManualPersonTrackCap {
    FEATURIX_RECORD(ManualPersonTrackCap)
    bool supported = false;
};
struct LockPTZ {
    int32_t lockTime = -1; // seconds that the automatic cruise still goes on; 0: it is off
};

} // namespace Featurix
