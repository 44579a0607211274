/*
 * Listens to an audio input, passes on its level and records it to .wav files. Each start makes
 * one Listening with a thread of its own, which connects, takes the sound in blocks of 40 ms and
 * writes them to the current record. The public methods run on the callers' threads and reach it
 * only through a stop flag and a queue of record orders, both under its mutex. Every notice comes
 * from that thread. The site decides through Apply whether a call succeeds and how long it is
 * delayed.
 */
#include "Livecast/AudioPreview.h"
#include "Livecast/PlaceSound.h"
#include "Mediora/SoundFile.h"
#include "Site/HostDisk.h"
#include "Site/Site.h"
#include <condition_variable>
#include <thread>

namespace Livecast {

using namespace std::chrono_literals;

static const Fundo::Error::ErrorCode notPlaying{54, 2}, noFile{54, 16};

enum Status : uint32_t {
    Started = 0,
    Ended = 1,
    RecordBegun = 2,
    RecordEnded = 3,
    DiskFull = 5,
    Lost = 7,
    Failed = 8,
    SoundOn = 9,
    PlayError = 10
};

class CAudioPreview::Listening { // one start: a thread that connects to the microphone, listens and records
public:
    using Tell = std::function<void(const CAudioPreviewObserver::Param&)>;
    Listening(const kest7310::IAudioInput& input, int delayMs, const Tell& tell, Callback<float*>& level)
        : m_id(input.GetID()), m_name(input.GetName()), m_tell(tell), m_level(level),
          m_thread(&Listening::Run, this, delayMs)
    {
    }

    // A notice runs on m_thread itself, which can't join itself.
    void Stop() // the owner calls it, and never from a notice
    {
        {
            std::lock_guard lock(m_mutex);
            m_isStopping = true;
        }
        m_stopping.notify_all();
        // Two callers may stop at the same time: the second waits here for the first join and then
        // finds nothing left to join.
        std::lock_guard lock(m_joining);
        if (m_thread.joinable()) m_thread.join();
    }
    bool IsRunning() const { return m_isRunning; }
    const std::string& GetID() const { return m_id; }

    bool StartRecord();
    void StopRecord() { Order(nullptr); }
    bool IsRecording() const
    {
        std::lock_guard lock(m_mutex);
        return m_isRecording;
    }

private:
    struct Stopped {}; // thrown by WaitUntil, ends the thread's work

    void Run(int delayMs);
    void Listen(PlaceSound& place); // until the sound was lost
    void Record(const std::vector<int16_t>& samples);
    void Order(std::unique_ptr<Mediora::SoundFile> record); // null: ends the last one
    void FollowOrders();
    void EndRecord(Status status);
    bool Ask(const char* call);
    void WaitUntil(std::chrono::steady_clock::time_point time);
    void WaitFor(std::chrono::milliseconds time) { WaitUntil(std::chrono::steady_clock::now() + time); }
    void Report(Status status, const Fundo::Error::ErrorCode& error = {4, 0}, const std::string& text = {})
    {
        m_tell({status, m_id, text, error});
    }

