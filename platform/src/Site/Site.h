// The simulated site behind the host's libraries: one tree of devices, groups and cameras, loaded from a JSON file.
// Only these libraries, the client program and tests use it; the plug-in never does.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include "Site/Errors.h"
#include "Site/FaceStore.h"
#include "Site/Topics.h"
#include <QObject>
#include <QVariant>
#include <set>
#include <vector>

namespace site {

struct Group {
    std::string id, name;
};
struct Device {
    std::string id, name, address, serialNo, version; // without a serial number it is the identifier
    bool online = true;
    int32_t category = 0, type = 0, accessMode = 2, reverseMode = 1, linkType = 0; // as in kest7310::CameraDeviceData
};
struct Channel { // a camera, a microphone, a task or one of its channels
    std::string id, name, groupID, deviceID;
    int no = 1; // on its device
    bool online = true, enabled = true;
    int32_t kind = 0;               // as in kest7310::CameraChannelData
    std::set<std::string> features; // "thermal", "cancelAlarm", "eagleEye", "fisheye", "alarmAudio", "alarmLight"
    int32_t playbackKind = 0;       // as in CameraPlaybackRecord
    kest7310::ElementType type = kest7310::CameraElement;
    std::string cameraID = {}; // beside a microphone, or analysed by a task
    std::string taskID = {};   // of one of its channels
};

struct Fault { // the first one that fits a call is applied to it
    // "StartPreview", or what is asked for: the URL of a picture, a request line "GET /Korva/..."; any call when empty.
    std::string call;
    std::string target; // identifier of a device or element; any when empty
    int delayMs = 0;
    Fundo::Error::ErrorCode error;        // {0, 0}: the call is only late
    int times = -1;                       // so many calls; -1: until the faults are cleared
    bool onlyAnswer = false;              // the device has obeyed at once: its answer is late, or tells this error
    int everySeconds = 0, forSeconds = 0; // comes and goes: it strikes so long in each such time; 0: always
};

struct Change {
    enum Kind { Added, Removed, StateChanged, SettingChanged, PartAdded, PartRemoved } kind = Added;
    std::string id; // of the camera or device, or the setting's name; empty when several came or went together
    std::string deviceID = {};         // of a part, which is one of its doors or alarm outputs
    std::set<std::string> groups = {}; // those that came or went, or whose elements did
};

class Site : public QObject { // every call may come from any thread
    Q_OBJECT

public:
    static Site* Instance();
    ~Site() override;
    bool Load(const QString& jsonFile, QString* error); // false: the site is as before, and error tells the place

    std::vector<Group> Groups() const;
    std::vector<Device> Devices() const;
    std::vector<kest7310::ICamera*> Cameras(const std::string& groupID) const;
    kest7310::ICamera* FindCamera(const std::string& id) const; // null when unknown or removed; lives on after removal
    kest7310::ICamera* FindCamera(const std::string& deviceID, int channel) const; // null when unknown or removed
    std::vector<kest7310::IElement*> Elements(kest7310::ElementType type, const std::string& groupID) const;
    std::vector<kest7310::IElement*> ElementsOf(const std::string& deviceID) const; // by their channels
    kest7310::IElement* FindElement(const std::string& id) const;                   // any; as FindCamera
    kest7310::ICamera* FindCameraOf(const std::string& id) const; // of a microphone or a task: see Channel::cameraID
    bool IsOnline(const std::string& id) const;                   // an element or a device

    bool HasRight(int module, int right, const std::string& resourceID) const;
    void SetRight(int module, int right, const std::string& resourceID, bool isGiven); // from now on
    // "scaleMode", "playWindowToolBar", "toolBarDocked", "toolBarButtons", "toolBarOrder", "wheelPTZ", "smartRules",
    // "recordState", "snapshotFormat", "recordFormat", "downloadFormat", "fisheyeDecode": see Hubstore/Settings.cpp.
    // "captureFolder", "downloadFolder", "diskFull": see Site/HostDisk.h.
    // "drawingMs": how much longer than usual each live picture takes.
    QVariant Setting(const QString& name) const;
    void SetSetting(const QString& name, const QVariant& value);

    void AddCamera(const Channel& channel) { Add({}, {channel}); }
    void RemoveCamera(const std::string& id) { Remove({id}); }
    void Add(const std::vector<Group>& groups, const std::vector<Channel>& channels); // their devices must be known
    void Remove(const std::vector<std::string>& ids);   // of cameras, and of groups with their cameras
    void SetOnline(const std::string& id, bool online); // a camera or a device

    void AddFault(const Fault& fault);
    std::vector<Fault> FindIdleFaults() const;                    // those that never struck
    std::vector<Fault> ClearFaults();                             // returns them
    std::string FindLogin(kest7310::UserID login) const;          // the device; empty: there is no such login
    kest7310::UserID GetLogin(const std::string& deviceID) const; // -1: offline or unknown
    // What a device keeps for a channel, as it was written; empty until then.
    std::string Block(const std::string& deviceID, uint32_t number, int channel) const;
    void SetBlock(const std::string& deviceID, uint32_t number, int channel, const std::string& bytes);

    // What a device or a camera keeps of a topic, such as FaceStore: a copy of it, or a change under the site's lock,
    // in which nothing else of the site is called. Nobody knows the identifier: the defaults, and the change is lost.
    template <class Topic> Topic Get(const std::string& id) const
    {
        Topic topic;
        Use(id, [&](const Topics& topics) {
            if (const Topic* kept = topics.Find<Topic>(id)) topic = *kept;
        });
        return topic;
    }
    template <class Topic, class Changing> void Change(const std::string& id, const Changing& change)
    {
        Use(id, [&](Topics& topics) { change(topics.Get<Topic>(id)); });
    }
    template <class Topic> std::vector<std::string> Keepers() const // of more than the topic's defaults
    {
        std::vector<std::string> ids;
        Look([&](const Topics& topics) { ids = topics.Keepers<Topic>(); });
        return ids;
    }
    void Report(const site::Change& change);            // raises changed(); for whoever has changed a topic
    std::string Picture(const std::string& name) const; // as devices send it; empty when there is none

    // Every call to a device asks first. It waits when that was ordered, unless the caller takes the delay to wait
    // itself. False: the last error is set, the call fails. An empty target, from a login that isn't there, has no
    // connection. A fault may also name what the call asks for.
    bool Apply(const char* call, const std::string& target, int* delayMs = nullptr, const std::string& askedFor = {});
    // The same around what the device then does; that returns false after Fail. Here a fault may hold up only the
    // answer.
    bool Apply(const char* call, const std::string& target, const std::function<bool()>& obey);
    // The same for what needs no device, such as another look at a picture: it succeeds also while the target is gone.
    bool ApplyHere(const char* call, const std::string& target);
    // Ends a call to a device that fails, with the error for the host and for the device SDK. Returns false.
    static bool Fail(const Fundo::Error::ErrorCode& error);
    static Fundo::Error::ErrorCode LastDeviceError(); // of the calling thread

signals:
    void changed(const site::Change& change); // on the GUI thread

private:
    Site();
    void Use(const std::string& id, const std::function<void(Topics&)>& use) const;
    void Look(const std::function<void(const Topics&)>& look) const;
    Fault TakeFault(const char* call, const std::string& target, const std::string& askedFor = {}); // the ordered one
    bool IsReached(const Fault& fault, const std::string& target) const;

    struct Tree;
    std::unique_ptr<Tree> m_tree;
};

} // namespace site
