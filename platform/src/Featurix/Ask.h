// How the queries of this library reach a device.
#pragma once
#include "Site/Site.h"

namespace Featurix {

// The device behind the login, once it has answered. Empty: it has not, and error is the SDK's.
inline std::string Ask(const char* call, int userID, uint32_t& error)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (site::Site::Instance()->Apply(call, deviceID)) return deviceID;
    error = uint32_t(site::Site::LastDeviceError().code);
    return {};
}

} // namespace Featurix
