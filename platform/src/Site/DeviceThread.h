// A thread that works with a device: it waits, asks and tells until its work is done or somebody stops it.
#pragma once
#include "Fundo/Fundo.h"
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace site {

class DeviceThread : Fundo::CNoncopyable { // every call may come from any thread, also from a notice of its own
public:
    using Clock = std::chrono::steady_clock;
    using Error = Fundo::Error::ErrorCode;
    enum class End { Done, Stopped, Failed };
    struct Stopped {}; // thrown by every wait when the work is to end

    DeviceThread() = default;
    ~DeviceThread();

    // The work fails with an Error that it throws; any other exception is logged and fails it, too. The thread then
    // tells the end, with {4, 0} unless it failed. False: it is running. The work may own this object; no notice may
    // destroy it.
    bool Start(const std::function<void()>& work, const std::function<void(End end, const Error& error)>& tell);
    void Stop();                                   // doesn't wait
    void Finish();                                 // waits until the end was told, but not in a notice of its own
    bool IsRunning() const { return m_isRunning; } // not any more when the end is told
    bool IsStopping() const { return m_isStopping; }

    // Others change what the work waits for while they hold the lock, and then wake it.
    std::unique_lock<std::mutex> Lock() const { return std::unique_lock(m_mutex); }
    void Wake() { m_wakes.notify_all(); }

    // For the work.
    void WaitUntil(Clock::time_point time)
    {
        WaitUntil(time, [] { return false; });
    }
    template <class Event> bool WaitUntil(Clock::time_point time, const Event& hasHappened) // false: it hasn't
    {
        auto lock = Lock();
        const bool isWoken = m_wakes.wait_until(lock, time, [&] { return m_isStopping || hasHappened(); });
        if (m_isStopping) throw Stopped();
        return isWoken;
    }
    // Comes back when the device has answered, or earlier if the wait does. False: the last error tells why.
    bool Ask(const char* call, const std::string& elementID, const std::function<void(Clock::time_point)>& wait = {});

private:
    bool IsCurrent() const { return m_id == std::this_thread::get_id(); }
    void Join(); // with m_joining held

    mutable std::mutex m_mutex;
    std::condition_variable m_wakes;
    std::atomic<bool> m_isRunning{false}, m_isStopping{false};
    std::atomic<std::thread::id> m_id{};
    std::mutex m_joining; // guards m_thread
    std::thread m_thread;
    bool m_isOver = false; // the thread's
};

} // namespace site
