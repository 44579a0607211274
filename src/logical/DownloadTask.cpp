#include "logical/DownloadTask.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Download/AudioDownloadController.h"
#include "controller/Download/CameraDownloadController.h"
#include "controller/Download/TaskVideoDownloadController.h"
#include "controller/Playback/SearchCameraFileController.h"
#include "controller/Playback/SearchTargetFileController.h"
#include <QEventLoop>
#include <ctime>
#include <thread>

namespace KestPlayWindow {

using Kind = DownloadKind;
using Search = CSearchCameraFileController;
using TargetSearch = CSearchTargetFileController;

static constexpr Kind video{"KestPlayWindow::DownloadTask", Kind::StoresFiles},
    videoWithSound{"KestPlayWindow::DownloadWithAudioTask", Kind::StoresFiles | Kind::Recombines},
    sound{"KestPlayWindow::DownloadAudioTask", Kind::ReportsFiles},
    ofTask{"KestPlayWindow::TaskVideoDownloadTask", Kind::StoresFiles | Kind::OfTask};

static int FindFileFormat(kest7310::ILocalDataManager* host)
{
    const auto* config = host ? host->GetVideoSystemConfig() : nullptr;
    return config ? config->GetDownloadFileFormat() : 0;
}

FoundDownloadTask::FoundDownloadTask(const DownloadJob& job, const DownloadKind& kind, kest7310::IElement& element,
    std::unique_ptr<DownloadController> controller)
    : DownloadTaskBase(job, kind, element.GetChannelRecord(), std::move(controller)), m_element(element)
{
    m_element.RegisterObserver(this);
}

FoundDownloadTask::~FoundDownloadTask() = default;

void FoundDownloadTask::Close()
{
    m_element.UnregisterObserver(this);
    DownloadTaskBase::Close();
}

static bool Find(Search& search, kest7310::IElement& element, const DownloadJob& job)
{
    QEventLoop waiting;
    bool isFound = false;
    QObject::connect(&search, &Search::SignalSearchFileSucc, &waiting, [&isFound] { isFound = true; });
    QObject::connect(&search, &Search::SignalSearchFileComplete, &waiting, &QEventLoop::quit);
    const auto start =
        element.GetType() == kest7310::AudioElement ? &Search::SearchAudioRecordFiles : &Search::SearchRecordFiles;
    if ((search.*start)(&element, job.begin, job.end)) waiting.exec();
    return isFound;
}

bool FoundDownloadTask::hasFilesForDownload(Search* search)
{
    const int64_t latest = std::numeric_limits<int64_t>::max(); // behind the last record, more may have come since
    const bool isKnown = search && search->GetElementGUID() == GetElementID() && !search->IsSearching()
        && search->GetBeginTime() <= m_job.begin && search->HasFileInTimeRange(m_job.end, latest);
    if (!isKnown) {
        m_search = std::make_unique<Search>(nullptr);
        search = m_search.get();
        if (!Find(*search, m_element, m_job)) return false; // it has told why
    }
    m_session = search->GetSession();
    auto& controller = GetController<DownloadController>();
    connect(search, &Search::SignalPlinqPlay, &controller, &DownloadController::PlinqPlayCallback);

    Rewindo::PlaybackFiles found;
    search->GetFiles(found);
    m_files = Copy(found);
    if (m_files.empty()) ShowInfo(nullptr, Text("NoFilesForDownloading"));
    return !m_files.empty();
}

FoundDownloadTask::Files FoundDownloadTask::Copy(const Rewindo::PlaybackFiles& found) const
{
    Files copies;
    for (const Rewindo::CPlaybackFile* file : found) {
        if (file->GetFileEndTime() <= m_job.begin || m_job.end <= file->GetFileBegTime()) continue;
        if (auto* copy = file->Duplicate(file->GetStreamBegTime(), file->GetStreamEndTime())) copies.emplace_back(copy);
    }
    return copies;
}

Rewindo::PlaybackFiles FoundDownloadTask::GetFiles() const
{
    Rewindo::PlaybackFiles files;
    for (const auto& file : m_files) files.push_back(file.get());
    return files;
}

void FoundDownloadTask::UpdateElementState(const Param& param)
{
    const int removed = 13;
    const bool isCamera = m_element.GetType() == kest7310::CameraElement; // others' downloads go on, if they can
    if (param.type != removed || param.elementID != GetElementID() || !isCamera) return;
    m_isElementGone = true;
    StopSoon();
}

DownloadTask::DownloadTask(const DownloadJob& job, kest7310::ICamera& camera, bool option, const std::string& extra)
    : FoundDownloadTask(job, video, camera, std::make_unique<CCameraDownloadController>(nullptr)), m_camera(camera),
      m_bDownloaderOption(option), m_strExtra(extra)
{
    Follow(&CBaseDownloadController::SignalPlaybackDownloadEvent);
}

bool DownloadTask::Begin()
{
    auto& controller = GetController<CCameraDownloadController>();
    if (!controller.SetParams(&m_camera, m_bDownloaderOption, FindFileFormat(m_host.get()), m_host.get(), false))
        return false;
    controller.setPlinqSession(m_session);
    return controller.StartDownloadByTime(GetFiles(), m_job.begin, m_job.end, m_job.name, nullptr, m_strExtra);
}

DownloadWithAudioTask::DownloadWithAudioTask(const DownloadJob& job, kest7310::ICamera& camera,
    kest7310::IAudioInput* microphone, bool option1, bool option2, const std::string& targetCondition)
    : FoundDownloadTask(job, videoWithSound, camera, std::make_unique<CCameraDownloadController>(nullptr)),
      m_camera(camera), m_microphone(microphone), m_bDownloaderOption1(option1), m_bDownloaderOption2(option2),
      m_strTargetCondition(targetCondition)
{
    Follow(&CBaseDownloadController::SignalPlaybackDownloadEvent);
}

bool DownloadWithAudioTask::hasFilesForDownload(Search* search)
{
    return !m_strTargetCondition.empty() || FoundDownloadTask::hasFilesForDownload(search);
}

bool DownloadWithAudioTask::Begin()
{
    auto& controller = GetController<CCameraDownloadController>();
    if (!controller.SetParams(
            &m_camera, m_bDownloaderOption1, FindFileFormat(m_host.get()), m_host.get(), m_bDownloaderOption2))
        return false;
    controller.ReAllocSession(&m_camera, m_job.begin, m_job.end);
    if (m_files.empty() && !FindTargets()) {
        if (m_bStopped) Report("manualStop");
        return m_bStopped;
    }
    return controller.StartDownloadByTime(GetFiles(), m_job.begin, m_job.end, m_job.name, m_microphone, {});
}

bool DownloadWithAudioTask::FindTargets()
{
    struct : Rewindo::CSearchObserver { // it is told on the search's thread
        void UpdateSearchState(const Param& param) override
        {
            error = param.error;
            isOver = param.state != 0;
        }
        Error error;
        std::atomic<bool> isOver{false};
    } end;
    const auto iso = TargetSearch::IsoTime;
    Rewindo::CSearchFileTarget search;
    search.RegisterObserver(&end);
    const bool isAsked = search.SearchRecordFilesTarget({&m_camera, iso(std::time(nullptr)),
        {{m_camera.GetChannelNo(), {m_strTargetCondition}, {{iso(m_job.begin), iso(m_job.end)}}}}});
    while (isAsked && !end.isOver && !m_bStopped) std::this_thread::sleep_for(std::chrono::milliseconds(50));
    search.AsyncUnregisterObserver(&end);
    if (!isAsked || m_bStopped) return false;
    m_files = Copy(search.GetSearchTargetFiles());
    if (m_files.empty()) Fundo::Error::SetLastError(end.error.code ? end.error : device::nothingRecorded);
    return !m_files.empty();
}

void DownloadWithAudioTask::TellFailure(const Error& error)
{
    if (error == device::nothingRecorded) emit signalShowInfoAtScreenRightBottom(GetName() + Text("NoFileFound"));
    else DownloadTaskBase::TellFailure(error);
}

DownloadAudioTask::DownloadAudioTask(const DownloadJob& job, kest7310::IAudioInput& microphone)
    : FoundDownloadTask(job, sound, microphone, std::make_unique<CAudioDownloadController>(nullptr)),
      m_microphone(microphone)
{
    Follow(&CBaseDownloadController::SignalPlaybackDownloadEvent);
}

bool DownloadAudioTask::Begin()
{
    auto& controller = GetController<CAudioDownloadController>();
    return controller.SetAudioDownloadParams(&m_microphone)
        && controller.StartDownloadByTime(GetFiles(), m_job.begin, m_job.end, m_job.name);
}

TaskVideoDownloadTask::TaskVideoDownloadTask(const DownloadJob& job, kest7310::ITask& task)
    : FoundDownloadTask(job, ofTask, task, std::make_unique<CTaskVideoDownloadController>(nullptr)), m_task(task)
{
    Follow(&CTaskVideoDownloadController::SignalPlaybackDownloadState);
}

bool TaskVideoDownloadTask::Begin()
{
    auto& controller = GetController<CTaskVideoDownloadController>();
    return controller.SetParams(&m_task)
        && controller.StartDownloadByTime(GetFiles(), m_job.begin, m_job.end, m_job.name);
}

std::string TaskVideoDownloadTask::Convert(const std::string& path) // the downloader's thread, which waits for it
{
    if (FindFileFormat(m_host.get()) != host::avi) return path;
    const std::string header = GetController<CTaskVideoDownloadController>().GetHeader();
    return ConvertToAvi(path, header, {}, [this] { return isStopped(); });
}

} // namespace KestPlayWindow
