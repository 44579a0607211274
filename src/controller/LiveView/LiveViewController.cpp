#include "controller/LiveView/LiveViewController.h"
#include "Device/DeviceBlock.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "Mediora/PlayBase.h"
#include "Panelstore/Panelstore.h"
#include "Panelstore/SystemStatusMonitor.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OperationLog.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/ThermometricData.h"
#include <algorithm>
#include <ctime>

using KestPlayWindow::CLiveViewEvent;
using KestPlayWindow::MediaOwner;
using KestPlayWindow::Messages;
using KestPlayWindow::WriteCameraLog;
using Panelstore::CErrorInfoMgr;

static const int capture = 3;                 // the right to it
static const int cloudTypes[] = {12, 10, 11}; // its names of the streams 0 to 2

static bool IsEndOrReport(const Livecast::CPreviewObserver::Param& notice)
{
    return (notice.type >= 1 && notice.type <= 5) || (notice.type >= 18 && notice.type <= 22);
}

CLiveViewController::CLiveViewController(QWidget* parent, QWidget* videoWidget, CLiveViewControllerPlugin* plugin)
    : QObject(parent), m_parent(parent), m_video(videoWidget), m_plugin(plugin),
      m_notices([this](const Notice& notice) { OnNotice(notice); }, IsEndOrReport)
{
    m_preview.RegisterObserver(this);
    connect(this, &CLiveViewController::SignalUpdateLiveViewState, this, &CLiveViewController::OnUpdateLiveViewState);
    connect(&m_turn, &QTimer::timeout, this, &CLiveViewController::NextCycle);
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
    if (IsCycling()) m_preview.StopPreview(); // it tries another stream in its turn
    else StopLiveView();
    m_preview.SetParam(camera);
    kest7310::CameraChannelData channel;
    if (!m_preview.getCameraDeviceData(channel, m_device)) {
        channel = camera->GetChannelData();
        m_device = camera->GetDeviceData();
    }
    m_device.password.clear();
    const int onlyMainStream = 2;
    if (channel.channelKind == onlyMainStream) streamType = 0;
    if (m_device.accessMode == device::cloud && streamType >= 0 && streamType <= 2) streamType = cloudTypes[streamType];
    m_preview.SetDeviceIsEagle(m_device.deviceType == device::panoramic || camera->GetAbilityRecord().eagleEye);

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
    WriteCameraLog(kest7310::OperationLogStruct::LiveViewStart, m_device, *camera);
    return true;
}

void CLiveViewController::StopLiveView()
{
    if (IsCycling()) return StopCycle();
    const kest7310::ICamera* camera = GetPreviewCamera();
    if (!camera) return;
    m_preview.StopPreview();
    m_notices.Begin(); // what it has told last comes too late
    m_preview.SetParam(nullptr);
    m_isPlaying = false;
    WriteCameraLog(kest7310::OperationLogStruct::LiveViewStop, m_device, *camera);
}

kest7310::ICamera* CLiveViewController::GetPreviewCamera() const
{
    return m_preview.IsPreview() ? m_preview.GetPreviewCamera() : nullptr;
}

void CLiveViewController::SetDisplayed(bool isDisplayed)
{
    m_preview.Display(isDisplayed);
    Mediora::CPlayBase::pauseAnalyze(m_preview.GetPlayPort(), !isDisplayed);
}

int CLiveViewController::GetLastStreamType() const
{
    const int type = m_preview.GetLastStreamTypeOfRealStream();
    const auto* found = std::find(std::begin(cloudTypes), std::end(cloudTypes), type);
    return m_device.accessMode == device::cloud && found != std::end(cloudTypes) ? int(found - cloudTypes) : type;
}

const kest7310::ICamera* CLiveViewController::FindAllowed(int right, bool tell) const
{
    const kest7310::ICamera* camera = GetPreviewCamera();
    auto* rights = KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::Instance();
    const auto way = tell ? Panelstore::ShowMessage : Panelstore::NotShow;
    return camera && rights->verityResPermission(2, right, camera->GetID(), m_parent, way) ? camera : nullptr;
}

bool CLiveViewController::MaySteer(bool tell) const
{
    const int steering = 2;
    return FindAllowed(steering, tell);
}

void CLiveViewController::ShowFailure(const kest7310::ICamera& camera, const QString& what)
{
    KestPlayWindow::showFailure(m_parent, camera, what);
}

