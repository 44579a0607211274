/*
 * Lets a player be paused on request while its pane is not visible, and remembers that it was, so
 * that the next Show of the pane can say so.
 */
#include "ui/LiveView/Pane/GivingWay.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/InstantPlaybackController.h"
#include <QEvent>

namespace KestPlayWindow {

using Player = CInstantPlaybackController;

GivingWay::GivingWay(Player* player, QFrame* pane) : QObject(player), m_player(*player), m_pane(pane)
{
    player->SetGiveWay([this] { return Pause(); });
    connect(player, &Player::SignalPlayStateChanged, this, [this] {
        if (m_player.IsNormalPlaying()) m_hasGivenWay = false;
    });
    pane->installEventFilter(this);
}

// True means that the player does not play normally now: one that stood already grants it too, and
// its flag stays as it was.
bool GivingWay::Pause()
{
    if (m_pane->isVisible()) return false;
    if (m_player.IsNormalPlaying()) m_hasGivenWay = m_player.Pause(true);
    return !m_player.IsNormalPlaying();
}

bool GivingWay::eventFilter(QObject*, QEvent* event)
{
    // One that was stopped meanwhile is no longer paused and gets no message.
    if (event->type() == QEvent::Show && m_hasGivenWay && m_player.IsPause())
        ShowInfo(m_pane,
            PlainText(m_player.GetElement()->GetName()) + ": "
                + QObject::tr("Paused while another camera played backwards. Press play to go on"));
    return false;
}

} // namespace KestPlayWindow
