#include "logical/DownloadTask.h"
#include "controller/Download/AudioDownloadController.h"
#include "controller/Download/CameraDownloadController.h"

namespace KestPlayWindow {

static constexpr DownloadKind video{"KestPlayWindow::DownloadTask", true, false, false},
    videoWithSound{"KestPlayWindow::DownloadWithAudioTask", true, false, true},
    sound{"KestPlayWindow::DownloadAudioTask", false, true, false};

static int FindFileFormat(kest7310::ILocalDataManager* host)
{
    const auto* config = host ? host->GetVideoSystemConfig() : nullptr;
    return config ? config->GetDownloadFileFormat() : 0;
}

DownloadTask::DownloadTask(const DownloadJob& job, kest7310::ICamera& camera, bool option, const std::string& extra)
    : DownloadTaskBase(job, video, camera, std::make_unique<CCameraDownloadController>(nullptr)), m_camera(camera),
      m_bDownloaderOption(option), m_strExtra(extra)
{
}

bool DownloadTask::Begin(const Rewindo::PlaybackFiles& files)
{
    auto& controller = GetController<CCameraDownloadController>();
    if (!controller.SetParams(&m_camera, m_bDownloaderOption, FindFileFormat(m_host.get()), m_host.get(), false))
        return false;
    controller.setPlinqSession(m_session);
    return controller.StartDownloadByTime(files, m_job.begin, m_job.end, m_job.name, nullptr, m_strExtra);
}

DownloadWithAudioTask::DownloadWithAudioTask(
    const DownloadJob& job, kest7310::ICamera& camera, kest7310::IAudioInput& microphone, bool option1, bool option2)
    : DownloadTaskBase(job, videoWithSound, camera, std::make_unique<CCameraDownloadController>(nullptr)),
      m_camera(camera), m_microphone(microphone), m_bDownloaderOption1(option1), m_bDownloaderOption2(option2)
{
}

bool DownloadWithAudioTask::Begin(const Rewindo::PlaybackFiles& files)
{
    auto& controller = GetController<CCameraDownloadController>();
    if (!controller.SetParams(
            &m_camera, m_bDownloaderOption1, FindFileFormat(m_host.get()), m_host.get(), m_bDownloaderOption2))
        return false;
    controller.ReAllocSession(&m_camera, m_job.begin, m_job.end);
    return controller.StartDownloadByTime(files, m_job.begin, m_job.end, m_job.name, &m_microphone, {});
}

DownloadAudioTask::DownloadAudioTask(const DownloadJob& job, kest7310::IAudioInput& microphone)
    : DownloadTaskBase(job, sound, microphone, std::make_unique<CAudioDownloadController>(nullptr)),
      m_microphone(microphone)
{
}

bool DownloadAudioTask::Begin(const Rewindo::PlaybackFiles& files)
{
    auto& controller = GetController<CAudioDownloadController>();
    return controller.SetAudioDownloadParams(&m_microphone)
        && controller.StartDownloadByTime(files, m_job.begin, m_job.end, m_job.name);
}

} // namespace KestPlayWindow
