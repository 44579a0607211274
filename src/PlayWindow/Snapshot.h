// Takes pictures, live or recorded. The player writes their files in the background: a drive may take its time, and the
// window may have closed by then.
#pragma once
#include "PlayWindow/DiskSpace.h"
#include "PlayWindow/MediaFiler.h"

namespace KestPlayWindow {

using PictureWritten = std::function<void(const PictureJob& picture)>; // hears of a complete file, on any thread
// Has a player write the file. End hears of its path; an empty one: it has failed, the last error is set. False: the
// player refuses, the last error is set.
using PictureTaker = std::function<bool(const std::function<void(const std::string& path)>& end)>;

// Comes back at once. False: the user was told why. The job is still without a path. The text tells the user that there
// is no picture; the reason follows it. GUI thread.
bool TakePicture(const PictureJob& job, const disk::Use& use, const QString& failure, const PictureTaker& take,
    const PictureWritten& written);
PictureWritten FileFirst(const PictureWritten& written = {}); // files the picture, then calls written

} // namespace KestPlayWindow
