// The errors that we tell apart or set ourselves. The host has a text for each.
#pragma once
#include "Fundo/Fundo.h"

namespace device {

using Error = Fundo::Error::ErrorCode;
inline constexpr Error noCamera{2, 202}, deviceWaits{4, 1633}, cancelled{14, 1606}, elementRemoved{17, 4514},
    unreachable{50, 7}, noAnswer{50, 10}, senselessAnswer{50, 11}, notSupported{50, 23}, streamLost{50, 2206},
    nothingRecorded{54, 12}, playerBusy{54, 31}, neverSupported{62, 320015}, wrongStreamKey{65, 104},
    streamNotSupported{72, 0x100103}, zoomedIn{50, 3505}; // a camera that is, can't follow people

} // namespace device
