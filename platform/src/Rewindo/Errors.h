// Why searches, players and downloads of recordings fail, as the host counts it.
#pragma once
#include "Site/Errors.h"

namespace Rewindo {

using site::elementGone;
inline constexpr Fundo::Error::ErrorCode isRunning{4, 2}, nothingThere{4, 3}, diskFull{4, 112}, tooManyStreams{50, 5},
    notWritten{54, 3};

} // namespace Rewindo
