// Keys of encrypted video.
#pragma once
#include "Kest7310/Kest7310.h"

namespace device {

// Asks the device and waits for it. False also when it can't check keys.
bool IsStreamKeyRejected(kest7310::UserID login, const std::string& key);

} // namespace device
