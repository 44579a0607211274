// What the site's cameras, microphones and tasks have in common.
#pragma once
#include "Site/Site.h"
#include <atomic>

namespace site {

struct DeviceState {
    ElementDeviceRecord Describe() const;
    static int NextLogin() // each has a number of its own
    {
        static std::atomic<int> last{-1};
        return ++last;
    }

    Device data;     // without its state
    std::atomic<int> userID = NextLogin();
    std::atomic<bool> online{true};
    std::map<std::pair<uint32_t, int>, std::string> blocks; // by number and channel
};

class Element { // only its states change
public:
    Element(const Channel& channel, const std::string& groupName, std::shared_ptr<const DeviceState> device)
        : online(channel.online), m_channel(channel), m_groupName(groupName), m_device(std::move(device))
    {
    }
    virtual ~Element() = default;
    virtual kest7310::IElement* Get() = 0; // what the host sees of it
    virtual void TellGone() = 0;           // to its observers; with no lock of the site held
    bool IsReached() const { return !removed && online && m_device->online; }
    const std::string& GetCameraID() const { return m_channel.cameraID; }
    std::pair<std::string, int> GetChannel() const { return {m_channel.deviceID, m_channel.no}; } // of its device

    std::atomic<bool> online, removed{false};

protected:
    const Channel m_channel;
    const std::string m_groupName;
    const std::shared_ptr<const DeviceState> m_device;
};
std::shared_ptr<Element> MakeElement(
    const Channel& channel, const std::string& groupName, std::shared_ptr<const DeviceState> device);

template <class Interface> class Observed : public Interface,
                                            Fundo::CObserverableWrap<Interface, kest7310::IElementObserver> {
    using Observers = Fundo::CObserverableWrap<Interface, kest7310::IElementObserver>;

public:
    void RegisterObserver(kest7310::IElementObserver* observer) override { Observers::RegisterObserver(observer); }
    void UnregisterObserver(kest7310::IElementObserver* observer) override
    {
        Observers::SyncUnregisterObserver(observer);
    }

protected:
    void Tell(const kest7310::IElementObserver::Param& param)
    {
        Observers::Notify([&](kest7310::IElementObserver& observer) { observer.UpdateElementState(param); });
    }
};

template <class Interface> class ElementOf : public Observed<Interface>, public Element {
public:
    using Element::Element;
    kest7310::IElement* Get() override { return this; }
    void TellGone() override { this->Tell({13, m_channel.id}); }

    int32_t GetType() const override { return m_channel.type; }
    std::string GetID() const override { return m_channel.id; }
    std::string GetName() const override { return m_channel.name; }
    std::string GetParentID() const override { return m_channel.groupID; }
    std::string GetParentName() const override { return m_groupName; }
    std::string GetDeviceID() const override { return m_channel.deviceID; }
    ElementDeviceRecord GetDeviceRecord() const override { return m_device->Describe(); }
    CameraChannelRecord GetChannelRecord() const override
    {
        CameraChannelRecord record;
        record.groupID = m_channel.groupID;
        record.groupName = m_groupName;
        record.cameraID = record.channelID = m_channel.id;
        record.deviceID = m_channel.deviceID;
        record.name = m_channel.name;
        record.channelNo = m_channel.no;
        return record;
    }
    PlaybackFileRecord GetPlaybackFileRecord() const override
    {
        return {m_channel.groupID, m_groupName, m_channel.id, m_channel.deviceID, m_channel.name, {}, m_channel.no,
            m_channel.type};
    }
};

} // namespace site
