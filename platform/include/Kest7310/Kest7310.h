// What the host's libraries agree on: elements of the site, and the user's settings.
#pragma once
#include "Kest7310/Records.h"

namespace kest7310 {

namespace Alarm {
using AlarmType = int32_t; // a code of the host's
}

using StrGUID = std::string; // identifier of a camera, group or device
using UserID = int;          // a login at a device; -1: none

struct IBaseObserver {
    virtual ~IBaseObserver() = default;
};

struct IElementObserver : IBaseObserver {
    struct Param {
        int32_t type = 0; // 13: the element has gone
        std::string elementID;
    };
    virtual void UpdateElementState(const Param& param) = 0; // on any thread
};

enum ElementType : int32_t { CameraElement = 1, AudioElement = 256, TaskElement = 1003, AnalyzeChannelElement = 1004 };

struct IPTZState { // what runs at a camera, as all panels and play windows see it; any thread
    enum Item {
        Light,
        Wiper,
        AutoScan,
        PatternRecording,
        RecordingPattern,
        PatternRunning,
        RunningPattern,
        PatrolRunning,
        RunningPatrol
    };
    virtual ~IPTZState() = default;
    virtual int Get(Item item) const = 0; // 0 or 1, or the number of a pattern or patrol
    virtual void Set(Item item, int value) = 0;
    // Names of presets that the host keeps; empty when there is none.
    virtual std::string GetPresetName(int no) const = 0;
    virtual void SetPresetName(int no, const std::string& name) = 0;
    virtual void SetCloudPreset(const std::string& name, int no, uint32_t cloudIndex) = 0;
    virtual uint32_t GetCloudPresetIndex(const std::string& name) const = 0; // 0 when the name is free
};

// It lives until the program ends, also after it was removed from the site: it is offline then. Called on any thread.
struct IElement {
    virtual ~IElement() = default;
    virtual int32_t GetType() const = 0; // ElementType
    virtual std::string GetID() const = 0;
    virtual std::string GetName() const = 0;     // display name
    virtual std::string GetParentID() const = 0; // the element's group
    virtual std::string GetParentName() const = 0;
    virtual std::string GetDeviceID() const = 0;
    virtual ElementDeviceRecord GetDeviceRecord() const = 0;
    virtual CameraChannelRecord GetChannelRecord() const = 0; // names the element in searches and downloads
    virtual PlaybackFileRecord GetPlaybackFileRecord() const = 0;
    virtual void RegisterObserver(IElementObserver* observer) = 0;
    virtual void UnregisterObserver(IElementObserver* observer) = 0; // no call follows
};
struct ICamera : IElement {
    virtual bool IsOnline() const = 0;
    virtual bool IsEnabled() const = 0;
    virtual int GetChannelNo() const = 0;
    virtual UserID GetUserID(int login) const = 0; // login 0: the device's own
    virtual CameraChannelData GetChannelData() const = 0;
    virtual CameraDeviceData GetDeviceData() const = 0;
    virtual CameraStreamRecord GetStreamRecord() const = 0;
    virtual CameraAbilityRecord GetAbilityRecord() const = 0;
    virtual CameraPlaybackRecord GetPlaybackRecord() const = 0;
    virtual CameraDoorRecord GetDoorRecord() const = 0;
    // Only texts 1 and 3 choose the door: texts 2, 5, 6 and 7 follow from them. False: the last error is set.
    virtual bool SetDoorRecord(const CameraDoorRecord& door) = 0;
    virtual void SetSelectedStreamType(int type) = 0;
    virtual void SetCurrentStreamType(int type) = 0;
    virtual void SetAutoStream(bool on) = 0;
    // Keeps the key for the camera, whose channel and device data tell it; a stream that waits for its key tries again.
    virtual bool SetStreamKey(const std::string& key, bool save) = 0;
    virtual bool IsStreamKeyCorrect(const std::string& key) const = 0; // asks the cloud and waits for it
    virtual bool SetSmartRule(bool on) = 0; // changes smartRuleState of the CameraChannelRecord

