/*
 * Turns a live stream into film files, painting each picture from a Scene of its own rather than
 * taking the window's. Run waits out the delay, then writes one file after another until it is
 * stopped; a file ends when it is deleted, the disk is full, or the stream stops playing or
 * changes its type. The stream is held weakly and hears of events through Tell, and m_hasBegun
 * lets RecordStopped be told once, after a beginning.
 */
#include "Livecast/Recorder.h"
#include "Livecast/MakeScene.h"
#include "Mediora/Film.h"
#include "Site/HostDisk.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QFile>

namespace Livecast {

using namespace std::chrono_literals;

std::shared_ptr<Recorder> Recorder::Start(const std::shared_ptr<Stream>& stream, int delayMs, const Written& written)
{
    const std::shared_ptr<Recorder> recorder(new Recorder(stream, written));
    const StreamInfo information = stream->GetInformation();
    // Both lambdas hold the shared pointer, so the Recorder stays alive when the caller drops its
    // own. Information and type are read beforehand and serve the first file even if the stream is
    // gone after the delay.
    recorder->m_thread.Start([=, type = stream->GetType()] { recorder->Run(delayMs, information, type); },
        [=](auto end, auto&) {
            if (end == site::DeviceThread::End::Failed)
                recorder->Tell(Notice::DiskFull); // the only notice of a failure
            recorder->TellStopped();
            recorder->m_written = nullptr;
        });
    return recorder;
}

void Recorder::Leave()
{
    Stop();
    TellStopped();
}

void Recorder::Tell(Notice notice, const std::string& text, const site::DeviceThread::Error& error) const
{
    if (const auto stream = m_stream.lock()) stream->Post(notice, text, error);
}

void Recorder::TellStopped()
{
    // Leave and the thread's end both come here; the exchange lets only the first of them tell.
    if (m_hasBegun.exchange(false)) Tell(Notice::RecordStopped);
}

bool Recorder::IsPlaying(int type) const
{
    const auto stream = m_stream.lock();
    return stream && stream->IsPlaying() && stream->GetType() == type;
}

bool Recorder::WaitUntil(Clock::time_point time)
{
    try {
        m_thread.WaitUntil(time);
        return true;
    } catch (const site::DeviceThread::Stopped&) {
        return false; // the file is to be closed first
    }
}

void Recorder::Run(int delayMs, StreamInfo information, int type)
{
    // Not the member WaitUntil: Stopped, thrown here, leaves Run at once, so a stop during the
    // delay makes no file and no notice of start or stop.
    if (delayMs) m_thread.WaitUntil(Clock::now() + std::chrono::milliseconds(delayMs));
    m_hasBegun = true;
    Tell(Notice::RecordStarted);
    RecordFiles(information, type); // whoever stops it at once still gets one picture
    while (WaitUntil(Clock::now() + 40ms)) {
        auto stream = m_stream.lock();
        if (!stream) return;
        if (!stream->IsPlaying()) continue;
        information = stream->GetInformation();
        type = stream->GetType();
        stream.reset(); // the disk may take its time
        RecordFiles(information, type);
    }
}

void Recorder::RecordFiles(const StreamInfo& information, int type)
{
    do RecordFile(information, type);
    while (m_isFileLost);
}

void Recorder::RecordFile(const StreamInfo& information, int type)
{
    const auto now = [this] { return QDateTime::fromMSecsSinceEpoch(site::CameraTime(m_cameraID)); };
    const QSize size(int(information.width), int(information.height));
    const bool isUsable = site::Site::Instance()->Apply("WriteRecord", m_elementID);
    const std::string path = site::CreateRecordFile(m_name, ".mp4");
    const std::unique_ptr<Scene> scene = MakeScene(m_cameraID, m_name);
    scene->Paint(size, now());
    bool isFull = false, isLost = false;
    try {
        const auto film = Mediora::FilmLibrary::Instance().Write(path, size, now().toSecsSinceEpoch());
        if (m_isFileLost) Tell(Notice::DiskFull, {}, site::fileLost); // told once, when it is known what comes of it
        const auto begin = Clock::now();
        auto next = begin, nextCheck = begin;
        do {
            scene->Paint(size, now());
            // Stamps count from the first picture: 0, then 40. If adding the second takes 100 ms,
            // the third gets 140, so the film keeps real time.
            film->Add(scene->GetPicture(), (next - begin) / 1ms);
            if (next >= nextCheck) isFull = site::IsDiskFull();
            if (next >= nextCheck) isLost = !QFile::exists(QString::fromStdString(path));
            // Has to follow both checks, which share its condition; they run with the first
            // picture and then about once a second.
            if (next >= nextCheck) nextCheck += 1s;
            next = std::max(next + 40ms, Clock::now()); // a slow disk costs pictures, not time
        } while (!isFull && !isLost && WaitUntil(next) && IsPlaying(type));
        if (!isLost) film->Close();
        if (!isUsable) QFile::resize(QString::fromStdString(path), 0); // no player can read it
    } catch (const std::exception& reason) {
        FUNDO_LOG(Warn, "%s: %s", path.c_str(), reason.what());
        isLost = !path.empty() && !QFile::exists(QString::fromStdString(path)); // before its first picture
        isFull = !isLost;
    }
    // RecordFiles repeats as long as this is set, so it is assigned before any return.
    m_isFileLost = isLost;
    if (isLost) return;
    if (isFull) Stop();
    if (isFull) Tell(Notice::DiskFull);
    if (path.empty()) return;
    if (m_written) m_written(path);
    // False after Leave, which has already told RecordStopped; no RecordClosed follows then.
    if (m_hasBegun) Tell(Notice::RecordClosed, path);
}

} // namespace Livecast
