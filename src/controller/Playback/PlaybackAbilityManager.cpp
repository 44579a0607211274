#include "controller/Playback/PlaybackAbilityManager.h"

template <> KestPlayWindow::CPlaybackAbilityManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CPlaybackAbilityManager>::Instance()
{
    static KestPlayWindow::CPlaybackAbilityManager instance;
    return &instance;
}

namespace KestPlayWindow {

void CPlaybackAbilityManager::AddReversePlayback(const Rewindo::CBasePlayback* player)
{
    if (!m_reverse.contains(player)) m_reverse += player;
}

} // namespace KestPlayWindow
