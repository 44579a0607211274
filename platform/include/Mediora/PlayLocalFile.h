#pragma once
#include "Windows/Windows.h"
#include <cstdint>
#include <memory>
#include <string>

namespace Mediora {

struct FilmReader;

// Opens a record file without a window. Every call waits for the disk; a false one leaves the last error.
class CPlayLocalFile {
public:
    CPlayLocalFile();
    ~CPlayLocalFile();
    bool StartPlay(const std::string& path, HWND, const std::string& key); // (54, 16): it is no record
    void StopPlay();
    int64_t GetBegTime() const; // in seconds since 1970, as the end; 0 while nothing is open
    int64_t GetEndTime() const;
    bool SnapshotByCBFunc(const std::string& picturePath, int type); // the first picture; type 0: JPEG, else BMP

private:
    std::unique_ptr<FilmReader> m_film;
};

} // namespace Mediora
