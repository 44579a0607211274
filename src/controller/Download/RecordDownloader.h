#pragma once
#include "Fundo/HttpRequest.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "controller/Download/DownloadController.h"
#include <QFile>
#include <atomic>
#include <mutex>
#include <thread>

namespace kest7310 {
struct ICamera;
struct ILocalDataManager;
}

namespace KestPlayWindow {

struct RecordDownloadItem { // a record that a device offers over HTTP
    const kest7310::ICamera* camera = nullptr;
    std::string address;        // by which the device knows it
    int64_t begin = 0, end = 0; // seconds since 1970
    std::string fileName;       // a name in the download folder
    std::string component;      // handed on to the download centre
    int64_t fileSize = 0;       // in bytes, until the device tells it; 0: not known
};

// Fetches a record as a file from the HTTP interface of its device. The file has its name when it is complete. After a
// stop or a failure the next start fetches what is missing; a file that isn't complete goes with this object.
class CRecordDownloader final : public DownloadController {
    Q_OBJECT

public:
    // The request's body is sent to the device in place of the address, unless it is empty.
    CRecordDownloader(const RecordDownloadItem& record, const std::string& requestBody);
    ~CRecordDownloader() override;
    void StartDownload();

    bool IsDownload() const override { return m_isDownloading; }
    void StopDownload(bool option, int module, int code) override;
    uint32_t GetTotalDownloadPos() const override { return m_nProgress; }
    int64_t GetTotalFileSize() const override { return m_fileSize; }
    std::string GetLastDownloadFilePath() const override;
    void Close() override { StopDownload(false, 14, 0); }

signals:
    void signalUpdateDownloadState(const KestPlayWindow::CPlaybackDownloadEvent& eventDownload);

private:
    void Run();
    bool TakePath();
    bool Fetch();
    using Ports = std::pair<int, int>; // HTTP, RTSP
    Fundo::libcurlUtil::libcurlRequestParam MakeRequest(const ElementDeviceRecord& device, const Ports& ports) const;
    static int64_t recvProgressFunc(void* self, double total, double now, double, double);
    void Tell(int32_t state, const Fundo::Error::ErrorCode& error = {4, 0});

    const RecordDownloadItem m_record;
    const std::string m_strRequestBody;
    const std::shared_ptr<kest7310::ILocalDataManager> m_host;
    std::atomic<bool> m_isDownloading{false}, m_isStopping{false};
    std::atomic<uint32_t> m_nProgress{0};
    std::atomic<int64_t> m_fileSize;
    // What is there so far, locked. Null before the first start, and when the file has its name.
    std::unique_ptr<QFile> m_partial;
    mutable std::mutex m_mutex; // guards m_path
    QString m_path;
    std::thread m_thread;
};

} // namespace KestPlayWindow
