// What the host's list of saved pictures and records holds.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace site {

struct SavedFile {
    std::string ownerID, ownerName, name, path;
    std::string picturePath;              // of a record
    int64_t time = 0, begin = 0, end = 0; // a picture begins and ends when it was taken
};
std::string AddSavedFile(const SavedFile& file); // the identifier of its entry
std::vector<SavedFile> GetSavedFiles();          // the oldest first; any thread

} // namespace site
