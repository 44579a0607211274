#include "controller/LiveView/PreviewController.h"
#include "Mediora/PlayBase.h"
#include "PlayWindow/DiskSpace.h"
#include "PlayWindow/PlainText.h"
#include <QCoreApplication>

using KestPlayWindow::CLiveViewEvent;
using KestPlayWindow::MediaOwner;
using KestPlayWindow::Messages;
using KestPlayWindow::Right;

static bool IsEndOrReport(const Livecast::CPreviewObserver::Param& notice)
{
    return (notice.type >= CLiveViewEvent::Stopped && notice.type <= CLiveViewEvent::DiskFull)
        || (notice.type >= CLiveViewEvent::TwoWayAudioFailed && notice.type <= CLiveViewEvent::VoiceTalkException);
}

PreviewController::PreviewController(
    QWidget* parent, QWidget* video, Livecast::CBasePreview& preview, CLiveViewControllerPlugin* plugin)
    : QObject(parent), m_parent(parent), m_video(video), m_plugin(plugin),
      m_notices([this](const Notice& notice) { OnNotice(notice); }, IsEndOrReport), m_preview(preview),
      m_recordNotice(std::make_shared<KestPlayWindow::RecordNotice>(parent))
{
    connect(this, &PreviewController::SignalUpdateLiveViewState, this, &PreviewController::OnUpdateLiveViewState);
}

kest7310::IElement* PreviewController::FindElement(const std::string& elementID) const
{
    return m_plugin ? m_plugin->FindElement(elementID) : nullptr;
}

bool PreviewController::Start(int streamType)
{
    m_notices.Begin();
    if (m_preview.StartPreview(m_window ? m_window : m_video->winId(), streamType, 0, false)) return true;
    TellRefusal(Fundo::Error::GetLastError());
    return false;
}

void PreviewController::LeaveLiveView()
{
    LeaveRecord();
    m_preview.LeavePreview();
}

void PreviewController::Stop()
{
    LeaveRecord();
    m_preview.StopPreview();
    m_notices.Begin(); // what it has told last comes too late
    m_isPlaying = false;
}

void PreviewController::SetDisplayed(bool isDisplayed)
{
    m_preview.Display(isDisplayed);
    Mediora::CPlayBase::pauseAnalyze(m_preview.GetPlayPort(), !isDisplayed);
}

const kest7310::IElement* PreviewController::FindAllowed(Right right, bool tellsRefusal) const
{
    const kest7310::IElement* element = GetElement();
    return element && KestPlayWindow::HasRight(element->GetID(), right, m_parent, tellsRefusal) ? element : nullptr;
}

bool PreviewController::StartRecord()
{
    const kest7310::IElement* element = FindAllowed(Right::Recording);
    if (!element) return false;
    if (IsLocalRecording()) return true;
    const auto record =
        m_filer->Open({MediaOwner(*element), {}, m_preview.GetRealStream()->GetHeader(), 0, 0, m_parent->window()});
    m_record = record;
    m_recordNotice = record->GetNotice();
    m_recordNotice->WhenFiled([self = QPointer<PreviewController>(this)] {
        if (self) emit self->SignalRecordFinishFileState();
    });
    if (BeginRecord([record](const std::string& path) { record->File(path); })) return true;
    KestPlayWindow::TellFailure(m_parent, *element, QObject::tr("StartingRecordingFailed"));
    return false;
}

void PreviewController::UpdatePreviewState(const Notice& notice) { m_notices.Post(notice); }

void PreviewController::StopRecord()
{
    LeaveRecord();
    EndRecord();
}

void PreviewController::LeaveRecord()
{
    if (const auto record = m_record.lock()) record->End();
}

bool PreviewController::OpenSound()
{
    if (GetElement() && IsOpenSound()) return true;
    const kest7310::IElement* element = FindAllowed(Right::Sound);
    if (!element) return false;
    if (m_preview.OpenSound()) return true;
    KestPlayWindow::TellFailure(m_parent, *element, QObject::tr("OpeningSoundFailed"));
    return false;
}

