// One start of a preview: a thread that connects to the camera, draws what it sees and tells how it goes.
#pragma once
#include "Livecast/Drawings.h"
#include "Livecast/Livecast.h"
#include "Livecast/Magnifier.h"
#include "Livecast/PlayPort.h"
#include "Livecast/VideoSurface.h"
#include "Site/DeviceThread.h"

namespace Livecast {

class Scene;

enum class Notice : int32_t { // CPreviewObserver::Param::type
    Started = 0,
    Ended = 1,
    RecordStarted = 2,
    RecordStopped = 3,
    RecordClosed = 4,
    DiskFull = 5,
    Restored = 6,
    Lost = 7,
    Failed = 8,
    Playing = 9,
    SoundOpened = 10,
    SoundClosed = 11,
    SizeKnown = 13,
    KeyWrong = 14,
    KeyNeeded = 15,
    Information = 17,
    TimeLimit = 25
};

class Stream : public PlayedStream { // every call may come from any thread
public:
    using Tell = std::function<void(const CPreviewObserver::Param&)>;
    // The element is asked; the pictures are those of the camera. delayMs: of the device's first answer
    Stream(const std::string& elementID, const std::string& cameraID, const std::string& name, int type, HWND window,
        int delayMs, const Tell& tell);
    void Leave() { m_thread.Stop(); } // it ends by itself
    void Stop();                      // no notice afterwards; the owner calls it, and never from a notice
    // The stream's thread tells it, as all others.
    void Post(Notice notice, const std::string& text = {}, const Fundo::Error::ErrorCode& error = {4, 0});

    const std::string& GetElementID() const override { return m_elementID; }
    const std::string& GetCameraID() const { return m_cameraID; }
    const std::string& GetName() const { return m_name; }
    bool IsPlaying() const { return m_isPlaying; } // not while it is lost
    bool IsSizeKnown() const { return m_isSizeKnown; }
    bool HasPlayed() const { return m_hasPlayed; }
    void SetType(int type); // goes on with another stream of the camera
    int GetType() const { return m_type; }
    StreamInfo GetInformation() const; // of this type
    PlayPort& GetPort() const { return *m_port; }
    Drawings& GetDrawings() { return m_drawings; }
    void Refresh() override;
    void Display(bool on);
    Magnifier& GetMagnifier() override { return m_magnifier; }
    void TellSound(bool isOpen) override { Post(isOpen ? Notice::SoundOpened : Notice::SoundClosed); }

private:
    using Clock = site::DeviceThread::Clock;

    void Run(int delayMs);
    void TellEnd(site::DeviceThread::End end, const Fundo::Error::ErrorCode& error);
    void WaitForKey();       // until the video can be read
    void Play(Scene& scene); // until the stream was lost and is back
    void TellOrdered(size_t& told);
    void Draw(Scene& scene);
    void WaitUntil(Clock::time_point time, bool untilSeen = false); // and tells what is posted
    bool Ask(const char* call);
    bool AskUntilAnswered(const char* call, Notice failure); // false: not at once; the failure was told
    void Report(Notice notice, const Fundo::Error::ErrorCode& error = {4, 0}, int value = 0);
    void TellPosted();

    const std::string m_elementID, m_cameraID, m_name;
    const Tell m_tell;
    const std::shared_ptr<PlayPort> m_port;
    Drawings m_drawings;
    const VideoSurface::Pointer m_surface;
    Magnifier m_magnifier;
    QSize m_wanted; // of the last picture
    std::atomic<int> m_type;
    std::atomic<bool> m_isSizeKnown{false}, m_hasPlayed{false}, m_isPlaying{false}, m_isShown{true};
    std::vector<CPreviewObserver::Param> m_posted; // guarded by the thread's lock
    bool m_isSeenAgain = false;                    // guarded by the thread's lock
    site::DeviceThread m_thread;                   // the last member: it works with the others
};

} // namespace Livecast
