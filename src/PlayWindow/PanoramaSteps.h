// How far the view turns in the picture of a panoramic camera, live or recorded: functions of values. Zoom is what the
// view has: the closer it looks, the smaller are the steps to the sides.
#pragma once
#include <QPoint>
#include <QSize>
#include <cstdint>

namespace KestPlayWindow {

struct PanoramaStep { // as players count: quarters of a radian; a zoom of 1 halves what is seen
    float right = 0, down = 0, zoom = 0;
};

PanoramaStep DragPanorama(QPoint moved, QSize picture, float zoom); // what is seen goes with the pointer
PanoramaStep TurnWheel(int delta);
PanoramaStep Pinch(double distance, double atFirst); // between two fingers
// The step for 30 ms of a PtzCommand; speeds from 1 to 7.
PanoramaStep HoldCommand(uint32_t command, int speed, float zoom);

} // namespace KestPlayWindow