    struct EagleEyePlayBackStruct {                   // where the view of a panoramic camera was left
        int32_t state = 0;                            // not 0: the view was on
        float horizontal = 0, vertical = 0, zoom = 0; // as sums of steps
    };
    virtual EagleEyePlayBackStruct GetEagleEyePlayBack() const = 0;
    virtual void SetEagleEyePlayBack(const EagleEyePlayBackStruct& view) = 0;
    virtual IPTZState* GetPTZState() = 0; // never null
};

class IAudioInput : public IElement {}; // a microphone
struct ITask : IElement {               // a device analyses the pictures of a camera
    virtual TaskDownloadFileRecord GetTaskRecord() const = 0;
};
struct IAnalyzeChannel : IElement { // one of several cameras that a task analyses
    virtual std::string GetTaskID() const = 0;
};

struct IElementManager {
    virtual ~IElementManager() = default;
    virtual IElement* FindElement(const std::string& elementID) = 0; // null when unknown
};

struct FileOwner { // the owner of a picture or record, made from what the caller has
    FileOwner(const std::string& ownerName) : name(ownerName) {}
    FileOwner(const CameraChannelRecord& camera) : name(camera.name) {}
    FileOwner(const TaskDownloadFileRecord& task) : name(task.name) {}
    std::string name;
};
struct ILocalFileCatalogue { // the host's list of saved pictures and records; from any thread
    virtual ~ILocalFileCatalogue() = default;
    // AddPicture and AddRecordFile answer with the entry's identifier. Times are seconds since 1970.
    virtual std::string AddPicture(const std::string& ownerID, const FileOwner& owner, const std::string& fileName,
        const std::string& path, int64_t time) = 0;
    virtual std::string AddRecordFile(const std::string& ownerID, const FileOwner& owner, const std::string& fileName,
        const std::string& path, const std::string& picturePath, int64_t time, int64_t begin, int64_t end) = 0;
    virtual int64_t GetCaptureTime(const std::string& path) const = 0; // -1 when the path is unknown
};

struct IAbstractDeviceObserver : IBaseObserver { // called on a thread of the host's own
    struct Param {
        std::string deviceID;
        int32_t event = 0;                        // 39 alarm output added, 40 removed
        std::string resourceText1, resourceText2; // text 2 is the output's identifier
    };
    virtual void UpdateDevice(const Param& param) = 0;
};
struct IAlarmOutput {
    virtual ~IAlarmOutput() = default;
    virtual std::string GetName() const = 0;
    virtual std::string GetID() const = 0;
};
struct IDevice {
    virtual ~IDevice() = default;
    virtual std::string GetIP() const = 0;
    virtual void RegisterObserver(IAbstractDeviceObserver* observer) = 0;
    virtual void UnregisterObserver(IAbstractDeviceObserver* observer) = 0; // no call follows
};

struct IVideoSystemConfigObserver : IBaseObserver { // called on the GUI thread
    struct Param {
        int32_t kind = 0; // 0 picture scale, 1 tool bars of play windows
    };
    virtual void OnVideoSystemConfigChanged(const Param& param) = 0;
};
struct IVideoSystemConfig { // the user's settings; lives until the program ends
    virtual ~IVideoSystemConfig() = default;
    virtual void RegisterObserver(IVideoSystemConfigObserver* observer) = 0;
    virtual void UnregisterObserver(IVideoSystemConfigObserver* observer) = 0;
    virtual int GetPictureScaleMode() const = 0; // 0 fill the window, 1 4:3, 2 16:9, 3 the picture's own size
    virtual bool IsPlayWindowToolBarEnabled() const = 0;
    virtual bool IsToolBarDocked() const = 0;    // true: tool bars stand below the picture
    virtual bool IsWheelPTZEnabled() const = 0;  // the wheel zooms the camera whatever else the mouse does
    virtual bool IsSmartRuleEnabled() const = 0; // for cameras that leave it to the user's settings
    virtual bool IsRecordStateShown() const = 0;
    virtual int GetRecordFileFormat() const = 0;       // 0 MP4, 1 AVI
    virtual int GetDownloadFileFormat() const = 0;     // 1 AVI, any other MP4
    virtual std::string GetCaptureFolder() const = 0;  // an existing folder, with "/" at the end
    virtual std::string GetDownloadFolder() const = 0; // an existing folder, with "/" at the end
    virtual bool IsFisheyeDecodeEnabled() const = 0;   // fisheye pictures are unfolded while they are decoded
    // A web address from where a computer gets what it lacks to unfold fisheye pictures.
    virtual std::string GetGraphicsRuntimePage(bool isChinese) const = 0;
};

struct ToolbarStruct {      // the tool bar of play windows, as the user has arranged it
    int32_t buttonID[26]{}; // by position
    uint8_t show[26]{};     // by position: 1, the button is shown
};
struct IToolbarConfigObserver : IBaseObserver { // called on the GUI thread
    struct Param {
        int32_t kind = 0; // 0: the buttons are arranged in another way
    };
    virtual void OnToolbarConfigChanged(const Param& param) = 0;
};
struct IToolbarConfig { // lives until the program ends
    virtual ~IToolbarConfig() = default;
    virtual void RegisterObserver(IToolbarConfigObserver* observer) = 0;
    virtual void UnregisterObserver(IToolbarConfigObserver* observer) = 0;
    virtual ToolbarStruct GetToolbar() const = 0;
};

struct ILocalDataManager { // every answer may be null
    virtual ~ILocalDataManager() = default;
    virtual IVideoSystemConfig* GetVideoSystemConfig() = 0;
    virtual IToolbarConfig* GetToolbarConfig() = 0;
    virtual ILocalFileCatalogue* GetLocalFileCatalogue() = 0;
    virtual ILocalFileCatalogue* GetDownloadFileCatalogue() = 0; // finished downloads
};

} // namespace kest7310
