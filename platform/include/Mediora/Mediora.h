// The host's media files.
#pragma once
#include <cstdint>
#include <string>

namespace Mediora {

enum SnapshotType { Jpeg, Bitmap };

struct VideoFileInfo { // a saved picture or clip
    std::string path, text;
    int64_t begin = 0, end = 0;
};

} // namespace Mediora
