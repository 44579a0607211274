/*
 * Tells a client which user it is logged in as and what this user may do on each channel. The list
 * of users holds just that one, and both answers end with false when Ask gives no device.
 */
#include "Featurix/UserRights.h"
#include "Featurix/Ask.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"

namespace Featurix {

bool AllUserInfo::GetUserIndexId(AllUserInfo& users, uint32_t& error, int userID, const std::string&)
{
    const std::string deviceID = Ask("GetUserIndexId", userID, error);
    if (deviceID.empty()) return false;
    users.users = {{site::Site::Instance()->Get<site::HttpAccess>(deviceID).user, 1}}; // the client's login
    return true;
}

bool UserRemotePermission::GetUserRemotePermissionAbility(
    UserRemotePermission& permission, uint32_t& error, int userID, int, const std::string&)
{
    const std::string deviceID = Ask("GetUserRemotePermissionAbility", userID, error);
    if (deviceID.empty()) return false;
    const bool maySee = site::Site::Instance()->Get<site::Recorder>(deviceID).unmasks;
    const int mostChannels = 256;
    // Channels may have gaps: with cameras on 1 and 3, only these two get an entry here.
    for (int channel = 1; channel <= mostChannels; ++channel)
        if (site::Site::Instance()->FindCamera(deviceID, channel))
            permission.channels[channel] = {true, true, true, maySee};
    return true;
}

} // namespace Featurix
