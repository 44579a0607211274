#pragma once

namespace Mediora {

struct CPlayBase {
    // Pauses the search for people and cars in a live picture, by its player's port. Simulated pictures need none.
    static void pauseAnalyze(int, bool) {}
};

} // namespace Mediora
