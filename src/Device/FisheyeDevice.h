// What the device of a fisheye camera knows. Both calls wait for the device.
#pragma once
#include "Domeview/Domeview.h"
#include <optional>

namespace device {

struct FisheyeCamera {
    bool mayUnfold = false;                              // also when nobody tells whether its picture is round
    std::optional<domeview::MountType::Type> mount = {}; // nothing: it hasn't told
};
FisheyeCamera AskFisheye(int userID, int channel);
bool SetMount(int userID, int channel, domeview::MountType::Type mount); // how the camera hangs

} // namespace device
