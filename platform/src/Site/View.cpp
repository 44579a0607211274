/*
 * Converts between directions and points of the picture, both ways through the same lens and
 * picture size, so that the two agree.
 */
#include "Site/View.h"
#include <QtMath>
#include <cmath>

namespace site {

constexpr QSize picture(1600, 900);

scenery::Lens ToLens(const View& view)
{
    // Zoom divides the tangent of half the width, not the angle: at 2 the picture is about 32.2
    // degrees wide, not 30.
    const double width = 2 * std::atan(std::tan(qDegreesToRadians(30.)) / view.zoom);
    return {scenery::Lens::Flat, view.pan, view.tilt, qRadiansToDegrees(width)};
}

Direction LookThrough(const View& view, double x, double y)
{
    const QVector3D seen = scenery::Sight(ToLens(view), picture).Look({x * picture.width(), y * picture.height()});
    // Rounding may take z just past 1, where asin would give NaN.
    return {qRadiansToDegrees(std::atan2(double(seen.x()), double(seen.y()))),
        qRadiansToDegrees(std::asin(std::clamp(double(seen.z()), -1., 1.)))};
}

PicturePoint Project(const View& view, const Direction& to)
{
    QPointF point;
    const bool isAhead = scenery::Sight(ToLens(view), picture).Find(scenery::Direction(to.pan, to.tilt), &point);
    return {point.x() / picture.width(), point.y() / picture.height(), isAhead};
}

// From 350 to 10 the difference is -340, which becomes 20.
double TurnTo(double from, double to) { return std::remainder(to - from, 360); }

} // namespace site
