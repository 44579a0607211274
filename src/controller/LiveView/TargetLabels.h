// Labels that follow the people and cars that a camera has found in its live picture.
#pragma once
#include "Mediora/Targets.h"
#include "PlayWindow/Overlay.h"
#include <QSize>

namespace KestPlayWindow {

// For each target a point in it, a label near the top of the picture, and a line between them. Labels make room for one
// another: whoever finds none, or is not in the picture, has no label.
Shapes PlaceLabels(const _INTEL_INFO_EX& targets, const QSize& picture);
// For RegisterGoodsInfoDataFun: paints them, on the player's thread.
void DrawTargets(int port, HDC context, FRAME_INFO* frame, _INTEL_INFO_EX* targets, void*);

} // namespace KestPlayWindow
