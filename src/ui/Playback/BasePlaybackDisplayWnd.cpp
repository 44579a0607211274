#include "ui/Playback/BasePlaybackDisplayWnd.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/Playback/PlaybackMenuManager.h"

namespace KestPlayWindow {

CBasePlaybackDisplayWnd::CBasePlaybackDisplayWnd(CPlaybackMenuManager* menu, QWidget* parent)
    : CBasePlayDisplayWnd(parent), m_menu(menu)
{
    connect(menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered, this,
        &CBasePlaybackDisplayWnd::OnBasePlaybackDisplayMenu);
}

void CBasePlaybackDisplayWnd::SetPlaybackController(CAbstractPlaybackController* controller)
{
    CBasePlayDisplayWnd::SetPlaybackController(controller);
    m_player = qobject_cast<CBaseCameraPlaybackController*>(controller);
    if (!m_player) return;
    m_player->SetDisplayWnd(this);
    connect(m_player, &CBaseCameraPlaybackController::signalStateAnalyzeResult, this,
        &CBasePlaybackDisplayWnd::signalAnalyzeResult);
}

void CBasePlaybackDisplayWnd::OnBasePlaybackDisplayMenu(PlaybackMenuParam choice)
{
    if (!m_player) return;
    switch (choice.action) {
    case PlaybackMenuParam::BackPlay: return PlayBackwards();
    case PlaybackMenuParam::Play: return PlayForwards();
    case PlaybackMenuParam::Pause: return void(m_player->Pause(!m_player->IsPause()));
    case PlaybackMenuParam::Stop:
        return m_player->CBaseCameraPlaybackController::StopPlayback(); // it keeps the records
    case PlaybackMenuParam::FastForward: return void(m_player->Fast());
    case PlaybackMenuParam::SlowForward: return void(m_player->Slow());
    case PlaybackMenuParam::SingleFrameReverse:
    case PlaybackMenuParam::SingleFrame: return void(m_player->Frame());
    case PlaybackMenuParam::Sound:
        return m_player->IsOpenSound() ? m_player->CloseSound() : void(m_player->OpenSound());
    default: return;
    }
}

void CBasePlaybackDisplayWnd::PlayBackwards()
{
    const time_t seen = m_player->GetOSDTime(), end = QDate(7999, 12, 31).startOfDay().toSecsSinceEpoch();
    if (m_player->IsSequencePlaybacking()) m_player->StartReversePlayback(seen, false);
    else if (m_player->IsPause()) m_player->Pause(false);
    else if (m_player->IsReversePlaybacking()) m_player->Normal();
    else m_player->StartReversePlayback(seen == -1 ? end : seen, false);
}

void CBasePlaybackDisplayWnd::PlayForwards()
{
    const bool isForward = m_player->IsSequencePlaybacking() && !m_player->IsConvertPlaybacking();
    if (!isForward) m_player->StartSequencePlayback(m_player->GetOSDTime(), true); // after a stop it goes on from there
    else if (m_player->IsPause()) m_player->Pause(false);
    else m_player->Normal();
}

} // namespace KestPlayWindow
