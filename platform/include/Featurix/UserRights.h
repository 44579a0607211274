// What a device lets its users do from afar. Queries wait for the device; false: error is that of the device SDK.
#pragma once
#include <cstdint>
#include <map>
#include <string>

namespace Featurix {

struct AllUserInfo {
    std::map<std::string, int32_t> users; // user numbers by name
    static bool GetUserIndexId(AllUserInfo& users, uint32_t& error, int userID, const std::string&);
};
struct UserRemotePermission {
    struct Flags { // flags 2 and 4 together: the user may see what the privacy mask hides
        bool flag1 = false, flag2 = false, flag3 = false, flag4 = false;
    };
    std::map<int32_t, Flags> channels; // as the HTTP API counts them
    static bool GetUserRemotePermissionAbility(
        UserRemotePermission& permission, uint32_t& error, int userID, int userIndex, const std::string&);
};

} // namespace Featurix
