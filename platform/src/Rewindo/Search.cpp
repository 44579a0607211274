#include "Rewindo/Search.h"
#include "Rewindo/Errors.h"
#include "Rewindo/Footage.h"
#include "Site/DeviceThread.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <algorithm>

namespace Rewindo {

enum State { Started = 0, Interrupted = 1, Failed = 2, Succeeded = 3 };

constexpr int everyType = 255;

CBaseSearchFile::CBaseSearchFile() : m_thread(std::make_unique<site::DeviceThread>()) {}
CBaseSearchFile::~CBaseSearchFile() = default;

void CBaseSearchFile::InterruptSearch() { m_thread->Stop(); }
bool CBaseSearchFile::IsInterrupted() const { return m_thread->IsStopping(); }
std::unique_lock<std::mutex> CBaseSearchFile::Lock() const { return m_thread->Lock(); }

void CBaseSearchFile::WaitForEnd() const
{
    while (m_thread->IsRunning()) std::this_thread::sleep_for(std::chrono::milliseconds(5));
}

bool CBaseSearchFile::GetFiles(PlaybackFiles& files) const
{
    const auto lock = Lock();
    files.clear();
    files.reserve(m_files.size());
    for (const auto& file : m_files)
        if (!m_last || (file->GetFileEndTime() > m_first && file->GetFileBegTime() <= m_last))
            files.push_back(file.get());
    return true;
}

void CBaseSearchFile::ClearFiles()
{
    const auto lock = Lock();
    m_files.clear();
    m_outdated.clear();
}

void CBaseSearchFile::ClearFilesByTime(int64_t begin, int64_t end)
{
    const auto lock = Lock();
    const auto stays = [=](const auto& file) { return file->GetFileBegTime() < begin || file->GetFileEndTime() > end; };
    const auto dropped = std::stable_partition(m_files.begin(), m_files.end(), stays);
    std::move(dropped, m_files.end(), std::back_inserter(m_outdated));
    m_files.erase(dropped, m_files.end());
}

void CBaseSearchFile::SetClearFilesAll()
{
    const auto lock = Lock();
    m_isDropping = true;
    m_first = m_last = 0;
}

void CBaseSearchFile::setDateTimeRange(int64_t first, int64_t last)
{
    const auto lock = Lock();
    m_first = first;
    m_last = last;
}

uint64_t CBaseSearchFile::CalculateTotalSizeByTime(int64_t begin, int64_t end) const
{
    PlaybackFiles files;
    GetFiles(files);
    uint64_t bytes = 0;
    for (const CPlaybackFile* file : files) { // in the order of their begins; an alarm may lie within a longer one
        const int64_t last = std::min(end, file->GetFileEndTime());
        const int64_t seconds = last - std::max(begin, file->GetFileBegTime());
        if (seconds <= 0) continue;
        const bool isSound = dynamic_cast<const CAudioContinuousFile*>(file);
        bytes += uint64_t(seconds) * uint64_t(isSound ? soundBytes : recordedBytes);
        begin = last;
    }
    return bytes;
}

uint64_t CBaseSearchFile::CalculateTotalSizeByTime(bool& isWhole, int64_t begin, int64_t end) const
{
    PlaybackFiles files;
    GetFiles(files);
    int64_t reached = begin;
    for (const CPlaybackFile* file : files)
        if (file->GetFileBegTime() <= reached) reached = std::max(reached, file->GetFileEndTime());
    isWhole = reached >= end;
    return CalculateTotalSizeByTime(begin, end);
}

bool CBaseSearchFile::Search(
    const char* call, const kest7310::IElement& element, const std::function<void(Found&)>& find)
{
    const int byTimeOnly = 7;
    if (element.GetDeviceRecord().linkType == byTimeOnly) return site::Site::Fail(site::notSupported); // it has no list
    int delayMs = 0;
    const bool isAnswered = site::Site::Instance()->Apply(call, element.GetID(), &delayMs);
    if (!isAnswered && !delayMs) return false; // a late failure is a notice

    using site::DeviceThread;
    CSearchObserver::Param about;
    if (const auto* task = dynamic_cast<const kest7310::ITask*>(&element)) about.taskRecord = task->GetTaskRecord();
    else about.record = element.GetChannelRecord();
    const auto tell = [this, about](State state, const DeviceThread::Error& error) {
        CSearchObserver::Param param = about;
        param.state = state;
        param.error = error;
        Notify([&param](CSearchObserver& observer) { observer.UpdateSearchState(param); });
    };
    const auto search = [=, refusal = Fundo::Error::GetLastError()] {
        tell(Started, {4, 0});
        m_thread->WaitUntil(DeviceThread::Clock::now() + std::chrono::milliseconds(delayMs));
        if (!isAnswered) throw refusal;
        Found found;
        find(found);
        Add(found);
    };
    const auto tellEnd = [=](DeviceThread::End end, const DeviceThread::Error& error) {
        using End = DeviceThread::End;
        tell(end == End::Done ? Succeeded : end == End::Failed ? Failed : Interrupted, error);
    };
    m_thread->Finish();
    return m_thread->Start(search, tellEnd) || site::Site::Fail(isRunning);
}

void CBaseSearchFile::Add(Found& found)
{
    const auto lock = Lock();
    if (IsInterrupted()) throw site::DeviceThread::Stopped(); // whoever did it may have cleared the files
    if (std::exchange(m_isDropping, false)) {
        m_files.clear();
        m_outdated.clear();
    }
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

template <class File> bool CBaseSearchFile::SearchRecords(
    const kest7310::IElement* element, int64_t begin, int64_t end, int streamType, int fileType)
{
    if (!element) return site::Site::Fail(elementGone);
    return Search("SearchRecordFiles", *element, [=, id = element->GetID()](Found& found) {
        for (const site::Recording& recording : site::FindRecordings(id, begin, end)) {
            if (fileType != everyType && fileType != recording.type) continue;
            auto file = std::make_unique<File>(int(found.size()), id + '-' + std::to_string(recording.begin), 1,
                recording.begin, recording.end, streamType);
            if constexpr (std::is_same_v<File, CDVRContinuousFile>) file->recordType = recording.type;
            found.push_back(std::move(file));
        }
    });
}

bool CSearchFileCamera::SearchRecordFiles(const SearchCameraRecordFilesParam& param)
{
    const bool isCloud = param.element && param.element->GetDeviceRecord().accessMode == 1;
    m_session = isCloud ? "session-" + param.element->GetID() : std::string(); // for whoever hears the notices
    return SearchRecords<CDVRContinuousFile>(param.element, param.begin, param.end, param.streamType, param.fileType);
}

bool CSearchFileCamera::SearchPlinqRecordFilesSync(const SearchCameraRecordFilesParam& param)
{
    const bool isStarted = SearchRecordFiles(param);
    if (isStarted) WaitForEnd();
    return isStarted;
}

bool CSearchAduioRecord::SearchRecordFiles(const SearchAudioRecordFilesParam& param)
{
    return SearchRecords<CAudioContinuousFile>(param.element, param.begin, param.end, 0, everyType);
}

bool CSearchFileTask::SearchRecordFiles(const SearchTaskRecordFilesParam& param)
{
    return SearchRecords<CDVRContinuousFile>(param.element, param.begin, param.end, param.streamType, everyType);
}

} // namespace Rewindo
