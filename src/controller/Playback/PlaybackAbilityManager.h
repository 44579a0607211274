#pragma once
#include "Device/DeviceKinds.h"
#include "KestGUIToolkit/Singletons.h"
#include "Rewindo/Playback.h"
#include <functional>
#include <map>

namespace KestPlayWindow {

// Knows the players that run backwards: there is one at a time. What stands still isn't among them. GUI thread.
class CPlaybackAbilityManager {
public:
    using GiveWay = std::function<bool()>; // pauses a player that nobody sees; false: somebody does
    // More than a question: it pauses the players that nobody sees, to make room. Ask it only before a start.
    bool IsReversePlaybackFull();
    void AddReversePlayback(const Rewindo::CBasePlayback* player, const GiveWay& giveWay = {});
    void RemoveReversePlayback(const Rewindo::CBasePlayback* player) { m_reverse.erase(player); }

    static bool IsSupportSynchronousPlayback(int reverseMode) { return reverseMode != device::onlyForwards; }

private:
    std::map<const Rewindo::CBasePlayback*, GiveWay> m_reverse;
};

} // namespace KestPlayWindow
template <> KestPlayWindow::CPlaybackAbilityManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CPlaybackAbilityManager>::Instance();
