// Labels that follow the people and cars that a camera has found in its live picture.
#pragma once
#include "Mediora/Targets.h"
#include "PlayWindow/Overlay.h"
#include "PlayWindow/ThermometricData.h"
#include <QRect>
#include <atomic>

namespace KestPlayWindow {

// For each target, in its colour, a point in it, a label near the top of the picture, and a line between them. Labels
// make room for one another, and for what is to be read below them: whoever finds none, or is not in the picture, has
// no label.
Shapes PlaceLabels(const _INTEL_INFO_EX& targets, const QSize& picture, const QVector<QRect>& below = {});

struct TemperatureTexts {  // of a thermal camera: the player writes them beside what is measured
    const Overlay& points; // with those that users have set
    const CThermometricData& rules;
    std::atomic<bool> isThermal{false}, hasRules{false};
    QVector<QRect> Find(const _INTEL_INFO_EX& targets, const QSize& picture) const;
};
// For RegisterGoodsInfoDataFun, with the texts as its user: paints the labels, on the player's thread.
void DrawTargets(int port, HDC context, FRAME_INFO* frame, _INTEL_INFO_EX* targets, void* texts);

} // namespace KestPlayWindow
