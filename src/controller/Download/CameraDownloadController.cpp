#include "controller/Download/CameraDownloadController.h"
#include "Device/Errors.h"

namespace KestPlayWindow {

CCameraDownloadController::CCameraDownloadController(QObject* parent)
    : CBaseDownloadController(parent, std::make_unique<Rewindo::CDownloaderCamera>()),
      m_downloader(static_cast<Rewindo::CDownloaderCamera&>(*m_pDownloader))
{
}

CCameraDownloadController::~CCameraDownloadController() { Close(); }

bool CCameraDownloadController::SetParams(
    kest7310::ICamera* camera, bool option1, int fileFormat, kest7310::ILocalDataManager* localData, bool option2)
{
    if (camera) return m_downloader.SetParams(camera, option1, fileFormat, localData, option2);
    Param failure;
    failure.state = CPlaybackDownloadEvent::Failed;
    failure.error = device::elementRemoved;
    UpdateDownloadState(failure);
    return false;
}

void CCameraDownloadController::ReAllocSession(kest7310::ICamera* camera, int64_t begin, int64_t end)
{
    m_downloader.ReAllocSession(camera, begin, end);
}

void CCameraDownloadController::setPlinqSession(const std::string& session) { m_downloader.setPlinqSession(session); }

bool CCameraDownloadController::StartDownloadByTime(const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end,
    const std::string& path, kest7310::IAudioInput* audio, const std::string& text)
{
    return m_downloader.StartDownloadByTime(files, begin, end, path, audio, text);
}

} // namespace KestPlayWindow
