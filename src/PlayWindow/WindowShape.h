// The outline of a window that isn't a rectangle, or isn't to be seen yet. What lies beyond is cut off: where nobody
// blends windows, a transparent corner is black, and a window without opacity is seen.
#pragma once
#include <vector>

class QRect;
class QWidget;

namespace KestPlayWindow {

void SetShape(QWidget* window, const std::vector<QRect>& parts, int radius = 0); // of their corners
void RoundCorners(QWidget* window); // as the style sheets draw them, and whatever size it gets

} // namespace KestPlayWindow
