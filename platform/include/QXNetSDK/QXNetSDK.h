// The network SDK of the devices, called by login handle. A call that fails leaves its error to the calling thread.
#pragma once
#include <cstdint>

uint32_t NET_DVR_GetLastError(); // 7: there is no connection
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

struct NET_DVR_UPNP_PORT { // how a router in front of the device hands a port on
    uint32_t enabled;
    uint16_t internalPort, externalPort;
    uint32_t status; // 3: in effect
    char externalAddress[304];
};
struct NET_DVR_UPNP_NAT_STATE {
    NET_DVR_UPNP_PORT ports[12]; // 0 HTTP, 2 RTSP
    uint8_t reserved[200];
};
static_assert(sizeof(NET_DVR_UPNP_NAT_STATE) == 3992);
bool NET_DVR_GetUpnpNatState(int userID, void* state); // NET_DVR_UPNP_NAT_STATE

// STD blocks of settings. The condition is the channel, 4 bytes. A block is written by the command after the one that
// reads it.
bool NET_DVR_GetSTDConfig(int userID, uint32_t command, const SdkConfigRequest& request);
bool NET_DVR_SetSTDConfig(int userID, uint32_t command, const SdkConfigRequest& request);

// DVR blocks of settings, each with a size of its own. Channel -1: the device itself. Block 118 is its clock:
// year, month, day, hour, minute, second, each as uint32.
bool NET_DVR_GetDVRConfig(int userID, uint32_t command, int channel, void* buffer, uint32_t size, uint32_t* returned);
// Error 3505: a camera that isn't zoomed out can't follow people (command 3229).
bool NET_DVR_SetDVRConfig(int userID, uint32_t command, int channel, const void* buffer, uint32_t size);
// Asks for all channels at once. Command 6189, the record states: the condition has 2,252 bytes, its size first; the
// output 490,264; the byte at 404 + (channel - 1) * 892 is 1 while the device records that channel, from 1 to 512.
bool NET_DVR_GetDeviceConfig(int userID, uint32_t command, uint32_t count, const void* condition,
    uint32_t conditionSize, void* status, void* output, uint32_t outputSize);

// Turns a channel of the device SDK into that of the HTTP API, or back. Waits for the device; -1: it has none.
int NET_DVR_SDKChannelToKorva(int userID, int channel, bool toKorva);

using SdkDataFun = void (*)(uint32_t type, const void* data, uint32_t size, void* user); // on a thread of the SDK
// Begins a talk through one of the device's loudspeakers, with mode 1. The callback gets what the device hears. Returns
// a handle, or -1.
int NET_DVR_StartVoiceCom_V30(int userID, uint32_t voiceChannel, uint32_t mode, SdkDataFun callback, void* user);
bool NET_DVR_StopVoiceCom(int handle); // no callback follows
// Type 1: the electric lock, 4: the alarm lamp; number 1; command 1: on, 0: off.
bool NET_DVR_AlarmHostAssistantControl(int userID, uint32_t type, uint32_t number, uint32_t command);
