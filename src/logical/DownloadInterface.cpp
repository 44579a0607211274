#include "logical/DownloadInterface.h"
#include "KestGUIToolkit/WarningDlg.h"
#include "Panelstore/DownloadCentre.h"
#include "Panelstore/SystemStatusMonitor.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/PlaybackPermission.h"
#include "logical/DownloadTask.h"
#include <QCoreApplication>
#include <QEventLoop>
#include <QSemaphore>
#include <QTimer>
#include <ctime>

template <> KestPlayWindow::DownloadInterface* Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()
{
    static auto* const instance = new KestPlayWindow::DownloadInterface;
    return instance;
}

namespace KestPlayWindow {

static void TellDiskFull() { showInfo(nullptr, QCoreApplication::translate("CPlaybackString", "NoEnoughHDDSpace")); }

static bool HasDiskSpace() // may take its time
{
    return KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::Instance()->IsRecordSapceEnough();
}

static bool IsDiskSpaceEnough()
{
    QEventLoop waiting;
    bool isEnough = true; // a drive that hangs is left to the download
    InBackground(&waiting, HasDiskSpace, [&](bool answer) {
        isEnough = answer;
        waiting.quit();
    });
    QTimer::singleShot(2000, &waiting, &QEventLoop::quit);
    waiting.exec(QEventLoop::ExcludeUserInputEvents); // a click would ask for the same once more
    if (!isEnough) TellDiskFull();
    return isEnough;
}

static DownloadJob MakeJob(const kest7310::IElement& element, int64_t begin, int64_t end, const std::string& component,
    const std::string& fileName)
{
    const auto clean = [](const std::string& text) {
        const int longest = 90; // bytes: a file's name has 255, and this one two texts, a time, a number and an ending
        const QString name = QString::fromStdString(Fundo::StringUtil::StringReplaceInvalidChar(text));
        return CutName(QString(name).replace(' ', '_'), longest).toStdString();
    };
    const std::string ownName = clean(element.GetName()) + '_' + clean(element.GetParentName()) + '_'
        + Fundo::TimeUtil::TimeT2StrShortDatetime(std::time(nullptr));
    return {fileName.empty() ? ownName : fileName, Fundo::GuidUtil::CreateGuid(), component, begin, end};
}

DownloadInterface::DownloadInterface()
{
    qRegisterMetaType<protocol::ProgressD>("protocol::ProgressD");
    KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::CreateInstance(); // here, as others ask it
    const int workers = 16;
    m_pool.Start(workers);
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] {
        const auto ended = std::make_shared<QSemaphore>();
        InBackground([=] {
            Close();
            ended->release();
        });
        if (!ended->tryAcquire(1, 3000)) return; // a drive hangs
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
    CSearchCameraFileController* search, bool option1, bool option2)
{
    if (!camera || !microphone || begin >= end) return false;
    const DownloadJob job = MakeJob(*camera, begin, end, component, fileName);
    return Add(MakeDownloadTask<DownloadWithAudioTask>(job, *camera, *microphone, option1, option2), search);
}

bool DownloadInterface::addDownloadAudioTask(kest7310::IAudioInput* microphone, int64_t begin, int64_t end,
    const std::string& component, const std::string& fileName, CSearchCameraFileController* search)
{
    if (!microphone || begin >= end) return false;
    const DownloadJob job = MakeJob(*microphone, begin, end, component, fileName);
    return Add(MakeDownloadTask<DownloadAudioTask>(job, *microphone), search);
}

bool DownloadInterface::Add(const std::shared_ptr<DownloadTaskBase>& task, CSearchCameraFileController* search)
{
    if (!CPlaybackPermission::CheckRemoteDownloadPermission(task->GetElementID(), nullptr, true)
        || !task->hasFilesForDownload(search) || !IsDiskSpaceEnough() || !task->Report("add"))
        return false;
    connect(task.get(), &CBaseDownloadTask::signalShowInfoAtScreenRightBottom, this,
        &DownloadInterface::onShowInfoAtScreenRightBottom);
    connect(task.get(), &CBaseDownloadTask::SignalNeedClosePlayback, this, &DownloadInterface::OnNeedClosePlayback);
    connect(
        task.get(), &CBaseDownloadTask::SignalDiskFull, this, [this] { m_isDiskFull = true; }, Qt::DirectConnection);
    {
        std::lock_guard lock(m_mutexTask);
        m_mapTask[task->getProgress().guid] = task;
    }
    m_pool.AddTask(task);
    StartTimer();
    return true;
}

void DownloadInterface::StartTimer()
{
    m_isDiskFull = false; // there may be room again
    m_timer.StartTimer(2000, [this] { onCheckTimeOut(); });
}

std::vector<DownloadTaskPtr> DownloadInterface::GetTasks() const
{
    std::vector<DownloadTaskPtr> tasks;
    std::lock_guard lock(m_mutexTask);
    for (const auto& [guid, task] : m_mapTask) tasks.push_back(task);
    return tasks;
}

void DownloadInterface::onCheckTimeOut()
{
    if (m_isDiskFull || !HasDiskSpace()) {
        CallOnGui(TellDiskFull);
        StopAllTasks();
        m_timer.ExpireAsync();
    }
    protocol::ShowDownloadProgressRequestData message;
    for (const DownloadTaskPtr& task : GetTasks()) {
        if (task->isStopped()) continue;
        protocol::ProgressD progress = task->getProgress();
        progress.updateType = "update";
        message.progressDList.push_back(progress);
        message.WaitDownloadNum = m_pool.GetTaskCount();
        if (task->isStopped()) progress.updateType = "exceptionStop"; // meanwhile
        emit signalDownloadProgressStatus(progress);
    }
    Panelstore::DownloadComm::DownloadProgress(message);
}

void DownloadInterface::StopTask(const DownloadTaskPtr& task)
{
    const bool hasWaited = m_pool.RemoveTask(task);
    task->StopSoon();
    if (hasWaited) task->Report("manualStop"); // others tell it when they have ended
}

void DownloadInterface::StopAllTasks()
{
    const auto tasks = GetTasks();
    for (const DownloadTaskPtr& task : tasks)
        if (m_pool.RemoveTask(task)) task->Report("manualStop"); // before others end, and make room for them
    for (const DownloadTaskPtr& task : tasks) task->StopSoon();
}

void DownloadInterface::onDownloadOperate(const protocol::OperateDownloadRequestData& stru)
{
    for (const protocol::Operation& operation : stru.operationList) {
        std::unique_lock lock(m_mutexTask);
        const auto found = m_mapTask.find(operation.guid);
        if (found == m_mapTask.end()) continue;
        const DownloadTaskPtr task = found->second;
        lock.unlock();
        if (operation.operationType == "pause") {
            StopTask(task);
        } else if (operation.operationType == "continue") {
            if (task->getProgress().progress < 100) m_pool.AddTaskToFront(task);
            StartTimer();
            task->Report("update");
        } else if (operation.operationType == "delete") {
            StopTask(task);
            task->Report("update");
            lock.lock();
            m_mapTask.erase(operation.guid);
            if (!m_mapTask.empty()) continue;
            m_timer.ExpireAsync();
            return;
        }
    }
}

void DownloadInterface::onShowInfoAtScreenRightBottom(const QString& strInfo, bool bShow)
{
    Messages()->ShowInformationAtScreenRightBottom(strInfo, nullptr, bShow, false, false);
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
