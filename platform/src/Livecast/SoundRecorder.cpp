/*
 * Takes blocks of sound from a queue and writes them into .wav files. Callers of Add, Stop and the
 * queries share the queue, the path and the flags with Run under m_mutex, while blocks are written
 * without holding it. An empty block marks an interruption: Run then waits for more sound before
 * it makes another file, whereas a deleted file is replaced at once.
 */
#include "Livecast/SoundRecorder.h"
#include "Livecast/PlaceSound.h"
#include "Mediora/SoundFile.h"
#include "Site/HostDisk.h"
#include "Site/Site.h"
#include <QFile>
#include <thread>

namespace Livecast {

std::shared_ptr<SoundRecorder> SoundRecorder::Start(
    const std::string& elementID, const std::string& name, const Written& written)
{
    const std::shared_ptr<SoundRecorder> recorder(new SoundRecorder(elementID, name, written));
    // The thread is detached and nobody joins it; the lambda's copy of the shared pointer keeps
    // the recorder alive until Run returns.
    std::thread([recorder] { recorder->Run(); }).detach();
    return recorder;
}

bool SoundRecorder::Add(const std::vector<int16_t>& samples)
{
    std::lock_guard lock(m_mutex);
    m_sounds.push_back(samples);
    m_isCalled.notify_one();
    return !m_hasFailed;
}

void SoundRecorder::Stop()
{
    std::lock_guard lock(m_mutex);
    m_isStopping = true;
    m_isCalled.notify_one();
}

std::string SoundRecorder::GetPath() const
{
    std::lock_guard lock(m_mutex);
    return m_path;
}

bool SoundRecorder::TakeLoss()
{
    std::lock_guard lock(m_mutex);
    return std::exchange(m_isFileLost, false);
}

void SoundRecorder::Run()
{
    End end = WriteFile();
    while (end == End::Lost || (end == End::Interrupted && WaitForSound())) end = WriteFile();
    std::lock_guard lock(m_mutex);
    // Set only when no further file will be tried; from then on Add returns false.
    m_hasFailed = end == End::Failed;
}

bool SoundRecorder::WaitForSound()
{
    std::unique_lock lock(m_mutex);
    // Emptied so that WriteFile, which takes a path still standing here for a deleted file,
    // reports no loss after a mere interruption.
    m_path.clear();
    m_isCalled.wait(lock, [this] { return m_isStopping || !m_sounds.empty(); });
    return !m_sounds.empty();
}

SoundRecorder::End SoundRecorder::WriteFile()
{
    const std::string path = site::CreateRecordFile(m_name, ".wav");
    {
        std::lock_guard lock(m_mutex);
        m_isFileLost = !path.empty() && !m_path.empty(); // told when it is known what comes of it
        m_path = path;
    }
    if (path.empty()) return End::Failed;
    const End end = Write(path);
    if (end != End::Lost && m_written) m_written(path);
    return end;
}

SoundRecorder::End SoundRecorder::Write(const std::string& path)
{
    Mediora::SoundFile file;
    if (!file.Open(path, PlaceSound::samplesASecond)) return End::Failed;
    auto nextCheck = std::chrono::steady_clock::now();
    while (true) {
        std::unique_lock lock(m_mutex);
        m_isCalled.wait(lock, [this] { return m_isStopping || !m_sounds.empty(); });
        // The wait ends with an empty queue only when stopping, so whatever was queued before is
        // written first.
        if (m_sounds.empty()) return End::Whole;
        const auto samples = m_sounds.front();
        m_sounds.pop_front();
        lock.unlock();
        if (samples.empty()) return End::Interrupted;
        if (IsFull() || !file.Write(samples)) return End::Failed;
        if (std::chrono::steady_clock::now() < nextCheck) continue; // a drive may take its time to answer
        if (!QFile::exists(QString::fromStdString(path))) return End::Lost;
        nextCheck += std::chrono::seconds(1);
    }
}

bool SoundRecorder::IsFull() const // a microphone that has just gone is no full disk
{
    return site::IsDiskFull() || !site::Site::Instance()->ApplyHere("WriteSound", m_elementID);
}

} // namespace Livecast
