#include "controller/LiveView/LiveViewController.h"
#include "Device/DeviceBlock.h"
#include "Device/Errors.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/InBackground.h"
#include <algorithm>

using KestPlayWindow::CLiveViewEvent;

static const int cloud = 1;                   // access mode of a device
static const int cloudTypes[] = {12, 10, 11}; // its names of the streams 0 to 2

static bool IsEndOrReport(const Livecast::CPreviewObserver::Param& notice)
{
    return (notice.type >= 1 && notice.type <= 5) || (notice.type >= 18 && notice.type <= 22);
}

static auto* Messages() { return KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance(); }

CLiveViewController::CLiveViewController(QWidget* parent, QWidget* videoWidget, CLiveViewControllerPlugin* plugin)
    : QObject(parent), m_parent(parent), m_video(videoWidget), m_plugin(plugin),
      m_notices([this](const Notice& notice) { OnNotice(notice); }, IsEndOrReport)
{
    m_preview.RegisterObserver(this);
    connect(this, &CLiveViewController::SignalUpdateLiveViewState, this, &CLiveViewController::OnUpdateLiveViewState);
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
        emit SignalShowErrorInfo(device::noCamera.module, device::noCamera.code);
        return false;
    }
    m_otherStreamTried = false;
    return Start(camera, streamType);
}

kest7310::ICamera* CLiveViewController::FindCamera(const std::string& cameraID) const
{
    return m_plugin ? dynamic_cast<kest7310::ICamera*>(m_plugin->FindElement(cameraID)) : nullptr;
}

bool CLiveViewController::Start(kest7310::ICamera* camera, int streamType)
{
    StopLiveView();
    m_preview.SetParam(camera);
    kest7310::CameraChannelData channel;
    if (!m_preview.getCameraDeviceData(channel, m_device)) {
        channel = camera->GetChannelData();
        m_device = camera->GetDeviceData();
    }
    const int onlyMainStream = 2, panoramic = 47;
    if (channel.channelKind == onlyMainStream) streamType = 0;
    if (m_device.accessMode == cloud && streamType >= 0 && streamType <= 2) streamType = cloudTypes[streamType];
    m_preview.SetDeviceIsEagle(m_device.deviceType == panoramic || camera->GetAbilityRecord().eagleEye);

    m_notices.Begin();
    if (!m_preview.StartPreview(m_video->winId(), streamType, 0, false)) {
        const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
        emit SignalShowErrorInfo(error.module, error.code);
        return false;
    }
    if (camera->GetAbilityRecord().manualThermometry)
        KestPlayWindow::InBackground([login = camera->GetUserID(0), channel = camera->GetChannelNo()] {
            // Written unchanged, it takes effect.
            device::ChangeBlock(login, channel, device::thermometryBlock, [](std::string&) {});
        });
    WriteLog(kest7310::OperationLogStruct::LiveViewStart, *camera);
    return true;
}

void CLiveViewController::StopLiveView()
{
    const kest7310::ICamera* camera = GetPreviewCamera();
    if (!camera) return;
    m_preview.StopPreview();
    m_notices.Begin(); // what it has told last comes too late
    m_preview.SetParam(nullptr);
    m_isPlaying = false;
    WriteLog(kest7310::OperationLogStruct::LiveViewStop, *camera);
}

kest7310::ICamera* CLiveViewController::GetPreviewCamera() const
{
    return m_preview.IsPreview() ? m_preview.GetPreviewCamera() : nullptr;
}

int CLiveViewController::GetLastStreamType() const
{
    const int type = m_preview.GetLastStreamTypeOfRealStream();
    const auto* found = std::find(std::begin(cloudTypes), std::end(cloudTypes), type);
    return m_device.accessMode == cloud && found != std::end(cloudTypes) ? int(found - cloudTypes) : type;
}

void CLiveViewController::OnNotice(const Notice& notice)
{
    if (!m_plugin) return;
    if (notice.type == CLiveViewEvent::Lost || notice.type == CLiveViewEvent::ConnectFailed) {
        const bool repeated = notice.error.code == 0 || notice.error == m_lastError;
        if (notice.type == CLiveViewEvent::Lost && m_errorReported && repeated) return;
        m_errorReported = true;
        m_lastError = notice.error;
    }
    if (notice.type == CLiveViewEvent::Stopped) m_errorReported = false;
    const bool isOutcome = notice.type == CLiveViewEvent::Playing || notice.type == CLiveViewEvent::Lost
        || notice.type == CLiveViewEvent::ConnectFailed || notice.type == CLiveViewEvent::TimeLimitReached;
    if (isOutcome) m_isPlaying = notice.type == CLiveViewEvent::Playing;
    emit SignalUpdateLiveViewState(CLiveViewEvent(notice));
}

void CLiveViewController::OnUpdateLiveViewState(const CLiveViewEvent& eventLiveView)
{
    kest7310::ICamera* camera = FindCamera(eventLiveView.GetCameraID());
    switch (eventLiveView.GetState()) {
    case CLiveViewEvent::Restored:
        if (m_errorReported) ShowReconnected(camera);
        m_errorReported = false;
        if (camera) camera->SetCurrentStreamType(camera->GetStreamRecord().currentType);
        break;
    case CLiveViewEvent::Lost:
    case CLiveViewEvent::ConnectFailed: {
        const Fundo::Error::ErrorCode error{eventLiveView.GetFirstErrorCode(), eventLiveView.GetSecondErrorCode()};
        const bool notSupported = error == device::notSupported || error == device::streamNotSupported;
        if (notSupported && camera && camera == GetPreviewCamera()) StartOtherStream(camera);
        emit signalPlaySucceed(false);
        break;
    }
    case CLiveViewEvent::Playing:
        m_otherStreamTried = false;
        emit signalPlaySucceed(true);
        break;
    case CLiveViewEvent::PictureSizeKnown: m_errorReported = false; break;
    }
}

void CLiveViewController::StartOtherStream(kest7310::ICamera* camera)
{
    if (m_otherStreamTried) return; // else a device that has no stream for us is asked for ever
    m_otherStreamTried = true;
    const kest7310::CameraStreamRecord stream = camera->GetStreamRecord();
    if (stream.selectedType == -1 && stream.currentType == 0) return; // it was the main stream already
    const int type = stream.selectedType == -1 ? 0 : stream.selectedType;
    camera->SetSelectedStreamType(type);
    if (stream.selectedType != -1 && stream.automatic) Start(camera, 100);
    else if (type >= 0 && type <= 10) Start(camera, type);
}

void CLiveViewController::ShowReconnected(kest7310::ICamera* camera)
{
    const QString name = camera ? QString::fromStdString(camera->GetName()) : QString();
    if (m_parent->window()->isMinimized()) Messages()->ShowEventInformation(name + tr("Reconnected"));
    else Messages()->ShowInfoAtRightBottomANDAddEvent(name + tr("Reconnected"), m_parent);
}

void CLiveViewController::WriteLog(kest7310::OperationLogStruct::LogType type, const kest7310::ICamera& camera)
{
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLog(type, m_device.deviceID,
        m_device.category, camera.GetParentName(), camera.GetName(), kest7310::LocalLog::Camera, camera.GetID(), {}, {},
        {});
}
