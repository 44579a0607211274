#pragma once
#include "Kest7310/Kest7310.h"
#include <optional>

namespace device {

// Whether this user may see what the mask of a channel hides in its records. Asks the device and waits for it. Nothing:
// it doesn't tell, and the last error is why.
std::optional<bool> MayRemoveMask(kest7310::UserID login, int channel, const std::string& userName);

} // namespace device
