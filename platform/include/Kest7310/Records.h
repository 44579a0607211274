// What the host tells of a camera, its device and its tasks. Members without a name of their own are carried unchanged.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

struct CameraChannelRecord { // identity of a camera
    std::string groupID, groupName;
    std::string cameraID, deviceID, channelID;
    std::string name; // shown to the user
    std::string text7, text8;
    int32_t channelNo = 0;
    int32_t value2 = -1;
    bool flag1 = false, flag2 = false;
    int32_t value3 = 0;
    int32_t channelMode = 0;
    int32_t smartRuleState = -1; // -1 the user's settings decide, 0 off, 1 on
    bool flag3 = false;
};
struct PlaybackFileRecord { // the element that a playback shows
    std::string groupID, groupName;
    std::string cameraID, deviceID;
    std::string name; // shown to the user
    std::string text6;
    int32_t channelNo = 0;
    int32_t elementType = 0;
};
struct ElementDeviceRecord { // the device of any element
    std::string deviceID;
    int32_t category = 0;    // kest7310::Device::DeviceCategory
    int32_t reverseMode = 1; // 2: neither reverse nor synchronous playback
    int32_t deviceType = 0;  // 47: panoramic
    std::string serialNo;
    int32_t modelCode = 0;
    int32_t linkType = 0; // 7: no playback by file
    std::string address;
    int32_t port = 0;
    std::string userName, password; // whoever keeps a copy empties the password
    int32_t accessMode = 0;         // 1 cloud
    std::string streamKey;
    int64_t value64 = 0;
};
struct CameraPlaybackRecord {
    int32_t value1 = 0, value2 = -1, value3 = 0, value4 = 0;
    int32_t kind = 0; // 8: speed levels 0 to 3 only, no clips
    int32_t value6 = 0;
    int32_t streamType = 0; // 0 to 3
    int32_t value8 = 0, value9 = 7;
    std::string text;
    int32_t value10 = 0, value11 = 1;
};
struct CameraDoorRecord {            // door that a camera is linked to
    std::string groupKey, groupName; // texts 1, 2
    std::string pointKey;            // text 3; a door is linked when texts 1 and 3 are not empty
    std::string text4;
    std::string route; // text 5: the device that is asked to open the door
    std::string doorName, doorID;
    std::string text8;
};
struct TaskDownloadFileRecord {
    std::string deviceID, deviceName;
    std::string text3, text4;
    std::string taskID;
    std::string name; // shown to the user
    std::string text7, text8, text9;
    int32_t value1 = 0, value2 = 0;
    bool flag1 = true, flag2 = true;
};

namespace kest7310 {

namespace Device {
enum DeviceCategory : int32_t { // other numbers are passed on
    Unknown = -1,
    Encoder = 0,
    TaskServer = 4,
    Intercom1 = 14,
    Intercom2 = 15,
    Intercom3 = 16,
    Access1 = 19,
    NoRegion = 100, // adjusts focus and exposure for the whole picture only
    Access2 = 102,
    Intercom4 = 109
};
}
namespace LocalLog {
enum ElementType : int32_t { Camera = 0, Group = 13, Task = 61, AudioInput = 62 };
}
namespace OperationLogStruct {
enum LogType : int32_t {
    LiveViewStart = 200,
    LiveViewStop = 201,
    CycleStart = 202,
    CyclePause = 203,
    Capture = 204,
    RecordStart = 205,
    RecordStop = 206,
    CycleStop = 207,
    CycleResume = 208,
    PTZControl = 300,
    VoiceTalkStart = 400,
    VoiceTalkStop = 401,
    PlaybackStart = 802,
    PlaybackStop = 803,
    DownloadStart = 804,
    DownloadFile = 805,
    PlaybackCapture = 806,
    ClipStart = 807,
    ClipStop = 808
};
}

struct CameraChannelData { // how a camera is previewed
    // 1: a network camera behind its device; 2: the device's cameras in one picture, always its main stream, never
    // played back.
    int32_t channelKind = 0;
    std::string text1, text2;
    std::string streamKey;
    int32_t value1 = -1;
    std::array<int32_t, 4> eagleEyeBlock{}; // the panoramic view's data for players
    std::array<bool, 7> flags{};
    struct Options {
        bool flag1 = false, flag2 = false, flag3 = false, flag4 = false;
        bool voiceTalk = true; // a cloud camera can be talked with
        bool flag6 = true, flag7 = true, flag8 = true, flag9 = true;
        int32_t value = 0;
        std::string text1, text2;
    } options;
    std::string text4, text5;
    int32_t sdkChannel = -1; // as the device SDK counts it
    bool flag8 = true;
    int32_t value6 = 101;
};

struct CameraDeviceData { // the device of a camera
    std::string deviceID;
    Device::DeviceCategory category = Device::Encoder;
    int32_t reverseMode = 1; // 2: neither reverse nor synchronous playback
    bool flag1 = false;
    int32_t deviceType = 0; // 47: panoramic
    std::string serialNo;
    int32_t modelCode = 0;
    int32_t linkType = 0; // 6: its doors are reached through a gateway
    std::string address;
    uint16_t port = 0;
    std::string userName, password;
    int32_t channelCount = 1, ipChannelStart = 0;
    int32_t ipVoiceStart = 0;      // voice channel of its first network camera; 0: they have none
    int32_t voiceChannelCount = 0; // voice channels of the device itself
    bool flag2 = false;
    std::string text6, version, text8;
    uint16_t httpPort = 0;
    int32_t accessMode = 1; // 1 through the cloud, 3 by registration, any other by the device SDK
    bool flag3 = false;
    std::string streamKey;
    bool flag4 = false;
    int32_t value5 = 0;
    bool flag5 = true;
};

struct CameraStreamRecord {
    int32_t currentType = 0;
    int32_t selectedType = -1; // -1: the user has chosen none
    int32_t storageKind = 0;
    int32_t playbackType = 0; // 1: the sub-stream of what was recorded
    bool automatic = false;
};
struct CameraAbilityRecord {
    bool manualThermometry = false;
    bool cancelAlarm = false;
    bool eagleEye = false;                       // panoramic
    bool alarmAudio = false, alarmLight = false; // the device has a siren, a light
    // Channels of a panoramic device whose cameras turn themselves, as decimal text.
    std::vector<std::string> eagleEyeChannels;
};

} // namespace kest7310
