/*
 * Keeps the list of saved files in memory for the whole process, behind one mutex.
 */
#include "Site/SavedFiles.h"
#include <mutex>

namespace site {

static std::mutex s_filesMutex;
static std::vector<SavedFile> s_files;

std::string AddSavedFile(const SavedFile& file)
{
    std::lock_guard lock(s_filesMutex);
    s_files.push_back(file);
    // Entries are never taken out, so the size numbers them uniquely, from file-1 on.
    return "file-" + std::to_string(s_files.size());
}

std::vector<SavedFile> GetSavedFiles()
{
    std::lock_guard lock(s_filesMutex);
    return s_files;
}

} // namespace site
