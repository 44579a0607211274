#pragma once
#include "Kest7310/Kest7310.h"

namespace device {

// Whether this user may see what the mask of a channel hides in its records. Asks the device and waits for it. False
// also when it doesn't answer.
bool MayRemoveMask(kest7310::UserID login, int channel, const std::string& userName);

} // namespace device
