#include "Rewindo/TagSearch.h"
#include "Rewindo/Errors.h"
#include "Site/Site.h"
#include "Site/Tags.h"
#include <algorithm>

namespace Rewindo {

struct CSearchLabelFile::Tag : CDVRLabelFile {
    Tag(const site::Tag& tag, int index) : CDVRLabelFile(index, tag.name, 3, tag.time, tag.time + 30, 0), id(tag.id) {}
    const int id;
};

bool CSearchLabelFile::SearchLabelFiles(kest7310::ICamera* camera, const PlaybackFiles& files, const std::string& text)
{
    if (!camera) return site::Site::Fail(elementGone);
    std::vector<std::pair<int64_t, int64_t>> spans;
    for (const CPlaybackFile* file : files) spans.emplace_back(file->GetFileBegTime(), file->GetFileEndTime());
    const std::string cameraID = camera->GetID();
    const auto find = [=, asked = site::Site::Instance()->Get<site::Tags>(cameraID)](Found& found) { // none added since
        for (const site::Tag& tag : asked.tags)
            if (tag.name.find(text) != std::string::npos && std::any_of(spans.begin(), spans.end(), [&](auto& span) {
                    return span.first <= tag.time && tag.time < span.second;
                }))
                found.push_back(std::make_unique<Tag>(tag, int(found.size())));
    };
    SetClearFilesAll();
    if (!Search("SearchLabelFiles", *camera, find)) return false;
    const auto lock = Lock();
    m_cameraID = cameraID;
    return true;
}

std::string CSearchLabelFile::GetCameraID() const
{
    const auto lock = Lock();
    return m_cameraID;
}

int64_t CSearchLabelFile::InsertLabelFile(int64_t time, int, const std::string& name)
{
    const uint32_t refused = 0xFFFFFFFF;
    const std::string cameraID = GetCameraID();
    if (!site::Site::Instance()->Apply("InsertLabelFile", cameraID)) return refused;
    site::Tag tag;
    site::Site::Instance()->Change<site::Tags>(cameraID, [&](site::Tags& tags) { tag = tags.Add(time, name); });
    const auto lock = Lock();
    const auto later =
        std::find_if(m_files.begin(), m_files.end(), [=](const auto& file) { return file->GetFileBegTime() > time; });
    const auto index = int(later - m_files.begin());
    m_files.insert(later, std::make_unique<Tag>(tag, index));
    return index;
}

bool CSearchLabelFile::Ask(const char* call, uint32_t index, int& tagID) const
{
    {
        const auto lock = Lock();
        if (index >= m_files.size()) return site::Site::Fail(nothingThere);
        tagID = static_cast<const Tag&>(*m_files[index]).id;
    }
    return site::Site::Instance()->Apply(call, GetCameraID());
}

void CSearchLabelFile::Replace(int tagID, std::unique_ptr<Tag> next)
{
    const auto lock = Lock();
    const auto file = std::find_if(
        m_files.begin(), m_files.end(), [=](const auto& file) { return static_cast<const Tag&>(*file).id == tagID; });
    if (file == m_files.end()) return; // a new search has ended meanwhile
    m_outdated.push_back(std::exchange(*file, std::move(next)));
    if (!*file) m_files.erase(file);
}

bool CSearchLabelFile::ModifyLabelFile(uint32_t index, const std::string& name)
{
    int id = 0;
    if (!Ask("ModifyLabelFile", index, id)) return false;
    site::Tag changed;
    site::Site::Instance()->Change<site::Tags>(GetCameraID(), [&](site::Tags& tags) {
        for (site::Tag& tag : tags.tags)
            if (tag.id == id) changed = (tag.name = name, tag);
    });
    if (!changed.id) return site::Site::Fail(nothingThere);
    Replace(id, std::make_unique<Tag>(changed, int(index)));
    return true;
}

bool CSearchLabelFile::DeleteLabelFiles(uint32_t index)
{
    int id = 0;
    if (!Ask("DeleteLabelFiles", index, id)) return false;
    site::Site::Instance()->Change<site::Tags>(GetCameraID(), [&](site::Tags& tags) {
        tags.tags.erase(std::remove_if(tags.tags.begin(), tags.tags.end(), [=](auto& tag) { return tag.id == id; }),
            tags.tags.end());
    });
    Replace(id, nullptr);
    return true;
}

} // namespace Rewindo
