#pragma once
#include "Rewindo/Search.h"

namespace Rewindo {

class CSearchLabelFile : public CBaseSearchFile { // tags, by time; an index counts those found
public:
    // Within these files, with a name that has this text.
    bool SearchLabelFiles(kest7310::ICamera* camera, const PlaybackFiles& files, const std::string& text);
    // These three wait for the device, which names a tag that comes without a name. The index stands in the low 32
    // bits; 0xFFFFFFFF: refused.
    int64_t InsertLabelFile(int64_t time, int streamHandle, const std::string& name);
    bool ModifyLabelFile(uint32_t index, const std::string& name);
    bool DeleteLabelFiles(uint32_t index);

private:
    struct Tag;
    std::string GetCameraID() const;
    bool Ask(const char* call, uint32_t index, int& tagID) const;
    void Replace(int tagID, std::unique_ptr<Tag> next); // null: it is deleted

    std::string m_cameraID; // guarded by the lock
};

} // namespace Rewindo
