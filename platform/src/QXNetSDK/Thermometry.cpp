#include "QXNetSDK/Thermometry.h"
#include "Livecast/HeatPicture.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/DeviceThread.h"
#include "Site/Site.h"
#include <algorithm>
#include <cstring>

using site::Site;
using site::Thermometry;

static kest7310::ICamera* FindCamera(int userID, const void* condition, uint32_t size) // null: the last error is set
{
    struct {
        uint32_t size, channel;
    } wanted{};
    kest7310::ICamera* camera = nullptr;
    if (condition && size >= sizeof wanted) {
        std::memcpy(&wanted, condition, sizeof wanted);
        camera = Site::Instance()->FindCamera(Site::Instance()->FindLogin(userID), int(wanted.channel));
    }
    if (camera && camera->GetAbilityRecord().manualThermometry) return camera;
    Site::Fail(site::notSupported);
    return nullptr;
}

namespace {

class PointStream { // sends what is measured at the points of one camera
public:
    PointStream(const kest7310::ICamera& camera, SdkDataFun callback, void* user)
        : m_camera(camera), m_callback(callback), m_user(user)
    {
        Change([](Thermometry& kept) { ++kept.readers; });
    }
    ~PointStream()
    {
        Change([](Thermometry& kept) {
            kept.readers = std::max(0, kept.readers - 1); // the site may have been loaded anew
            if (!kept.readers) kept.points.clear();
        });
    }
    static void Start(const std::shared_ptr<PointStream>& stream)
    {
        stream->m_thread.Start([stream] { stream->Run(); }, [](auto, auto&) {}); // the SDK has no notice of the end
    }
    void Stop() { m_thread.Finish(); } // the callback may do so, too

private:
    template <class Changing> void Change(const Changing& change)
    {
        Site::Instance()->Change<Thermometry>(m_camera.GetID(), change);
    }
    void Run()
    {
        Livecast::HeatPicture picture(m_camera.GetID(), m_camera.GetName());
        while (!m_thread.IsStopping()) {
            picture.Update(QDateTime::currentDateTime());
            if (m_camera.IsOnline())
                for (const std::string& record : MeasurePoints(picture.Get())) {
                    if (m_thread.IsStopping()) return;
                    m_callback(2, record.data(), uint32_t(record.size()), m_user);
                }
            const int interval = Site::Instance()->Get<Thermometry>(m_camera.GetID()).interval;
            m_thread.WaitUntil(site::DeviceThread::Clock::now() + std::chrono::milliseconds(interval));
        }
    }
    std::vector<std::string> MeasurePoints(const QImage& heat)
    {
        Thermometry kept;
        std::vector<std::string> records;
        Change([&](Thermometry& present) {
            kept = present;
            std::swap(present.pointRecords, kept.pointRecords);
            present.pointRecords.clear();
        });
        if (!kept.pointRecords.empty()) return {kept.pointRecords.begin(), kept.pointRecords.end()};

        NET_SDK_MANUAL_THERMOMETRY record{};
        record.size = sizeof record;
        record.channel = uint32_t(m_camera.GetChannelNo());
        record.unit = uint8_t(kept.unit);
        const auto add = [&] { records.emplace_back(reinterpret_cast<const char*>(&record), sizeof record); };
        if (kept.points.empty()) add();
        for (const site::MeasuringPoint& point : kept.points) {
            record.ruleID = uint8_t(point.id);
            record.enabled = 1;
            record.dataState = point.id == kept.points.back().id ? 2 : 1;
            record.point = {point.x, point.y};
            record.pointTemperature =
                float(Livecast::ToUnit(Livecast::TemperatureAt(heat, {point.x, point.y}), kept.unit));
            add();
        }
        return records;
    }

    const kest7310::ICamera& m_camera;
    const SdkDataFun m_callback;
    void* const m_user;
    site::DeviceThread m_thread;
};

struct Streams {
    std::mutex mutex;
    std::map<int, std::shared_ptr<PointStream>> running;
    int next = 0;
};
Streams& AllStreams()
{
    static auto* const streams = new Streams;
    return *streams;
}

} // namespace

int NET_DVR_StartRemoteConfig(
    int userID, uint32_t command, const void* condition, uint32_t size, SdkDataFun callback, void* user)
{
    constexpr uint32_t readPoints = 6706;
    const std::string deviceID = Site::Instance()->FindLogin(userID);
    if (!Site::Instance()->Apply("NET_DVR_StartRemoteConfig", deviceID)) return -1;
    const kest7310::ICamera* camera = FindCamera(userID, condition, size);
    if (!camera) return -1;
    if (command != readPoints || !callback) {
        Site::Fail(site::invalidRequest);
        return -1;
    }

    const auto stream = std::make_shared<PointStream>(*camera, callback, user);
    Streams& streams = AllStreams();
    std::lock_guard lock(streams.mutex);
    PointStream::Start(stream);
    streams.running[streams.next] = stream;
    return streams.next++;
}

bool NET_DVR_StopRemoteConfig(int handle)
{
    Streams& streams = AllStreams();
    std::unique_lock lock(streams.mutex);
    const auto found = streams.running.find(handle);
    if (found == streams.running.end()) return Site::Fail(site::invalidRequest);
    const std::shared_ptr<PointStream> stream = found->second;
    streams.running.erase(found);
    lock.unlock();
    stream->Stop();
    return true;
}

bool NET_DVR_STDControl(int userID, uint32_t command, const SdkConfigRequest& request)
{
    constexpr uint32_t deletePoint = 6778, pointAt = 8;
    if (!Site::Instance()->Apply("NET_DVR_STDControl", Site::Instance()->FindLogin(userID))) return false;
    const kest7310::ICamera* camera = FindCamera(userID, request.condition, request.conditionSize);
    if (!camera) return false;
    bool isKnown = false;
    if (command == deletePoint && request.conditionSize > pointAt)
        Site::Instance()->Change<Thermometry>(camera->GetID(), [&](Thermometry& kept) {
            const int id = static_cast<const uint8_t*>(request.condition)[pointAt];
            const auto end =
                std::remove_if(kept.points.begin(), kept.points.end(), [id](auto& p) { return p.id == id; });
            isKnown = end != kept.points.end();
            kept.points.erase(end, kept.points.end());
        });
    return isKnown || Site::Fail(site::invalidRequest);
}
