// A recorder's cameras in one picture, of which one can be enlarged. Both calls wait for the device; false: the last
// error is set.
#pragma once

namespace KestPlayWindow {

class CZeroChannelImpl {
public:
    CZeroChannelImpl(int login, int channel) : m_login(login), m_channel(channel) {}
    // The place is a fraction of the picture: there is the camera. Without cameras nothing else can be shown.
    bool GetZeroState(float& x, float& y, bool& isEnlarged, bool& hasNoCameras) const;
    bool SetZeroState(float x, float y, bool isEnlarged) const;

private:
    const int m_login, m_channel;
};

} // namespace KestPlayWindow
