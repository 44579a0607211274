// What a camera has found in one picture, as the player hands it out.
#pragma once
#include <cstdint>

struct FRAME_INFO {
    int32_t width, height; // the size of the stream's picture
};
struct INTEL_TARGET {
    uint8_t reserved1[12];
    float x, y, width, height; // fractions of the picture
    uint8_t reserved2[8];
    uint8_t red, green, blue;
    uint8_t reserved3[2];
    uint8_t textLength; // in bytes
    char text[22];      // UTF-8, whatever code page the device has
    int32_t targetClass;
};
static_assert(sizeof(INTEL_TARGET) == 68);
struct _INTEL_INFO_EX {
    uint32_t count;
    INTEL_TARGET* targets;
};
