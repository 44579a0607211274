#pragma once
#include "Fundo/Fundo.h"
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace KestPlayWindow {

// Calls a function again and again on a thread of its own, until it expires.
class CIntervalTimer : Fundo::CNoncopyable {
public:
    CIntervalTimer() = default;
    ~CIntervalTimer();

    void StartTimer(int iIntervalMs, const std::function<void()>& call); // a running timer keeps its interval and call
    void Expire();      // waits for a running call; no other call follows
    void ExpireAsync(); // doesn't wait for a running call, which may itself ask for it

private:
    void Run();

    std::mutex m_mutex; // guards all other members
    std::condition_variable m_changed;
    std::thread m_thread;         // from the first start on
    std::function<void()> m_call; // null: the timer has expired
    std::chrono::milliseconds m_interval{};
    int m_starts = 0;
    bool m_isCalling = false, m_isEnding = false;
};

} // namespace KestPlayWindow
