#pragma once
#include "Device/DeviceKinds.h"
#include "KestGUIToolkit/Singletons.h"
#include "Rewindo/Playback.h"
#include <functional>
#include <map>

namespace KestPlayWindow {

// Knows the players that play backwards: there is one at a time. GUI thread.
class CPlaybackAbilityManager {
public:
    using GiveWay = std::function<bool()>; // pauses a player that nobody sees; false: somebody does
    bool IsReversePlaybackFull();          // for one that wants to begin: whoever can give way does so
    void AddReversePlayback(const Rewindo::CBasePlayback* player, const GiveWay& giveWay = {});
    void RemoveReversePlayback(const Rewindo::CBasePlayback* player) { m_reverse.erase(player); }

    static bool IsSupportSynchronousPlayback(int reverseMode) { return reverseMode != device::onlyForwards; }

private:
    std::map<const Rewindo::CBasePlayback*, GiveWay> m_reverse;
};

} // namespace KestPlayWindow
template <> KestPlayWindow::CPlaybackAbilityManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CPlaybackAbilityManager>::Instance();
