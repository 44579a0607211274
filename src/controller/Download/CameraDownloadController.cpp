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
    m_camera = camera;
    if (camera) return m_downloader.SetParams(camera, option1, fileFormat, localData, option2);
    Param failure;
    failure.state = CPlaybackDownloadEvent::Failed;
    failure.error = device::elementRemoved;
    UpdateDownloadState(failure);
    return false;
}

bool CCameraDownloadController::SetAudioDownloadParams(kest7310::IAudioInput* audio)
{
    return audio && m_downloader.SetAudioDownloadParams(audio);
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

bool CCameraDownloadController::StartDownloadByTimeWndIndex(int window, const Rewindo::PlaybackFiles& files,
    int64_t begin, int64_t end, const std::string& path, kest7310::IAudioInput* audio)
{
    return m_downloader.StartDownloadByTimeWndIndex(window, files, begin, end, path, audio);
}

bool CCameraDownloadController::StartPlinqDownloadByTimeWndIndex(int window, const Rewindo::PlaybackFiles& files,
    int64_t begin, int64_t end, int64_t searchBegin, int64_t searchEnd, const std::string& path)
{
    if (!m_search)
        m_search = std::make_unique<CloudSearch>(
            [this](int kind, int errorModule, int errorCode) { PlinqPlayCallback(kind, errorModule, errorCode); });
    m_search->Finish(m_camera, searchBegin, searchEnd);
    setPlinqSession(m_search->GetSession()); // none if it was refused: never that of an earlier download
    return StartDownloadByTimeWndIndex(window, files, begin, end, path, nullptr);
}

bool CCameraDownloadController::StartDownload(const Rewindo::PlaybackFiles& files, const std::vector<int64_t>& sizes,
    const std::vector<Mediora::VideoFileInfo>& places)
{
    return m_downloader.StartDownload(files, sizes, places);
}

} // namespace KestPlayWindow
