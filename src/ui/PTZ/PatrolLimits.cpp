/*
 * Turns what a camera tells of its patrols into limits to work with: told values are clamped,
 * untold ones give way to defaults that differ for a fisheye.
 */
#include "ui/PTZ/PatrolLimits.h"
#include <algorithm>

namespace KestPlayWindow {

using Told = Featurix::Patrol::Range;

static int Most(const Told& told, int otherwise, int possible) // by the records that carry them
{
    return std::clamp(told.present ? told.max : otherwise, 0, possible);
}

static PatrolLimits::Range Choose(const Told& told, PatrolLimits::Range otherwise, int possible)
{
    if (!told.present) return otherwise;
    // min is settled first, as it is the lower bound for max and clamp needs its bounds in order:
    // 10 to 5, as told, becomes 10 to 10.
    const int min = std::clamp(told.min, 1, possible), max = std::clamp(told.max, min, possible);
    return {min, max, std::clamp(told.defaultValue ? told.defaultValue : otherwise.usual, min, max)};
}

PatrolLimits::PatrolLimits(const Featurix::Patrol& ability, bool isFishEye)
    : patrols(Most(ability.count, isFishEye ? 32 : 16, 255)), points(Most(ability.points, 32, 255)),
      speed(Choose(ability.speed, {1, 40, 30}, 255)),
      dwell(Choose(ability.dwell, {isFishEye ? 1 : 15, 30, isFishEye ? 2 : 15}, isFishEye ? 255 : 65535))
{
    if (!isFishEye) return;
    speed.usual = 30; // of all views
    dwell.usual = std::clamp(2, dwell.min, dwell.max);
}

} // namespace KestPlayWindow
