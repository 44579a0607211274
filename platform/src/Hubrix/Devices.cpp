#include "Hubrix/Hubrix.h"
#include "Site/Outputs.h"
#include "Site/Site.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace hubrix {
namespace {

using kest7310::IAbstractDeviceObserver;

class NoticeThread { // does one job after the other, as long as the program runs
public:
    static NoticeThread* Instance()
    {
        static auto* const thread = new NoticeThread;
        return thread;
    }
    void Add(std::function<void()> job)
    {
        std::lock_guard lock(m_mutex);
        m_jobs.push_back(std::move(job));
        m_added.notify_one();
    }

private:
    NoticeThread() { std::thread(&NoticeThread::Run, this).detach(); }
    void Run()
    {
        for (std::unique_lock lock(m_mutex);; lock.lock()) {
            m_added.wait(lock, [this] { return !m_jobs.empty(); });
            const std::function<void()> job = std::move(m_jobs.front());
            m_jobs.pop_front();
            lock.unlock();
            job();
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_added;
    std::deque<std::function<void()>> m_jobs;
};

class DeviceNotices // of alarm outputs that come and go; they stay until the program ends
    : public Fundo::CObserverableWrap<DeviceNotices, IAbstractDeviceObserver> {
public:
    static DeviceNotices& Of(const std::string& deviceID)
    {
        static std::mutex mutex;
        static auto* const notices = new std::map<std::string, std::unique_ptr<DeviceNotices>>;
        std::lock_guard lock(mutex);
        auto& found = (*notices)[deviceID];
        if (!found) found = std::make_unique<DeviceNotices>(deviceID);
        return *found;
    }

    explicit DeviceNotices(const std::string& deviceID)
    {
        QObject::connect(site::Site::Instance(), &site::Site::changed, [this, deviceID](const site::Change& change) {
            const bool isAdded = change.kind == site::Change::PartAdded;
            if ((!isAdded && change.kind != site::Change::PartRemoved) || change.deviceID != deviceID) return;
            if (!site::Site::Instance()->Get<site::OutputStore>(deviceID).Find(change.id)) return;
            const IAbstractDeviceObserver::Param param{deviceID, isAdded ? 39 : 40, {}, change.id};
            NoticeThread::Instance()->Add(
                [=] { Notify([&](IAbstractDeviceObserver& observer) { observer.UpdateDevice(param); }); });
        });
    }
};

struct Device final : kest7310::IDevice {
    explicit Device(const site::Device& source) : id(source.id), address(source.address) {}
    std::string GetIP() const override { return address; }
    void RegisterObserver(IAbstractDeviceObserver* observer) override
    {
        DeviceNotices::Of(id).RegisterObserver(observer);
    }
    void UnregisterObserver(IAbstractDeviceObserver* observer) override
    {
        DeviceNotices::Of(id).SyncUnregisterObserver(observer);
    }

    const std::string id, address;
};

struct AlarmOutput final : kest7310::IAlarmOutput {
    explicit AlarmOutput(const site::Output& source) : id(source.id), name(source.name) {}
    std::string GetName() const override { return name; }
    std::string GetID() const override { return id; }

    const std::string id, name;
};

} // namespace

std::shared_ptr<kest7310::IDevice> CDeviceManagerDelegate::createDeviceCopy(const std::string& deviceID)
{
    for (const site::Device& device : site::Site::Instance()->Devices())
        if (device.id == deviceID) return std::make_shared<Device>(device);
    return nullptr;
}

bool CDeviceManagerDelegate::createAllAlarmOutputCopys(
    std::vector<std::shared_ptr<kest7310::IAlarmOutput>>& outputs, const std::string& deviceID)
{
    outputs.clear();
    const site::OutputStore store = site::Site::Instance()->Get<site::OutputStore>(deviceID);
    for (const site::Output& output : store.outputs)
        if (!output.isRemoved) outputs.push_back(std::make_shared<AlarmOutput>(output));
    return true;
}

std::shared_ptr<kest7310::IAlarmOutput> CDeviceManagerDelegate::createAlarmOutputCopy(
    const std::string& deviceID, const std::string& resourceText2, const std::string&)
{
    site::OutputStore store = site::Site::Instance()->Get<site::OutputStore>(deviceID);
    const site::Output* output = store.Find(resourceText2);
    return output ? std::make_shared<AlarmOutput>(*output) : nullptr;
}

} // namespace hubrix
