#pragma once
#include "controller/Download/BaseDownloadController.h"

namespace KestPlayWindow {

class CAudioDownloadController final : public CBaseDownloadController { // what was recorded of a microphone
public:
    explicit CAudioDownloadController(QObject* parent);
    ~CAudioDownloadController() override;

    bool SetAudioDownloadParams(kest7310::IAudioInput* audio); // false: there is no microphone
    // A path without a folder is a name in the download folder.
    bool StartDownloadByTime(const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path);
    bool StartDownloadByTimeWndIndex( // beside a window of the host's, by its number
        int window, const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path)
    {
        return m_downloader.StartDownloadByTimeWndIndex(window, files, begin, end, path, nullptr);
    }

private:
    Rewindo::CDownloaderAudio& m_downloader;
};

} // namespace KestPlayWindow
