// The one door to downloads: they run in the background and outlive the window that has asked for them.
#pragma once
#include "logical/DownloadThreadPool.h"
#include "logical/IntervalTimer.h"

namespace KestPlayWindow {

class CSearchCameraFileController;
class DownloadTaskBase;
struct DownloadJob;

class DownloadInterface : public QObject { // through Fundo::CSingleton; GUI thread
    Q_OBJECT

public:
    DownloadInterface();
    ~DownloadInterface() override; // deletes what isn't complete, as the end of the program does

    // They queue what was recorded between two times, in seconds since 1970 by the recorder's clock. False: refused,
    // which the user was told unless the download centre takes no more. The component is handed on to the download
    // centre. Without a file name they make one. A search that knows the whole span is made use of; it may be null, and
    // may be cleared at once. Events go on meanwhile: whoever calls may be gone afterwards.
    bool addDownloadTask(kest7310::ICamera* camera, int64_t begin, int64_t end, const std::string& component,
        const std::string& fileName, CSearchCameraFileController* search, bool option, const std::string& extra);
    bool addDownloadWithAudioTask(kest7310::ICamera* camera, kest7310::IAudioInput* microphone, int64_t begin,
        int64_t end, const std::string& component, const std::string& fileName, CSearchCameraFileController* search,
        bool option1, bool option2);
    bool addDownloadAudioTask(kest7310::IAudioInput* microphone, int64_t begin, int64_t end,
        const std::string& component, const std::string& fileName, CSearchCameraFileController* search);

signals:
    void signalDownloadProgressStatus(const protocol::ProgressD& struProgress); // from a thread of its own

public slots:
    void onDownloadOperate(const protocol::OperateDownloadRequestData& stru); // the download centre's commands
    void onShowInfoAtScreenRightBottom(const QString& strInfo, bool bShow = false);
    void OnNeedClosePlayback(const QString& strName);

private:
    bool Add(const std::shared_ptr<DownloadTaskBase>& task, CSearchCameraFileController* search);
    void StartTimer();
    void onCheckTimeOut(); // the timer's thread
    std::vector<DownloadTaskPtr> GetTasks() const;
    void StopTask(const DownloadTaskPtr& task);
    void StopAllTasks();
    void Close(); // waits for the downloads to end

    mutable std::mutex m_mutexTask;
    std::map<std::string, DownloadTaskPtr> m_mapTask; // by GUID
    CDownloadThreadPool m_pool;
    CIntervalTimer m_timer;
    std::atomic<bool> m_isDiskFull{false}; // as a download has noticed
    bool m_isAsking = false;
};

} // namespace KestPlayWindow
template <> KestPlayWindow::DownloadInterface* Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance();
Q_DECLARE_METATYPE(protocol::ProgressD)
