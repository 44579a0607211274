#include "logical/DownloadInterface.h"
#include "KestGUIToolkit/WarningDlg.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/DiskSpace.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/MediaFiler.h"
#include "controller/Playback/PlaybackPermission.h"
#include "logical/DownloadPicTask.h"
#include "logical/DownloadRecordTask.h"
#include "logical/DownloadTask.h"
#include <QCoreApplication>
#include <QSemaphore>
#include <ctime>
#include <set>

template <> KestPlayWindow::DownloadInterface* Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()
{
    static auto* const instance = new KestPlayWindow::DownloadInterface;
    return instance;
}

namespace KestPlayWindow {

bool DownloadInterface::IsDiskSpaceEnough()
{
    const int shortest = 1000; // ms; whoever fetches a thousand records at once asks for each
    if (m_hadDiskSpace.isValid() && m_hadDiskSpace.elapsed() < shortest) return true;
    const bool isEnough = disk::HasRoom(disk::download, 2000);
    if (isEnough) m_hadDiskSpace.start();
    else disk::ShowFull(nullptr, disk::download);
    return isEnough;
}

static DownloadJob MakeJob(const kest7310::IElement& element, int64_t begin, int64_t end, const std::string& component,
    const std::string& fileName)
{
    const auto clean = [](const std::string& text) {
        const int longest = 90; // bytes: a file's name has 255, and this one two texts, a time, a number and an ending
        return CleanName(text, longest).replace(' ', '_').toStdString();
    };
    const std::string ownName = clean(element.GetName()) + '_' + clean(element.GetParentName()) + '_'
        + Fundo::TimeUtil::TimeT2StrShortDatetime(std::time(nullptr));
    return {fileName.empty() ? ownName : fileName, Fundo::GuidUtil::CreateGuid(), component, begin, end};
}

DownloadInterface::DownloadInterface() : m_hasDiskSpace(disk::Question(disk::download))
{
    qRegisterMetaType<protocol::ProgressD>("protocol::ProgressD");
    qRegisterMetaType<CPlaybackDownloadEvent::StateType>("CPlaybackDownloadEvent::StateType");
    const int workers = 16;
    m_pool.Start(workers);
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] {
        const auto ended = std::make_shared<QSemaphore>();
        InBackground([=] {
            Close();
            ended->release();
        });
        if (!ended->tryAcquire(1, 1000)) return; // a drive hangs; the next start removes what isn't complete
        std::lock_guard lock(m_mutexTask);
        m_mapTask.clear(); // and with them what isn't complete
    });
}

DownloadInterface::~DownloadInterface() { Close(); }

void DownloadInterface::Close()
{
    StopAllTasks();
    m_timer.ExpireAsync();
    m_pool.Stop();
}

bool DownloadInterface::addDownloadTask(kest7310::ICamera* camera, int64_t begin, int64_t end,
    const std::string& component, const std::string& fileName, CSearchCameraFileController* search, bool option,
    const std::string& extra)
{
    if (!camera || begin >= end) return false;
    const DownloadJob job = MakeJob(*camera, begin, end, component, fileName);
    return Add(MakeDownloadTask<DownloadTask>(job, *camera, option, extra), search);
}

bool DownloadInterface::addDownloadWithAudioTask(kest7310::ICamera* camera, kest7310::IAudioInput* microphone,
    int64_t begin, int64_t end, const std::string& component, const std::string& fileName,
    CSearchCameraFileController* search, bool option1, bool option2, const std::string& targetCondition)
{
    if (!camera || begin >= end) return false;
    const DownloadJob job = MakeJob(*camera, begin, end, component, fileName);
    return Add(
        MakeDownloadTask<DownloadWithAudioTask>(job, *camera, microphone, option1, option2, targetCondition), search);
}

bool DownloadInterface::addDownloadAudioTask(kest7310::IAudioInput* microphone, int64_t begin, int64_t end,
    const std::string& component, const std::string& fileName, CSearchCameraFileController* search)
{
    if (!microphone || begin >= end) return false;
    const DownloadJob job = MakeJob(*microphone, begin, end, component, fileName);
    return Add(MakeDownloadTask<DownloadAudioTask>(job, *microphone), search);
}

bool DownloadInterface::addTaskVideoDownloadTask(kest7310::ITask* task, int64_t begin, int64_t end,
    const std::string& component, const std::string& fileName, CSearchCameraFileController* search)
{
    if (!task || begin >= end) return false;
    const DownloadJob job = MakeJob(*task, begin, end, component, fileName);
    return Add(MakeDownloadTask<TaskVideoDownloadTask>(job, *task), search);
}

static bool IsAllowed(const std::string& elementID)
{
    return CPlaybackPermission::CheckRemoteDownloadPermission(elementID, nullptr, true);
}

