/*
 * Looks up a user's rights on one channel in three steps: the channel's number in the HTTP API,
 * the user's index by name, then the rights by that index. A failed request gives nothing, but an
 * unknown user gives false.
 */
#include "Device/PrivacyMask.h"
#include "Featurix/UserRights.h"
#include "QXNetSDK/QXNetSDK.h"

namespace device {

std::optional<bool> MayRemoveMask(kest7310::UserID login, int channel, const std::string& userName)
{
    uint32_t error = 0;
    Featurix::AllUserInfo all;
    Featurix::UserRemotePermission rights;
    const int named = NET_DVR_SDKChannelToKorva(login, channel, true);
    if (named == -1 || !Featurix::AllUserInfo::GetUserIndexId(all, error, login, {})) return {};
    const auto user = all.users.find(userName);
    if (user == all.users.end()) return false;
    if (!Featurix::UserRemotePermission::GetUserRemotePermissionAbility(rights, error, login, user->second, {}))
        return {};
    const auto right = rights.channels.find(named);
    // Both flags must be set, and a channel without an entry counts as no right.
    return right != rights.channels.end() && right->second.flag2 && right->second.flag4;
}

} // namespace device
