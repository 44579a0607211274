#pragma once
#include "Livecast/Stream.h"

namespace Livecast {

// What the camera sees now, written in the background after the delay. Its path.
std::string TakeSnapshot(const Stream& stream, int delayMs, const CBasePreview::Written& written);

} // namespace Livecast
