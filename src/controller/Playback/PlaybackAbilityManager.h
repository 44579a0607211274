#pragma once
#include "Device/DeviceKinds.h"
#include "Device/Panorama.h"
#include "KestGUIToolkit/Singletons.h"
#include "Rewindo/Playback.h"
#include <set>

namespace KestPlayWindow {

class CPlaybackAbilityManager { // knows the players that play backwards: there is one at a time. GUI thread
public:
    bool IsReversePlaybackFull() const { return !m_reverse.empty(); }
    void AddReversePlayback(const Rewindo::CBasePlayback* player) { m_reverse.insert(player); }
    void RemoveReversePlayback(const Rewindo::CBasePlayback* player) { m_reverse.erase(player); }

    static bool IsSupportSynchronousPlayback(int reverseMode) { return reverseMode != device::onlyForwards; }
    static bool IsSupportEagleEye(const kest7310::ICamera* camera) // a panoramic view; waits for the device
    {
        return camera && device::PanoramaQuestion(*camera).Ask();
    }

private:
    std::set<const Rewindo::CBasePlayback*> m_reverse;
};

} // namespace KestPlayWindow
template <> KestPlayWindow::CPlaybackAbilityManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CPlaybackAbilityManager>::Instance();
