// The thread of one download. Its work asks devices patiently, can be stopped at any time, and ends in exactly one
// notice: stopped, completed or failed.
#pragma once
#include "Site/DeviceThread.h"

namespace Rewindo {

enum DownloadState : int32_t {
    DownloadProgress = 1,
    DownloadStarted = 2,
    DownloadFileFinished = 3,
    DownloadStopped = 4,
    DownloadCompleted = 5,
    DownloadFailed = 6,
    DownloadJoining = 7, // pictures and sound
    DownloadJoined = 8,
    DownloadJoiningFailed = 9
};

class DownloadThread { // every call may come from any thread
public:
    using Error = Fundo::Error::ErrorCode;
    using Notice = std::function<void(int32_t state, const Error& error)>; // on the download's thread
    explicit DownloadThread(const Notice& tell) : m_tell(tell) {}
    ~DownloadThread() { Stop({4, 0}); }

    bool Start(const std::function<void()>& work); // false: one is running; never from a notice
    void Stop(const Error& error);                 // the work has ended and told so; from a notice it ends soon after
    bool IsRunning() const { return m_thread.IsRunning(); }

    // For the work. They throw what Start handles.
    void Tell(int32_t state, const Error& error = {4, 0}) const { m_tell(state, error); }
    void Wait(std::chrono::milliseconds time) { m_thread.WaitUntil(site::DeviceThread::Clock::now() + time); }
    // A first refusal ends the download; later a lost connection may come back.
    void Ask(const char* call, const std::string& elementID, bool isFirst);
    [[noreturn]] static void Fail(const Error& error) { throw error; }

private:
    void TellEnd(site::DeviceThread::End end, const Error& error) const;

    const Notice m_tell;
    Error m_stopError{4, 0}; // guarded by the thread's lock
    site::DeviceThread m_thread;
};

} // namespace Rewindo
