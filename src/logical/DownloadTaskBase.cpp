#include "logical/DownloadTaskBase.h"
#include "Device/Errors.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/SearchCameraFileController.h"
#include <QCoreApplication>
#include <QEventLoop>
#include <ctime>

namespace KestPlayWindow {

using Panelstore::CErrorInfoMgr;
using Event = CPlaybackDownloadEvent;
using Search = CSearchCameraFileController;

DownloadTaskBase::DownloadTaskBase(const DownloadJob& job, const DownloadKind& kind, kest7310::IElement& element,
    std::unique_ptr<CBaseDownloadController> controller)
    : m_job(job), m_host(Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetLocalDataManager()), m_kind(kind),
      m_element(element), m_record(element.GetChannelRecord()), m_controller(std::move(controller))
{
    connect(m_controller.get(), &CBaseDownloadController::SignalPlaybackDownloadEvent, this,
        &DownloadTaskBase::onUpdateDownload, Qt::DirectConnection);
    m_element.RegisterObserver(this);
}

DownloadTaskBase::~DownloadTaskBase() = default;

void DownloadTaskBase::Close()
{
    m_element.UnregisterObserver(this);
    m_controller->Close();
}

static bool Find(Search& search, kest7310::IElement& element, const DownloadJob& job)
{
    QEventLoop waiting;
    bool isFound = false;
    QObject::connect(&search, &Search::SignalSearchFileSucc, &waiting, [&isFound] { isFound = true; });
    QObject::connect(&search, &Search::SignalSearchFileComplete, &waiting, &QEventLoop::quit);
    const auto start =
        element.GetType() == kest7310::AudioElement ? &Search::SearchAudioRecordFiles : &Search::SearchRecordFiles;
    if ((search.*start)(&element, job.begin, job.end)) waiting.exec();
    return isFound;
}

bool DownloadTaskBase::hasFilesForDownload(Search* search)
{
    const bool isKnown = search && search->GetElementGUID() == GetElementID() && !search->IsSearching()
        && search->GetBeginTime() <= m_job.begin && m_job.end <= search->GetEndTime() + 1;
    if (!isKnown) {
        m_search = std::make_unique<Search>(nullptr);
        search = m_search.get();
        if (!Find(*search, m_element, m_job)) return false; // it has told why
    }
    m_session = search->GetSession();
    connect(search, &Search::SignalPlinqPlay, m_controller.get(), &CBaseDownloadController::PlinqPlayCallback);

    Rewindo::PlaybackFiles found;
    search->GetFiles(found);
    for (const Rewindo::CPlaybackFile* file : found) {
        if (file->GetFileEndTime() <= m_job.begin || m_job.end < file->GetFileBegTime()) continue;
        if (auto* copy = file->Duplicate(file->GetStreamBegTime(), file->GetStreamEndTime()))
            m_files.emplace_back(copy);
    }
    if (m_files.empty()) showInfo(nullptr, Text("NoFilesForDownloading"));
    return !m_files.empty();
}

bool DownloadTaskBase::start()
{
    Rewindo::PlaybackFiles files;
    for (const auto& file : m_files) files.push_back(file.get());
    if (Begin(files)) return true;
    OnFailed(Fundo::Error::GetLastError());
    return false;
}

void DownloadTaskBase::stop()
{
    m_bStopped = true;
    m_controller->StopDownload(m_isElementGone, 4, 0);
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

void DownloadTaskBase::UpdateElementState(const Param& param)
{
    const int removed = 13;
    if (param.type != removed || param.elementID != GetElementID()) return;
    m_isElementGone = true;
    StopSoon();
}

void DownloadTaskBase::onUpdateDownload(const Event& event)
{
    switch (event.GetState()) {
    case Event::Progress:
        if (!m_bStopped) Report("update");
        break;
    case Event::Started: WriteLog(kest7310::OperationLogStruct::DownloadStart, {}); break;
    case Event::FileFinished: OnFileFinished(event); break;
    case Event::StoppedByUser: Report("manualStop"); break;
    case Event::Completed:
        m_isComplete = true;
        Report("autoStop");
        emit signalShowInfoAtScreenRightBottom(
            QString::fromStdString(m_record.name) + ' ' + Text("DownloadingCompleted"));
        break;
    case Event::Failed: OnFailed({event.GetFirstErrorCode(), event.GetSecondErrorCode()}); break;
    default:
        if (m_kind.recombines) OnRecombined(event);
    }
}

void DownloadTaskBase::OnFileFinished(const Event& event)
{
    const std::string& path = event.GetStringField1();
    auto* store = m_host ? m_host->GetDownloadFileCatalogue() : nullptr;
    if (store && m_kind.storesFiles) {
        const std::string entry =
            store->AddRecordFile(m_record.cameraID, m_record, path.substr(path.find_last_of("/\\") + 1), path,
                event.GetStringField3(), std::time(nullptr), event.GetInt64Field1(), event.GetInt64Field2());
        WriteLog(kest7310::OperationLogStruct::DownloadFile, entry);
    }
    if (store) emit signalShowInfoAtScreenRightBottom(QString::fromStdString(path), true);
    if (!m_kind.reportsFiles) return;
    protocol::ProgressD progress = getProgress();
    progress.filePath = path;
    CBaseDownloadTask::Report(progress, "finishAFile");
}

void DownloadTaskBase::OnFailed(const Fundo::Error::ErrorCode& error)
{
    m_bStopped = true;
    const QString name = QString::fromStdString(m_record.name);
    if (error == device::tooManyStreams && !m_hasAskedForWindows.exchange(true)) emit SignalNeedClosePlayback(name);
    if (error == device::diskFull) emit SignalDiskFull(); // which all downloads notice
    else
        emit signalShowInfoAtScreenRightBottom(
            name + Text("DownloadException") + CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code));
    protocol::ProgressD progress = getProgress();
    progress.firstErrorCode = error.module;
    progress.secondErrorCode = error.code;
    CBaseDownloadTask::Report(progress, "exceptionStop");
}

void DownloadTaskBase::OnRecombined(const Event& event)
{
    if (event.GetState() == Event::RecombinationStarted) {
        Report("startStreamRecombination");
    } else if (event.GetState() == Event::RecombinationCompleted) {
        protocol::ProgressD progress = getProgress();
        progress.progress = 100;
        CBaseDownloadTask::Report(progress, "autoStopStreamRecombination");
        emit signalShowInfoAtScreenRightBottom(QString::fromStdString(event.GetStringField1()) + ' '
                + Text("Kest-7310_Client.StreamRecombinationCompleted.msg"),
            true);
    } else if (event.GetState() == Event::RecombinationFailed) {
        emit signalShowInfoAtScreenRightBottom(QString::fromStdString(m_record.name)
            + Text("Kest-7310_Client.StreamRecombinationException.msg")
            + CErrorInfoMgr::GetErrorInfoByCode(event.GetFirstErrorCode(), event.GetSecondErrorCode()));
        Report("exceptionStopStreamRecombination");
    }
}

void DownloadTaskBase::WriteLog(kest7310::OperationLogStruct::LogType type, const std::string& entry) const
{
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLog(type, {}, kest7310::Device::Unknown,
        m_record.groupName, m_record.name, kest7310::LocalLog::Camera, m_record.cameraID, entry, {}, {});
}

QString DownloadTaskBase::Text(const char* key) const { return QCoreApplication::translate(m_kind.context, key); }

} // namespace KestPlayWindow
