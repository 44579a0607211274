#pragma once
#include "Site/Signs.h"
#include <QRect>

class QPainter;

namespace Livecast {

// One below the other at the left, above the bars that clients lay over the lower edge. Returns what they cover.
QRect PaintSigns(QPainter& painter, const QRect& picture, const std::vector<site::Sign>& signs);

} // namespace Livecast
