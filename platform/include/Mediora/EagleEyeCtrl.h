// The view that turns in the picture of a panoramic camera, live or recorded, by the port of its player.
#pragma once
#include <cstdint>

struct tagZARPE7SRTransformParam {
    // To the side, up or down, 0, zoom: steps from the present view. 8 pi and 4 pi are those of a drag over all of the
    // picture; a direction that is held has up to 0.00455, every 30 ms. A zoom of 1 halves what is seen. How far the
    // view has come is written back, as drags count.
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
