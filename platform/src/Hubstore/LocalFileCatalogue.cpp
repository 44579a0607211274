// The host's list of saved pictures and records: in memory, for as long as the program runs.
#include "Hubstore/Hubstore.h"
#include "Site/SavedFiles.h"

namespace {

struct LocalFileCatalogue final : kest7310::ILocalFileCatalogue {
    std::string AddPicture(const std::string& ownerID, const kest7310::FileOwner& owner, const std::string& fileName,
        const std::string& path, int64_t time) override
    {
        return site::AddSavedFile({ownerID, owner.name, fileName, path, {}, time, time, time});
    }
    std::string AddRecordFile(const std::string& ownerID, const kest7310::FileOwner& owner, const std::string& fileName,
        const std::string& path, const std::string& picturePath, int64_t time, int64_t begin, int64_t end) override
    {
        return site::AddSavedFile({ownerID, owner.name, fileName, path, picturePath, time, begin, end});
    }
    int64_t GetCaptureTime(const std::string& path) const override
    {
        for (const site::SavedFile& file : site::GetSavedFiles())
            if (file.path == path) return file.time;
        return -1;
    }
};

} // namespace

kest7310::ILocalFileCatalogue* hubstore::CLocalDataManagerDelegate::GetLocalFileCatalogue()
{
    static LocalFileCatalogue* const catalogue = new LocalFileCatalogue;
    return catalogue;
}

kest7310::ILocalFileCatalogue* hubstore::CLocalDataManagerDelegate::GetDownloadFileCatalogue()
{
    return GetLocalFileCatalogue();
}
