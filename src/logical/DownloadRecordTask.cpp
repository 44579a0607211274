#include "logical/DownloadRecordTask.h"
#include "Kest7310/Kest7310.h"
#include "controller/Download/RecordDownloader.h"

namespace KestPlayWindow {

using Event = CPlaybackDownloadEvent;

static constexpr DownloadKind overHttp{"KestPlayWindow::DownloadRecordTask",
    DownloadKind::StoresFiles | DownloadKind::FailsAt100 | DownloadKind::TriesFiles};

DownloadRecordTask::DownloadRecordTask(
    const DownloadJob& job, const RecordDownloadItem& record, const std::string& requestBody, bool isReported)
    : DownloadTaskBase(
        job, overHttp, record.camera->GetChannelRecord(), std::make_unique<CRecordDownloader>(record, requestBody))
{
    m_isReported = isReported;
    const auto signal = &CRecordDownloader::signalUpdateDownloadState;
    Follow(signal);
    const auto relay = [this](const Event& event) {
        const bool isEnd = event.GetState() == Event::FileFinished || event.GetState() == Event::Failed;
        if (isEnd)
            emit signalChangeFile(Event::StateType(event.GetState()), QString::fromStdString(event.GetStringField1()));
    };
    connect(&GetController<CRecordDownloader>(), signal, this, relay, Qt::DirectConnection);
}

protocol::ProgressD DownloadRecordTask::getProgress() const
{
    const uint32_t last = 100'000;
    protocol::ProgressD progress = DownloadTaskBase::getProgress();
    progress.notifyIndex = int32_t(m_nNotifyIndex++ % (last + 1));
    return progress;
}

bool DownloadRecordTask::Begin()
{
    GetController<CRecordDownloader>().StartDownload();
    return true;
}

} // namespace KestPlayWindow
