// Why searches, players and downloads of recordings fail, as the host counts it.
#pragma once
#include "Fundo/Fundo.h"

namespace Rewindo {

inline constexpr Fundo::Error::ErrorCode isRunning{4, 2}, nothingThere{4, 3}, diskFull{4, 112}, elementGone{17, 4514},
    notWritten{54, 3};

} // namespace Rewindo
