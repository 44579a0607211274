// A clip of what is played, in a file of its own. A thread writes it: neither the playback nor the GUI waits for the
// disk. It lives until its file is closed, whatever has become of the player.
#pragma once
#include "Livecast/WidePicture.h"
#include "Rewindo/Playback.h"
#include <condition_variable>
#include <deque>
#include <optional>

namespace Rewindo {

class Footage;

class ClipNotices { // from the threads that write clips to the one that plays
public:
    struct Notice {
        int32_t state; // CPlaybackObserver::Param::state
        Mediora::VideoFileInfo file = {};
        Fundo::Error::ErrorCode error{4, 0};
    };
    void Post(const Notice& notice);
    std::vector<Notice> Take();

private:
    std::mutex m_mutex; // guards m_notices
    std::vector<Notice> m_notices;
};

class Clip { // every call may come from any thread, and comes back at once
public:
    using Written = CBasePlayback::Written;
    struct Moment {   // the picture that is seen
        int64_t time; // ms since 1970, by the recorder's clock
        std::vector<Livecast::WidePart> parts;
        double length = 0; // of the clip until then, in ms
    };
    struct Job {
        PlaybackFileRecord camera;
        PlaybackParam param;
        Written written;
        std::shared_ptr<ClipNotices> notices;
    };
    static std::shared_ptr<Clip> Start(const Job& job, const Moment& first);
    // Played: ms since the last picture. What a slow disk can't take is left out.
    void Add(Moment moment, double played);
    void Stop();            // what was added is still written
    bool IsRunning() const; // until it is stopped, or can't be written

private:
    explicit Clip(const Job& job) : m_job(job) {}
    void Run();
    void WriteFile(Footage& footage, const Moment& first);
    std::optional<Moment> Take(); // waits; none: it is over
    void TellBegun();             // when a file has its first picture
    void Fail(const Mediora::VideoFileInfo& file);

    const Job m_job;
    bool m_isFileLost = false;  // the last one was deleted; the thread's
    mutable std::mutex m_mutex; // guards all that follows
    std::condition_variable m_isCalled;
    std::deque<Moment> m_moments; // not yet written
    double m_length = 0;
    bool m_isRunning = true, m_hasBegun = false;
};

} // namespace Rewindo
