#pragma once
#include "Featurix/PtzAbility.h"

struct CFishEyeModeCheck {
    // Whether a fisheye picture is shown in views that turn and zoom, as its patrols need.
    static bool IsPTZMode(int displayMode) { return displayMode >= 7 && displayMode <= 16; }
    static bool IsSpecialPreset(int number, const Featurix::Preset& ability); // a function of the camera, not a place
};
