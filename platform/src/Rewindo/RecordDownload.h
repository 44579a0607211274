// The download of a record: pictures, sound or both, second after second, into one file. Stopped or failed, it keeps
// what it has, and the next start of the same download goes on from there.
#pragma once
#include "Livecast/Scene.h"
#include "Mediora/Film.h"
#include "Mediora/Mediora.h"
#include "Mediora/SoundFile.h"
#include "Rewindo/DownloadThread.h"
#include "Rewindo/NewFile.h"
#include "Rewindo/PlaybackFile.h"
#include "Rewindo/PrivacyMask.h"

namespace Rewindo {

struct RecordSource {                 // by value: elements may go
    std::string elementID, deviceID;  // who is asked
    std::string cameraID, cameraName; // the recorded camera; empty: sound only
    std::string soundID;              // of a microphone; empty: pictures only
    std::string folder;               // of names without one
    bool isAvi = false;               // else MP4, as films with sound always are
};

class RecordDownload {
public:
    explicit RecordDownload(const DownloadThread::Notice& tell) : m_thread(tell) {}
    ~RecordDownload() { m_thread.Stop({4, 0}); }

    // False: refused, the last error is set.
    bool Start(const RecordSource& source, const PlaybackFiles& files, int64_t begin, int64_t end, std::string path);
    void Stop(const Fundo::Error::ErrorCode& error) { m_thread.Stop(error); }
    bool IsRunning() const { return m_thread.IsRunning(); }
    bool IsIdle() // none runs, and its last notice has been told
    {
        if (IsRunning()) return false;
        m_thread.Stop({4, 0});
        return true;
    }
    void LimitSpeed(uint32_t kilobytes) { m_speed = kilobytes; } // a second; 0: no limit

    uint32_t Percent() const { return m_percent; }
    // Of the whole file in bytes; as the list of recordings tells it until it is complete. 0: not begun yet.
    int64_t Size() const { return m_size; }
    Mediora::VideoFileInfo File() const; // as it will be

private:
    struct Job {
        RecordSource source;
        std::string path;
        std::vector<int64_t> seconds; // to be fetched, since 1970
        bool operator==(const Job& other) const;
    };
    void Begin(const Job& job);
    void Rest();  // holds no file open
    bool GoOn();  // after a rest; false: a file is missing
    void LetGo(); // of all that only a download needs that goes on; a file that isn't complete goes, too
    void Run(int delayMs);
    size_t Count() const; // of all pictures
    void Fetch();
    void FetchPicture();
    void Write(const std::function<void()>& write); // a broken file cannot be continued
    void ReportProgress();
    void Finish();
    void Join();    // pictures and sound
    void Convert(); // pictures into an AVI file

    Job m_job;
    size_t m_next = 0;     // picture to fetch
    int64_t m_written = 0; // bytes so far
    std::chrono::steady_clock::time_point m_nextReport{};
    bool m_isOpen = false;                                 // the files to be written are open
    std::unique_ptr<NewFile> m_file, m_pictures, m_sounds; // the last two until they are joined or converted
    std::unique_ptr<Mediora::FilmWriter> m_film;
    std::unique_ptr<Mediora::SoundFile> m_sound;
    std::unique_ptr<Livecast::Scene> m_scene;
    PrivacyMask m_mask;

    std::atomic<uint32_t> m_percent{0}, m_speed{0};
    std::atomic<int64_t> m_size{0};
    mutable std::mutex m_mutex; // guards m_info
    Mediora::VideoFileInfo m_info;
    DownloadThread m_thread; // the last member: it works with the others
};

} // namespace Rewindo
