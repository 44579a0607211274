// How far the view turns in the picture of a panoramic camera, live or recorded: functions of values.
#pragma once
#include <QPoint>
#include <QSize>
#include <cstdint>

namespace KestPlayWindow {

struct PanoramaStep { // as players count: of a drag, where the picture goes; of a held direction, where the view goes
    float right = 0, down = 0, zoom = 0;
};

PanoramaStep DragPanorama(QPoint moved, QSize picture); // what is seen goes with the pointer
PanoramaStep TurnWheel(int delta);
PanoramaStep Pinch(double distance, double atFirst); // between two fingers
// The step for 30 ms of a PtzCommand; speeds from 1 to 7.
PanoramaStep HoldCommand(uint32_t command, int speed);

} // namespace KestPlayWindow
