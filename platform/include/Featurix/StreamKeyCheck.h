// Asks a device whether a stream key is its own. The key doesn't travel: only a digest of it does.
#pragma once
#include "Featurix/ConfigCapXML.h"
#include <string>

namespace Featurix {

struct NetworkCap {
    bool supportCheckInfo = false;
};
struct CheckInfoCfg {
    std::string id;     // a new GUID
    std::string digest; // of the id's first 32 characters and the key, by Livecast::SHAEncrypt
};
struct ResponseStatus {
    int32_t code = 0;
};

} // namespace Featurix
