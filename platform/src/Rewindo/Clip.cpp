#include "Rewindo/Clip.h"
#include "Mediora/Film.h"
#include "Rewindo/Errors.h"
#include "Rewindo/Player.h"
#include "Site/HostDisk.h"
#include <QCoreApplication>
#include <QFile>
#include <shared_mutex>
#include <thread>

namespace Rewindo {

// Whoever paints needs what the program's end takes away. By then that has waited for the clips, but not for ever: a
// late one stands still from there on, and the next run files what it has written.
static std::shared_mutex* const s_painting = [] {
    qAddPostRoutine([] { s_painting->lock(); }); // the first that is added is called last
    return new std::shared_mutex;
}();

static QImage Paint(Footage& footage, int64_t time)
{
    const std::shared_lock lock(*s_painting);
    return footage.Paint(footage.GetSize(), time);
}

void ClipNotices::Post(const Notice& notice)
{
    std::lock_guard lock(m_mutex);
    m_notices.push_back(notice);
}

std::vector<ClipNotices::Notice> ClipNotices::Take()
{
    std::lock_guard lock(m_mutex);
    return std::exchange(m_notices, {});
}

std::shared_ptr<Clip> Clip::Start(const Job& job, const Moment& first)
{
    std::shared_ptr<Clip> clip(new Clip(job));
    clip->Add(first, 0);
    std::thread([clip] { clip->Run(); }).detach();
    return clip;
}

void Clip::Add(Moment moment, double played)
{
    const size_t longest = 2000 / pictureMs;
    std::lock_guard lock(m_mutex);
    if (!m_isRunning) return;
    moment.length = m_length += played;
    if (m_moments.size() == longest) m_moments.pop_back(); // not this one: the clip is as long as what was played
    m_moments.push_back(std::move(moment));
    m_isCalled.notify_one();
}

void Clip::Stop()
{
    std::lock_guard lock(m_mutex);
    if (!std::exchange(m_isRunning, false)) return;
    m_job.notices->Post({Player::ClipStopped});
    m_isCalled.notify_one();
}

bool Clip::IsRunning() const
{
    std::lock_guard lock(m_mutex);
    return m_isRunning;
}

std::optional<Clip::Moment> Clip::Take()
{
    std::unique_lock lock(m_mutex);
    m_isCalled.wait(lock, [this] { return !m_isRunning || !m_moments.empty(); });
    if (m_moments.empty()) return {};
    const Moment moment = std::move(m_moments.front());
    m_moments.pop_front();
    return moment;
}

void Clip::TellBegun()
{
    std::lock_guard lock(m_mutex);
    if (m_isRunning && !m_hasBegun) m_job.notices->Post({Player::ClipStarted});
    if (std::exchange(m_isFileLost, false)) m_job.notices->Post({Player::ClipFailed, {}, site::fileLost});
    m_hasBegun = true;
}

void Clip::Fail(const Mediora::VideoFileInfo& file)
{
    std::lock_guard lock(m_mutex);
    const bool isRunning = std::exchange(m_isRunning, false);
    m_moments.clear();
    const auto reason = file.path.empty() ? Fundo::Error::ErrorCode{4, 0} : diskFull;
    if (isRunning && !m_hasBegun) return m_job.notices->Post({Player::ClipNotStarted, {}, reason});
    if (isRunning) m_job.notices->Post({Player::ClipStopped});
    m_job.notices->Post({Player::ClipFailed, file, reason});
}

void Clip::Run()
{
    Footage footage(m_job.camera, m_job.param);
    while (const std::optional<Moment> first = Take()) WriteFile(footage, *first);
}

void Clip::WriteFile(Footage& footage, const Moment& first)
{
    Mediora::VideoFileInfo file;
    file.path = site::CreateRecordFile(m_job.camera.name, ".mp4");
    file.begin = file.end = first.time / 1000;
    bool hasPicture = false;
    try {
        const auto film = Mediora::FilmLibrary::Instance().Write(file.path, footage.GetSize(), file.begin);
        std::optional<Moment> moment = first;
        auto nextCheck = std::chrono::steady_clock::now();
        do {
            footage.GetPort().scene->SetParts(moment->parts);
            film->Add(Paint(footage, moment->time), int64_t(moment->length - first.length));
            file.begin = std::min(file.begin, moment->time / 1000);
            file.end = std::max(file.end, moment->time / 1000);
            if (!std::exchange(hasPicture, true)) TellBegun();
            if (std::chrono::steady_clock::now() < nextCheck) continue; // a drive may take its time to answer
            m_isFileLost = !QFile::exists(QString::fromStdString(file.path));
            if (m_isFileLost) return;
            nextCheck += std::chrono::seconds(1);
        } while ((moment = Take()));
        film->Close();
        m_job.notices->Post({Player::ClipSaved, file});
    } catch (const std::exception& reason) {
        FUNDO_LOG(Warn, "%s: %s", file.path.c_str(), reason.what());
        if (!hasPicture) QFile::remove(QString::fromStdString(file.path));
        Fail(file);
    }
    if (hasPicture && m_job.written) m_job.written(file.path); // what a full disk has taken counts, too
}

} // namespace Rewindo
