// Why a call to the device SDK has failed.
#pragma once

namespace utilo {

// Right after the failed call, on its thread. Module 72: code comes from the device; 50: from the SDK.
void getLastSDKError(int& module, int& code, bool bLog);

} // namespace utilo
