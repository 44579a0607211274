#pragma once
#include "Device/DeviceKinds.h"
#include "KestGUIToolkit/Singletons.h"
#include "Rewindo/Playback.h"
#include <QList>

namespace KestPlayWindow {

// Knows the players that play backwards: there is one at a time. GUI thread.
class CPlaybackAbilityManager {
public:
    bool IsReversePlaybackFull() const { return !m_reverse.isEmpty(); }
    void AddReversePlayback(const Rewindo::CBasePlayback* player);
    void RemoveReversePlayback(const Rewindo::CBasePlayback* player) { m_reverse.removeOne(player); }

    static bool IsSupportSynchronousPlayback(int reverseMode) { return reverseMode != device::onlyForwards; }

private:
    QList<const Rewindo::CBasePlayback*> m_reverse;
};

} // namespace KestPlayWindow
template <> KestPlayWindow::CPlaybackAbilityManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CPlaybackAbilityManager>::Instance();
