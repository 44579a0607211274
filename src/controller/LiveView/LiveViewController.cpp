#include "controller/LiveView/LiveViewController.h"
#include "Device/DeviceBlock.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "Device/Panorama.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OperationLog.h"
#include "controller/LiveView/AlarmAudioDection.h"
#include "controller/LiveView/ZeroChannelImpl.h"
#include <algorithm>

using KestPlayWindow::CLiveViewEvent;
using KestPlayWindow::Right;
using KestPlayWindow::WriteCameraLog;

static const int cloudTypes[] = {12, 10, 11}; // its names of the streams 0 to 2

CLiveViewController::CLiveViewController(QWidget* parent, QWidget* videoWidget, CLiveViewControllerPlugin* plugin)
    : PreviewController(parent, videoWidget, m_cameraPreview, plugin)
{
    m_preview.RegisterObserver(this);
    m_clock.setInterval(200);
    connect(&m_clock, &QTimer::timeout, this, &CLiveViewController::OnClock);
}

CLiveViewController::~CLiveViewController()
{
    StopLiveView();
    m_preview.AsyncUnregisterObserver(this);
}

bool CLiveViewController::StartLiveView(const std::string& cameraID, int streamType, bool)
{
    if (!m_plugin) return false;
    kest7310::ICamera* camera = FindCamera(cameraID);
    if (!camera) {
        TellRefusal(device::noCamera);
        return false;
    }
    m_otherStreamTried = false;
    return StartCamera(camera, streamType);
}

kest7310::ICamera* CLiveViewController::FindCamera(const std::string& cameraID) const
{
    return dynamic_cast<kest7310::ICamera*>(FindElement(cameraID));
}

bool CLiveViewController::StartCamera(kest7310::ICamera* camera, int streamType)
{
    if (IsCycling()) Stop(); // it tries another stream in its turn
    else StopLiveView();
    m_draw = nullptr; // it was for the former one
    m_cameraPreview.SetParam(camera);
    kest7310::CameraChannelData channel;
    ReadRecords(*camera, channel, m_device);
    m_device.password.clear();
    m_preview.SetDeviceIsEagle(device::IsPanorama(*camera));
    if (!Start(NameStream(*camera, streamType))) return false;
    if (camera->GetAbilityRecord().manualThermometry)
        KestPlayWindow::InBackground([login = camera->GetUserID(0), channel = camera->GetChannelNo()] {
            // Written unchanged, it takes effect.
            device::ChangeBlock(login, channel, device::thermometryBlock, [](std::string&) {});
        });
    WriteCameraLog(kest7310::OperationLogStruct::LiveViewStart, m_device, *camera);
    return true;
}

int CLiveViewController::NameStream(const kest7310::ICamera& camera, int streamType) const
{
    if (camera.GetChannelData().channelKind == device::zeroChannel) streamType = 0;
    const bool isCloud = camera.GetDeviceData().accessMode == device::cloud;
    const bool isNamedByCloud = isCloud && streamType >= 0 && streamType <= 2;
    return isNamedByCloud ? cloudTypes[streamType] : streamType;
}

bool CLiveViewController::SetStreamType(int streamType, bool)
{
    const kest7310::ICamera* camera = GetPreviewCamera();
    if (camera && !m_preview.SetStreamType(NameStream(*camera, streamType), false)) return false;
    std::vector<int> names;
    for (const kest7310::ICamera* each : GetCycleQueue()) names.push_back(NameStream(*each, streamType));
    m_cycle.SetStreamTypes(names);
    m_cycleStream = streamType;
    return true;
}

bool CLiveViewController::StartAgain()
{
    kest7310::ICamera* camera = GetPreviewCamera();
    return camera && StartCamera(camera, fittingStream);
}

void CLiveViewController::StopLiveView()
{
    if (IsCycling()) return StopCycle();
    const kest7310::ICamera* camera = GetPreviewCamera();
    if (!camera) return;
    Stop();
    m_cameraPreview.SetParam(nullptr);
    WriteCameraLog(kest7310::OperationLogStruct::LiveViewStop, m_device, *camera);
}

kest7310::ICamera* CLiveViewController::GetPreviewCamera() const
{
    return m_preview.IsPreview() ? m_cameraPreview.GetPreviewCamera() : nullptr;
}

