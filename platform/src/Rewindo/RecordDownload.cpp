/*
 * Writes the recorded seconds of a time span into one file, on a thread of its own. Start collects
 * the seconds; the thread then goes on with the files of an interrupted download if the job is the
 * same, or lets Begin create new ones. Fetch adds pictures and sound step by step, and Finish
 * joins or converts them where needed and completes the file. m_next counts the steps done and
 * outlives a stop, which arrives as an exception from the thread's Wait.
 */
#include "Rewindo/RecordDownload.h"
#include "Livecast/MakeScene.h"
#include "Livecast/PlaceSound.h"
#include "Rewindo/Errors.h"
#include "Rewindo/Footage.h"
#include "Site/HostDisk.h"
#include "Site/OpenStream.h"
#include <QScopeGuard>
#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <tuple>

namespace Rewindo {

static constexpr int pictureRate = 12; // 25 of these large ones would take twice the time

static int64_t FileSize(const std::string& path)
{
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    return error ? 0 : int64_t(size);
}

// isAvi needs no comparing, since Start makes the ending of the path follow it.
bool RecordDownload::Job::operator==(const Job& other) const
{
    const auto key = [](const Job& job) {
        return std::tie(job.source.elementID, job.source.cameraID, job.source.soundID, job.path, job.seconds);
    };
    return key(*this) == key(other);
}

bool RecordDownload::Start(
    const RecordSource& source, const PlaybackFiles& files, int64_t begin, int64_t end, std::string path)
{
    if (IsRunning()) return site::Site::Fail(isRunning);
    const std::string ending = source.cameraID.empty() ? ".wav" : source.isAvi ? ".avi" : ".mp4";
    // Another ending is kept and added to: "a.mp4" becomes "a.mp4.avi" for an AVI. A path without
    // a slash is appended to the folder as it is, so the folder has to bring its own separator.
    if (std::filesystem::path(path).extension() != ending) path += ending;
    Job job{source, path.find('/') == std::string::npos ? source.folder + path : path, {}};
    for (const CPlaybackFile* file : files)
        for (int64_t second = std::max(begin, file->GetFileBegTime()); second < std::min(end, file->GetFileEndTime());)
            job.seconds.push_back(second++);
    std::sort(job.seconds.begin(), job.seconds.end());
    job.seconds.erase(std::unique(job.seconds.begin(), job.seconds.end()), job.seconds.end()); // files may overlap
    if (job.seconds.empty()) return site::Site::Fail(nothingThere);

    int delayMs = 0;
    if (!site::Site::Instance()->Apply("StartDownload", source.elementID, &delayMs)) return false;
    const bool isNew = !m_isOpen || !(m_job == job);
    if (isNew) m_percent = 0; // whoever asks at once must not take the last download's end for this one's
    return m_thread.Start([=] {
        // Runs however the work ends, also by an exception, so that GoOn can pick the files up
        // again. After a finished download there is nothing left to rest.
        const auto rest = qScopeGuard([this] { Rest(); });
        if (isNew || !GoOn()) Begin(job);
        Run(delayMs);
    }) || site::Site::Fail(isRunning);
}

Mediora::VideoFileInfo RecordDownload::File() const
{
    std::lock_guard lock(m_mutex);
    return m_info;
}

void RecordDownload::Begin(const Job& job)
{
    m_job = job;
    m_next = 0;
    m_written = 0;
    LetGo();

    const bool hasPictures = !job.source.cameraID.empty(), hasSound = !job.source.soundID.empty();
    const auto create = [](const std::string& path) {
        auto file = std::make_unique<NewFile>();
        // errno is read right after Create, before another call can change it.
        if (!file->Create(path)) DownloadThread::Fail(errno == ENOSPC ? diskFull : notWritten);
        return file;
    };
    m_file = create(job.path);
    // Pictures alone as MP4, or sound alone, go straight into m_file. Pictures for an AVI, or with
    // sound, go into a file beside it first, which Convert or Join turns into m_file.
    m_pictures = job.source.isAvi || (hasPictures && hasSound) ? create(m_file->Path() + ".pictures.mp4") : nullptr;
    m_sounds = hasPictures && hasSound ? create(m_file->Path() + ".sound.wav") : nullptr;
    const NewFile& pictures = m_pictures ? *m_pictures : *m_file;
    const NewFile& sounds = m_sounds ? *m_sounds : *m_file;
    Write([&] {
        if (hasPictures) {
            Livecast::LoadFigures();
            m_scene = Livecast::MakeScene(job.source.cameraID, job.source.cameraName);
            m_mask = PrivacyMask(job.source.cameraID);
            m_film = Mediora::FilmLibrary::Instance().Write(
                pictures.Hidden(), recordedSize, job.seconds[0], {pictureRate, recordedBytes});
        }
        if (hasSound) m_sound = std::make_unique<Mediora::SoundFile>();
        if (hasSound && !m_sound->Open(sounds.Hidden(), Livecast::PlaceSound::samplesASecond))
            throw std::runtime_error("no sound file");
    });
    // Set only when every file and writer is there; a failure before this makes the next start
    // begin anew.
    m_isOpen = true;
    // An estimate from the number of seconds, until Finish measures the file.
    m_size = int64_t(job.seconds.size()) * (hasPictures ? recordedBytes : soundBytes);
    std::lock_guard lock(m_mutex);
    m_info = {m_file->Path(), {}, job.seconds.front(), job.seconds.back() + 1};
}

void RecordDownload::Rest()
{
    if (m_film) m_film->Rest();
    if (m_sound) m_sound->Rest();
    for (const auto* file : {&m_file, &m_pictures, &m_sounds})
        if (*file) (*file)->Rest();
}

bool RecordDownload::GoOn()
{
    const auto files = {&m_file, &m_pictures, &m_sounds};
    // A file that this job doesn't need counts as ready. One that can't go on is enough for Start
    // to begin anew.
    return std::all_of(files.begin(), files.end(), [](const auto* file) { return !*file || (*file)->GoOn(); });
}

// The writers go before the files they write to. Afterwards m_file is null until Begin creates it
// again.
void RecordDownload::LetGo()
{
    m_isOpen = false;
    m_film.reset();
    m_sound.reset();
    m_scene.reset();
    m_pictures.reset();
    m_sounds.reset();
    m_file.reset();
}

void RecordDownload::Run(int delayMs)
{
    m_thread.Wait(std::chrono::milliseconds(delayMs));
    // Skipped when everything was fetched and only the joining or converting was interrupted.
    if (m_next < Count()) Fetch();
    Finish();
}

size_t RecordDownload::Count() const { return m_job.seconds.size() * pictureRate; }

void RecordDownload::Fetch()
{
    const site::OpenStream stream(m_job.source.deviceID);
    if (!stream.IsOpen()) DownloadThread::Fail(tooManyStreams);
    for (bool isFirst = true; m_next < Count(); isFirst = false) {
        m_thread.Wait(std::chrono::milliseconds(0)); // ends here when it was stopped
        // The device is asked once for each second, and again when a start resumes in the middle
        // of one.
        if (isFirst || m_next % pictureRate == 0) {
            m_thread.Ask("Download", m_job.source.elementID, isFirst);
            if (site::IsDiskFull(std::filesystem::path(m_job.path).parent_path().string()))
                DownloadThread::Fail(diskFull);
            m_isOpen = m_file->IsThere(); // else the next start begins anew
            if (!m_isOpen) DownloadThread::Fail(notWritten);
        }
        FetchPicture();
        // Counted only after the picture is written, so a resumed download neither repeats nor
        // misses one.
        if (++m_next % pictureRate) continue;
        stream.Count(1);
        ReportProgress();
    }
}

void RecordDownload::Write(const std::function<void()>& write)
{
    try {
        write();
    } catch (const std::runtime_error& reason) {
        FUNDO_LOG(Warn, "%s: %s", m_job.path.c_str(), reason.what());
        LetGo();
        // Any runtime_error is told as a full disk; the log keeps the reason. Fail has to leave by
        // throwing, because LetGo has made m_file null and the callers go on to use it.
        DownloadThread::Fail(diskFull);
    }
}

void RecordDownload::FetchPicture()
{
    // Step 30 is in the third second, 500 ms into it, and lies at 2500 ms in the film, whatever
    // gaps there are between the seconds.
    const int64_t second = m_job.seconds[m_next / pictureRate],
                  part = int64_t(m_next % pictureRate) * 1000 / pictureRate;
    Write([&] {
        if (m_scene) {
            m_scene->Paint(recordedSize, QDateTime::fromMSecsSinceEpoch(second * 1000 + part));
            m_film->Add(
                m_mask.Cover(m_scene->GetPicture()), int64_t(m_next) * 1000 / pictureRate); // the file leaves out gaps
        }
        // Sound is written a whole second at a time, with the first of its twelve steps, so
        // resuming in mid-second doesn't write it twice.
        if (part || !m_sound) return;
        Livecast::PlaceSound place(m_job.source.soundID); // a new one, so that a second always sounds the same
        if (!m_sound->Write(place.Listen(QDateTime::fromSecsSinceEpoch(second), 1000)))
            throw std::runtime_error("the sound isn't written");
    });
}

void RecordDownload::ReportProgress()
{
    const size_t done = m_next / pictureRate, all = m_job.seconds.size();
    const int64_t size = FileSize((m_pictures ? m_pictures : m_file)->Hidden());
    const int64_t bytes = size - std::exchange(m_written, size);
    m_percent = uint32_t(done * 99 / all); // 100: the file is complete
    // The limit is in units of 1024 bytes a second, 0 meaning none: 1048576 new bytes at 512 make
    // a wait of 2000 ms. It is read once, so the value tested is also the one divided by.
    if (const uint32_t speed = m_speed) m_thread.Wait(std::chrono::milliseconds(bytes * 1000 / 1024 / speed));

    const auto now = std::chrono::steady_clock::now();
    if (now < m_nextReport) return;
    m_nextReport = now + std::chrono::milliseconds(500);
    m_thread.Tell(DownloadProgress);
}

void RecordDownload::Finish()
{
    Write([this] {
        if (m_film) m_film->Close();
    });
    m_film.reset();
    // Remembered here because Join resets m_sounds.
    const bool isJoined = m_sounds != nullptr;
    if (isJoined) Join(); // stopped, it is done once more
    else if (m_pictures) Convert();
    m_isOpen = false;
    if (!m_file->Finish()) DownloadThread::Fail(notWritten);
    {
        std::lock_guard lock(m_mutex);
        m_info.path = m_file->Path();
    }
    const bool isUsable = site::Site::Instance()->ApplyHere("WriteDownload", m_job.source.elementID);
    if (!isUsable) std::filesystem::resize_file(m_file->Path(), 100); // no player can read it
    m_size = FileSize(m_file->Path());
    LetGo();
    // Set before the notices, so whoever hears them finds the download complete.
    m_percent = 100;
    if (isJoined) m_thread.Tell(DownloadJoined);
    m_thread.Tell(DownloadFileFinished);
}

void RecordDownload::Join()
{
    m_thread.Tell(DownloadJoining);
    int delayMs = 0;
    const bool isJoining = site::Site::Instance()->Apply("JoinFiles", m_job.source.elementID, &delayMs);
    m_thread.Wait(std::chrono::milliseconds(delayMs));
    try {
        if (!isJoining) throw std::runtime_error("refused");
        Mediora::FilmLibrary::Instance().Join(m_pictures->Hidden(), m_sounds->Hidden(), m_file->Hidden(),
            [this] { m_thread.Wait(std::chrono::milliseconds(0)); });
    } catch (const std::runtime_error&) {
        // m_isOpen stays true and both parts are kept, so another start of the same job only has
        // to join them. A stop isn't caught here and keeps them too.
        m_thread.Tell(DownloadJoiningFailed, diskFull);
        DownloadThread::Fail(diskFull);
    }
    m_pictures.reset();
    m_sounds.reset();
}

void RecordDownload::Convert()
{
    try {
        Mediora::FilmLibrary::Instance().Convert(m_pictures->Hidden(), m_file->Hidden(), [this] {
            m_thread.Wait(std::chrono::milliseconds(0)); // ends here when it was stopped
            return true;
        });
    } catch (const std::runtime_error& reason) { // the pictures stay for the next start
        FUNDO_LOG(Warn, "%s: %s", m_job.path.c_str(), reason.what());
        DownloadThread::Fail(diskFull);
    }
    // Let go only after success; until then a new start comes straight back to the conversion.
    m_pictures.reset();
}

} // namespace Rewindo
