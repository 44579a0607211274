// The people who walk around the cameras that turn: where each of them is at a given time.
#pragma once
#include "Site/View.h"
#include <vector>

namespace site {

struct Walker {
    int who;
    double x, y;      // metres to the east and to the north of the camera
    double course;    // degrees to the right of north
    double walked;    // metres
    Direction middle; // of the body, seen from the camera
    double distance;  // metres along the ground
};

constexpr double DomeHeight = 4.6;                   // metres of the camera above the ground
Direction DirectionTo(double x, double y, double z); // of a point so many metres above the ground
std::vector<Walker> FindWalkers(double seconds);     // since 1970; always in the same order

} // namespace site
