#pragma once
#include "PlayWindow/CloudSearch.h"
#include "controller/Download/BaseDownloadController.h"

namespace KestPlayWindow {

class CCameraDownloadController final : public CBaseDownloadController { // what was recorded of a camera
public:
    explicit CCameraDownloadController(QObject* parent);
    ~CCameraDownloadController() override;

    // Without a camera the download fails, which is told as any failure.
    bool SetParams(
        kest7310::ICamera* camera, bool option1, int fileFormat, kest7310::ILocalDataManager* localData, bool option2);
    bool SetAudioDownloadParams(kest7310::IAudioInput* audio); // its sound comes along; false: there is none
    void ReAllocSession(kest7310::ICamera* camera, int64_t begin, int64_t end); // asks the cloud for another session
    void setPlinqSession(const std::string& session);                           // the cloud's
    // A path without a folder is a name in the download folder. Audio: a microphone whose sound comes along, or null.
    bool StartDownloadByTime(const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path,
        kest7310::IAudioInput* audio, const std::string& text);
    // Beside a window of the host's, by its number. The second takes a session of its own from the cloud: it waits for
    // a search there.
    bool StartDownloadByTimeWndIndex(int window, const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end,
        const std::string& path, kest7310::IAudioInput* audio);
    bool StartPlinqDownloadByTimeWndIndex(int window, const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end,
        int64_t searchBegin, int64_t searchEnd, const std::string& path);
    // Whole files, with their sizes, and the places to which they are saved.
    bool StartDownload(const Rewindo::PlaybackFiles& files, const std::vector<int64_t>& sizes,
        const std::vector<Mediora::VideoFileInfo>& places);

private:
    Rewindo::CDownloaderCamera& m_downloader;
    kest7310::ICamera* m_camera = nullptr;
    std::unique_ptr<CloudSearch> m_search; // from its first use on
};

} // namespace KestPlayWindow
