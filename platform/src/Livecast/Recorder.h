// Records what a camera sees, on a thread of its own: neither the pictures in the windows nor the GUI wait for the
// disk.
#pragma once
#include "Livecast/Stream.h"

namespace Livecast {

class Recorder {
public:
    // Begins after the delay. A stream that was lost, or is another one, goes on in another file.
    Recorder(std::shared_ptr<Stream> stream, int delayMs);
    void Stop() { m_thread.Stop(); }     // doesn't wait
    void Finish() { m_thread.Finish(); } // stops and waits until the file is closed
    bool IsRecording() const { return m_thread.IsRunning() && !m_thread.IsStopping(); }
    bool HasEnded() const { return !m_thread.IsRunning(); }

private:
    using Clock = site::DeviceThread::Clock;

    void Run(int delayMs);
    void RecordFile();
    bool WaitUntil(Clock::time_point time); // false: it is to stop

    const std::shared_ptr<Stream> m_stream;
    site::DeviceThread m_thread;
};

} // namespace Livecast
