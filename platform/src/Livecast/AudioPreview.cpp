/*
 * Lets observers follow the sound of a microphone, and records it on request. Each start makes a
 * Listening, whose thread connects, takes the sound in pieces of 40 ms, passes on their level and
 * adds them to the record if there is one. Starting or stopping a record only queues an order,
 * which the thread follows between two pieces. What happens is told to the observers as notices
 * with a Status. CAudioPreview holds one Listening at a time under m_mutex, and stops the old one
 * before it starts another.
 */
#include "Livecast/AudioPreview.h"
#include "Livecast/PlaceSound.h"
#include "Livecast/SoundRecorder.h"
#include "Site/DeviceThread.h"
#include "Site/HostDisk.h"
#include "Site/Site.h"

namespace Livecast {

using namespace std::chrono_literals;
using site::DeviceThread;

static const Fundo::Error::ErrorCode notPlaying{54, 2};

enum Status : uint32_t {
    Started = 0,
    Ended = 1,
    RecordBegun = 2,
    RecordEnded = 3,
    DiskFull = 5,
    FileLost = 6,
    Lost = 7,
    Failed = 8,
    SoundOn = 9,
    PlayError = 10
};

class CAudioPreview::Listening { // one start: a thread that connects to the microphone, listens and records
public:
    using Tell = std::function<void(const CAudioPreviewObserver::Param&)>;
    Listening(const kest7310::IAudioInput& input, int delayMs, const Tell& tell, Callback<float*>& level)
        : m_id(input.GetID()), m_name(input.GetName()), m_tell(tell), m_level(level)
    {
        // Started in the body, when the members are ready, since the thread may use them at once.
        // Both functions hold this, so the object has to outlive its thread.
        m_thread.Start([=] { Run(delayMs); }, [this](auto end, auto& error) { TellEnd(end, error); });
    }

    void Stop() { m_thread.Finish(); } // the owner calls it, and never from a notice
    bool IsRunning() const { return m_isRunning; }
    const std::string& GetID() const { return m_id; }

    void StartRecord(const Written& written)
    {
        // A second start while a record is on or ordered changes nothing, and the first file goes
        // on.
        if (!IsRecording()) Order(SoundRecorder::Start(m_id, m_name, written));
    }
    void StopRecord() { Order(nullptr); }
    // Tells what was ordered last, so it is true right after StartRecord, even before the thread
    // reports RecordBegun.
    bool IsRecording() const
    {
        const auto lock = m_thread.Lock();
        return m_isRecording;
    }

private:
    void Run(int delayMs);
    void TellEnd(DeviceThread::End end, const DeviceThread::Error& error);
    void Listen(PlaceSound& place); // until the sound was lost
    void Record(const std::vector<int16_t>& samples);
    void Order(const std::shared_ptr<SoundRecorder>& record); // null: ends the last one
    void FollowOrders();
    void EndRecord(Status status);
    bool Ask(const char* call) { return m_thread.Ask(call, m_id); }
    void WaitFor(std::chrono::milliseconds time) { m_thread.WaitUntil(DeviceThread::Clock::now() + time); }
    void Report(Status status, const Fundo::Error::ErrorCode& error = {4, 0}, const std::string& text = {})
    {
        m_tell({status, m_id, text, error});
    }

