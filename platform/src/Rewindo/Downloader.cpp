#include "Rewindo/Downloader.h"
#include "Rewindo/Errors.h"
#include "Rewindo/RecordDownload.h"
#include "Site/HostDisk.h"
#include "Site/Site.h"

namespace Rewindo {

template <class Observer> DownloaderOf<Observer>::DownloaderOf()
    : m_source(std::make_unique<RecordSource>()),
      m_download(std::make_unique<RecordDownload>(
          [this](int32_t state, const Fundo::Error::ErrorCode& error) { Tell(state, error); }))
{
}
template <class Observer> DownloaderOf<Observer>::~DownloaderOf() = default;

template <class Observer> void DownloaderOf<Observer>::StopDownload(bool, int module, int code)
{
    m_download->Stop({module, code});
}
template <class Observer> bool DownloaderOf<Observer>::IsDownload() const { return m_download->IsRunning(); }
template <class Observer> uint32_t DownloaderOf<Observer>::GetTotalDownloadPos() const { return m_download->Percent(); }

template <class Observer> bool DownloaderOf<Observer>::SetSource(
    const kest7310::IElement& element, const kest7310::ICamera* camera, const Record& record)
{
    if (!m_download->IsIdle()) return site::Site::Fail(isRunning);
    m_record = record;
    const std::string none;
    *m_source = {element.GetID(), element.GetDeviceID(), camera ? camera->GetID() : none,
        camera ? camera->GetName() : none, camera ? none : element.GetID(), site::GetDownloadFolder()};
    return true;
}

template <class Observer> void DownloaderOf<Observer>::Tell(int32_t state, const Fundo::Error::ErrorCode& error)
{
    const Mediora::VideoFileInfo file = m_download->File();
    typename Observer::Param param;
    param.state = state;
    param.value1 = int32_t(m_download->Percent());
    param.record = m_record;
    param.filePath = file.path;
    param.begin = file.begin;
    param.end = file.end;
    param.error = error;
    this->Notify([&param](Observer& observer) { observer.UpdateDownloadState(param); });
}

template class DownloaderOf<CDownloaderObserver>;
template class DownloaderOf<CTaskDownloaderObserver>;

bool CBaseDownloader::StartDownloadByTime(const PlaybackFiles& files, int64_t begin, int64_t end,
    const std::string& path, kest7310::IAudioInput* audio, const std::string&)
{
    RecordSource source = *m_source;
    if (audio) {
        source.soundID = audio->GetID();
        source.isAvi = false;
    }
    return m_download->Start(source, files, begin, end, path);
}

bool CBaseDownloader::StartDownload(
    const PlaybackFiles& files, const std::vector<int64_t>&, const std::vector<Mediora::VideoFileInfo>& places)
{
    if (files.empty()) return site::Site::Fail(nothingThere);
    int64_t end = 0;
    for (const CPlaybackFile* file : files) end = std::max(end, file->GetFileEndTime());
    const std::string path = places.empty() ? files.front()->GetFileName() : places.front().path;
    return StartDownloadByTime(files, files.front()->GetFileBegTime(), end, path, nullptr, {});
}

int64_t CBaseDownloader::GetTotalFileSize() const { return m_download->Size(); }
Mediora::VideoFileInfo CBaseDownloader::GetLastDownloadFileInfo() const { return m_download->File(); }

bool CBaseDownloader::SetDownloadSpeed(uint32_t kilobytes)
{
    m_download->LimitSpeed(kilobytes);
    return true;
}

bool CDownloaderCamera::SetParams(
    const kest7310::ICamera* camera, bool, int fileFormat, kest7310::ILocalDataManager*, bool)
{
    if (!camera) return site::Site::Fail(elementGone);
    if (!SetSource(*camera, camera, camera->GetChannelRecord())) return false;
    m_source->isAvi = fileFormat == 1;
    return true;
}

bool CDownloaderCamera::SetAudioDownloadParams(kest7310::IAudioInput* audio)
{
    if (!audio) return site::Site::Fail(elementGone);
    if (!m_download->IsIdle()) return site::Site::Fail(isRunning);
    m_source->soundID = audio->GetID();
    m_source->isAvi = false;
    return true;
}

bool CDownloaderAudio::SetAudioDownloadParams(kest7310::IAudioInput* audio)
{
    return audio ? SetSource(*audio, nullptr, audio->GetChannelRecord()) : site::Site::Fail(elementGone);
}

bool CTaskVideoDownloader::SetParams(kest7310::ITask* task)
{
    const kest7310::ICamera* camera = task ? site::Site::Instance()->FindCameraOf(task->GetID()) : nullptr;
    if (!camera) return site::Site::Fail(elementGone);
    if (!SetSource(*task, camera, task->GetTaskRecord())) return false;
    m_task = task;
    return true;
}

bool CTaskVideoDownloader::StartDownloadByTime(
    const PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path)
{
    return m_download->Start(*m_source, files, begin, end, path);
}

int64_t CTaskVideoDownloader::GetFileSize() const { return m_download->Size(); }
std::string CTaskVideoDownloader::GetDownloadPath() const { return m_download->File().path; }

} // namespace Rewindo
