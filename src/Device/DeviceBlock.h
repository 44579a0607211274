// Configuration that a device keeps for a channel as a block of bytes. The calls wait for the device: they are for the
// background. A failure is logged and left as the last error.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

namespace device {

struct DeviceBlock {
    uint32_t read, write; // command numbers
    uint32_t size;        // in bytes
    enum Kind : uint8_t {
        Standard, // by the STD calls; it begins with its size
        Sized,    // by the DVR calls; it begins with its size
        Plain     // by the DVR calls; without a size
    } kind = Standard;
};
constexpr DeviceBlock thermometryBlock{6771, 6772, 1044}, statusBlock{1191, 0, 104, DeviceBlock::Sized},
    trackingBlock{3228, 3229, 68, DeviceBlock::Sized}, zoomBlock{293, 292, 8, DeviceBlock::Plain},
    zeroChannelBlock{1107, 1106, 76, DeviceBlock::Plain}, fisheyeBlock{3211, 3212, 68, DeviceBlock::Plain},
    clockBlock{118, 0, 24, DeviceBlock::Plain}, portMappingBlock{6111, 0, 360, DeviceBlock::Plain};

std::string ReadBlock(int userID, int channel, const DeviceBlock& block); // empty on failure
// Writes back what it has read, after the change. Nothing is written after a failed read.
bool ChangeBlock(
    int userID, int channel, const DeviceBlock& block, const std::function<void(std::string& bytes)>& change);

// Logs why a call to the device SDK has failed, and makes it the last error. Right after that call, on its thread.
void ReportFailure(const char* call);

} // namespace device
