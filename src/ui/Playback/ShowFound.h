#pragma once

namespace KestGUIToolkit {
class CMultiTimeSlider;
}

namespace KestPlayWindow {

class CInstantPlaybackController;

// On a time line: all records that the player has, with their tags, and below them the hits of a rule.
void ShowFound(KestGUIToolkit::CMultiTimeSlider& line, const CInstantPlaybackController& player);

} // namespace KestPlayWindow
