// What the live video of a device or camera does by itself.
#pragma once
#include "Fundo/Fundo.h"
#include <vector>

namespace site {

struct LiveStream {
    // Of a device: it encrypts the video of all its cameras with one key. Empty: it doesn't.
    std::string key;
    // Of a camera: the cloud ends its pictures after so many seconds; 0: never.
    int timeLimit = 0;
    struct Notice { // as in Livecast::CPreviewObserver::Param
        int32_t type = 0, value = 0;
        Fundo::Error::ErrorCode error{4, 0};
    };
    std::vector<Notice> notices; // of a camera: what is added here, every preview that plays tells once
};

} // namespace site
