#include "Livecast/Recorder.h"
#include "Livecast/MakeScene.h"
#include "Mediora/Film.h"
#include "Site/HostDisk.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QFile>

namespace Livecast {

using namespace std::chrono_literals;

Recorder::Recorder(std::shared_ptr<Stream> stream, int delayMs) : m_stream(std::move(stream))
{
    m_thread.Start([=] { Run(delayMs); },
        [this](auto end, auto&) {
            if (end != site::DeviceThread::End::Failed) return;
            m_stream->Post(Notice::DiskFull); // the only notice of a record that fails
            m_stream->Post(Notice::RecordStopped);
        });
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

void Recorder::Run(int delayMs)
{
    // Who stops it at once still gets a file, of one picture.
    if (delayMs) m_thread.WaitUntil(Clock::now() + std::chrono::milliseconds(delayMs));
    m_stream->Post(Notice::RecordStarted);
    do
        if (m_stream->IsPlaying()) RecordFile();
    while (WaitUntil(Clock::now() + 40ms));
    m_stream->Post(Notice::RecordStopped);
}

void Recorder::RecordFile()
{
    const auto now = [id = m_stream->GetCameraID()] { return QDateTime::fromMSecsSinceEpoch(site::CameraTime(id)); };
    const int type = m_stream->GetType();
    const StreamInfo information = m_stream->GetInformation();
    const QSize size(int(information.width), int(information.height));
    const bool isUsable = site::Site::Instance()->Apply("WriteRecord", m_stream->GetElementID());
    const std::string path = site::CreateRecordFile(m_stream->GetName(), ".mp4");
    const std::unique_ptr<Scene> scene = MakeScene(m_stream->GetCameraID(), m_stream->GetName());
    scene->Paint(size, now());
    bool isFull = false;
    try {
        const auto film = Mediora::FilmLibrary::Instance().Write(path, size, now().toSecsSinceEpoch());
        const auto begin = Clock::now();
        auto next = begin, nextCheck = begin;
        do {
            scene->Paint(size, now());
            film->Add(scene->GetPicture(), (next - begin) / 1ms);
            if (next >= nextCheck) isFull = site::IsDiskFull();
            if (next >= nextCheck) nextCheck += 1s;
            next = std::max(next + 40ms, Clock::now()); // a slow disk costs pictures, not time
        } while (!isFull && WaitUntil(next) && m_stream->IsPlaying() && m_stream->GetType() == type);
        film->Close();
        if (!isUsable) QFile::resize(QString::fromStdString(path), 0); // no player can read it
    } catch (const std::exception& reason) {
        FUNDO_LOG(Warn, "%s: %s", path.c_str(), reason.what());
        isFull = true;
    }
    if (isFull) Stop();
    if (isFull) m_stream->Post(Notice::DiskFull);
    if (!path.empty()) m_stream->Post(Notice::RecordClosed, path);
}

} // namespace Livecast
