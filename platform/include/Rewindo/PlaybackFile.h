// Records, as a search finds them. Times are those of the recorder's clock, in seconds since 1970.
#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace Rewindo {

class CPlaybackFile {
public:
    CPlaybackFile(int index, const std::string& name, int type, int64_t begin, int64_t end, int streamType)
        : m_index(index), m_name(name), m_type(type), m_begin(begin), m_end(end), m_streamType(streamType)
    {
    }
    virtual ~CPlaybackFile() = default;
    int GetFileType() const { return m_type; } // 1 recorder, 3 tag, 4 network drive, 5 network recorder, 8 cloud
    std::string GetFileName() const { return m_name; }
    int64_t GetFileBegTime() const { return m_begin; }
    int64_t GetFileEndTime() const { return m_end; }
    int64_t GetStreamBegTime() const { return m_begin; }
    int64_t GetStreamEndTime() const { return m_end; }
    // Copies the part between these times, for the caller to delete; null when there is none.
    virtual CPlaybackFile* Duplicate(int64_t begin, int64_t end) const
    {
        begin = std::max(begin, m_begin);
        end = std::min(end, m_end);
        return begin < end ? new CPlaybackFile(m_index, m_name, m_type, begin, end, m_streamType) : nullptr;
    }

private:
    int m_index;
    std::string m_name;
    int m_type;
    int64_t m_begin, m_end;
    int m_streamType;
};
struct CDVRContinuousFile : CPlaybackFile {
    using CPlaybackFile::CPlaybackFile;
    int32_t recordType = 0; // 0 timed, 1 motion, 2 alarm, 6 manual
    bool isATM = false;     // true: the recorder numbers the record types in another way
};
struct CNASContinuousFile : CPlaybackFile { // on a network drive
    using CPlaybackFile::CPlaybackFile;
    int32_t recordType = 0;
    bool isATM = false;
};
struct CNVRContinuousFile : CPlaybackFile { // on a network recorder
    using CPlaybackFile::CPlaybackFile;
    int32_t recordType = 0;
    bool isATM = false;
};
struct CPlinqFile : CPlaybackFile { // in the cloud
    using CPlaybackFile::CPlaybackFile;
    int32_t recordType = 0;
};
struct CDVRLabelFile : CPlaybackFile { // a tag
    using CPlaybackFile::CPlaybackFile;
};
struct CAudioContinuousFile : CPlaybackFile {
    using CPlaybackFile::CPlaybackFile;
};
using PlaybackFiles = std::vector<CPlaybackFile*>;

} // namespace Rewindo
