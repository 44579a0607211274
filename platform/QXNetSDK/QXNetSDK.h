// The network SDK of the devices, called by login handle. A call that fails leaves its error to the calling thread.
#pragma once
#include <cstdint>

uint32_t NET_DVR_GetLastError(); // 7: no connection
// False: the device has given no code of its own, both stay untouched.
bool NET_DVR_GetLastErrorModelCode(int* modelCode, int* selfCode);

struct SdkConfigRequest { // what a call doesn't need stays zero
    const void* condition = nullptr;
    uint32_t conditionSize = 0;
    const void* input = nullptr;
    uint32_t inputSize = 0;
    void* output = nullptr;
    uint32_t outputSize = 0;
};
struct NET_DVR_FACELIB_COND { // where an upload of faces goes, little-endian
    uint32_t size;
    char libraryID[256]; // ends at the first zero, if there is one
    uint8_t reserved[128];
};
static_assert(sizeof(NET_DVR_FACELIB_COND) == 388);

// The condition is the channel, 4 bytes. The number to write a block with follows the one to read it with.
bool NET_DVR_GetSTDConfig(int userID, uint32_t command, const SdkConfigRequest& request);
bool NET_DVR_SetSTDConfig(int userID, uint32_t command, const SdkConfigRequest& request);

// Channel -1: the device itself. Block 118 is its clock: year, month, day, hour, minute, second, each as uint32.
bool NET_DVR_GetDVRConfig(int userID, uint32_t command, int channel, void* buffer, uint32_t size, uint32_t* returned);
// Of all channels at once. Command 6189, the record states: the condition is 2,252 bytes and begins with that size, the
// output 490,264; the byte at 404 + (channel - 1) * 892 is 1 while the device records that channel, from 1 to 512.
bool NET_DVR_GetDeviceConfig(int userID, uint32_t command, uint32_t count, const void* condition,
    uint32_t conditionSize, void* status, void* output, uint32_t outputSize);
