#pragma once
#include <QObject>
#include <memory>
#include <string>

namespace KestPlayWindow {

// Drives whoever fetches the files of a download, and tells by a signal how it goes, on any thread.
class DownloadController : public QObject {
public:
    using QObject::QObject;

    // Any thread may call these.
    virtual bool IsDownload() const = 0;
    virtual void StopDownload(bool option, int module, int code) = 0; // comes back when it has ended and told so
    virtual uint32_t GetTotalDownloadPos() const = 0;                 // percent of the whole
    virtual int64_t GetTotalFileSize() const { return 0; }            // bytes; 0: unknown
    virtual std::string GetLastDownloadFilePath() const { return {}; }

    virtual void Close() = 0; // stops it; no signal follows. To be called before any part of a listener goes
    virtual void PlinqPlayCallback(int, int, int) {} // hears a notice of the cloud
};

// Drives a downloader of the host. Each class that is derived last calls Close in its destructor.
template <class Downloader, class Observer> class HostDownloadController : public DownloadController,
                                                                           protected Observer {
public:
    bool IsDownload() const override { return m_pDownloader->IsDownload(); }
    void StopDownload(bool option, int module, int code) override
    {
        if (IsDownload()) m_pDownloader->StopDownload(option, module, code);
    }
    uint32_t GetTotalDownloadPos() const override { return m_pDownloader->GetTotalDownloadPos(); }
    void Close() override
    {
        m_pDownloader->SyncUnregisterObserver(this);
        StopDownload(false, 4, 0);
    }

protected:
    explicit HostDownloadController(
        QObject* parent, std::unique_ptr<Downloader> downloader = std::make_unique<Downloader>())
        : DownloadController(parent), m_pDownloader(std::move(downloader))
    {
        m_pDownloader->RegisterObserver(this);
    }
    const std::unique_ptr<Downloader> m_pDownloader;
};

} // namespace KestPlayWindow
