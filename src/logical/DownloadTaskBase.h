#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include "Rewindo/PlaybackFile.h"
#include "controller/Download/BaseDownloadController.h"
#include "logical/BaseDownloadTask.h"

namespace KestPlayWindow {

class CSearchCameraFileController;

struct DownloadJob {
    std::string name; // of the file, or its path
    std::string guid; // for the download centre
    std::string component;
    int64_t begin = 0, end = 0; // seconds since 1970, by the recorder's clock
};
struct DownloadKind {    // how the kinds differ when the downloader reports
    const char* context; // of their texts
    bool storesFiles;    // in the host's list of downloaded files
    bool reportsFiles;   // to the download centre
    bool recombines;     // pictures and sound
};

// What the downloads of records have in common. They own copies of all that they need: whoever asked for them may go,
// and a new dashboard may bring other managers.
class DownloadTaskBase : public CBaseDownloadTask {
public:
    bool start() override;
    void stop() override;
    protocol::ProgressD getProgress() const override;

    // GUI thread. False: there is nothing to fetch, which the user was told. Unless the search knows the whole span,
    // the device is asked, and events go on meanwhile.
    bool hasFilesForDownload(CSearchCameraFileController* search);
    const std::string& GetElementID() const { return m_record.cameraID; }

protected:
    DownloadTaskBase(const DownloadJob& job, const DownloadKind& kind, kest7310::IElement& element,
        std::unique_ptr<CBaseDownloadController> controller);
    ~DownloadTaskBase() override;
    void Close(); // for the destructors of the kinds: until then reports arrive
    virtual bool Begin(const Rewindo::PlaybackFiles& files) = 0; // any thread; false: the last error is set
    template <class Controller> Controller& GetController() const { return static_cast<Controller&>(*m_controller); }

    const DownloadJob m_job;
    const std::shared_ptr<kest7310::ILocalDataManager> m_host; // may be null
    std::string m_session;                                     // of the cloud, in which the files were found

private:
    void UpdateElementState(const Param& param) override;
    void onUpdateDownload(const CPlaybackDownloadEvent& event); // the downloader's thread
    void OnFileFinished(const CPlaybackDownloadEvent& event);
    void OnFailed(const Fundo::Error::ErrorCode& error);
    void OnRecombined(const CPlaybackDownloadEvent& event);
    void WriteLog(kest7310::OperationLogStruct::LogType type, const std::string& entry) const;
    QString Text(const char* key) const;

    const DownloadKind& m_kind;
    kest7310::IElement& m_element;
    const CameraChannelRecord m_record;                    // of the element
    std::unique_ptr<CSearchCameraFileController> m_search; // null: the caller's knew enough
    std::vector<std::unique_ptr<Rewindo::CPlaybackFile>> m_files;
    std::atomic<bool> m_isComplete{false}, m_isElementGone{false}, m_hasAskedForWindows{false};
    const std::unique_ptr<CBaseDownloadController> m_controller;
};

} // namespace KestPlayWindow