    const std::string m_id, m_name;
    const Tell m_tell;
    // Belongs to the CAudioPreview, which therefore has to stop the thread before it goes itself.
    Callback<float*>& m_level;
    std::atomic<bool> m_isRunning{true};
    std::shared_ptr<SoundRecorder> m_record;              // the thread's; null while nothing is recorded
    bool m_isRecording = false;                           // guarded by the thread's lock, as m_orders
    std::vector<std::shared_ptr<SoundRecorder>> m_orders; // each record begins and ends between two sounds
    DeviceThread m_thread;                                // the last member: it works with the others
};

// Each round of the outer loop is one stretch of sound, from its start to its loss. The loop has
// no exit, so Run ends only by an exception out of one of its calls.
void CAudioPreview::Listening::Run(int delayMs)
{
    // Waits here on the thread, so StartAudioPreview returns without the delay.
    WaitFor(std::chrono::milliseconds(delayMs));
    if (!Ask("ConnectSound")) throw Fundo::Error::GetLastError();
    PlaceSound place(m_id);
    while (true) {
        Report(Started);
        Report(SoundOn);
        // A refusal to play is reported, but the listening goes on, and with it levels and
        // records.
        if (!Ask("PlaySound")) Report(PlayError, Fundo::Error::GetLastError());
        Listen(place);
        // The record isn't ended by a loss: the same recorder gets the next pieces when the sound
        // is back.
        if (m_record) m_record->Leave();
        Report(Lost, Fundo::Error::GetLastError());
        do {
            // Followed during a loss as well, or a record couldn't be stopped until the sound
            // returned.
            FollowOrders();
            WaitFor(1s);
        } while (!Ask("Sound"));
    }
}

void CAudioPreview::Listening::TellEnd(DeviceThread::End end, const DeviceThread::Error& error)
{
    const bool hasFailed = end == DeviceThread::End::Failed;
    // Set before the notices go out, so an observer who asks on Failed hears that nothing is
    // playing. After an ordinary stop the owner drops the object itself.
    if (hasFailed) m_isRunning = false;
    // Orders still waiting are followed first; a record ordered at the last moment then gets both
    // its beginning and its end reported.
    FollowOrders();
    EndRecord(RecordEnded);
    Report(hasFailed ? Failed : Ended, error);
}

void CAudioPreview::Listening::Listen(PlaceSound& place)
{
    constexpr int once = 40; // milliseconds
    // The date chooses which sound is heard and the thread's clock sets the pace. The piece at
    // heard = 80 is the sound from 80 ms after the beginning, and the loop then waits until 120 ms
    // after the start.
    const QDateTime begin = QDateTime::currentDateTime();
    const auto start = DeviceThread::Clock::now();
    for (int64_t heard = 0; Ask("Sound"); heard += once) {
        const std::vector<int16_t> samples = place.Listen(begin.addMSecs(heard), once);
        float level = PlaceSound::GetLevel(samples);
        m_level(&level);
        // Stands before Record, so this piece goes into a record that was just ordered, and not
        // into one that was just stopped.
        FollowOrders();
        Record(samples);
        // A late one is made up for: records have no gaps.
        m_thread.WaitUntil(start + std::chrono::milliseconds(heard + once));
    }
}

void CAudioPreview::Listening::Order(const std::shared_ptr<SoundRecorder>& record)
{
    // The flag and the queue change under one lock, so that IsRecording and the queue agree.
    const auto lock = m_thread.Lock();
    m_isRecording = record != nullptr;
    m_orders.push_back(record);
}

void CAudioPreview::Listening::FollowOrders()
{
    std::vector<std::shared_ptr<SoundRecorder>> orders;
    {
        const auto lock = m_thread.Lock();
        // Takes the orders out and works without the lock, because the notices below reach
        // observers, who may order or ask about a record and need the lock for it.
        orders.swap(m_orders);
    }
    for (const std::shared_ptr<SoundRecorder>& record : orders) {
        // Each order ends the record before it. Start, stop, start gives the notices begun, ended,
        // begun; a stop with nothing to stop gives none.
        EndRecord(RecordEnded);
        m_record = record;
        if (m_record) Report(RecordBegun);
    }
}

void CAudioPreview::Listening::Record(const std::vector<int16_t>& samples)
{
    if (!m_record) return;
    // A loss is only reported, and the record goes on with this piece.
    if (m_record->TakeLoss()) Report(FileLost, site::fileLost);
    if (m_record->Add(samples)) return;
    {
        const auto lock = m_thread.Lock();
        // Orders may have come in since FollowOrders. If the last one starts a record, the flag
        // stays true for it; if there is none or the last is a stop, it turns false.
        m_isRecording = !m_orders.empty() && m_orders.back();
    }
    EndRecord(DiskFull);
}

void CAudioPreview::Listening::EndRecord(Status status)
{
    if (!m_record) return;
    // The recorder is stopped before the notice hands out the path, and m_record is already null
    // when the observers hear of it.
    m_record->Stop();
    Report(status, {4, 0}, std::exchange(m_record, nullptr)->GetPath());
}

CAudioPreview::CAudioPreview() = default;
// The thread uses the level callback and the observers of this object, so it has to end before
// they are destroyed.
CAudioPreview::~CAudioPreview() { StopAudioPreview(); }

// The shared pointer keeps the Listening alive for the caller, even if another thread stops the
// preview meanwhile. One that has failed counts as none.
std::shared_ptr<CAudioPreview::Listening> CAudioPreview::GetListening() const
{
    std::lock_guard lock(m_mutex);
    return m_listening && m_listening->IsRunning() ? m_listening : nullptr;
}

bool CAudioPreview::StartAudioPreview()
{
    // Comes first, so a start that is then refused leaves nothing playing.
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
    // Called without m_mutex: a notice sent until the thread ends may lead an observer to
    // IsAudioPreview, which takes the same lock.
    listening->Stop();
    std::lock_guard lock(m_mutex);
    // Another start may have put a new Listening here in the meantime, and that one must stay.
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
    // Stored only after the site has accepted the call, and kept between 0 and 1: 1.7 becomes 1.
    m_volume = std::clamp(volume, 0.f, 1.f);
    return true;
}

bool CAudioPreview::StartAudioRecord(const Written& written)
{
    const auto listening = GetListening();
    int delayMs = 0; // the file is here
    if (!listening) return site::Site::Fail(notPlaying);
    if (!site::Site::Instance()->Apply("StartAudioRecord", listening->GetID(), &delayMs)) return false;
    listening->StartRecord(written);
    return true;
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
