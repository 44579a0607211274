#include "logical/IntervalTimer.h"

namespace KestPlayWindow {

CIntervalTimer::~CIntervalTimer()
{
    {
        std::lock_guard lock(m_mutex);
        m_isEnding = true;
    }
    m_changed.notify_all();
    if (m_thread.joinable()) m_thread.join();
}

void CIntervalTimer::StartTimer(int iIntervalMs, const std::function<void()>& call)
{
    std::lock_guard lock(m_mutex);
    if (m_call) return;
    m_call = call;
    m_interval = std::chrono::milliseconds(iIntervalMs);
    ++m_starts;
    if (!m_thread.joinable()) m_thread = std::thread([this] { Run(); });
    m_changed.notify_all();
}

void CIntervalTimer::Expire()
{
    ExpireAsync();
    std::unique_lock lock(m_mutex);
    m_changed.wait(lock, [this] { return !m_isCalling; });
}

void CIntervalTimer::ExpireAsync()
{
    {
        std::lock_guard lock(m_mutex);
        m_call = nullptr;
    }
    m_changed.notify_all();
}

void CIntervalTimer::Run()
{
    std::unique_lock lock(m_mutex);
    while (!m_isEnding) {
        const int start = m_starts;
        const auto isOver = [&] { return m_isEnding || !m_call || m_starts != start; };
        if (!m_call) {
            m_changed.wait(lock, [this] { return m_isEnding || m_call; });
        } else if (!m_changed.wait_for(lock, m_interval, isOver)) {
            const auto call = m_call;
            m_isCalling = true;
            lock.unlock();
            call();
            lock.lock();
            m_isCalling = false;
            m_changed.notify_all();
        }
    }
}

} // namespace KestPlayWindow
