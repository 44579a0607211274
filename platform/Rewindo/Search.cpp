/*
 * Searches the recordings of an element on a thread of its own and keeps the files found in a list
 * sorted by begin time. A subclass checks its parameters and hands Search a function that collects
 * files; Search ends the former search and starts Run on a new thread, which tells the start,
 * collects, merges through Add and tells the end. The list and its range are shared with the
 * callers' threads under one mutex. SetClearFilesAll only marks the list, and the next successful
 * search replaces it.
 */
#include "Rewindo/Search.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <algorithm>

namespace Rewindo {

// Observers get these numbers as they are, so the values must not change.
enum State { Started = 0, Interrupted = 1, Failed = 2, Succeeded = 3 };

constexpr Fundo::Error::ErrorCode elementGone{17, 4514};
constexpr uint64_t bytesPerSecond = 256 * 1024;

// The members of a subclass are already gone when this waits for the thread, so a find function
// must work on copies of them.
CBaseSearchFile::~CBaseSearchFile() { Join(); }

bool CBaseSearchFile::GetFiles(PlaybackFiles& files) const
{
    std::lock_guard lock(m_mutex);
    files.clear();
    // A file counts as soon as it overlaps the range. With 100 to 200, one from 50 to 100 is left
    // out and one that begins at 200 is kept.
    for (const auto& file : m_files)
        if (!m_last || (file->GetFileEndTime() > m_first && file->GetFileBegTime() <= m_last))
            files.push_back(file.get());
    return true;
}

void CBaseSearchFile::InterruptSearch()
{
    {
        std::lock_guard lock(m_mutex);
        m_isInterrupted = true;
    }
    m_interrupted.notify_all();
}

// Waits until the last notice has been told. Called from a notice, the thread would wait for
// itself.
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

// The old files stay listed for now. A search that fails or is interrupted leaves both them and
// the mark as they are.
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

// Adds up the overlaps in seconds. A file from 100 to 160 asked for 130 to 200 gives 30 seconds,
// or 7,864,320 bytes; the 0 keeps a file outside the span from being subtracted.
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

// Takes the lock, which Run does not hold while it collects, so a long find function can ask this
// between its steps.
bool CBaseSearchFile::IsInterrupted() const
{
    std::lock_guard lock(m_mutex);
    return m_isInterrupted;
}

static CameraChannelRecord Describe(const kest7310::IElement& element)
{
    if (const auto* camera = dynamic_cast<const kest7310::ICamera*>(&element)) return camera->GetChannelRecord();
    CameraChannelRecord record;
    record.groupID = element.GetParentID();
    record.groupName = element.GetParentName();
    record.cameraID = record.channelID = element.GetID();
    record.deviceID = element.GetDeviceID();
    record.name = element.GetName();
    return record;
}

// False means refused at once, with no notice. A failure that comes with a delay is accepted
// instead: the thread waits, sets the error again on its own side and tells Failed. The element is
// described before the thread starts, so Run works with a copy.
bool CBaseSearchFile::Search(
    const char* call, const kest7310::IElement& element, const std::function<void(Found&)>& find)
{
    int delayMs = 0;
    const bool isAnswered = site::Site::Instance()->Apply(call, element.GetID(), &delayMs);
    if (!isAnswered && !delayMs) return false; // a late failure is a notice

    const auto wait = [=, error = Fundo::Error::GetLastError()](Found& found) {
        std::unique_lock lock(m_mutex);
        m_interrupted.wait_for(lock, std::chrono::milliseconds(delayMs), [this] { return m_isInterrupted; });
        lock.unlock();
        if (!isAnswered) return site::Site::Fail(error);
        find(found);
        return true;
    };
    // Join leaves the flag set. If it were not cleared before the new thread starts, the new
    // search would end as interrupted.
    Join();
    m_isInterrupted = false;
    m_thread = std::thread([=, record = Describe(element)] { Run(record, wait); });
    return true;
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
    // The flag is read and the files are added under one lock, so an interruption either keeps all
    // of them out or comes too late. The lock is released before the notice, because an observer
    // that calls GetFiles would otherwise block forever.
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
    // Files that begin together are told apart by name. One found again with the same end is
    // dropped; one that has grown, say from 100–160 to 100–200, takes the old one's place. The old
    // object moves to the outdated ones, since pointers from GetFiles may still refer to it.
    for (auto& file : found) {
        const auto isBefore = [](const auto& a, const auto& b) { return a->GetFileBegTime() < b->GetFileBegTime(); };
        auto place = std::lower_bound(m_files.begin(), m_files.end(), file, isBefore);
        const auto isAtOnce = [&] { return place != m_files.end() && !isBefore(file, *place); };
        while (isAtOnce() && (*place)->GetFileName() != file->GetFileName()) ++place;
        if (!isAtOnce()) {
            m_files.insert(place, std::move(file));
        } else if ((*place)->GetFileEndTime() != file->GetFileEndTime()) {
            m_outdated.push_back(std::exchange(*place, std::move(file)));
        }
    }
}

// The ID and the begin give the same text each time a recording is found, whatever its index in
// that search.
template <class File> static std::unique_ptr<CPlaybackFile> MakeFile(
    const std::string& elementID, const site::Recording& recording, size_t index, int streamType)
{
    return std::make_unique<File>(
        int(index), elementID + "-" + std::to_string(recording.begin), 1, recording.begin, recording.end, streamType);
}

bool CSearchFileCamera::SearchRecordFiles(const SearchCameraRecordFilesParam& param)
{
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(param.element);
    if (!camera) return site::Site::Fail(elementGone);
    const std::string id = camera->GetID();
    m_session = camera->GetDeviceData().accessMode == 1 ? "session-" + id : std::string();
    return Search("SearchRecordFiles", *camera, [=](Found& found) {
        for (const site::Recording& recording : site::FindRecordings(id, param.begin, param.end)) {
            if (param.fileType != 255 && param.fileType != recording.type) continue;
            // The index counts the files kept so far, so skipped types leave no gaps.
            found.push_back(MakeFile<CDVRContinuousFile>(id, recording, found.size(), param.streamType));
            static_cast<CDVRContinuousFile&>(*found.back()).recordType = recording.type;
        }
    });
}

bool CSearchAduioRecord::SearchRecordFiles(const SearchAudioRecordFilesParam& param)
{
    if (!param.element) return site::Site::Fail(elementGone);
    return Search("SearchRecordFiles", *param.element, [=, id = param.element->GetID()](Found& found) {
        for (const site::Recording& recording : site::FindRecordings(id, param.begin, param.end))
            found.push_back(MakeFile<CAudioContinuousFile>(id, recording, found.size(), 0));
    });
}

bool CSearchFileTask::SearchRecordFiles(const SearchTaskRecordFilesParam& param)
{
    m_task = param.element;
    if (!m_task) return site::Site::Fail(elementGone);
    return Search("SearchRecordFiles", *m_task, [=, id = m_task->GetID()](Found& found) {
        for (const site::Recording& recording : site::FindRecordings(id, param.begin, param.end))
            found.push_back(MakeFile<CDVRContinuousFile>(id, recording, found.size(), param.streamType));
    });
}

} // namespace Rewindo
