#pragma once
#include "Windows/Windows.h"
#include <cstdint>
#include <memory>
#include <string>

namespace Mediora {

struct FilmReader;

// Opens a record file without a window. Every call waits for the disk. False: the last error is set.
class CPlayLocalFile {
public:
    CPlayLocalFile();
    ~CPlayLocalFile();
    bool StartPlay(const std::string& path, HWND, const std::string& key); // error (54, 16): the file is no record
    void StopPlay();
    int64_t GetBegTime() const;                                      // seconds since 1970; 0 while nothing is open
    int64_t GetEndTime() const;                                      // seconds since 1970; 0 while nothing is open
    bool SnapshotByCBFunc(const std::string& picturePath, int type); // writes the first picture; type 0: JPEG, else BMP

private:
    std::unique_ptr<FilmReader> m_film;
};

} // namespace Mediora