bool PreviewController::TakePicture(const PictureTaker& take, const PictureWritten& written)
{
    const kest7310::IElement* element = FindAllowed(Right::Capture);
    return element
        && KestPlayWindow::TakePicture(
            {MediaOwner(*element), {}, kest7310::OperationLogStruct::Capture, m_parent->window()}, disk::livePicture,
            Text("CaptureFailed"), take, written);
}

bool PreviewController::Capture(const PictureWritten& written)
{
    return TakePicture([this](const auto& end) { return m_preview.Snapshot(end); }, written);
}

bool PreviewController::CaptureToFile(const PictureWritten& written)
{
    return Capture(KestPlayWindow::FileFirst(written));
}

void PreviewController::CaptureViews(const PictureTaker& views) { TakePicture(views, KestPlayWindow::FileFirst()); }

void PreviewController::OnNotice(const Notice& notice)
{
    if (!m_plugin) return;
    if (notice.type == CLiveViewEvent::Lost || notice.type == CLiveViewEvent::ConnectFailed) {
        const bool repeated = notice.error.code == 0 || notice.error == m_lastError;
        if (notice.type == CLiveViewEvent::Lost && m_errorReported && repeated) return;
        m_errorReported = true;
        m_lastError = notice.error;
    }
    if (notice.type == CLiveViewEvent::Stopped) m_errorReported = false;
    const bool plays = notice.type == CLiveViewEvent::Playing || notice.type == CLiveViewEvent::Restored;
    const bool isOutcome = plays || notice.type == CLiveViewEvent::Lost || notice.type == CLiveViewEvent::ConnectFailed
        || notice.type == CLiveViewEvent::StreamKeyWrong || notice.type == CLiveViewEvent::StreamKeyNeeded
        || notice.type == CLiveViewEvent::TimeLimitReached;
    if (isOutcome) m_isPlaying = plays;
    emit SignalUpdateLiveViewState(CLiveViewEvent(notice));
}

void PreviewController::OnUpdateLiveViewState(const CLiveViewEvent& eventLiveView)
{
    switch (eventLiveView.GetState()) {
    case CLiveViewEvent::Restored:
        if (m_errorReported) ShowReconnected(FindElement(eventLiveView.GetCameraID()));
        m_errorReported = false;
        break;
    case CLiveViewEvent::Lost:
    case CLiveViewEvent::ConnectFailed: emit signalPlaySucceed(false); break;
    case CLiveViewEvent::Playing:
        m_errorReported = false;
        emit signalPlaySucceed(true);
        break;
    case CLiveViewEvent::PictureSizeKnown: m_errorReported = false; break;
    case CLiveViewEvent::RecordFileWritten: // the next one may be of another stream
        if (const auto record = m_record.lock()) record->SetHeader(m_preview.GetRealStream()->GetHeader());
        break;
    case CLiveViewEvent::DiskFull:
        if (!eventLiveView.IsFileLost())
            disk::FindWhyNotSaved(
                disk::liveRecord, [notice = m_recordNotice](const QString& reason) { notice->AddReason(reason); });
        else if (const kest7310::IElement* element = GetElement();
                 element && element->GetID() == eventLiveView.GetCameraID())
            disk::ShowLost(m_parent, disk::liveRecord, element->GetName());
        break;
    }
}

// The cameras of a recorder come back one after the other. A message that holds the one before takes its place.
static void TellTogether(const QString& text, QWidget* window)
{
    static QStringList s_told;
    static QDeadlineTimer s_end;
    if (s_end.hasExpired()) s_told.clear();
    s_end.setRemainingTime(3000);
    if (!s_told.contains(text)) s_told += text;
    KestPlayWindow::ShowInfo(window, s_told.join('\n'));
}

void PreviewController::ShowReconnected(const kest7310::IElement* element)
{
    const QString text = (element ? KestPlayWindow::PlainText(element->GetName()) : QString()) + Text("Reconnected");
    const std::string elementID = element ? element->GetID() : std::string();
    const bool isUnsteady = std::exchange(m_returned, elementID) == elementID && !m_steady.hasExpired();
    m_steady.setRemainingTime(3 * 60 * 1000);
    Messages()->ShowEventInformation(text);
    if (!isUnsteady) TellTogether(text, m_parent);
}
