// What the controller does when its player reports, and how its controls follow.
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/BaseCameraPlaybackController.h"

namespace KestPlayWindow {

using Controller = CBaseCameraPlaybackController;
using Event = CPlaybackRemoteEvent;

PlayFacts CBaseCameraPlaybackController::GetFacts() const
{
    PlayFacts facts{m_ability};
    facts.isEnabled = IsEnable();
    facts.isPlaying = IsPlaybacking();
    facts.isBusy = IsAbortToPlayback();
    facts.isReverse = IsReversePlaybacking();
    facts.isConverting = IsConvertPlaybacking();
    facts.isNormal = IsNormalPlaying();
    facts.speed = GetPlaybackSpeed();
    facts.isSound = m_element && m_element->GetType() == kest7310::AudioElement;
    facts.isSync = m_isSync;
    facts.isCloud = m_isCloud;
    facts.hasLast = HasLastPicture();
    facts.hasClips = m_playback.kind != device::cloudStorage;
    const int onNetworkDrive = 4;
    facts.takesTags =
        facts.isPlaying && !(m_player.GetCurrentFileType() == onNetworkDrive && m_player.IsGetStreamFromNAS());
    return facts;
}

bool CBaseCameraPlaybackController::Enter(PlayPhase::Phase phase)
{
    FollowOrder();
    const bool hadSound = IsSupportAudio(), isOver = phase == PlayPhase::Stopped || phase == PlayPhase::Unbound;
    const PlayFacts facts = GetFacts();
    if (phase == PlayPhase::Unbound) m_controls.Enter(PlayPhase::Stopped, facts);
    m_phase = phase;
    EnterControls(facts);
    if (isOver) m_progress.stop();
    if (isOver && m_window) m_window->setUpdatesEnabled(true);
    if (isOver) RemoveDisplayWindows();

    const QPointer<QObject> self = this;
    if (IsSupportAudio() != hadSound) {
        Event event(Event::SoundAllowed);
        event.SetSwitchFlag(!hadSound);
        emit SignalPlaybackEvent(event);
    }
    if (self && phase == PlayPhase::Unbound) emit SignalInitPlayState();
    if (self && phase == PlayPhase::Ready) emit SignalReadyPlayState();
    if (self && phase == PlayPhase::Playing) emit SignalPlaySpeedChanged(facts.speed);
    if (self && phase == PlayPhase::Playing) emit signalPlayBackToolBarShow();
    return self && Raise(&Controller::SignalPlayStateChanged);
}

void CBaseCameraPlaybackController::EnterControls(const PlayFacts& facts)
{
    m_controls.Enter(m_phase, facts);
    if (IsRestarting()) m_controls.Enter(PlayPhase::Restarting, facts);
}

bool CBaseCameraPlaybackController::EnterCurrent()
{
    return Enter(IsFrame() ? PlayPhase::Frame : IsPause() ? PlayPhase::Paused : PlayPhase::Playing);
}

void CBaseCameraPlaybackController::OnPlaybackEvent(const Event& event)
{
    const QPointer<QObject> self = this;
    Handle(event);
    if (self) m_clips.Follow();
    if (self && m_delegate) m_delegate->HandlePlaybackEvent(event);
}

void CBaseCameraPlaybackController::Handle(const Event& event)
{
    const int state = event.GetState();
    if ((state >= Event::Stopped && state <= Event::Failed) || state == Event::RuleSearchEnded) return OnEnd(event);
    if (state == Event::ClipNotStarted || state == Event::ClipNotSaved) return m_clips.TellLoss(event);
    if (!IsPlaybacking()) return; // it was stopped meanwhile

    switch (state) {
    case Event::Opening:
    case Event::SwitchesFile: Enter(PlayPhase::Opening); break;
    case Event::Started: OnStarted(); break;
    case Event::Positioned: OnPositioned(); break;
    case Event::Paused:
    case Event::SpeedChanged:
    case Event::NormalSpeed: EnterCurrent(); break;
    case Event::SingleFrame:
        m_ordered.Arrive();
        EnterCurrent();
        break;
    case Event::Resumed:
        if (EnterCurrent()) emit SignalCancelPause();
        break;
    case Event::SyncPaused:
        if (!m_isSync) break; // it plays alone by now
        m_controls.Enter(PlayPhase::SyncPaused, GetFacts());
        emit SignalSyncPause();
        break;
    case Event::SoundNotOpened: ShowFailure("OpeningSoundFailed", event); break;
    case Event::PictureSizeKnown: emit SignalPictureSizeChanged(); break;
    case Event::StreamKeyRefused:
        if (dynamic_cast<const kest7310::ICamera*>(m_element)) AskForStreamKey(m_element->GetID());
        break;
    case Event::StreamKeyNeeded:
        if (Raise(&Controller::SignalPlinqStreamKeyInput)) emit signalInputStreamKey({}, false);
        break;
    case Event::StreamInfo:
        emit signalStateAnalyzeResult(
            QByteArray(reinterpret_cast<const char*>(event.GetFiveValues().data()), int(sizeof event.GetFiveValues())));
        break;
    case Event::TimeLimitReached: OnTimeLimit(event); break;
    }
}

void CBaseCameraPlaybackController::OnClipChanged(bool isClipping)
{
    EnterControls(GetFacts());
    const QPointer<QObject> self = this;
    emit SignalRecordChanged(isClipping);
    if (self) emit SignalPlayStateChanged();
}

void CBaseCameraPlaybackController::OnStarted()
{
    m_isLossTold = false;
    m_ordered.Arrive();
    if (m_window) m_window->setUpdatesEnabled(false); // the player draws there
    m_progress.start();
    if (const auto volume = std::exchange(m_soundToOpen, {}); volume && OpenSound()) SetVolume(*volume);
    const QPointer<QObject> self = this;
    if (EnterCurrent() && Raise(&Controller::SignalPlaybackStarted, &Controller::signalRefreshFisheye)
        && std::exchange(m_showsTemperatures, false))
        SetShowTemperature(true); // again: it may play in another direction now
    if (self) RestoreRest();
}

void CBaseCameraPlaybackController::OnPositioned()
{
    m_ordered.Arrive();
    m_progress.start();
    if (EnterCurrent()) Raise(&Controller::SignalSwitchFile, &Controller::signalRefreshFisheye);
}

void CBaseCameraPlaybackController::OnEnd(const Event& event)
{
    Release();
    const QPointer<QObject> self = this;
    if (event.GetState() == Event::Failed) OnFailure(event);
    else m_isLossTold = false;
    if (!self) return;
    const bool isShown = m_phase != PlayPhase::Unbound && m_phase != PlayPhase::Ready; // else the next one is there
    if (!isShown || Enter(PlayPhase::Stopped)) emit SignalPlaybackStopped();
}

void CBaseCameraPlaybackController::OnFailure(const Event& event)
{
    const Fundo::Error::ErrorCode error{event.GetFirstErrorCode(), event.GetSecondErrorCode()};
    const bool isConsequence = m_isLossTold && error.module == 50 && (error.code == 1 || error.code == 2);
    const int quietModule = 62;
    if (!isConsequence) {
        m_isLossTold = error == device::streamLost;
        if (error.module != quietModule && !GetsRoom(error)) ShowFailure("PlaybackFailed", event);
    }
    if (Raise(&Controller::signalCloseFisheye)) emit signalPlaybackException(error.module, error.code);
}

void CBaseCameraPlaybackController::ShowFailure(const char* what, const Event& event)
{
    TellFailure(
        Window(), event.GetFileRecord().name, tr(what), {event.GetFirstErrorCode(), event.GetSecondErrorCode()});
}

void CBaseCameraPlaybackController::OnTimeLimit(const Event& event)
{
    const int minutes = 5;
    ShowInfo(Window(),
        PlainText(event.GetFileRecord().name) + ' '
            + tr("Kest-7310_Client.35af2e5612ca495d85e468991fe1f653.msg").arg(minutes));
    Pause(true);
}

void CBaseCameraPlaybackController::AskForStreamKey(const std::string& cameraID)
{
    const QPointer<QObject> self = this;
    emit SignalPlinqPlayException(device::wrongStreamKey.module, device::wrongStreamKey.code);
    if (self) emit signalInputStreamKey(cameraID, true);
}

void CBaseCameraPlaybackController::OnTimerout()
{
    const time_t time = GetOSDTime();
    if (time == -1 || !m_ordered.ShowsWanted()) return;
    const QPointer<QObject> self = this;
    if (std::exchange(m_isTimeNew, false)) emit SignalSetPlayTime(time);
    if (self) emit SignalUpdateOSDTime(time);
}

void CBaseCameraPlaybackController::LogStart()
{
    if (m_logged) return; // it plays on in another way
    m_logged = m_record;
    WriteLog(kest7310::OperationLogStruct::PlaybackStart, *m_logged);
}

void CBaseCameraPlaybackController::WriteLog(
    kest7310::OperationLogStruct::LogType type, const PlaybackFileRecord& record) const
{
    const bool isTask = record.elementType == kest7310::TaskElement;
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLog(type, record.deviceID,
        kest7310::Device::DeviceCategory(m_device.category), record.groupName, record.name,
        isTask ? kest7310::LocalLog::Task : kest7310::LocalLog::Camera, record.cameraID, {}, {}, {});
}

} // namespace KestPlayWindow
