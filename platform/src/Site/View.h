// Where a camera looks that turns, and which point of its picture shows what.
#pragma once
#include "Scenery/Lens.h"

namespace site {

struct Direction { // in degrees: to the right all round, and below the horizon
    double pan = 0, tilt = 0;
};
struct View : Direction {
    double zoom = 1; // times; 60 degrees wide at 1
};
struct PicturePoint { // fractions of a picture of 16:9
    double x = 0, y = 0;
    bool isAhead = true; // else it cannot be seen
};

scenery::Lens ToLens(const View& view);
Direction LookThrough(const View& view, double x, double y); // what a point of the picture shows
PicturePoint Project(const View& view, const Direction& to);
double TurnTo(double from, double to); // the shorter way, in degrees to the right; -180 to 180

} // namespace site
