#pragma once

namespace Mediora {

struct PTZInfo { // where a camera looked when its picture was recorded, in degrees
    float pan = 0, tilt = 0, zoom = 1;
};

} // namespace Mediora
