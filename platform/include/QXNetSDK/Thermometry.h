// The points at which a thermal camera measures on request: their values, and how a point goes.
#pragma once
#include "QXNetSDK/QXNetSDK.h"

struct NET_VCA_POINT { // fractions of the picture
    float x, y;
};
struct NET_SDK_MANUAL_THERMOMETRY { // little-endian; offsets in the comments
    uint32_t size;                  // 1,240; 0: no record
    uint32_t channel;
    uint8_t reserved1[8];
    uint8_t unit, dataState; // 16: 0 Celsius, 1 Fahrenheit, 2 Kelvin; 17: 2 = last record of a batch
    uint8_t reserved2[6];
    uint8_t ruleID, enabled; // 24: 0 = there are none; 25
    uint8_t reserved3[34];
    uint8_t ruleType; // 60: 0 point, 1 box, 2 line
    uint8_t reserved4[3];
    float pointTemperature; // 64
    NET_VCA_POINT point;    // 68
    uint8_t reserved5[20];
    float maxTemperature, minTemperature, averageTemperature, temperatureDifference; // 96
    uint32_t regionPoints;                                                           // 112
    NET_VCA_POINT region[10];                                                        // 116
    uint8_t reserved6[1044];
};
static_assert(sizeof(NET_SDK_MANUAL_THERMOMETRY) == 1240);

// Command 6706: records of 1,240 bytes, a batch each second, on a thread of the SDK. The condition is {72, channel}, 72
// bytes. The points go with the last stream of their camera. Returns a handle, -1 on failure.
int NET_DVR_StartRemoteConfig(
    int userID, uint32_t command, const void* condition, uint32_t size, SdkDataFun callback, void* user);
// Returns when no callback runs any more, or at once from inside one.
bool NET_DVR_StopRemoteConfig(int handle);

bool NET_DVR_STDControl(int userID, uint32_t command, const SdkConfigRequest& request); // 6778: {72, channel, point}
