#include "Rewindo/Downloader.h"
#include "Rewindo/RecordDownload.h"
#include "Site/HostDisk.h"
#include "Site/Site.h"

namespace Rewindo {

CBaseDownloader::CBaseDownloader()
    : m_source(std::make_unique<RecordSource>()),
      m_download(std::make_unique<RecordDownload>(
          [this](int32_t state, const Fundo::Error::ErrorCode& error) { Tell(state, error); }))
{
}
CBaseDownloader::~CBaseDownloader() = default;

bool CBaseDownloader::StartDownloadByTime(const PlaybackFiles& files, int64_t begin, int64_t end,
    const std::string& path, kest7310::IAudioInput* audio, const std::string&)
{
    RecordSource source = *m_source;
    if (audio) source.soundID = audio->GetID();
    return m_download->Start(source, files, begin, end, path);
}

void CBaseDownloader::StopDownload(bool, int module, int code) { m_download->Stop({module, code}); }
bool CBaseDownloader::IsDownload() const { return m_download->IsRunning(); }
uint32_t CBaseDownloader::GetTotalDownloadPos() const { return m_download->Percent(); }
int64_t CBaseDownloader::GetTotalFileSize() const { return m_download->Size(); }
Mediora::VideoFileInfo CBaseDownloader::GetLastDownloadFileInfo() const { return m_download->File(); }

bool CBaseDownloader::SetDownloadSpeed(uint32_t kilobytes)
{
    m_download->LimitSpeed(kilobytes);
    return true;
}

bool CBaseDownloader::SetSource(const kest7310::IElement& element, const CameraChannelRecord& record, bool hasPictures)
{
    if (!m_download->IsIdle()) return site::Site::Fail({4, 2});
    m_record = record;
    *m_source = {element.GetID(), element.GetDeviceID(), hasPictures ? element.GetID() : std::string(),
        element.GetName(), hasPictures ? std::string() : element.GetID(), site::GetDownloadFolder()};
    return true;
}

void CBaseDownloader::SetFolder(const std::string& folder) { m_source->folder = folder; }

template <class Param, class Record> static Param MakeParam(
    int32_t state, const Record& record, const RecordDownload& download, const Fundo::Error::ErrorCode& error)
{
    const Mediora::VideoFileInfo file = download.File();
    Param param;
    param.state = state;
    param.value1 = int32_t(download.Percent());
    param.record = record;
    param.filePath = file.path;
    param.begin = file.begin;
    param.end = file.end;
    param.error = error;
    return param;
}

void CBaseDownloader::Tell(int32_t state, const Fundo::Error::ErrorCode& error)
{
    const auto param = MakeParam<CDownloaderObserver::Param>(state, m_record, *m_download, error);
    Notify([&param](CDownloaderObserver& observer) { observer.UpdateDownloadState(param); });
}

bool CDownloaderCamera::SetParams(
    const kest7310::ICamera* camera, bool, int, kest7310::ILocalDataManager* localData, bool)
{
    if (!camera) return site::Site::Fail({17, 4514});
    if (!SetSource(*camera, camera->GetChannelRecord(), true)) return false;
    if (localData) SetFolder(localData->GetVideoSystemConfig()->GetDownloadFolder());
    return true;
}

bool CDownloaderAudio::SetAudioDownloadParams(kest7310::IAudioInput* audio)
{
    if (!audio) return site::Site::Fail({17, 4514});
    CameraChannelRecord record;
    record.groupID = audio->GetParentID();
    record.groupName = audio->GetParentName();
    record.cameraID = record.channelID = audio->GetID();
    record.deviceID = audio->GetDeviceID();
    record.name = audio->GetName();
    return SetSource(*audio, record, false);
}

CTaskVideoDownloader::CTaskVideoDownloader()
    : m_source(std::make_unique<RecordSource>()),
      m_download(std::make_unique<RecordDownload>(
          [this](int32_t state, const Fundo::Error::ErrorCode& error) { Tell(state, error); }))
{
}
CTaskVideoDownloader::~CTaskVideoDownloader() = default;

bool CTaskVideoDownloader::SetParams(kest7310::ITask* task)
{
    if (!m_download->IsIdle()) return site::Site::Fail({4, 2});
    const kest7310::ICamera* camera = task ? site::Site::Instance()->FindCameraOf(task->GetID()) : nullptr;
    if (!camera) return site::Site::Fail({17, 4514});
    m_task = task;
    m_record = task->GetTaskRecord();
    *m_source = {task->GetID(), task->GetDeviceID(), camera->GetID(), camera->GetName(), {}, site::GetDownloadFolder()};
    return true;
}

bool CTaskVideoDownloader::StartDownloadByTime(
    const PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path)
{
    return m_download->Start(*m_source, files, begin, end, path);
}

void CTaskVideoDownloader::StopDownload(bool, int module, int code) { m_download->Stop({module, code}); }
bool CTaskVideoDownloader::IsDownload() const { return m_download->IsRunning(); }
uint32_t CTaskVideoDownloader::GetTotalDownloadPos() const { return m_download->Percent(); }
int64_t CTaskVideoDownloader::GetFileSize() const { return m_download->Size(); }
std::string CTaskVideoDownloader::GetDownloadPath() const { return m_download->File().path; }

void CTaskVideoDownloader::Tell(int32_t state, const Fundo::Error::ErrorCode& error)
{
    const auto param = MakeParam<CTaskDownloaderObserver::Param>(state, m_record, *m_download, error);
    Notify([&param](CTaskDownloaderObserver& observer) { observer.UpdateDownloadState(param); });
}

} // namespace Rewindo
