#pragma once

namespace Mediora {

struct CPlayBase {
    // Of what a camera finds in its live picture, by the port of its player. Simulated pictures need no analysis.
    static void pauseAnalyze(int, bool) {}
};

} // namespace Mediora
