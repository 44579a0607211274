#include "logical/DownloadThreadPool.h"
#include <algorithm>

namespace KestPlayWindow {

static void Run(CBaseDownloadTask& task)
{
    task.start();
    while (task.getProgress().progress < 100 && !task.isStopped())
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    if (task.isStopped()) task.stop(); // the order may have come just before the download began
}

void CDownloadThreadPool::Start(int count)
{
    std::lock_guard lock(m_mutex);
    if (count > 0) m_isStopping = false; // it may have been stopped before
    for (int i = 0; i < count; ++i)
        m_threads.emplace_back([this] {
            while (const DownloadTaskPtr task = TakeTask()) {
                Run(*task);
                LetGo(task);
            }
        });
}

void CDownloadThreadPool::Stop()
{
    std::unique_lock lock(m_mutex);
    m_isStopping = true;
    const auto dropped = std::exchange(m_queue, {});
    lock.unlock();
    Join();
}

void CDownloadThreadPool::Join()
{
    std::unique_lock lock(m_mutex);
    m_isStopping = true;
    auto threads = std::exchange(m_threads, {});
    lock.unlock();
    m_wakes.notify_all();
    for (std::thread& thread : threads) thread.join();
}

void CDownloadThreadPool::Add(const DownloadTaskPtr& task, bool isNext)
{
    std::lock_guard lock(m_mutex);
    const auto running = m_running.find(task.get());
    if (running != m_running.end()) running->second = task->isStopped();
    if (m_isStopping || running != m_running.end() || std::count(m_queue.begin(), m_queue.end(), task)) return;
    m_queue.insert(isNext ? m_queue.begin() : m_queue.end(), task);
    m_wakes.notify_one();
}

bool CDownloadThreadPool::RemoveTask(const DownloadTaskPtr& task)
{
    std::lock_guard lock(m_mutex);
    const auto running = m_running.find(task.get());
    if (running != m_running.end()) return std::exchange(running->second, false);
    const auto place = std::find(m_queue.begin(), m_queue.end(), task);
    if (place == m_queue.end()) return false;
    m_queue.erase(place);
    return true;
}

int CDownloadThreadPool::GetTaskCount() const
{
    std::lock_guard lock(m_mutex);
    return int(m_queue.size());
}

DownloadTaskPtr CDownloadThreadPool::TakeTask()
{
    std::unique_lock lock(m_mutex);
    m_wakes.wait(lock, [this] { return m_isStopping || !m_queue.empty(); });
    if (m_queue.empty()) return nullptr;
    const DownloadTaskPtr task = m_queue.front();
    m_queue.pop_front();
    m_running[task.get()] = false;
    task->m_bStopped = false; // here: an order to stop comes either before it is taken or after this
    return task;
}

void CDownloadThreadPool::LetGo(const DownloadTaskPtr& task)
{
    std::lock_guard lock(m_mutex);
    const auto running = m_running.find(task.get());
    if (running->second && !m_isStopping) m_queue.push_front(task); // this worker is the one that takes it
    m_running.erase(running);
}

} // namespace KestPlayWindow