static bool IsAllowed(const RecordDownloadItem& record)
{
    return record.camera && record.begin < record.end && IsAllowed(record.camera->GetID());
}

static DownloadTaskPtr MakeTask(RecordDownloadItem record, const RecordDownloadTaskOtherParam& other)
{
    const DownloadJob job = MakeJob(*record.camera, record.begin, record.end, record.component, record.fileName);
    record.fileName = job.name;
    return MakeDownloadTask<DownloadRecordTask>(job, record, other.strRequestBody, !other.bNoProgressReport);
}

bool DownloadInterface::addDownlaodRecordTask(
    const RecordDownloadItem& record, const RecordDownloadTaskOtherParam& other)
{
    const int fastInterval = 500;
    return IsAllowed(record) && IsDiskSpaceEnough()
        && Add({MakeTask(record, other)}, other.wFastRefresh ? fastInterval : usualInterval);
}

bool DownloadInterface::addDownloadRecordTasks(const std::vector<RecordDownloadItem>& records)
{
    std::vector<DownloadTaskPtr> tasks;
    std::set<std::string> names;
    for (RecordDownloadItem record : records) {
        if (!IsAllowed(record)) continue;
        const int longest = 180;
        const std::string own = CleanName(record.camera->GetName(), longest).toStdString()
            + Fundo::TimeUtil::TimeT2StrShortDatetime(record.begin) + '-'
            + Fundo::TimeUtil::TimeT2StrShortDatetime(record.end) + '_';
        for (int number = 1; !names.insert(record.fileName).second; ++number)
            record.fileName = own + std::to_string(number) + ".mp4";
        tasks.push_back(MakeTask(record, {}));
    }
    return !tasks.empty() && IsDiskSpaceEnough() && Add(tasks);
}

bool DownloadInterface::addDownloadPicTask(int kind, const std::map<std::string, int>& pictures,
    const std::string& folder, const CameraChannelRecord& camera, const std::string& component, bool flag)
{
    const int none = -1;
    if (kind == none || pictures.empty() || folder.empty()) return false;
    const DownloadJob job{folder, Fundo::GuidUtil::CreateGuid(), component};
    return Add({MakeDownloadTask<DownloadPicTask>(
        job, Rewindo::PictureDownloadParam{{pictures.begin(), pictures.end()}, camera, flag, folder, kind})});
}

bool DownloadInterface::Add(const std::shared_ptr<FoundDownloadTask>& task, CSearchCameraFileController* search)
{
    return IsAllowed(task->GetElementID()) && task->hasFilesForDownload(search) && IsDiskSpaceEnough() && Add({task});
}

bool DownloadInterface::Add(const std::vector<DownloadTaskPtr>& tasks, int interval)
{
    using Task = CBaseDownloadTask;
    protocol::ShowDownloadProgressRequestData message;
    for (const DownloadTaskPtr& task : tasks) {
        if (!task->IsReported()) continue;
        message.progressDList.push_back(task->getProgress());
        message.progressDList.back().updateType = "add";
    }
    if (!message.progressDList.empty() && !Panelstore::DownloadComm::DownloadProgress(message)) return false;
    for (const DownloadTaskPtr& task : tasks) {
        const auto relay = [&](auto signal, auto slot) { connect(task.get(), signal, this, slot); };
        relay(&Task::signalShowInfoAtScreenRightBottom, &DownloadInterface::onShowInfoAtScreenRightBottom);
        relay(&Task::signalShowInfoAtScreenRightBottomForFolder,
            &DownloadInterface::onShowInfoAtScreenRightBottomForFolder);
        relay(&Task::SignalNeedClosePlayback, &DownloadInterface::OnNeedClosePlayback);
        relay(&Task::signalChangeFile, &DownloadInterface::signalChangeFile);
        connect(
            task.get(), &Task::SignalDiskFull, this, [this] { m_isDiskFull = true; }, Qt::DirectConnection);
        {
            std::lock_guard lock(m_mutexTask);
            m_mapTask[task->getProgress().guid] = task;
        }
        m_pool.AddTask(task);
    }
    StartTimer(interval);
    return true;
}

void DownloadInterface::StartTimer(int interval)
{
    m_isDiskFull = false; // there may be room again
    m_timer.StartTimer(interval, [this] { onCheckTimeOut(); });
}

std::vector<DownloadTaskPtr> DownloadInterface::GetTasks() const
{
    std::vector<DownloadTaskPtr> tasks;
    std::lock_guard lock(m_mutexTask);
    for (const auto& [guid, task] : m_mapTask) tasks.push_back(task);
    return tasks;
}

