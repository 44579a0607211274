#pragma once
#include "Rewindo/Search.h"

namespace Rewindo {

class CSearchLabelFile : public CBaseSearchFile { // finds tags, by time; an index counts the tags that were found
public:
    // Finds the tags within these files whose name contains the text.
    bool SearchLabelFiles(kest7310::ICamera* camera, const PlaybackFiles& files, const std::string& text);
    // Tags are changed while the caller waits for the device, which names a tag that comes without a name. Insert
    // returns the index in the low 32 bits; 0xFFFFFFFF: refused.
    int64_t InsertLabelFile(int64_t time, int streamHandle, const std::string& name);
    bool ModifyLabelFile(uint32_t index, const std::string& name);
    bool DeleteLabelFiles(uint32_t index);

private:
    struct Tag;
    std::string GetCameraID() const;
    bool Ask(const char* call, uint32_t index, int& tagID) const;
    void Replace(int tagID, std::unique_ptr<Tag> next); // null: the tag is deleted

    std::string m_cameraID; // guarded by Lock()
};

} // namespace Rewindo