    const std::string m_id, m_name;
    const Tell m_tell;
    Callback<float*>& m_level;
    std::atomic<bool> m_isRunning{true};
    mutable std::mutex m_mutex; // guards what follows
    bool m_isStopping = false, m_isRecording = false;
    std::vector<std::unique_ptr<Mediora::SoundFile>> m_orders; // the thread alone writes: nobody waits for a disk
    std::condition_variable m_stopping;
    std::unique_ptr<Mediora::SoundFile> m_record; // the thread's; null while nothing is recorded
    std::mutex m_joining;
    // Declared last, since Run begins at once and uses the members above.
    std::thread m_thread;
};

void CAudioPreview::Listening::Run(int delayMs)
{
    try {
        WaitFor(std::chrono::milliseconds(delayMs));
        if (!Ask("ConnectSound")) {
            // Cleared before the notice, so that whoever hears of the failure already finds no
            // preview running. No Ended follows on this way out.
            m_isRunning = false;
            Report(Failed, Fundo::Error::GetLastError());
            return;
        }
        PlaceSound place(m_id);
        while (true) {
            Report(Started);
            Report(SoundOn);
            if (!Ask("PlaySound")) Report(PlayError, Fundo::Error::GetLastError());
            Listen(place);
            Report(Lost, Fundo::Error::GetLastError());
            do {
                FollowOrders();
                WaitFor(1s);
            } while (!Ask("Sound"));
        }
    } catch (const Stopped&) {
    }
    // Orders that came just before the stop are followed too: their files are open already, and
    // their begin and end are told. Ended comes after all of them.
    FollowOrders();
    EndRecord(RecordEnded);
    Report(Ended);
}

void CAudioPreview::Listening::Listen(PlaceSound& place)
{
    using Clock = std::chrono::steady_clock;
    constexpr int once = 40; // milliseconds
    const QDateTime begin = QDateTime::currentDateTime();
    const Clock::time_point start = Clock::now();
    // heard is the position in milliseconds: the fourth block has heard = 120, takes the sound
    // from begin + 120 ms and is done at start + 160 ms. The steady clock sets the pace, so a
    // changed wall clock doesn't disturb it.
    for (int64_t heard = 0; Ask("Sound"); heard += once) {
        const std::vector<int16_t> samples = place.Listen(begin.addMSecs(heard), once);
        float level = PlaceSound::GetLevel(samples);
        m_level(&level);
        FollowOrders();
        Record(samples);
        WaitUntil(start + std::chrono::milliseconds(heard + once)); // a late one is made up for: records have no gaps
    }
}

// Opens the file on the caller's thread, so that a failure comes back at once; the listening
// thread writes the samples. While a record is on, it keeps that one.
bool CAudioPreview::Listening::StartRecord()
{
    if (IsRecording()) return true;
    auto record = std::make_unique<Mediora::SoundFile>();
    const std::string path = site::CreateCaptureFile(m_name, QDateTime::currentMSecsSinceEpoch(), ".wav");
    if (!record->Open(path, PlaceSound::samplesASecond)) return site::Site::Fail(noFile);
    Order(std::move(record));
    return true;
}

void CAudioPreview::Listening::Order(std::unique_ptr<Mediora::SoundFile> record)
{
    std::lock_guard lock(m_mutex);
    m_isRecording = record != nullptr;
    m_orders.push_back(std::move(record));
}

// Takes the queue in one swap and works without the lock, since a handler of these notices may ask
// IsAudioRecord, which needs it. Each order ends the record before it: with A, null, B waiting, A
// begins and ends, then B begins.
void CAudioPreview::Listening::FollowOrders()
{
    std::vector<std::unique_ptr<Mediora::SoundFile>> orders;
    {
        std::lock_guard lock(m_mutex);
        orders.swap(m_orders);
    }
    for (std::unique_ptr<Mediora::SoundFile>& record : orders) {
        EndRecord(RecordEnded);
        m_record = std::move(record);
        if (m_record) Report(RecordBegun);
    }
}

void CAudioPreview::Listening::Record(const std::vector<int16_t>& samples)
{
    const auto isFull = [&] { // whether the site has ordered it; a microphone that has just gone is no full disk
        return !site::Site::Instance()->Apply("WriteSound", m_id) && site::Site::Instance()->IsOnline(m_id);
    };
    if (!m_record || (!isFull() && m_record->Write(samples))) return;
    {
        // An order may have come in since FollowOrders: a file waiting as the last one keeps the
        // flag true, a null or an empty queue clears it.
        std::lock_guard lock(m_mutex);
        m_isRecording = !m_orders.empty() && m_orders.back();
    }
    EndRecord(DiskFull);
}

void CAudioPreview::Listening::EndRecord(Status status)
{
    if (!m_record) return;
    const std::string path = m_record->GetPath();
    m_record.reset(); // closed before anybody hears of it
    Report(status, {4, 0}, path);
}

// Waits out the delay the site gives the call, so it throws Stopped like any wait. The error is
// fetched before the wait and passed to Fail after it, for Run to report.
bool CAudioPreview::Listening::Ask(const char* call)
{
    int delayMs = 0;
    const bool isAnswered = site::Site::Instance()->Apply(call, m_id, &delayMs);
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    if (delayMs) WaitFor(std::chrono::milliseconds(delayMs));
    return isAnswered || site::Site::Fail(error);
}

// Looks at the flag even when the time is past, so a thread that runs late still stops.
void CAudioPreview::Listening::WaitUntil(std::chrono::steady_clock::time_point time)
{
    std::unique_lock lock(m_mutex);
    if (m_stopping.wait_until(lock, time, [this] { return m_isStopping; })) throw Stopped();
}

CAudioPreview::CAudioPreview() = default;
CAudioPreview::~CAudioPreview() { StopAudioPreview(); }

// The shared pointer keeps the Listening alive for the caller while another thread stops it. One
// whose connection failed is still held, but counts as none.
std::shared_ptr<CAudioPreview::Listening> CAudioPreview::GetListening() const
{
    std::lock_guard lock(m_mutex);
    return m_listening && m_listening->IsRunning() ? m_listening : nullptr;
}

bool CAudioPreview::StartAudioPreview()
{
    StopAudioPreview();
    const kest7310::IAudioInput* input = GetInput();
    int delayMs = 0;
    if (!site::Site::Instance()->Apply("StartAudioPreview", input ? input->GetID() : std::string(), &delayMs))
        return false;
    const auto tell = [this](const CAudioPreviewObserver::Param& param) {
        Notify([&param](CAudioPreviewObserver& observer) { observer.UpdateAudioPreviewState(param); });
    };
    std::lock_guard lock(m_mutex); // whoever hears the first notice finds it running
    m_listening = std::make_shared<Listening>(*input, delayMs, tell, m_level);
    return true;
}

void CAudioPreview::StopAudioPreview()
{
    std::shared_ptr<Listening> listening;
    {
        std::lock_guard lock(m_mutex);
        listening = m_listening;
    }
    if (!listening) return;
    // Without the lock: the thread may be in a notice whose handler asks IsAudioPreview, and each
    // would wait for the other for ever.
    listening->Stop();
    std::lock_guard lock(m_mutex);
    // Another thread may have started a new one meanwhile; that one stays.
    if (m_listening == listening) m_listening.reset();
}

bool CAudioPreview::IsAudioPreview() const { return GetListening() != nullptr; }

float CAudioPreview::GetVolume() const
{
    std::lock_guard lock(m_mutex);
    return m_volume;
}

bool CAudioPreview::SetVolume(float volume)
{
    const auto listening = GetListening();
    int delayMs = 0; // the speaker is here
    if (!listening) return site::Site::Fail(notPlaying);
    if (!site::Site::Instance()->Apply("SetSoundVolume", listening->GetID(), &delayMs)) return false;
    std::lock_guard lock(m_mutex);
    m_volume = std::clamp(volume, 0.f, 1.f);
    return true;
}

bool CAudioPreview::StartAudioRecord()
{
    const auto listening = GetListening();
    int delayMs = 0; // the file is here
    if (!listening) return site::Site::Fail(notPlaying);
    return site::Site::Instance()->Apply("StartAudioRecord", listening->GetID(), &delayMs) && listening->StartRecord();
}

void CAudioPreview::StopAudioRecord()
{
    if (const auto listening = GetListening()) listening->StopRecord();
}

bool CAudioPreview::IsAudioRecord() const
{
    const auto listening = GetListening();
    return listening && listening->IsRecording();
}

} // namespace Livecast
