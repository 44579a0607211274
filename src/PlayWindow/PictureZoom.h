// Digital zoom: which part of a picture fills its window. Parts are fractions of the whole picture, places are pixels
// of the window. A part that would have less than the smallest number of pixels in a window that shows the whole
// picture is refused: what is seen stays.
#pragma once
#include <QRectF>
#include <QSize>

namespace KestPlayWindow {

constexpr QRectF wholePicture(0, 0, 1, 1);

// What a frame holds that was drawn over the part, and as much beside it as the picture's shape asks for. A click, or a
// frame drawn to the left or to the top, gives the whole picture.
QRectF ZoomToFrame(const QRectF& part, QPoint from, QPoint to, QSize window, int smallest);
// What is seen at that place stays there. A notch of the wheel has a delta of 120, a touchpad tells smaller ones.
QRectF ZoomByWheel(const QRectF& part, QPoint at, int delta, QSize window, int smallest);

} // namespace KestPlayWindow
