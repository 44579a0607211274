#pragma once
#include "controller/Download/BaseDownloadController.h"

namespace KestPlayWindow {

class CCameraDownloadController final : public CBaseDownloadController { // what was recorded of a camera
public:
    explicit CCameraDownloadController(QObject* parent);
    ~CCameraDownloadController() override;

    // Without a camera the download fails, which is told as any failure.
    bool SetParams(
        kest7310::ICamera* camera, bool option1, int fileFormat, kest7310::ILocalDataManager* localData, bool option2);
    void ReAllocSession(kest7310::ICamera* camera, int64_t begin, int64_t end); // asks the cloud for another session
    void setPlinqSession(const std::string& session);                           // the cloud's
    // A path without a folder is a name in the download folder. Audio: a microphone whose sound comes along, or null.
    bool StartDownloadByTime(const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path,
        kest7310::IAudioInput* audio, const std::string& text);

private:
    Rewindo::CDownloaderCamera& m_downloader;
};

} // namespace KestPlayWindow
