#include "logical/DownloadTaskBase.h"
#include "Device/Errors.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "PlayWindow/PlayWndHostContext.h"
#include <QCoreApplication>
#include <QFile>
#include <ctime>

namespace KestPlayWindow {

using Panelstore::CErrorInfoMgr;
using Event = CPlaybackDownloadEvent;

DownloadTaskBase::DownloadTaskBase(const DownloadJob& job, const DownloadKind& kind, const CameraChannelRecord& record,
    std::unique_ptr<DownloadController> controller)
    : m_job(job), m_record(record), m_host(Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetLocalDataManager()),
      m_kind(kind), m_controller(std::move(controller))
{
}

bool DownloadTaskBase::start()
{
    if (m_isComplete || Begin()) return true; // complete: it was stopped too late, and then continued
    OnFailed(Fundo::Error::GetLastError());
    return false;
}

void DownloadTaskBase::stop()
{
    m_bStopped = true;
    m_controller->StopDownload(IsElementGone(), 4, 0);
}

protocol::ProgressD DownloadTaskBase::getProgress() const
{
    protocol::ProgressD progress;
    progress.component = m_job.component;
    progress.guid = m_job.guid;
    progress.name = m_job.name;
    progress.progress = m_isComplete ? 100 : std::min(99, int(m_controller->GetTotalDownloadPos()));
    progress.fileSize = m_controller->GetTotalFileSize();
    progress.filePath = m_controller->GetLastDownloadFilePath();
    return progress;
}

void DownloadTaskBase::onUpdateDownload(int state, const Error& error, const File& file)
{
    switch (state) {
    case Event::Progress:
        if (!m_bStopped) Report("update");
        break;
    case Event::Started: WriteLog(kest7310::OperationLogStruct::DownloadStart, {}); break;
    case Event::FileFinished:
        m_isUsable = file.path.empty() || m_kind.Has(DownloadKind::TriesFiles) || IsRecord(file.path);
        if (m_isUsable) OnFileFinished(file);
        else OnUnusable(file.path);
        break;
    case Event::StoppedByUser: Report("manualStop"); break;
    case Event::Completed:
        if (!m_isUsable) break;
        m_isComplete = true;
        Report("autoStop");
        break;
    case Event::Failed: OnFailed(error); break;
    default:
        if (m_kind.Has(DownloadKind::Recombines)) OnRecombined(state, error);
    }
}

void DownloadTaskBase::OnFileFinished(const File& file)
{
    auto* store = m_host ? m_host->GetDownloadFileCatalogue() : nullptr;
    const std::string path = Convert(file.path);
    if (store && m_kind.Has(DownloadKind::StoresFiles)) {
        const std::string name = file.path.substr(file.path.find_last_of("/\\") + 1);
        const std::string entry = store->AddRecordFile(
            m_record.cameraID, m_record, name, path, file.text, std::time(nullptr), file.begin, file.end);
        WriteLog(kest7310::OperationLogStruct::DownloadFile, entry);
    }
    emit signalShowInfoAtScreenRightBottom(QString::fromStdString(path), true); // no other notice tells of success
    if (!m_kind.Has(DownloadKind::ReportsFiles)) return;
    protocol::ProgressD progress = getProgress();
    progress.filePath = path;
    Report(progress, "finishAFile");
}

void DownloadTaskBase::OnUnusable(const std::string& path)
{
    QFile::remove(QString::fromStdString(path)); // the recorder still has it
    OnFailed(device::recordNotUsable);
}

void DownloadTaskBase::OnFailed(const Error& error)
{
    m_bStopped = true;
    const bool isAsking = error == device::tooManyStreams && !m_hasAskedForWindows.exchange(true);
    if (isAsking) emit SignalNeedClosePlayback(GetName()); // its receiver tells the failure, too
    else TellFailure(error);
    protocol::ProgressD progress = getProgress();
    if (m_kind.Has(DownloadKind::FailsAt100)) progress.progress = 100;
    progress.firstErrorCode = error.module;
    progress.secondErrorCode = error.code;
    Report(progress, "exceptionStop");
}

void DownloadTaskBase::TellFailure(const Error& error)
{
    if (error == device::diskFull) emit SignalDiskFull(); // it concerns all downloads
    else TellStopped(error.code ? CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code) : QString());
}

void DownloadTaskBase::TellStopped(const QString& reason, const char* gap)
{
    const QString text = Text("DownloadException"); // the reason takes the place of %1, or follows
    const QString sentence = reason.isEmpty() ? QString() : reason + ". ";
    emit signalShowInfoAtScreenRightBottom(
        GetName() + (text.contains("%1") ? text.arg(sentence) : text + gap + reason));
}

void DownloadTaskBase::OnRecombined(int state, const Error& error)
{
    if (state == Event::RecombinationStarted) {
        Report("startStreamRecombination");
    } else if (state == Event::RecombinationCompleted) {
        protocol::ProgressD progress = getProgress();
        progress.progress = 100;
        Report(progress, "autoStopStreamRecombination");
    } else if (state == Event::RecombinationFailed) {
        emit signalShowInfoAtScreenRightBottom(GetName() + Text("Kest-7310_Client.StreamRecombinationException.msg")
            + CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code));
        Report("exceptionStopStreamRecombination");
    }
}

void DownloadTaskBase::WriteLog(kest7310::OperationLogStruct::LogType type, const std::string& entry) const
{
    const bool isTask = m_kind.Has(DownloadKind::OfTask);
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLog(type, {},
        isTask ? kest7310::Device::TaskServer : kest7310::Device::Unknown, m_record.groupName, m_record.name,
        isTask ? kest7310::LocalLog::Task : kest7310::LocalLog::Camera, m_record.cameraID, entry, {}, {});
}

QString DownloadTaskBase::Text(const char* key) const { return QCoreApplication::translate(m_kind.context, key); }

} // namespace KestPlayWindow
