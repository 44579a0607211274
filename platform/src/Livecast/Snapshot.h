#pragma once
#include "Livecast/Stream.h"

namespace Livecast {

// A path in the capture folder, with the ending of the format that the user has chosen. The time is in ms since 1970.
std::string NameSnapshot(const std::string& cameraName, int64_t time);
bool SaveSnapshot(const QImage& picture, const std::string& path); // false: there is no file, the last error is set

// What the camera sees now, written in the background after the delay. Its path.
std::string TakeSnapshot(const Stream& stream, int delayMs, const CBasePreview::Written& written);

} // namespace Livecast
