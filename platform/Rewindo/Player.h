// One start of a playback: a thread that gets the records from their recorder, shows them and tells how it goes.
#pragma once
#include "Livecast/Magnifier.h"
#include "Livecast/VideoSurface.h"
#include "Rewindo/Footage.h"
#include "Site/DeviceThread.h"
#include "Site/Recordings.h"
#include <optional>

namespace Rewindo {

class Clip;

struct PlayerJob {
    PlaybackFileRecord camera;
    std::vector<site::Recording> files; // the oldest first, not empty
    PlaybackParam param;
    bool isReverse = false;
    HWND window = 0;
    int delayMs = 0;               // of the device's first answer
    Fundo::Error::ErrorCode error; // that it gives; {0, 0}: it plays
};

// The file that plays from a time on, in ms since 1970: there is none behind the last one.
std::optional<size_t> FindRecord(const std::vector<site::Recording>& files, double time, bool isReverse);

class Player { // every call may come from any thread
public:
    using Tell = std::function<void(const CPlaybackObserver::Param&)>;
    struct State {
        int speed = 0; // 2^speed
        bool isPaused = false, isStepping = false, isClipping = false, isSoundOpen = false;
        uint16_t volume = 50;
    };
    Player(const PlayerJob& job, Livecast::Magnifier& magnifier, const Tell& tell);
    ~Player();
    void Stop(bool isTold); // never from a notice

    const PlayerJob& GetJob() const { return m_job; }
    QSize GetSize() const { return m_footage.GetSize(); }
    int GetPort() const { return m_footage.GetPort().number; }
    bool HasEnded() const { return m_hasEnded; }
    bool IsBusy() const;
    int64_t GetTime() const { return m_shown; } // ms since 1970; -1: nothing is shown yet
    State GetState() const;
    void Change(int notice, const std::function<void(State&)>& change); // notice: told when the change is in force
    bool Seek(int64_t time);                                            // ms since 1970; false: busy
    bool Step();                                                        // false: busy
    void Refresh();

private:
    using Clock = site::DeviceThread::Clock;

    struct Calls { // since the last picture
        State state;
        std::vector<int> notices;
        std::optional<int64_t> target;
        bool isStep, isRefresh;
    };

    bool IsWorking() const;                        // with the thread's lock held
    bool Work(const std::function<void()>& order); // false: busy
    void TellEnd(site::DeviceThread::End end, const Fundo::Error::ErrorCode& error);
    void Play();
    Calls TakeCalls();
    void EndWork(int notice); // that the caller waits for
    void SeekTo(int64_t target);
    void Locate(double time); // the record there, or the next one in the direction of the playback
    void PlayOn(double ms);
    void Open(const Fundo::Error::ErrorCode& answer); // throws, or waits for another start, unless it is {0, 0}
    void Show(double played);                         // the position; played: ms since the last picture
    void Display(int64_t time);
    void FollowClip(bool isClipping);
    void Wait(Clock::time_point time, bool untilCalled, bool untilSeek = false);
    Fundo::Error::ErrorCode Ask(const char* call, bool untilSeek = false); // {0, 0}: done
    void Report(int state, const std::function<void(CPlaybackObserver::Param&)>& fill = {});

    const PlayerJob m_job;
    Livecast::Magnifier& m_magnifier;
    const Tell m_tell;
    const Livecast::VideoSurface::Pointer m_surface;
    Footage m_footage; // this and those up to the clip belong to the thread
    double m_position; // ms since 1970
    size_t m_file = 0;
    QSize m_painted;
    std::unique_ptr<Clip> m_clip;
    std::atomic<int64_t> m_shown{-1};
    std::atomic<bool> m_hasEnded{false};

    State m_state; // this and those up to the thread are guarded by its lock
    std::vector<int> m_notices;
    std::optional<int64_t> m_target; // of a seek
    std::optional<Clock::time_point> m_busySince;
    bool m_isCalled = false, m_isStopTold = false, m_isStepAsked = false, m_isRefreshed = false;
    site::DeviceThread m_thread; // the last: it works with the others
};

} // namespace Rewindo
