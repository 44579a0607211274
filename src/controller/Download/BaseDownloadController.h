// Drives a downloader of the host and tells how it goes.
#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include "Rewindo/Downloader.h"
#include <QObject>

namespace KestPlayWindow {

class CBaseDownloadController : public QObject, protected Rewindo::CDownloaderObserver {
    Q_OBJECT

public:
    // From any thread.
    bool IsDownload() const { return m_pDownloader->IsDownload(); }
    void StopDownload(bool option, int module, int code); // it has ended then, and told so
    uint32_t GetTotalDownloadPos() const { return m_pDownloader->GetTotalDownloadPos(); } // percent of the whole
    uint32_t GetCurDownloadPos() const { return m_pDownloader->GetCurDownloadPos(); }     // of the present file
    int64_t GetTotalFileSize() const { return m_pDownloader->GetTotalFileSize(); }
    std::string GetLastDownloadFilePath() const { return m_pDownloader->GetLastDownloadFileInfo().path; }

    void Close(); // it is stopped, and no signal follows; before any part of what hears them goes
    bool SetDownloadSpeed(uint32_t speed); // GUI thread; the user is told what has come of it

public slots:
    void PlinqPlayCallback(int iType, int iErrorModule, int iErrorCode); // of the cloud

signals:
    void SignalPlaybackDownloadEvent(const KestPlayWindow::CPlaybackDownloadEvent& eventDownload); // on any thread

protected:
    CBaseDownloadController(std::unique_ptr<Rewindo::CBaseDownloader> downloader, QObject* parent);
    Rewindo::CBaseDownloader& GetDownloader() const { return *m_pDownloader; }
    void UpdateDownloadState(const Param& param) override;

private:
    const std::unique_ptr<Rewindo::CBaseDownloader> m_pDownloader;
};

} // namespace KestPlayWindow
