// Searches what recorders have recorded.
#pragma once
#include "Kest7310/Kest7310.h"
#include "Rewindo/PlaybackFile.h"
#include "Rewindo/Rewindo.h"
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace Rewindo {

struct SearchCameraRecordFilesParam {
    kest7310::IElement* element = nullptr;
    int64_t begin = 0, end = 0;
    int streamType = 0, fileType = 255; // 255: all; else the type of record
};

class CBaseSearchFile : public Fundo::CObserverableWrap<CBaseSearchFile, CSearchObserver> {
public:
    virtual ~CBaseSearchFile(); // interrupts first; never from a notice
    // The oldest first, those outside the range left out. They belong to the search and are valid until ClearFiles.
    void GetFiles(PlaybackFiles& files) const;
    void InterruptSearch(); // comes back at once; the notice follows
    void ClearFiles();
    void SetClearFilesAll(); // the next search drops what the former ones have found; else it adds to that
    void setDateTimeRange(int64_t first, int64_t last);                  // until SetClearFilesAll
    uint64_t CalculateTotalSizeByTime(int64_t begin, int64_t end) const; // in bytes

protected:
    using Found = std::vector<std::unique_ptr<CPlaybackFile>>;
    // Accepted: 0 is told, then exactly one of 1 interrupted, 2 failed, 3 succeeded.
    void Start(const CameraChannelRecord& record, const std::function<bool(Found&)>& find);
    void WaitFor(int delayMs); // in find: for the device, unless the search is interrupted

private:
    void Run(const CameraChannelRecord& record, const std::function<bool(Found&)>& find);
    void Add(Found& found);
    void Join();

    mutable std::mutex m_mutex; // guards these
    Found m_files, m_outdated;  // outdated: a file that has grown since, which somebody may still hold
    bool m_isDropping = false, m_isInterrupted = false;
    int64_t m_first = 0, m_last = 0; // both 0: there is no range

    std::condition_variable m_interrupted;
    std::thread m_thread;
};

class CSearchFileCamera : public CBaseSearchFile {
public:
    bool SearchRecordFiles(
        const SearchCameraRecordFilesParam& param);           // ends a running search first; never from a notice
    std::string GetPlinqSession() const { return m_session; } // of the cloud; empty for other devices
    void FreeSession() { m_session.clear(); }

private:
    std::string m_session;
};

} // namespace Rewindo
