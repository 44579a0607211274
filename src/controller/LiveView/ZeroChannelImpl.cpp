/*
 * Reads and changes, in a block of the device's data, which place of the joint picture is
 * enlarged.
 */
#include "controller/LiveView/ZeroChannelImpl.h"
#include "Device/DeviceBlock.h"
#include <cstring>

namespace KestPlayWindow {

bool CZeroChannelImpl::GetZeroState(float& x, float& y, bool& isEnlarged, bool& hasNoCameras) const
{
    const std::string bytes = device::ReadBlock(m_login, m_channel, device::zeroChannelBlock);
    if (bytes.empty()) return false;
    std::memcpy(&x, &bytes[4], sizeof x);
    std::memcpy(&y, &bytes[8], sizeof y);
    hasNoCameras = bytes[13] == 0;
    // Without cameras the picture counts as enlarged, whatever byte 12 says.
    isEnlarged = bytes[12] == 1 || hasNoCameras;
    return true;
}

bool CZeroChannelImpl::SetZeroState(float x, float y, bool isEnlarged) const
{
    // Only bytes 4 to 12 are written here; byte 13, which tells whether there are cameras, is left
    // alone.
    return device::ChangeBlock(m_login, m_channel, device::zeroChannelBlock, [=](std::string& bytes) {
        const float place[]{x, y};
        std::memcpy(&bytes[4], place, sizeof place);
        bytes[12] = isEnlarged;
    });
}

} // namespace KestPlayWindow
