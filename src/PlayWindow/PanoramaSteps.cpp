/*
 * Turns drags, wheel turns, pinches and held commands into the amounts of a PanoramaStep. Each
 * function works from its arguments alone, so whoever calls keeps the position of the view.
 */
#include "PlayWindow/PanoramaSteps.h"
#include "QXNetSDK/PtzRecords.h"
#include <QtMath>
#include <algorithm>
#include <cstdlib>

namespace KestPlayWindow {

PanoramaStep DragPanorama(QPoint moved, QSize picture)
{
    // At least 1 by 1, so that an empty picture does not cause a division by zero.
    const QSizeF size = picture.expandedTo({1, 1});
    return {float(moved.x() / size.width() * 8 * M_PI), float(moved.y() / size.height() * 4 * M_PI)};
}

PanoramaStep TurnWheel(int delta) { return {0, 0, float(delta) / 120 * .3F}; }
// Cut to whole pixels first: less than one pixel gives no zoom, 120 pixels give .1.
PanoramaStep Pinch(double distance, double atFirst) { return {0, 0, float(int(distance - atFirst)) / 1200}; }

PanoramaStep HoldCommand(uint32_t command, int speed)
{
    static constexpr struct {
        uint32_t command;
        int right, down, closer;
    } directions[] = {{PtzCommand::ZoomIn, 0, 0, 1}, {PtzCommand::ZoomOut, 0, 0, -1}, {PtzCommand::Up, 0, -1, 0},
        {PtzCommand::Down, 0, 1, 0}, {PtzCommand::Left, -1, 0, 0}, {PtzCommand::Right, 1, 0, 0},
        {PtzCommand::UpLeft, -1, -1, 0}, {PtzCommand::UpRight, 1, -1, 0}, {PtzCommand::DownLeft, -1, 1, 0},
        {PtzCommand::DownRight, 1, 1, 0}, {PtzCommand::Scan, 1, 0, 0}};
    speed = std::abs(speed);
    if (speed < 1 || speed > 7) return {};
    // Speed 7 turns by .00455 and zooms by .0375 a step.
    const float turn = float(speed) * .00065F, closer = float(speed) * .005F + .0025F;
    for (const auto& each : directions)
        if (each.command == command)
            return {float(each.right) * turn, float(each.down) * turn, float(each.closer) * closer};
    return {};
}

} // namespace KestPlayWindow
