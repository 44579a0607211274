// The one door to downloads: they run in the background and outlive the window that has asked for them.
#pragma once
#include "controller/Download/RecordDownloader.h"
#include "controller/Playback/PlaybackString.h"
#include "logical/DownloadThreadPool.h"
#include "logical/IntervalTimer.h"
#include <QElapsedTimer>

namespace KestPlayWindow {

class CSearchCameraFileController;
class FoundDownloadTask;

struct RecordDownloadTaskOtherParam {
    bool bNoProgressReport = false; // the download centre hears nothing of this download
    uint16_t wFastRefresh = 0;      // not 0: progress is told twice a second, unless other downloads run already
    std::string strRequestBody;     // sent to the device in place of the record's address
};

class DownloadInterface : public QObject, public CPlaybackString { // through Fundo::CSingleton; GUI thread
    Q_OBJECT

public:
    DownloadInterface();
    ~DownloadInterface() override; // deletes files that aren't complete, as the end of the program does

    // Queue what was recorded between two times, in seconds since 1970 by the recorder's clock. False: refused,
    // which the user was told unless the download centre takes no more. The component is handed on to the download
    // centre. An empty file name: one is made. A search that knows the whole span spares another; it may be null, and
    // may be cleared at once. Events go on meanwhile: whoever calls may be gone afterwards.
    bool addDownloadTask(kest7310::ICamera* camera, int64_t begin, int64_t end, const std::string& component,
        const std::string& fileName, CSearchCameraFileController* search, bool option = true,
        const std::string& extra = {});
    bool addDownloadWithAudioTask(kest7310::ICamera* camera, kest7310::IAudioInput* microphone, int64_t begin,
        int64_t end, const std::string& component, const std::string& fileName, CSearchCameraFileController* search,
        bool option1 = true, bool option2 = true, const std::string& targetCondition = {}); // see DownloadWithAudioTask
    bool addDownloadAudioTask(kest7310::IAudioInput* microphone, int64_t begin, int64_t end,
        const std::string& component, const std::string& fileName, CSearchCameraFileController* search);
    bool addTaskVideoDownloadTask(kest7310::ITask* task, int64_t begin, int64_t end, const std::string& component,
        const std::string& fileName, CSearchCameraFileController* search);

    // Queue records that a device offers over HTTP. False: refused. Several: all that are allowed are queued, or none.
    bool addDownlaodRecordTask(const RecordDownloadItem& record, const RecordDownloadTaskOtherParam& other = {});
    bool addDownloadRecordTasks(const std::vector<RecordDownloadItem>& records);

    // Pictures that a device has kept, by its names for them, into a folder. The numbers, the kind and the flag are
    // handed on to the downloader.
    bool addDownloadPicTask(int kind, const std::map<std::string, int>& pictures, const std::string& folder,
        const CameraChannelRecord& camera, const std::string& component = {}, bool flag = false);

    void RemoveDownloadTasks(const protocol::OperateDownloadRequestData& stru); // its "delete", without an answer

signals:
    void signalDownloadProgressStatus(const protocol::ProgressD& struProgress); // raised on the timer's thread
    // A record over HTTP is complete or has failed.
    void signalChangeFile(KestPlayWindow::CPlaybackDownloadEvent::StateType enumState, const QString& strFileName);

public slots:
    void onDownloadOperate(const protocol::OperateDownloadRequestData& stru); // the download centre's commands
    void onShowInfoAtScreenRightBottom(const QString& strInfo, bool bShow = false);
    void onShowInfoAtScreenRightBottomForFolder(const QString& strPicFilePath);
    void OnNeedClosePlayback(const QString& strName);

private:
    static constexpr int usualInterval = 2000; // ms
    bool Add(const std::shared_ptr<FoundDownloadTask>& task, CSearchCameraFileController* search);
    bool Add(const std::vector<DownloadTaskPtr>& tasks, int interval = usualInterval); // adds all, or none
    bool IsDiskSpaceEnough();                                                          // else the user has been told
    void StartTimer(int interval = usualInterval);
    void onCheckTimeOut(); // called on the timer's thread
    void LetGo();          // of what has fetched complete downloads: memory, open files, the host's downloaders
    std::vector<DownloadTaskPtr> GetTasks() const;
    DownloadTaskPtr FindTask(const std::string& guid) const; // null: there is none
    bool StopTask(const DownloadTaskPtr& task);              // true: it has waited, and tells nothing of it
    void Forget(const std::string& guid);
    void StopAllTasks();
    void Close(); // waits for the downloads to end

    mutable std::mutex m_mutexTask;
    std::map<std::string, DownloadTaskPtr> m_mapTask; // by GUID
    CDownloadThreadPool m_pool;
    CIntervalTimer m_timer;
    const std::function<bool()> m_hasDiskSpace;
    std::atomic<bool> m_isDiskFull{false}; // a download has noticed it
    QElapsedTimer m_hadDiskSpace;          // the last time that somebody has asked
    bool m_isAsking = false;
};

} // namespace KestPlayWindow
template <> KestPlayWindow::DownloadInterface* Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance();
Q_DECLARE_METATYPE(protocol::ProgressD)
