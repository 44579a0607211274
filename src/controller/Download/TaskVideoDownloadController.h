#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include "Rewindo/Downloader.h"
#include "controller/Download/DownloadController.h"

namespace KestPlayWindow {

class CTaskVideoDownloadController final // what was recorded of an analysis task
    : public HostDownloadController<Rewindo::CTaskVideoDownloader, Rewindo::CTaskDownloaderObserver> {
    Q_OBJECT

public:
    explicit CTaskVideoDownloadController(QObject* parent) : HostDownloadController(parent) {}
    ~CTaskVideoDownloadController() override { Close(); }
    bool SetParams(kest7310::ITask* task) { return m_pDownloader->SetParams(task); }
    kest7310::ITask* getCurTask() const { return m_pDownloader->getCurTask(); }       // null: none was set
    uint32_t GetCurDownloadPos() const { return m_pDownloader->GetCurDownloadPos(); } // percent of the present file
    // A path without a folder is a name in the download folder.
    bool StartDownloadByTime(const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path)
    {
        return m_pDownloader->StartDownloadByTime(files, begin, end, path);
    }
    int64_t GetTotalFileSize() const override { return m_pDownloader->GetFileSize(); }
    std::string GetLastDownloadFilePath() const override { return m_pDownloader->GetDownloadPath(); }
    std::string GetHeader() const { return m_pDownloader->getHeader(); } // of the stream, for a converter

signals:
    void SignalPlaybackDownloadState(const KestPlayWindow::CTaskPlaybackDownloadEvent& eventDownload);

private:
    void UpdateDownloadState(const Param& param) override
    {
        emit SignalPlaybackDownloadState(CTaskPlaybackDownloadEvent(param));
    }
};

} // namespace KestPlayWindow
