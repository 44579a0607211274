// What the controller does when its player reports, and how its controls follow.
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/PlaybackAbilityManager.h"
#include "controller/Playback/PlaybackController.h"

namespace KestPlayWindow {

PlayFacts CBaseCameraPlaybackController::GetFacts() const
{
    PlayFacts facts;
    facts.playing = IsPlaybacking();
    facts.aborting = IsAbortToPlayback();
    facts.enabled = IsEnable();
    facts.reverse = IsReversePlaybacking();
    facts.converting = m_player.IsConvertPlaybacking();
    facts.normal = !IsPause() && !IsFrame();
    facts.speed = GetPlaybackSpeed();
    facts.canReverse = m_ability.bSupportReversePlayback;
    facts.canConvert = m_ability.bSupportConvertPlayback;
    facts.canTag = m_ability.bSupportTag;
    facts.privacy = m_ability.bSupportPrivacyMask;
    facts.motion = m_ability.bSupportMotionSearch;
    facts.line = m_ability.bSupportLineCrossingSearch;
    facts.intrusion = m_ability.bSupportIntrusionSearch;
    facts.eagleEye = m_ability.bEagleEye;
    facts.clips = m_playback.kind != 8;
    facts.takesTags = facts.playing;
    facts.cloud = m_isCloud;
    return facts;
}

void CBaseCameraPlaybackController::Enter(PlayPhase::Phase phase)
{
    m_phase = phase;
    const PlayFacts facts = GetFacts();
    if (phase == PlayPhase::Unbound) m_controls.Enter(PlayPhase::Stopped, facts);
    m_controls.Enter(phase, facts);
    if (phase == PlayPhase::Playing) m_progress.start();
    if (phase == PlayPhase::Stopped || phase == PlayPhase::Unbound) m_progress.stop();
    emit SignalPlayStateChanged();
}

void CBaseCameraPlaybackController::EnterCurrent()
{
    Enter(IsFrame() ? PlayPhase::Frame : IsPause() ? PlayPhase::Paused : PlayPhase::Playing);
}

void CBaseCameraPlaybackController::OnPlaybackEvent(const CPlaybackRemoteEvent& event)
{
    const QPointer<QObject> self = this;
    switch (event.GetState()) {
    case 1: Enter(PlayPhase::Opening); break;
    case 2:
        EnterCurrent();
        if (self) emit SignalPlaybackStarted();
        break;
    case 4:
        EnterCurrent();
        m_progress.start();
        if (self) emit SignalSwitchFile();
        break;
    case 5:
    case 6:
    case 7:
        if (IsPlaybacking()) break;
        Enter(PlayPhase::Stopped);
        if (self) emit SignalPlaybackStopped();
        break;
    }
    if (self && m_delegate) m_delegate->HandlePlaybackEvent(event);
}

void CBaseCameraPlaybackController::OnTimerout()
{
    const time_t time = GetOSDTime();
    if (time != -1) emit SignalUpdateOSDTime(time);
}

} // namespace KestPlayWindow
