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
    int streamType = 0, fileType = 255; // fileType 255: all records; else those of this type
    // The simulated recorders don't look at the lock, the bank machine and the option.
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

// An accepted search tells 0 started, then one of 1 interrupted, 2 failed, 3 succeeded. It ends a search that runs, so
// it is never started from a notice.
class CBaseSearchFile : public Fundo::CObserverableWrap<CBaseSearchFile, CSearchObserver> {
public:
    CBaseSearchFile();
    virtual ~CBaseSearchFile(); // interrupts the search; never from a notice
    // The oldest first, those outside the range left out. They belong to the search and are valid until it drops them.
    bool GetFiles(PlaybackFiles& files) const;
    void InterruptSearch(); // comes back at once; the notice follows
    void ClearFiles();
    void ClearFilesByTime(int64_t begin, int64_t end); // those that lie between these times
    void SetClearFilesAll(); // the next search drops what others have found before; without this call it adds to it
    void setDateTimeRange(int64_t first, int64_t last);                  // holds until SetClearFilesAll
    uint64_t CalculateTotalSizeByTime(int64_t begin, int64_t end) const; // in bytes
    // Tells, too, whether there are no gaps.
    uint64_t CalculateTotalSizeByTime(bool& isWhole, int64_t begin, int64_t end) const;

protected:
    using Found = std::vector<std::unique_ptr<CPlaybackFile>>;
    // Calls find when the device has answered. If that takes long, it asks IsInterrupted now and then.
    bool Search(const char* call, const kest7310::IElement& element, const std::function<void(Found&)>& find);
    template <class File>
    bool SearchRecords(const kest7310::IElement* element, int64_t begin, int64_t end, int streamType, int fileType);
    bool IsInterrupted() const;
    void WaitForEnd() const;

    std::unique_lock<std::mutex> Lock() const; // guards everything that was found, and the range
    Found m_files;
    Found m_outdated; // changed or deleted since, but somebody may still hold them

private:
    void Add(Found& found);

    bool m_isDropping = false;
    int64_t m_first = 0, m_last = 0;                    // both 0: there is no range
    const std::unique_ptr<site::DeviceThread> m_thread; // the last member: it works with the others
};

class CSearchFileCamera : public CBaseSearchFile {
public:
    bool SearchRecordFiles(const SearchCameraRecordFilesParam& param);
    bool SearchPlinqRecordFilesSync(const SearchCameraRecordFilesParam& param); // comes back when it has ended
    std::string GetPlinqSession() const { return m_session; } // the cloud's session; empty for other devices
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
};

} // namespace Rewindo
