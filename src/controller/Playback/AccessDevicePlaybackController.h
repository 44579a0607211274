#pragma once
#include "Rewindo/Playback.h"
#include <QObject>

namespace KestPlayWindow {

// Plays what the camera of an access device has recorded, by time. It asks for no right and tells nothing.
class AccessDevicePlaybackController : public QObject {
public:
    using QObject::QObject;
    bool StartPlaybackByTime(const kest7310::ICamera* camera, const int64_t& begin, const int64_t& end, HWND window)
    {
        return m_player.startPlaybackForAccessDeviceByTime(camera, begin, end, window);
    }
    void StopPlayback() { m_player.stopPlaybackForAccessDevice(); }
    int64_t GetPlayOSDTime() const { return m_player.getPlayOSDTime(); } // time of the picture shown; -1: none

private:
    Rewindo::CAccessDevicePlaybackCamera m_player;
};

} // namespace KestPlayWindow
