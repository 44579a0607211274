#pragma once
#include "Rewindo/PlaybackFile.h"

namespace KestPlayWindow {

// Files that we keep ourselves, as the host takes them.
template <class File> Rewindo::PlaybackFiles PointTo(std::vector<File>& files)
{
    Rewindo::PlaybackFiles pointers;
    for (File& file : files) pointers.push_back(&file);
    return pointers;
}

} // namespace KestPlayWindow
