#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include "Rewindo/PictureDownloader.h"
#include "controller/Download/DownloadController.h"

namespace KestPlayWindow {

class CPictureDownloadController final // pictures that a device has kept
    : public HostDownloadController<Rewindo::CPictureDownloader, Rewindo::CPictureDownloaderObserver> {
    Q_OBJECT

public:
    explicit CPictureDownloadController(QObject* parent) : HostDownloadController(parent) {}
    ~CPictureDownloadController() override { Close(); }
    bool StartDownload(const Rewindo::PictureDownloadParam& param) { return m_pDownloader->StartDownload(param); }

signals:
    void SignalPlaybackDownloadEvent(const KestPlayWindow::CPictureDownloadEvent& eventDownload);

private:
    void UpdateDownloadState(const Param& param) override
    {
        emit SignalPlaybackDownloadEvent(CPictureDownloadEvent(param));
    }
};

} // namespace KestPlayWindow
