#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include "Rewindo/Downloader.h"
#include "controller/Download/DownloadController.h"

namespace KestPlayWindow {

// What was recorded of a camera or a microphone.
class CBaseDownloadController : public HostDownloadController<Rewindo::CBaseDownloader, Rewindo::CDownloaderObserver> {
    Q_OBJECT

public:
    uint32_t GetCurDownloadPos() const { return m_pDownloader->GetCurDownloadPos(); } // percent of the present file
    int64_t GetTotalFileSize() const override { return m_pDownloader->GetTotalFileSize(); }
    std::string GetLastDownloadFilePath() const override { return m_pDownloader->GetLastDownloadFileInfo().path; }
    void PlinqPlayCallback(int iType, int iErrorModule, int iErrorCode) override;
    bool SetDownloadSpeed(uint32_t speed); // GUI thread; the user is told what has come of it

signals:
    void SignalPlaybackDownloadEvent(const KestPlayWindow::CPlaybackDownloadEvent& eventDownload);

protected:
    using HostDownloadController::HostDownloadController;
    void UpdateDownloadState(const Param& param) override;
};

} // namespace KestPlayWindow