namespace {

// What the list of downloads still asks for. It has no signals, and may be made and deleted on any thread.
class CompleteTask final : public CBaseDownloadTask {
public:
    explicit CompleteTask(const CBaseDownloadTask& task) : m_progress(task.getProgress())
    {
        m_isReported = task.IsReported();
        m_bStopped = task.isStopped();
    }
    bool start() override { return true; }
    void stop() override {}
    protocol::ProgressD getProgress() const override { return m_progress; }

private:
    void UpdateElementState(const Param&) override {}

    const protocol::ProgressD m_progress;
};

} // namespace

void DownloadInterface::LetGo()
{
    std::lock_guard lock(m_mutexTask);
    for (auto& [guid, task] : m_mapTask)
        if (task->IsOver()) task = std::make_shared<CompleteTask>(*task);
}

void DownloadInterface::onCheckTimeOut()
{
    LetGo();
    if (m_isDiskFull || !m_hasDiskSpace()) {
        CallOnGui([] { disk::ShowWhyNotSaved(nullptr, disk::download); });
        m_timer.ExpireAsync(); // first: whoever continues one meanwhile starts it again
        StopAllTasks();
    }
    protocol::ShowDownloadProgressRequestData message;
    for (const DownloadTaskPtr& task : GetTasks()) {
        if (task->isStopped()) continue;
        protocol::ProgressD progress = task->getProgress();
        progress.updateType = "update";
        if (task->IsReported()) {
            message.progressDList.push_back(progress);
            message.WaitDownloadNum = m_pool.GetTaskCount();
        }
        if (task->isStopped()) progress.updateType = "exceptionStop"; // meanwhile
        emit signalDownloadProgressStatus(progress);
    }
    Panelstore::DownloadComm::DownloadProgress(message);
}

bool DownloadInterface::StopTask(const DownloadTaskPtr& task)
{
    const bool hasWaited = m_pool.RemoveTask(task);
    task->StopSoon();
    return hasWaited;
}

void DownloadInterface::StopAllTasks()
{
    const auto tasks = GetTasks();
    for (const DownloadTaskPtr& task : tasks)
        if (m_pool.RemoveTask(task)) task->Report("manualStop"); // before others end, and make room for them
    for (const DownloadTaskPtr& task : tasks) task->StopSoon();
}

DownloadTaskPtr DownloadInterface::FindTask(const std::string& guid) const
{
    std::lock_guard lock(m_mutexTask);
    const auto found = m_mapTask.find(guid);
    return found == m_mapTask.end() ? nullptr : found->second;
}

void DownloadInterface::onDownloadOperate(const protocol::OperateDownloadRequestData& stru)
{
    for (const protocol::Operation& operation : stru.operationList) {
        const DownloadTaskPtr task = FindTask(operation.guid);
        if (!task) continue;
        if (operation.operationType == "pause") {
            if (StopTask(task)) task->Report("manualStop"); // others tell it when they have ended
        } else if (operation.operationType == "continue") {
            if (task->getProgress().progress < 100) m_pool.AddTaskToFront(task);
            StartTimer();
            task->Report("update");
        } else if (operation.operationType == "delete") {
            StopTask(task);
            task->Report("update");
            Forget(operation.guid);
        }
    }
}

void DownloadInterface::Forget(const std::string& guid)
{
    std::lock_guard lock(m_mutexTask);
    m_mapTask.erase(guid);
    if (m_mapTask.empty()) m_timer.ExpireAsync();
}

void DownloadInterface::RemoveDownloadTasks(const protocol::OperateDownloadRequestData& stru)
{
    for (const protocol::Operation& operation : stru.operationList) {
        const DownloadTaskPtr task = FindTask(operation.guid);
        if (!task || operation.operationType != "delete") continue;
        StopTask(task);
        Forget(operation.guid);
    }
}

void DownloadInterface::onShowInfoAtScreenRightBottom(const QString& strInfo, bool bShow)
{
    Messages()->ShowInformationAtScreenRightBottom(strInfo, nullptr, bShow, false, false);
}

void DownloadInterface::onShowInfoAtScreenRightBottomForFolder(const QString& strPicFilePath)
{
    Messages()->ShowExportInfoAtScreenRightBottom(strPicFilePath, nullptr, 2);
}

void DownloadInterface::OnNeedClosePlayback(const QString& strName)
{
    if (std::exchange(m_isAsking, true)) return; // a recorder that fails them all is told of once
    const QPointer<QObject> self = this;
    const QString text = tr("DownloadMayHaveFailedDueToTheMaximumNumberOfDeviceFetchChannelsPleaseCloseItClickTheCorres"
                            "pondingPlaybackWindowAgainAfterDownloading");
    KestGUIToolkit::CWarningDlg::ConfirmMessageInfo(tr("Hint"), text.arg(strName), tr("Confirm"), nullptr, {});
    if (self) m_isAsking = false;
}

} // namespace KestPlayWindow
