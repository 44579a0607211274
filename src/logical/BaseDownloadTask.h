#pragma once
#include "JSONStruct/Download/DownloadCentre.h"
#include "Kest7310/Kest7310.h"
#include "PlayWindow/PlayWindowEvents.h"
#include <QThread>
#include <atomic>
#include <memory>

namespace KestPlayWindow {

// A download as the pool sees it: a worker starts it and asks how far it is until it has ended. It is made and deleted
// on the GUI thread; everything else may come from any.
class CBaseDownloadTask : public QObject, protected kest7310::IElementObserver {
    Q_OBJECT

public:
    virtual bool start() = 0;                            // false: refused, and stopped
    virtual void stop() = 0;                             // waits until it has ended; another start goes on from there
    virtual protocol::ProgressD getProgress() const = 0; // 100 %: complete
    bool isStopped() const { return m_bStopped; }        // true: ended before it was complete, or about to
    virtual bool IsOver() const { return false; }        // complete, and nothing of it runs any more
    void StopSoon() { m_bStopped = true; }               // called by anybody but its worker, which then stops it

    // Tells the download centre how far it is. The centre doesn't hear of every task.
    bool IsReported() const { return m_isReported; }
    void Report(const char* updateType) const { Report(getProgress(), updateType); }

signals:
    void signalShowInfoAtScreenRightBottom(const QString& strInfo, bool bShow = false); // bShow: the text is a path
    void signalShowInfoAtScreenRightBottomForFolder(const QString& strFilePath);
    void SignalNeedClosePlayback(const QString& strName); // the device serves no further channel
    void SignalDiskFull();
    void signalChangeFile(KestPlayWindow::CPlaybackDownloadEvent::StateType enumState, const QString& strFileName);

protected:
    void Report(protocol::ProgressD progress, const char* updateType) const;

    bool m_isReported = true;
    std::atomic<bool> m_bStopped{false};

private:
    friend class CDownloadThreadPool; // takes the flag back when a worker takes the task
};
using DownloadTaskPtr = std::shared_ptr<CBaseDownloadTask>;

// Deletes the task on its own thread, because the last one who lets go of it may be a worker.
template <class Task, class... Arguments> std::shared_ptr<Task> MakeDownloadTask(Arguments&&... arguments)
{
    return {new Task(std::forward<Arguments>(arguments)...), [](Task* task) {
                if (QThread::currentThread() == task->thread()) delete task;
                else task->deleteLater();
            }};
}

} // namespace KestPlayWindow
