/*
 * Computes where each walker is from the time alone, without any stored state, so equal times give
 * equal places. Everybody circles at a steady speed, and FindWalkers passes each place to
 * DirectionTo for the view from the camera.
 */
#include "Site/Walkers.h"
#include <cmath>

namespace site {

static const double degree = M_PI / 180;

Direction DirectionTo(double x, double y, double z)
{
    // East comes first in atan2, so north is 0 and east 90 degrees. The second angle is positive
    // downwards: 3.7 m below the camera and 9 m away gives about 22.
    return {std::atan2(x, y) / degree, std::atan2(DomeHeight - z, std::hypot(x, y)) / degree};
}

std::vector<Walker> FindWalkers(double seconds)
{
    struct Round { // metres, metres a second; below 0: to the left
        double x, y, radius, speed;
    };
    static const Round rounds[]{{0, 0, 9, 1.2}, {0, 0, 10.5, -1.35}, {0, 0, 12, 1.1}, {0, 26, 7, -1.25},
        {0, 26, 5, 1.3}, {0, -20, 6, 1.15}, {0, -20, 7.5, -1.4}, {0, 0, 11.2, -1.05}};
    std::vector<Walker> walkers;
    for (const Round& round : rounds) {
        const double start = 7 * double(walkers.size()), way = std::fmod(seconds, 1e6) * std::abs(round.speed) + start;
        // Way over radius is the angle in radians. At time 0 the second walker has 7 m behind him:
        // -7 / 10.5 = -0.67, about 38 degrees to the left of north, on a course of about -128.
        const double side = round.speed < 0 ? -1 : 1, angle = side * way / round.radius;
        const double x = round.x + round.radius * std::sin(angle), y = round.y + round.radius * std::cos(angle);
        const double course = angle / degree + side * 90;
        walkers.push_back({int(walkers.size()), x, y, course, way, DirectionTo(x, y, .9), std::hypot(x, y)});
    }
    return walkers;
}

} // namespace site
