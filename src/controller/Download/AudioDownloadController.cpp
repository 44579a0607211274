#include "controller/Download/AudioDownloadController.h"

namespace KestPlayWindow {

CAudioDownloadController::CAudioDownloadController(QObject* parent)
    : CBaseDownloadController(parent, std::make_unique<Rewindo::CDownloaderAudio>()),
      m_downloader(static_cast<Rewindo::CDownloaderAudio&>(*m_pDownloader))
{
}

CAudioDownloadController::~CAudioDownloadController() { Close(); }

bool CAudioDownloadController::SetAudioDownloadParams(kest7310::IAudioInput* audio)
{
    return audio && m_downloader.SetAudioDownloadParams(audio);
}

bool CAudioDownloadController::StartDownloadByTime(
    const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path)
{
    return m_downloader.StartDownloadByTime(files, begin, end, path, nullptr, {});
}

} // namespace KestPlayWindow