int CLiveViewController::GetLastStreamType() const
{
    const int type = m_preview.GetLastStreamTypeOfRealStream();
    const auto* found = std::find(std::begin(cloudTypes), std::end(cloudTypes), type);
    return m_device.accessMode == device::cloud && found != std::end(cloudTypes) ? int(found - cloudTypes) : type;
}

bool CLiveViewController::MaySteer(bool tell) const { return FindAllowed(Right::Steering, tell); }

void CLiveViewController::OnUpdateLiveViewState(const CLiveViewEvent& eventLiveView)
{
    kest7310::ICamera* camera = FindCamera(eventLiveView.GetCameraID());
    const int state = eventLiveView.GetState();
    if (state == CLiveViewEvent::Restored && camera)
        camera->SetCurrentStreamType(camera->GetStreamRecord().currentType);
    if (state == CLiveViewEvent::Playing) m_otherStreamTried = false;
    if (state == CLiveViewEvent::Lost || state == CLiveViewEvent::ConnectFailed) {
        const Fundo::Error::ErrorCode error{eventLiveView.GetFirstErrorCode(), eventLiveView.GetSecondErrorCode()};
        const bool notSupported = error == device::notSupported || error == device::streamNotSupported;
        const QPointer<QObject> self = this;
        if (notSupported && camera && camera == GetPreviewCamera())
            StartOtherStream(camera, state == CLiveViewEvent::Lost);
        if (!self) return; // whoever heard that it was refused has closed the window
    }
    PreviewController::OnUpdateLiveViewState(eventLiveView);
}

void CLiveViewController::OnDrawDigitalZoom(const QVector<Mediora::Sharp>& vssharp)
{
    m_overlay.Set(vssharp);
    FollowDrawings();
}

bool CLiveViewController::RegisterDrawFun(DrawFun draw, void* user)
{
    if (!m_preview.RegisterDrawFun(nullptr, nullptr)) return false; // until then the former one may be called
    m_draw = draw;
    m_drawUser = user;
    return FollowDrawings();
}

bool CLiveViewController::FollowDrawings()
{
    return m_preview.RegisterDrawFun(m_draw || !m_overlay.Get().isEmpty() ? Draw : nullptr, this);
}

void CLiveViewController::Draw(int port, HDC context, void* controller)
{
    auto* self = static_cast<CLiveViewController*>(controller);
    KestPlayWindow::Overlay::Draw(port, context, &self->m_overlay);
    if (self->m_draw) self->m_draw(port, context, self->m_drawUser);
}

bool CLiveViewController::ReceiveTemperatures(bool on)
{
    if (on) m_temperatures.ProcessThermometricData("", 0); // those of an earlier preview
    return m_preview.RegisterThermometricDataFun(
        m_preview.GetPlayPort(), on ? CThermometricData::Receive : nullptr, on ? &m_temperatures : nullptr);
}

bool CLiveViewController::ShowTemperatures(bool on)
{
    const bool isDone = on ? ReceiveTemperatures(true) && m_preview.OpenShowRegion()
                           : m_preview.CloseShowRegion() && ReceiveTemperatures(false);
    if (isDone) m_temperatureTexts.hasRules = on;
    return isDone;
}

bool CLiveViewController::ShowTargetLabels(bool on)
{
    const kest7310::ICamera* camera = GetPreviewCamera();
    m_temperatureTexts.isThermal = camera && camera->GetAbilityRecord().manualThermometry;
    return m_preview.RegisterGoodsInfoDataFun(
        m_preview.GetPlayPort(), on ? KestPlayWindow::DrawTargets : nullptr, &m_temperatureTexts);
}

bool CLiveViewController::RegisterThermometricDataFun(CThermometricData& values)
{
    values = m_temperatures; // the preview never learns of the host's object, which may go at any time
    return ReceiveTemperatures(true);
}

void CLiveViewController::UnregisterThermometricDataFun()
{
    if (!m_temperatureTexts.hasRules) ReceiveTemperatures(false); // else the user sees them
}

void CLiveViewController::ReadRecords(
    const kest7310::ICamera& camera, kest7310::CameraChannelData& channel, kest7310::CameraDeviceData& device) const
{
    if (m_cameraPreview.getCameraDeviceData(channel, device)) return;
    channel = camera.GetChannelData();
    device = camera.GetDeviceData();
}

