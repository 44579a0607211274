#pragma once
#include "Livecast/Stream.h"
#include "Site/HostDisk.h"

namespace Livecast {

// In a new file of the format that the user has chosen, named by the time, in ms since 1970. Its path; empty: there is
// no file, and the last error is set.
std::string SaveSnapshot(
    const QImage& picture, const std::string& name, int64_t time, const std::string& folder = site::GetCaptureFolder());

// What the camera sees now, written in the background after the delay.
void TakeSnapshot(const Stream& stream, int delayMs, const CBasePreview::Written& written);

} // namespace Livecast
