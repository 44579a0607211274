#pragma once
#include "Site/Signs.h"
#include <QRect>

class QPainter;

namespace Livecast {

constexpr int longestName = 64; // in a picture: cameras, too, cut it

// Returns what it covers. The signs stand one below the other at the left, above the clock and the bars that
// clients lay over the lower edge.
QRect PaintSigns(QPainter& painter, const QRect& picture, const std::vector<site::Sign>& signs);

} // namespace Livecast