bool CLiveViewController::GetPreviewRecords(
    kest7310::CameraChannelData& channel, kest7310::CameraDeviceData& device) const
{
    const kest7310::ICamera* camera = GetPreviewCamera();
    if (camera) ReadRecords(*camera, channel, device);
    return camera;
}

bool CLiveViewController::IsSupportManualThermometry() const
{
    return GetPreviewCamera() && GetPreviewCamera()->GetAbilityRecord().manualThermometry;
}

bool CLiveViewController::IsSupportCancelAlarm() const
{
    return GetPreviewCamera() && GetPreviewCamera()->GetAbilityRecord().cancelAlarm;
}

int CLiveViewController::GetTrackEnable() const
{
    const kest7310::ICamera* camera = GetPreviewCamera();
    const int trackingSwitch = 4; // in its block
    const std::string bytes =
        camera ? device::ReadBlock(camera->GetUserID(0), camera->GetChannelNo(), device::trackingBlock) : std::string();
    return bytes.empty() ? 0 : bytes[trackingSwitch] ? 2 : 1;
}

kest7310::ICamera* CLiveViewController::FindZeroChannel() const
{
    kest7310::ICamera* camera = GetPreviewCamera();
    return camera && camera->GetChannelData().channelKind == device::zeroChannel ? camera : nullptr;
}

std::pair<bool, bool> CLiveViewController::ReadZeroChannel() const
{
    const kest7310::ICamera* camera = FindZeroChannel();
    float x = 0, y = 0;
    std::pair state(false, false);
    if (camera)
        KestPlayWindow::CZeroChannelImpl(camera->GetUserID(0), camera->GetChannelNo())
            .GetZeroState(x, y, state.first, state.second);
    return state;
}

bool CLiveViewController::GetZeroChannelState() const { return ReadZeroChannel().first; }
bool CLiveViewController::GetZeroChannelStateSwapped() const { return ReadZeroChannel().second; }

bool CLiveViewController::Scaling(float x, float y, bool isEnlarged)
{
    const kest7310::ICamera* camera = FindZeroChannel();
    if (!camera) return false;
    const KestPlayWindow::CZeroChannelImpl channel(camera->GetUserID(0), camera->GetChannelNo());
    if (channel.SetZeroState(x, y, isEnlarged)) return true;
    KestPlayWindow::TellFailure(m_parent, *camera, tr("ScalingFailed"));
    return false;
}

bool CLiveViewController::IsAudioDetection() const
{
    return GetPreviewCamera() && CAlarmAudioDection::IsAudioDetection(*GetPreviewCamera());
}

bool CLiveViewController::SetAudioDetection(bool isOn, int voiceChannel)
{
    const kest7310::ICamera* camera = GetPreviewCamera();
    if (!camera) return false;
    return isOn ? CAlarmAudioDection::StopAudioDection(*camera, voiceChannel)
                : CAlarmAudioDection::StartAudioDection(*camera, voiceChannel);
}

void CLiveViewController::StartOtherStream(kest7310::ICamera* camera, bool hasPlayed)
{
    if (m_otherStreamTried) return; // else a device that has no stream for us is asked for ever
    m_otherStreamTried = true;
    const kest7310::CameraStreamRecord stream = camera->GetStreamRecord();
    const bool isOfTurns = IsCycling() && GetLastStreamType() != 0;                 // theirs isn't stored
    if (stream.selectedType == -1 && stream.currentType == 0 && !isOfTurns) return; // it was the main stream already
    const int type = stream.selectedType == -1 ? 0 : stream.selectedType;
    camera->SetSelectedStreamType(type);
    const int next = stream.selectedType != -1 && stream.automatic ? fittingStream : type;
    if (next != fittingStream && (next < 0 || next > 10)) return;
    const int name = NameStream(*camera, next);
    const bool isOther = name != m_preview.GetLastStreamTypeOfRealStream();
    if (hasPlayed && isOther && m_preview.SetStreamType(name, false)) return; // a recording goes on with it
    const bool isHeard = IsOpenSound();
    emit SignalStartsAgain();
    if (StartCamera(camera, next) && isHeard) m_preview.OpenSound();
}
