// One start of a playback: a thread that gets the records from their recorder, shows them and tells how it goes.
#pragma once
#include "Livecast/Magnifier.h"
#include "Livecast/PlaceSound.h"
#include "Livecast/StreamControls.h"
#include "Livecast/VideoSurface.h"
#include "Rewindo/Clip.h"
#include "Rewindo/Footage.h"
#include "Site/DeviceThread.h"
#include "Site/Recordings.h"
#include <map>
#include <optional>

namespace Rewindo {

struct Hits {          // moments that somebody looks for
    bool isOn = false; // else everything plays at the same speed
    std::vector<site::Recording> spans;
    int speed = 0, speedBetween = 4; // levels
};

using FurtherWindows = std::map<uint32_t, std::shared_ptr<Livecast::VideoSurface>>; // they show the same picture

struct PlayerJob {
    HWND window = 0;
    PlaybackFileRecord camera;
    TaskDownloadFileRecord task; // empty: it is none
    int minSpeed = -4, maxSpeed = 4;
    std::vector<site::Recording> files; // the oldest first, not empty
    // What differs from one start to another.
    PlaybackParam param;
    bool isReverse = false;
    std::shared_ptr<const Hits> hits;
    FurtherWindows further;
    int delayMs = 0;               // until the device answers first
    Fundo::Error::ErrorCode error; // the device's first answer; {0, 0}: it plays
};

// The file that plays from a time on, in ms since 1970: there is none behind the last one.
std::optional<size_t> FindRecord(const std::vector<site::Recording>& files, double time, bool isReverse);

// Behind the last record it has ended, but goes on showing its last picture. Every call may come from any thread.
class Player : public Livecast::PlayedStream {
public:
    using Tell = std::function<void(const CPlaybackObserver::Param&)>;
    using Hear = std::function<void(float level)>;
    enum Notice : int32_t { // CPlaybackObserver::Param::state
        Opening = 1,
        Started = 2,
        Switching = 3,
        NextPlays = 4,
        StoppedByCall = 5,
        Ended = 6,
        Failure = 7,
        Paused = 8,
        Resumed = 10,
        SpeedChanged = 11,
        SingleFrame = 12,
        NormalSpeed = 13,
        HitsPlayed = 16,
        ClipStarted = 18,
        ClipStopped = 19,
        ClipSaved = 20,
        ClipNotStarted = 22,
        ClipFailed = 23,
        SoundOpened = 24,
        SoundClosed = 25,
        VolumeChanged = 26,
        SizeKnown = 28,
        CheckStreamKey = 29,
        Information = 32,
        TimeLimit = 33
    };
    struct State {
        int speed = 0; // 2^speed
        bool isPaused = false, isStepping = false;
        std::shared_ptr<Clip> clip; // the last one; null: it was stopped
        std::shared_ptr<const Hits> hits;
        FurtherWindows further;
    };
    Player(const PlayerJob& job, Livecast::Magnifier& magnifier, const Tell& tell, const Hear& hear);
    ~Player() override;
    void Stop(bool isTold); // never from a notice

    const PlayerJob& GetJob() const { return m_job; }
    QSize GetSize() const { return m_footage.GetSize(); }
    int GetPort() const { return m_footage.GetPort().number; }
    bool HasEnded() const { return m_isOver || !m_thread.IsRunning(); }
    bool IsSeen() const { return m_thread.IsRunning(); } // it shows a picture, or is about to
    bool IsBusy() const;
    int64_t GetTime() const { return m_shown; } // ms since 1970; -1: nothing is shown yet
    State GetState() const;
    // The notice is told when the change, if there is any, is in force.
    void Change(const std::function<void(State&)>& change, std::optional<Notice> notice = {});
    bool Seek(int64_t time);                      // ms since 1970; false: busy
    bool Step();                                  // false: busy
    bool StartClip(const Clip::Written& written); // false: the playback has ended
    void StopClip();
    void ShowIn(uint32_t further, HWND window); // 0: no longer

    const std::string& GetElementID() const override { return m_job.camera.cameraID; }
    Livecast::Magnifier& GetMagnifier() override { return m_magnifier; }
    void Refresh() override;
    void TellSound(bool isOpen) override { Change({}, isOpen ? SoundOpened : SoundClosed); }
    void TellVolume() override { Change({}, VolumeChanged); }

private:
    using Clock = site::DeviceThread::Clock;

    struct Calls { // since the last picture
        State state;
        std::vector<Notice> notices;
        std::optional<int64_t> target;
        bool isStep, isRefresh;
    };

    bool IsWorking() const;                        // with the thread's lock held
    bool Work(const std::function<void()>& order); // false: busy
    void TellEnd(site::DeviceThread::End end, const Fundo::Error::ErrorCode& error);
    void KeepLast(); // until it is stopped
    void LetGoOfFurther();
    void Prepare(); // the first picture, while the device works
    void Play();
    Calls TakeCalls();
    void EndWork(Notice notice); // the caller waits for this work
    void SeekTo(int64_t target);
    void Locate(double time); // finds the record there, or the nearest one in the direction of the playback
    void PlayOn(double ms);
    double NextStep(const State& state);              // ms to the next picture
    void Open(const Fundo::Error::ErrorCode& answer); // throws, or waits for another start, unless it is {0, 0}
    void Show(double played);                         // the position; played: ms since the last picture
    void Display(int64_t time);
    void Follow(const Calls& calls); // what is to be seen of the picture that is there
    Clip::Moment GetMoment() const { return {m_shown, m_footage.GetPort().GetParts()}; }
    void TellClips();
    void Wait(Clock::time_point time, bool untilCalled, bool untilSeek = false);
    Fundo::Error::ErrorCode Ask(const char* call, bool untilSeek = false); // {0, 0}: done
    void Report(Notice state, const std::function<void(CPlaybackObserver::Param&)>& fill = {});

    const PlayerJob m_job;
    Livecast::Magnifier& m_magnifier;
    const Tell m_tell;
    const Hear m_hear;
    const Livecast::VideoSurface::Pointer m_surface;

    // Used by the thread alone.
    Footage m_footage;
    double m_position; // ms since 1970
    size_t m_file = 0;
    std::shared_ptr<const Hits> m_hits; // played at a speed of their own
    bool m_isInHit = false, m_areHitsOver = false;
    std::optional<Livecast::PlaceSound> m_sound; // of a microphone
    QSize m_painted;
    int m_turns = 0; // of the last picture

    std::atomic<int64_t> m_shown{-1};
    std::atomic<bool> m_isOver{false}; // everything has been played
    const std::shared_ptr<ClipNotices> m_clipNotices = std::make_shared<ClipNotices>();

    // Guarded by the thread's lock.
    State m_state;
    std::vector<Notice> m_notices;
    std::optional<int64_t> m_target; // of a seek
    std::optional<Clock::time_point> m_busySince;
    bool m_isCalled = false, m_isStopTold = false, m_isStepAsked = false, m_isRefreshed = false;

    site::DeviceThread m_thread; // the last member: it works with the others
};

} // namespace Rewindo
