// Records what a camera sees, on a thread of its own: neither the pictures in the windows nor the GUI wait for the
// disk.
#pragma once
#include "Livecast/Stream.h"

namespace Livecast {

class Recorder {
public:
    // Begins after the delay. A lost stream goes on in another file.
    Recorder(std::shared_ptr<Stream> stream, int delayMs);
    ~Recorder();
    void Stop();   // doesn't wait
    void Finish(); // stops and waits until the file is closed
    bool IsRecording() const { return !m_isStopping; }
    bool HasEnded() const { return m_hasEnded; }

private:
    using Clock = std::chrono::steady_clock;

    void Run(int delayMs);
    void RecordFile();
    bool WaitUntil(Clock::time_point time); // false: it is to stop

    const std::shared_ptr<Stream> m_stream;
    std::mutex m_mutex;
    std::condition_variable m_stopping;
    std::atomic<bool> m_isStopping{false}, m_hasEnded{false};
    std::thread m_thread;
};

} // namespace Livecast
