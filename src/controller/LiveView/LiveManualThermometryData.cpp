#include "controller/LiveView/LiveManualThermometryData.h"
#include "Device/DeviceBlock.h"
#include "Device/Errors.h"
#include "Featurix/JsonConfigApp.h"
#include "Kest7310/Kest7310.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/NoticeBridge.h"
#include "QXNetSDK/Thermometry.h"
#include <algorithm>
#include <cstring>
#include <map>

using KestPlayWindow::InBackground;
using KestPlayWindow::MeasuringRule;
using Panelstore::CErrorInfoMgr;

enum NewPoint { Asked = 0, Accepted = -1 }; // numbers of points that the device hasn't told of

struct PointCondition { // what the device's calls for points begin with
    uint32_t size = sizeof(PointCondition), channel = 0;
    uint8_t ruleID = 0, reserved[63]{};
};
static_assert(sizeof(PointCondition) == 72);

class CLiveManualThermometryData::Stream {
public:
    explicit Stream(const std::function<void(const Points&)>& deliver) : m_notices(deliver, nullptr) {}
    ~Stream()
    {
        if (m_handle >= 0) NET_DVR_StopRemoteConfig(m_handle);
    }
    bool Open(int login, int channel) // waits for the device
    {
        const uint32_t readPoints = 6706;
        const PointCondition condition{sizeof condition, uint32_t(channel)};
        m_handle = NET_DVR_StartRemoteConfig(
            login, readPoints, &condition, sizeof condition, &Stream::RemoteConfigCallback, this);
        if (m_handle < 0) device::ReportFailure("NET_DVR_StartRemoteConfig");
        return m_handle >= 0;
    }

private:
    static void RemoteConfigCallback(uint32_t, const void* data, uint32_t size, void* stream)
    {
        NET_SDK_MANUAL_THERMOMETRY record{};
        if (!data || size != sizeof record) return;
        std::memcpy(&record, data, size);
        static_cast<Stream*>(stream)->OnRemoteConfigData(record);
    }
    void OnRemoteConfigData(const NET_SDK_MANUAL_THERMOMETRY& record)
    {
        const int lastOfBatch = 2;
        if (!record.ruleID) return m_notices.Post({}); // there are none
        m_batch[record.ruleID] = KestPlayWindow::ReadPoint(record);
        if (record.dataState != lastOfBatch) return;
        Points points;
        for (auto& [id, point] : std::exchange(m_batch, {}))
            if (!point.places.isEmpty()) points.push_back(std::move(point));
        m_notices.Post(points);
    }

    KestPlayWindow::NoticeBridge<Points> m_notices;
    std::map<uint8_t, MeasuringRule> m_batch; // of the SDK's thread
    int m_handle = -1;
};

void CLiveManualThermometryData::StartCallBack(const kest7310::ICamera& camera)
{
    m_camera = &camera;
    const QPointer<QObject> owner = m_owner.Renew();
    const auto deliver = [this, owner](const Points& points) {
        if (owner) OnPoints(points);
    };
    InBackground(
        owner,
        [login = camera.GetUserID(0), channel = camera.GetChannelNo(), deliver] {
            const auto stream = std::make_shared<Stream>(deliver);
            return stream->Open(login, channel) ? stream : nullptr;
        },
        [this](const std::shared_ptr<Stream>& stream) { OnStream(stream); });
}

void CLiveManualThermometryData::OnStream(const std::shared_ptr<Stream>& stream)
{
    m_stream = stream; // only now the one before ends: the points would go with it
    if (stream) return;
    m_owner.End();
    if (m_points.empty()) return;
    const QString reason = CErrorInfoMgr::GetErrorInfo();
    m_points.clear();
    TellRefusal("SettingRuleFailed%1", reason);
}

void CLiveManualThermometryData::StopCallBack()
{
    m_owner.End();
    m_camera = nullptr;
    m_stream.reset();
    m_points.clear();
}

void CLiveManualThermometryData::OnPoints(const Points& points)
{
    Points asked = std::exchange(m_points, points);
    std::copy_if(asked.begin(), asked.end(), std::back_inserter(m_points),
        [](const MeasuringRule& point) { return point.id == Asked; });
    emit SignalManualThermometryData();
}

void CLiveManualThermometryData::SetManualThermometryPoint(const QPointF& place)
{
    if (!m_camera) return;
    if (!m_owner.IsWaiting()) StartCallBack(*m_camera); // it was refused before
    m_points.push_back({Asked, {{place}}, {}});
    InBackground(
        this,
        [login = m_camera->GetUserID(0), channel = m_camera->GetChannelNo(), place] {
            Featurix::JsonStatus status;
            Featurix::ManualClickThermometry point;
            point.x = float(place.x());
            point.y = float(place.y());
            uint32_t error = 0;
            if (Featurix::JsonConfigApp::SetMaunalClickThermomtry(status, point, error, login, channel)) return true;
            device::ReportFailure("SetMaunalClickThermomtry");
            return false;
        },
        [this, place](bool isDone) { OnSet(place, isDone); });
    emit SignalManualThermometryData(); // last: whoever hears of it may end all this
}

void CLiveManualThermometryData::OnSet(const QPointF& place, bool isDone)
{
    const auto point = std::find_if(m_points.begin(), m_points.end(),
        [&place](const MeasuringRule& each) { return each.id == Asked && each.places.first() == place; });
    if (point == m_points.end()) return; // of a picture that has gone
    if (isDone) {
        point->id = Accepted;
        return;
    }
    const bool isFull = Fundo::Error::GetLastError() == device::noMorePoints;
    const QString reason = CErrorInfoMgr::GetErrorInfo();
    m_points.erase(point);
    TellRefusal(isFull ? "NoMoreRulesAllowed" : "SettingRuleFailed%1", reason);
}

void CLiveManualThermometryData::TellRefusal(const char* key, const QString& reason)
{
    const QPointer<QObject> self = this;
    emit SignalManualThermometryData();
    if (self) emit SignalRefused(key, reason);
}

void CLiveManualThermometryData::ClearData()
{
    m_points.clear();
    emit SignalManualThermometryData();
}

void CLiveManualThermometryData::DeleteAllManualTherData()
{
    const QPointer<QObject> self = this;
    for (const MeasuringRule& point : Points(m_points))
        if (self) DeleteManualTherData(point.id);
}

void CLiveManualThermometryData::DeleteManualTherData(int ruleID)
{
    const auto point = std::find_if(
        m_points.begin(), m_points.end(), [ruleID](const MeasuringRule& each) { return each.id == ruleID; });
    if (!m_camera || ruleID <= 0 || point == m_points.end()) return;
    m_points.erase(point); // the device tells of it again, should it refuse
    InBackground(
        this,
        [login = m_camera->GetUserID(0), channel = m_camera->GetChannelNo(), ruleID] {
            const uint32_t deletePoint = 6778;
            const PointCondition condition{sizeof condition, uint32_t(channel), uint8_t(ruleID)};
            if (NET_DVR_STDControl(login, deletePoint, {&condition, sizeof condition})) return true;
            device::ReportFailure("NET_DVR_STDControl");
            return false;
        },
        [this, camera = m_camera](bool isDone) {
            if (!isDone && camera == m_camera)
                emit SignalRefused("DeletingRuleFailed%1", QString::number(Fundo::Error::GetLastError().code));
        });
    const QPointer<QObject> self = this;
    emit SignalManualThermometryCancelID(ruleID);
    if (self) emit SignalManualThermometryData();
}
