// Why calls to the simulated site fail, as the host counts it. What only one library tells stands there.
#pragma once
#include "Fundo/Fundo.h"

namespace site {

inline constexpr Fundo::Error::ErrorCode elementGone{17, 4514}, noConnection{50, 7}, invalidRequest{50, 17},
    notSupported{50, 23};

} // namespace site
