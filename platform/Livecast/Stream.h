// One start of a preview: a thread that connects to the camera, draws what it sees and tells how it goes.
#pragma once
#include "Livecast/Livecast.h"
#include "Livecast/VideoSurface.h"
#include <chrono>
#include <condition_variable>
#include <thread>

namespace Livecast {

class Scene;

class Stream { // every call may come from any thread
public:
    using Tell = std::function<void(const CPreviewObserver::Param&)>;
    // delayMs: of the device's first answer
    Stream(const std::string& cameraID, const std::string& name, int type, HWND window, int delayMs, const Tell& tell);
    void Stop(); // no notice afterwards; the owner calls it, and never from a notice

    bool IsSizeKnown() const { return m_isSizeKnown; }
    bool HasPlayed() const { return m_hasPlayed; }
    const StreamInfo& GetInformation() const { return m_information; }
    void Refresh();
    void Display(bool on);

private:
    using Clock = std::chrono::steady_clock;
    struct Stopped {}; // thrown by WaitUntil, ends the thread's work

    void Run(int delayMs);
    void Play(Scene& scene); // until the stream was lost and is back
    void Draw(Scene& scene);
    void WaitUntil(Clock::time_point time);
    bool Ask(const char* call);
    bool AskUntilAnswered(const char* call, int failure); // false: not at once; the failure was told
    void Report(int type, const Fundo::Error::ErrorCode& error = {4, 0});

    const std::string m_cameraID, m_name;
    const StreamInfo m_information;
    const Tell m_tell;
    const VideoSurface::Pointer m_surface;
    std::atomic<bool> m_isSizeKnown{false}, m_hasPlayed{false}, m_isShown{true};
    std::mutex m_mutex; // guards m_isStopping
    bool m_isStopping = false;
    std::condition_variable m_stopping;
    std::mutex m_joining;
    std::thread m_thread;
};

} // namespace Livecast
