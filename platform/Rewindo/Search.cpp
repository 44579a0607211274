#include "Rewindo/Search.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <algorithm>

namespace Rewindo {

enum State { Started = 0, Interrupted = 1, Failed = 2, Succeeded = 3 };

constexpr uint64_t bytesPerSecond = 256 * 1024;

CBaseSearchFile::~CBaseSearchFile() { Join(); }

void CBaseSearchFile::GetFiles(PlaybackFiles& files) const
{
    std::lock_guard lock(m_mutex);
    files.clear();
    for (const auto& file : m_files)
        if (!m_last || (file->GetFileEndTime() > m_first && file->GetFileBegTime() <= m_last))
            files.push_back(file.get());
}

void CBaseSearchFile::InterruptSearch()
{
    {
        std::lock_guard lock(m_mutex);
        m_isInterrupted = true;
    }
    m_interrupted.notify_all();
}

void CBaseSearchFile::Join()
{
    InterruptSearch();
    if (m_thread.joinable()) m_thread.join();
}

void CBaseSearchFile::ClearFiles()
{
    std::lock_guard lock(m_mutex);
    m_files.clear();
    m_outdated.clear();
}

void CBaseSearchFile::SetClearFilesAll()
{
    std::lock_guard lock(m_mutex);
    m_isDropping = true;
    m_first = m_last = 0;
}

void CBaseSearchFile::setDateTimeRange(int64_t first, int64_t last)
{
    std::lock_guard lock(m_mutex);
    m_first = first;
    m_last = last;
}

uint64_t CBaseSearchFile::CalculateTotalSizeByTime(int64_t begin, int64_t end) const
{
    PlaybackFiles files;
    GetFiles(files);
    int64_t seconds = 0;
    for (const CPlaybackFile* file : files)
        seconds +=
            std::max<int64_t>(0, std::min(end, file->GetFileEndTime()) - std::max(begin, file->GetFileBegTime()));
    return uint64_t(seconds) * bytesPerSecond;
}

void CBaseSearchFile::Start(const CameraChannelRecord& record, const std::function<bool(Found&)>& find)
{
    Join();
    m_isInterrupted = false;
    m_thread = std::thread([=] { Run(record, find); });
}

void CBaseSearchFile::WaitFor(int delayMs)
{
    std::unique_lock lock(m_mutex);
    m_interrupted.wait_for(lock, std::chrono::milliseconds(delayMs), [this] { return m_isInterrupted; });
}

void CBaseSearchFile::Run(const CameraChannelRecord& record, const std::function<bool(Found&)>& find)
{
    const auto tell = [&](int state) {
        CSearchObserver::Param param;
        param.state = state;
        param.record = record;
        if (state == Failed) param.error = Fundo::Error::GetLastError();
        Notify([&param](CSearchObserver& observer) { observer.UpdateSearchState(param); });
    };
    tell(Started);
    Found found;
    const bool isAnswered = find(found);
    std::unique_lock lock(m_mutex);
    const bool isInterrupted = m_isInterrupted;
    if (!isInterrupted && isAnswered) Add(found);
    lock.unlock();
    tell(isInterrupted ? Interrupted : isAnswered ? Succeeded : Failed);
}

void CBaseSearchFile::Add(Found& found)
{
    if (std::exchange(m_isDropping, false)) {
        m_files.clear();
        m_outdated.clear();
    }
    for (auto& file : found) {
        const auto isBefore = [](const auto& a, const auto& b) { return a->GetFileBegTime() < b->GetFileBegTime(); };
        const auto place = std::lower_bound(m_files.begin(), m_files.end(), file, isBefore);
        if (place == m_files.end() || (*place)->GetFileBegTime() != file->GetFileBegTime()) {
            m_files.insert(place, std::move(file));
        } else if ((*place)->GetFileEndTime() != file->GetFileEndTime()) {
            m_outdated.push_back(std::exchange(*place, std::move(file)));
        }
    }
}

bool CSearchFileCamera::SearchRecordFiles(const SearchCameraRecordFilesParam& param)
{
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(param.element);
    if (!camera) return site::Site::Fail({17, 4514});
    const std::string id = camera->GetID();
    int delayMs = 0;
    const bool isAnswered = site::Site::Instance()->Apply("SearchRecordFiles", id, &delayMs);
    if (!isAnswered && !delayMs) return false; // a late failure is a notice

    m_session = camera->GetDeviceData().accessMode == 1 ? "session-" + id : std::string();
    Start(camera->GetChannelRecord(), [=, error = Fundo::Error::GetLastError()](Found& found) {
        WaitFor(delayMs);
        if (!isAnswered) return site::Site::Fail(error);
        for (const site::Recording& recording : site::FindRecordings(id, param.begin, param.end)) {
            if (param.fileType != 255 && param.fileType != recording.type) continue;
            auto file = std::make_unique<CDVRContinuousFile>(int(found.size()),
                id + "-" + std::to_string(recording.begin), 1, recording.begin, recording.end, param.streamType);
            file->recordType = recording.type;
            found.push_back(std::move(file));
        }
        return true;
    });
    return true;
}

} // namespace Rewindo
