#pragma once
#include "Fundo/Fundo.h"
#include "logical/BaseDownloadTask.h"
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

namespace KestPlayWindow {

// Workers, each of which keeps to one download until it has ended; the others wait in their order. Any thread.
class CDownloadThreadPool : Fundo::CNoncopyable {
public:
    ~CDownloadThreadPool() { Stop(); }
    void Start(int count);
    void Stop(); // drops whoever waits, takes nobody any more, and comes back when the workers' downloads have ended

    // Nothing happens to a task that waits or runs. A stopped one that a worker still holds comes after that.
    void AddTask(const DownloadTaskPtr& task) { Add(task, false); }
    void AddTaskToFront(const DownloadTaskPtr& task) { Add(task, true); } // it is the next
    bool RemoveTask(const DownloadTaskPtr& task);                         // false: it didn't wait
    int GetTaskCount() const;                                             // of those that wait

private:
    void Add(const DownloadTaskPtr& task, bool isNext);
    DownloadTaskPtr TakeTask(); // null: the worker ends
    void LetGo(const DownloadTaskPtr& task);

    mutable std::mutex m_mutex; // guards what follows
    std::condition_variable m_wakes;
    std::vector<std::thread> m_threads;
    std::deque<DownloadTaskPtr> m_queue;
    std::map<const CBaseDownloadTask*, bool> m_running; // whether it comes again
    bool m_isStopping = false;
};

} // namespace KestPlayWindow
