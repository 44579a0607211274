#pragma once
#include "Device/Errors.h"
#include "ui/PTZ/PtzConnection.h"
#include <optional>

struct PtzAbilities { // what a camera can do when it is steered; waits for whoever knows
    bool areTold = false;
    Featurix::PTZAbility ptz;
    bool isPanoramic = false;             // its view is turned, not the camera
    bool has3D = false;                   // it turns to a part of its picture by one command
    bool areMissing = false;              // in the host's cache, and nobody else was to be asked
    int linkage = -1;                     // 1: another camera turns to what is clicked in its picture; 0: none does
    bool canLinkDome = true;              // false: it says that there is no such camera
    std::optional<device::Error> failure; // why ptz is not known

    static bool IsFixed(const kest7310::ICamera& camera); // by its kind, or as its device says outright; doesn't wait
    static PtzAbilities Ask(const PtzConnection& connection, bool onlyCache);
};