bool CLiveViewController::StartRecord()
{
    const int recording = 4;
    const kest7310::ICamera* camera = FindAllowed(recording);
    if (!camera) return false;
    if (IsLocalRecording()) return true;
    {
        KestPlayWindow::RecordJob record{
            MediaOwner(*camera), {}, m_preview.GetRealStream()->GetHeader(), 0, 0, m_parent->window()};
        std::lock_guard lock(m_recordMutex);
        m_record = std::move(record);
    }
    if (m_preview.StartRecord()) return true;
    ShowFailure(*camera, QObject::tr("StartingRecordingFailed"));
    return false;
}

void CLiveViewController::UpdatePreviewState(const Notice& notice)
{
    // From here: a window that is closed hears of nothing any more.
    if (notice.type == CLiveViewEvent::RecordFileWritten) FileRecord(notice.text);
    m_notices.Post(notice);
}

void CLiveViewController::FileRecord(const std::string& path)
{
    KestPlayWindow::RecordJob record;
    {
        std::lock_guard lock(m_recordMutex);
        record = m_record;
    }
    record.path = path;
    record.closed = std::time(nullptr);
    m_filer->FinishRecord(record);
}

bool CLiveViewController::OpenSound()
{
    const int sound = 6;
    if (GetPreviewCamera() && IsSoundOpen()) return true;
    const kest7310::ICamera* camera = FindAllowed(sound);
    if (!camera) return false;
    if (m_preview.OpenSound()) return true;
    ShowFailure(*camera, QObject::tr("OpeningSoundFailed"));
    return false;
}

CLiveViewController::CaptureEnd CLiveViewController::EndCapture(
    const kest7310::ICamera& camera, const Written& written) const
{
    // Whether there is room is asked afterwards: a drive may take its time to answer.
    const auto* disk = KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::Instance();
    return [=, media = MediaOwner(camera), window = QPointer<QWidget>(m_parent->window())](const std::string& path) {
        if (!path.empty()) return written(media, path);
        const QString reason = CErrorInfoMgr::GetErrorInfo();
        const bool isFull = !disk->IsSnapshotSpaceEnough();
        KestPlayWindow::CallOnGui([=, name = QString::fromStdString(media.name)] {
            if (isFull) Messages()->ShowInfoAtRightBottomANDAddEvent(QObject::tr("NoEnoughHDDSpace"), window);
            else Messages()->ShowLastErrorInfo(reason, name, tr("CaptureFailed"), window);
        });
    };
}

bool CLiveViewController::Capture(const Written& written)
{
    const kest7310::ICamera* camera = FindAllowed(capture);
    if (!camera) return false;
    if (m_preview.Snapshot(EndCapture(*camera, written))) return true;
    ShowFailure(*camera, tr("CaptureFailed"));
    return false;
}

CLiveViewController::Written CLiveViewController::FilePicture(const Written& written) const
{
    return [=, filer = m_filer, window = QPointer<QWidget>(m_parent->window())](
               const MediaOwner& media, const std::string& path) {
        filer->FilePicture(media, path, kest7310::OperationLogStruct::Capture, window);
        if (written) written(media, path);
    };
}

bool CLiveViewController::CaptureToFile(const Written& written) { return Capture(FilePicture(written)); }

void CLiveViewController::CaptureViews(const std::function<std::string()>& take)
{
    const kest7310::ICamera* camera = FindAllowed(capture);
    if (!camera) return;
    const std::string path = take();
    KestPlayWindow::InBackground(
        [path, end = EndCapture(*camera, FilePicture({})), error = Fundo::Error::GetLastError()] {
            Fundo::Error::SetLastError(error);
            end(path);
        });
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
    case CLiveViewEvent::DiskFull:
        KestPlayWindow::showInfo(m_parent, QObject::tr("InsufficientHDDSpaceForFiles"));
        break;
    }
}

void CLiveViewController::OnDrawDigitalZoom(const QVector<Mediora::Sharp>& vssharp)
{
    m_overlay.Set(vssharp);
    const Livecast::CBasePreview::DrawFun draw = KestPlayWindow::Overlay::Draw;
    m_preview.RegisterDrawFun(vssharp.isEmpty() ? nullptr : draw, &m_overlay);
}

bool CLiveViewController::ShowTemperatures(CThermometricData* rules)
{
    const int port = m_preview.GetPlayPort();
    if (!rules) return m_preview.CloseShowRegion() && m_preview.RegisterThermometricDataFun(port, nullptr, nullptr);
    return m_preview.RegisterThermometricDataFun(port, CThermometricData::Receive, rules) && m_preview.OpenShowRegion();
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
