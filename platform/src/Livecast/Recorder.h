// Records what a camera sees, on a thread of its own: neither the pictures in the windows nor the GUI wait for the
// disk. It lives until its last file is closed, whatever has become of the stream.
#pragma once
#include "Livecast/Stream.h"

namespace Livecast {

class Recorder {
public:
    using Written = CBasePreview::Written;
    // Begins after the delay. A stream that was lost, or is another one, goes on in another file.
    static std::shared_ptr<Recorder> Start(const std::shared_ptr<Stream>& stream, int delayMs, const Written& written);
    void Stop() { m_thread.Stop(); } // doesn't wait
    void Leave();                    // stops; the stream, which is about to end, hears of it now
    bool IsRecording() const { return m_thread.IsRunning() && !m_thread.IsStopping(); }
    bool HasEnded() const { return !m_thread.IsRunning(); }

private:
    using Clock = site::DeviceThread::Clock;

    Recorder(const std::shared_ptr<Stream>& stream, const Written& written)
        : m_stream(stream), m_elementID(stream->GetElementID()), m_cameraID(stream->GetCameraID()),
          m_name(stream->GetName()), m_written(written)
    {
    }
    void Run(int delayMs, StreamInfo information, int type);
    void RecordFiles(const StreamInfo& information, int type); // more than one when they are deleted meanwhile
    void RecordFile(const StreamInfo& information, int type);
    bool IsPlaying(int type) const;         // the same stream as when the file began
    bool WaitUntil(Clock::time_point time); // false: it is to stop
    void Tell(Notice notice, const std::string& text = {}, const site::DeviceThread::Error& error = {4, 0}) const;
    void TellStopped();

    const std::weak_ptr<Stream> m_stream; // it draws on a window, and ends with it
    const std::string m_elementID, m_cameraID, m_name;
    Written m_written;
    bool m_isFileLost = false;           // the last one was deleted; the thread's
    std::atomic<bool> m_hasBegun{false}; // and the stream hasn't heard yet that it has ended
    site::DeviceThread m_thread;         // the last member: it works with the others
};

} // namespace Livecast
