// Asks a device whether a stream key is its own. The key doesn't travel: only a digest of it does.
#pragma once
#include <cstdint>
#include <string>

namespace Featurix {

struct NetworkCap {
    bool supportCheckInfo = false;
};
struct CheckInfoCfg {
    std::string id;     // a new GUID
    std::string digest; // of its first 32 characters and the key, by Livecast::SHAEncrypt
};
struct ResponseStatus {
    int32_t code = 0;
};
struct ConfigCapXML { // both wait for the device. False: error and the last errors are set
    static bool GetCheckInfoCfg(NetworkCap& ability, uint32_t& error, int userID);
    static bool SetCheckInfoCfg(
        const CheckInfoCfg& info, ResponseStatus&, uint32_t& error, int userID); // 1111: wrong key
};

} // namespace Featurix
