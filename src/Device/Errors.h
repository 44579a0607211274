// The errors that we tell apart or set ourselves. The host has a text for each.
#pragma once
#include "Fundo/Fundo.h"

namespace device {

using Error = Fundo::Error::ErrorCode;
inline constexpr Error noCamera{2, 202}, noMicrophone{2, 403}, noTask{2, 427};
inline constexpr Error diskFull{4, 112};
inline constexpr Error recordNotUsable{4, 1625};
inline constexpr Error deviceWaits{4, 1633};
inline constexpr Error notLoggedIn{4, 4524};
inline constexpr Error elementRemoved{17, 4514};
inline constexpr Error wrongLogin{50, 1};
inline constexpr Error tooManyStreams{50, 5};
inline constexpr Error unreachable{50, 7};
inline constexpr Error noAnswer{50, 10};
inline constexpr Error senselessAnswer{50, 11};
inline constexpr Error notSupported{50, 23};
inline constexpr Error streamLost{50, 2206};
inline constexpr Error noMorePoints{50, 3006}; // at which a thermal camera could measure
inline constexpr Error zoomedIn{50, 3505};     // a camera that is zoomed in can't follow people
inline constexpr Error fileNotWritten{54, 3};
inline constexpr Error nothingRecorded{54, 12};
inline constexpr Error noRecord{54, 16}; // no player can show the file
inline constexpr Error playerBusy{54, 31};
inline constexpr Error neverSupported{62, 320015};
inline constexpr Error wrongStreamKey{65, 104};
inline constexpr Error streamNotSupported{72, 0x100103};

} // namespace device
