// Writes what a microphone hears into a file, on a thread of its own: neither the sound nor the GUI wait for the disk.
// It lives until the file is closed, whatever has become of the microphone.
#pragma once
#include "Livecast/AudioPreview.h"
#include <condition_variable>
#include <deque>

namespace Livecast {

class SoundRecorder {
public:
    using Written = CAudioPreview::Written;
    static std::shared_ptr<SoundRecorder> Start(
        const std::string& elementID, const std::string& name, const Written& written);
    bool Add(const std::vector<int16_t>& samples); // false: it has ended, because the file can't be written
    void Leave() { Add({}); }                      // the sound is lost: what comes later gets a file of its own
    void Stop();                                   // doesn't wait; what was added is still written
    bool TakeLoss();             // true once for each file that somebody has deleted: it goes on in another
    std::string GetPath() const; // empty until the file is made

private:
    SoundRecorder(const std::string& elementID, const std::string& name, const Written& written)
        : m_elementID(elementID), m_name(name), m_written(written)
    {
    }
    enum class End { Whole, Interrupted, Failed, Lost };
    void Run();
    End WriteFile(); // until it ends
    End Write(const std::string& path);
    bool WaitForSound(); // false: none will come
    bool IsFull() const;

    const std::string m_elementID, m_name;
    const Written m_written;
    mutable std::mutex m_mutex; // guards all that follows
    std::condition_variable m_isCalled;
    std::deque<std::vector<int16_t>> m_sounds; // not yet written
    std::string m_path;
    bool m_isStopping = false, m_hasFailed = false, m_isFileLost = false;
};

} // namespace Livecast
