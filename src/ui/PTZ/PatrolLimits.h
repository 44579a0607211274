#pragma once
#include "Featurix/PtzAbility.h"

namespace KestPlayWindow {

struct PatrolLimits { // of the patrols that a camera keeps
    struct Range {
        int min, max, usual; // usual: of a new point
    };
    int patrols, points;
    Range speed, dwell; // seconds

    PatrolLimits(const Featurix::Patrol& ability, bool isFishEye);
};

} // namespace KestPlayWindow
