// What the player measures in the pictures of thermal cameras.
#pragma once
#include <cstdint>

struct AdditionDataInfo { // what a stream carries beside its pictures
    int32_t type = 0;
    int32_t size = 0; // in bytes; values of a thermal camera's rules have 8,540
    const char* data = nullptr;
};

namespace Mediora {

struct TemperatureData {
    float max = 0, min = 0, average = 0, difference = 0, current = 0;
    int32_t unit = 0; // 0 Celsius, 1 Fahrenheit, 2 Kelvin
    uint8_t valid = 0;
    int32_t ruleType = 0; // 1 area, 2 line, 3 point, which has only a current value
};

} // namespace Mediora
