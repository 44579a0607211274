// The view that turns in the picture of a panoramic camera, live or recorded, by the port of its player.
#pragma once
#include <cstdint>

struct tagZARPE7SRTransformParam {
    // Right, down, 0, zoom: steps from the present view. A step is a quarter of a radian; a zoom of 1 halves what is
    // seen. What would lead beyond an end is taken off the values.
    float* values = nullptr;
    int64_t reserved = 0;
};

namespace Mediora {

struct CEagleEyeCtrl { // false: the last error is set
    // Command 1177 switches the view, which begins at the front; param: 20 bytes {on, 3 x 0, int32 0, 1, 0, 1}. Off
    // succeeds also where no view is on.
    bool EagleEyeSetParam(int port, int command, void* param);
    bool EagleEyeRotate(int port, tagZARPE7SRTransformParam* request);
};

} // namespace Mediora
