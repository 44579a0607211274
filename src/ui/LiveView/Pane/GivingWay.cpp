#include "ui/LiveView/Pane/GivingWay.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "controller/Playback/PlaybackAbilityManager.h"
#include <QEvent>

namespace KestPlayWindow {

using Player = CInstantPlaybackController;

GivingWay::GivingWay(Player* player, QFrame* pane) : QObject(player), m_player(*player), m_pane(pane)
{
    connect(player, &Player::SignalPlayStateChanged, this, &GivingWay::Follow);
    pane->installEventFilter(this);
}

void GivingWay::Follow()
{
    if (!m_player.IsNormalPlaying()) return;
    const bool wantsAgain = std::exchange(m_hasGivenWay, false);
    if (!m_player.IsReversePlaybacking()) return;
    auto* players = KestGUIToolkit::CUiSingleton<CPlaybackAbilityManager>::Instance();
    if (!wantsAgain || !players->IsReversePlaybackFull())
        return players->AddReversePlayback(m_player.GetPlayback(), [this] { return Pause(); });
    m_hasGivenWay = m_player.Pause(true);
    showInfo(m_pane, Player::tr("NoMoreCameraCanBeAllowedForReversePlayback"));
}

bool GivingWay::Pause()
{
    if (m_pane->isVisible()) return false;
    if (m_player.IsNormalPlaying()) m_hasGivenWay = m_player.Pause(true);
    return !m_player.IsNormalPlaying();
}

bool GivingWay::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::Show && m_hasGivenWay && m_player.IsPause())
        showInfo(m_pane,
            plainText(m_player.GetElement()->GetName()) + ": "
                + QObject::tr("Paused while another camera played backwards. Press play to go on."));
    return false;
}

} // namespace KestPlayWindow
