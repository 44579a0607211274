#include "controller/Playback/PlaybackAbilityManager.h"

template <> KestPlayWindow::CPlaybackAbilityManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CPlaybackAbilityManager>::Instance()
{
    static KestPlayWindow::CPlaybackAbilityManager instance;
    return &instance;
}

namespace KestPlayWindow {

bool CPlaybackAbilityManager::IsReversePlaybackFull()
{
    for (const auto& [player, giveWay] : std::map(m_reverse)) // whoever hears of a pause may end another one
        if (giveWay && m_reverse.count(player) && giveWay()) m_reverse.erase(player);
    return !m_reverse.empty();
}

void CPlaybackAbilityManager::AddReversePlayback(const Rewindo::CBasePlayback* player, const GiveWay& giveWay)
{
    const auto [known, isNew] = m_reverse.emplace(player, giveWay);
    if (!isNew && giveWay) known->second = giveWay;
}

} // namespace KestPlayWindow
