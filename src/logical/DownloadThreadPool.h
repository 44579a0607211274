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
    void Join(); // the same, but whoever waits gets his turn

    // Adds a task that neither waits nor runs. A stopped one that a worker still holds waits until the worker lets go.
    void AddTask(const DownloadTaskPtr& task) { Add(task, false); }
    void AddTaskToFront(const DownloadTaskPtr& task) { Add(task, true); } // taken before all that wait
    bool RemoveTask(const DownloadTaskPtr& task);                         // false: the task didn't wait
    int GetTaskCount() const;                                             // how many wait

private:
    void Add(const DownloadTaskPtr& task, bool isNext);
    DownloadTaskPtr TakeTask(); // null: the worker ends
    void LetGo(const DownloadTaskPtr& task);

    mutable std::mutex m_mutex; // guards all other members
    std::condition_variable m_wakes;
    std::vector<std::thread> m_threads;
    std::deque<DownloadTaskPtr> m_queue;
    std::map<const CBaseDownloadTask*, bool> m_running; // true: the task waits again when its worker lets go
    bool m_isStopping = false;
};

} // namespace KestPlayWindow
