/*
 * Writes one .mp4 file for each stretch in which the stream plays. The thread waits out the delay,
 * then looks every 40 ms whether the stream plays and records until it is lost, the disk is full
 * or a stop comes. The pictures are painted anew for the file rather than taken from the stream.
 * RecordStopped is posted after the last file's RecordClosed.
 */
#include "Livecast/Recorder.h"
#include "Livecast/MakeScene.h"
#include "Mediora/Film.h"
#include "Site/HostDisk.h"
#include "Site/Recordings.h"
#include "Site/Site.h"

namespace Livecast {

using namespace std::chrono_literals;

Recorder::Recorder(std::shared_ptr<Stream> stream, int delayMs)
    : m_stream(std::move(stream)), m_thread(&Recorder::Run, this, delayMs)
{
}

Recorder::~Recorder() { Finish(); }

void Recorder::Finish()
{
    Stop();
    if (m_thread.joinable()) m_thread.join();
}

void Recorder::Stop()
{
    {
        std::lock_guard lock(m_mutex);
        m_isStopping = true;
    }
    m_stopping.notify_all();
}

bool Recorder::WaitUntil(Clock::time_point time)
{
    std::unique_lock lock(m_mutex);
    return !m_stopping.wait_until(lock, time, [this] { return m_isStopping.load(); });
}

void Recorder::Run(int delayMs)
{
    if (WaitUntil(Clock::now() + std::chrono::milliseconds(delayMs))) {
        m_stream->Post(Notice::RecordStarted);
        do
            if (m_stream->IsPlaying()) RecordFile();
        while (WaitUntil(Clock::now() + 40ms));
        m_stream->Post(Notice::RecordStopped);
    }
    m_hasEnded = true;
}

void Recorder::RecordFile()
{
    const auto now = [id = m_stream->GetCameraID()] { return QDateTime::fromMSecsSinceEpoch(site::CameraTime(id)); };
    const StreamInfo& information = m_stream->GetInformation();
    const QSize size(int(information.width), int(information.height));
    // Asked at the start, followed at the end: after a refusal the pictures are still written, but
    // the film gets no Close.
    const bool isUsable = site::Site::Instance()->Apply("WriteRecord", m_stream->GetElementID());
    const std::string path = site::CreateCaptureFile(m_stream->GetName(), now().toMSecsSinceEpoch(), ".mp4");
    const std::unique_ptr<Scene> scene = MakeScene(m_stream->GetCameraID(), m_stream->GetName());
    scene->Paint(size, now());
    bool isFull = false;
    try {
        const auto film = Mediora::FilmLibrary::Instance().Write(path, size, now().toSecsSinceEpoch());
        const auto begin = Clock::now();
        auto next = begin, nextCheck = begin;
        do {
            scene->Paint(size, now());
            // The time is in milliseconds since the start: if the first picture takes 100 ms, the
            // second is added at 100, not at 40.
            film->Add(scene->GetPicture(), (next - begin) / 1ms);
            if (next >= nextCheck) isFull = site::IsDiskFull();
            if (next >= nextCheck) nextCheck += 1s;
            next = std::max(next + 40ms, Clock::now()); // a slow disk costs pictures, not time
        } while (!isFull && WaitUntil(next) && m_stream->IsPlaying());
        if (isUsable) film->Close(); // else no player can read it
    } catch (const std::runtime_error& reason) {
        FUNDO_LOG(Warn, "%s: %s", path.c_str(), reason.what());
        // A film that can't be written counts as a full disk, which ends the recording; otherwise
        // Run would soon try another file.
        isFull = true;
    }
    // Before the notice, so that whoever hears it finds IsRecording false.
    if (isFull) Stop();
    if (isFull) m_stream->Post(Notice::DiskFull);
    if (!path.empty()) m_stream->Post(Notice::RecordClosed, path);
}

} // namespace Livecast
