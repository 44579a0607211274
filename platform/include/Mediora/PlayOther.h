#pragma once

namespace Mediora {

struct PlayOther {
    // Whether this computer can unfold fisheye pictures, by itself or with help in decoding.
    static bool isSupportFisheye(bool& supported, bool decode);
};

} // namespace Mediora
