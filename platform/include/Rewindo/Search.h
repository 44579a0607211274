// Searches what recorders have recorded.
#pragma once
#include "Kest7310/Kest7310.h"
#include "Rewindo/PlaybackFile.h"
#include "Rewindo/Rewindo.h"
#include <mutex>

namespace site {
class DeviceThread;
}

namespace Rewindo {

template <class Element> struct SearchRecordFilesParam {
    Element* element = nullptr;
    int64_t begin = 0, end = 0;
    int streamType = 0, fileType = 255; // 255: all; else the type of record. What follows isn't looked at.
    int lockType = 255, atmInfoType = 0;
    std::string atmText = {};
    int transactionType = 0;
    uint32_t atmNumber = 0xFFFFFFFF;
    bool option = false;
};
using SearchCameraRecordFilesParam = SearchRecordFilesParam<kest7310::IElement>;
using SearchTaskRecordFilesParam = SearchRecordFilesParam<kest7310::ITask>;
struct SearchAudioRecordFilesParam {
    kest7310::IElement* element = nullptr;
    int64_t begin = 0, end = 0;
};

// An accepted search tells 0 started, then one of 1 interrupted, 2 failed, 3 succeeded. It ends a running one first;
// never from a notice.
class CBaseSearchFile : public Fundo::CObserverableWrap<CBaseSearchFile, CSearchObserver> {
public:
    CBaseSearchFile();
    virtual ~CBaseSearchFile(); // interrupts first; never from a notice
    // The oldest first, those outside the range left out. They belong to the search and are valid until it drops them.
    bool GetFiles(PlaybackFiles& files) const;
    void InterruptSearch(); // comes back at once; the notice follows
    void ClearFiles();
    void SetClearFilesAll(); // the next search drops what the former ones have found; else it adds to that
    void setDateTimeRange(int64_t first, int64_t last);                  // until SetClearFilesAll
    uint64_t CalculateTotalSizeByTime(int64_t begin, int64_t end) const; // in bytes

protected:
    using Found = std::vector<std::unique_ptr<CPlaybackFile>>;
    // Find is called when the device has answered. A long one looks now and then whether to end.
    bool Search(const char* call, const kest7310::IElement& element, const std::function<void(Found&)>& find);
    template <class File>
    bool SearchRecords(const kest7310::IElement* element, int64_t begin, int64_t end, int streamType, int fileType);
    bool IsInterrupted() const;

    std::unique_lock<std::mutex> Lock() const; // for these and those below
    Found m_files;
    Found m_outdated; // changed or deleted since, but somebody may still hold them

private:
    void Add(Found& found);

    bool m_isDropping = false;
    int64_t m_first = 0, m_last = 0;                    // both 0: there is no range
    const std::unique_ptr<site::DeviceThread> m_thread; // the last: it works with the others
};

class CSearchFileCamera : public CBaseSearchFile {
public:
    bool SearchRecordFiles(const SearchCameraRecordFilesParam& param);
    std::string GetPlinqSession() const { return m_session; } // of the cloud; empty for other devices
    void FreeSession() { m_session.clear(); }

private:
    std::string m_session;
};
class CSearchAduioRecord : public CBaseSearchFile {
public:
    bool SearchRecordFiles(const SearchAudioRecordFilesParam& param);
};
class CSearchFileTask : public CBaseSearchFile {
public:
    bool SearchRecordFiles(const SearchTaskRecordFilesParam& param);
    void DisableParams() { m_task = nullptr; }
    kest7310::ITask* GetTask() const { return m_task; }

private:
    kest7310::ITask* m_task = nullptr;
};

} // namespace Rewindo
