// What the site consists of, and how it is read from its file.
#pragma once
#include "Site/Element.h"
#include "Site/PtzMemory.h"
#include <map>
#include <mutex>
#include <tuple>
#include <unordered_map>

namespace site {

class Camera final : public ElementOf<kest7310::ICamera> {
public:
    using ElementOf::ElementOf;

    bool IsOnline() const override { return IsReached(); }
    bool IsEnabled() const override { return m_channel.enabled; }
    int GetChannelNo() const override { return m_channel.no; }
    kest7310::UserID GetUserID(int login) const override;
    CameraChannelRecord GetChannelRecord() const override;
    kest7310::CameraChannelData GetChannelData() const override;
    kest7310::CameraDeviceData GetDeviceData() const override;
    kest7310::CameraStreamRecord GetStreamRecord() const override;
    kest7310::CameraAbilityRecord GetAbilityRecord() const override;
    CameraPlaybackRecord GetPlaybackRecord() const override;
    CameraDoorRecord GetDoorRecord() const override;
    bool SetDoorRecord(const CameraDoorRecord& door) override;
    void SetSelectedStreamType(int type) override { m_selectedStream = type; }
    void SetCurrentStreamType(int type) override { m_currentStream = type; }
    void SetAutoStream(bool on) override { m_isAutoStream = on; }
    bool SetStreamKey(const std::string& key, bool save) override;
    bool IsStreamKeyCorrect(const std::string& key) const override;
    bool SetSmartRule(bool on) override;
    EagleEyePlayBackStruct GetEagleEyePlayBack() const override;
    void SetEagleEyePlayBack(const EagleEyePlayBackStruct& view) override;
    kest7310::IPTZState* GetPTZState() override { return &m_ptzState; }

private:
    std::atomic<int> m_selectedStream{-1}, m_currentStream{0}, m_smartRule{-1};
    std::atomic<bool> m_isAutoStream{false};
    mutable std::mutex m_keyMutex;
    std::string m_streamKey; // as the user has typed it
    PtzState m_ptzState{m_channel.id};
};

struct OrderedFault : Fault {
    bool hasStruck = false;
};

struct Content {
    using Elements = std::vector<std::shared_ptr<Element>>;

    Topics topics;
    std::vector<Group> groups;
    std::vector<std::shared_ptr<DeviceState>> devices;
    std::map<std::pair<std::string, int>, Elements> elements; // by group and type, in the order in which they are shown
    std::unordered_map<std::string, Element*> elementByID;
    std::multimap<std::pair<std::string, int>, Element*> elementByChannel; // of a device
    std::vector<OrderedFault> faults;
    QVariantMap settings;
    QString pictures; // folder of those that the devices have; the names are seen from the site's file
    QString visitors; // file of whom they have seen; empty: of nobody
    std::vector<std::tuple<int, int, std::string>> deniedRights; // module, right, resource

    std::shared_ptr<DeviceState> FindDevice(const std::string& id) const; // null when unknown
    Element* FindElement(const std::string& id) const;                    // null when unknown
    const Elements& Find(int type, const std::string& groupID) const;
    void Add(const Channel& channel);                     // throws std::runtime_error
    Elements Remove(const std::vector<std::string>& ids); // of elements, and of groups with theirs
};

Content ReadContent(const QByteArray& json); // throws std::runtime_error with the place and the reason

} // namespace site
