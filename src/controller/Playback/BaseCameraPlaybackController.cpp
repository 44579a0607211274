/*
 * Turns what a user asks for into a PlayOrder: a start or step copies the current order, changes
 * the copy, checks rights and the place for backward playback, and hands it to m_ordered. That
 * object calls back into StartPlayer when the player can take the order, and then reports to
 * OnStartOrdered, OnSeekOrdered or Follow, which bring controls, messages and log into line.
 * Notices of the player pass m_ordered first and go out as SignalPlaybackEvent if it doesn't keep
 * them. A signal may lead a listener to delete the controller, so code that goes on after one
 * checks a QPointer or the result of Raise or Enter. An element has to be set by SetPlaybackParams
 * before a start can succeed.
 */
#include "controller/Playback/BaseCameraPlaybackController.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "Device/Panorama.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/PlaybackAbilityManager.h"

namespace KestPlayWindow {

// Keeps the players that hold a place for backward playback. MayStart and FollowOrder enter this
// one there, perhaps several times in a row.
static auto* Backwards() { return KestGUIToolkit::CUiSingleton<CPlaybackAbilityManager>::Instance(); }

CBaseCameraPlaybackController::CBaseCameraPlaybackController(QObject* parent, bool playerOption)
    : CBaseCameraPlaybackController(parent, std::make_unique<Rewindo::CPlaybackCamera>(playerOption))
{
}

// Members are built in the order of their declaration, not of this list: the listener, the player,
// m_ordered, then m_clips. So m_ordered may bind m_player here, while its callbacks may use
// m_clips only once they are called. It also means that the listener outlives the player.
CBaseCameraPlaybackController::CBaseCameraPlaybackController(
    QObject* parent, std::unique_ptr<Rewindo::CBasePlayback> player)
    : CAbstractPlaybackController(parent), m_delegate(new CCameraPlaybackDelegate(this)),
      m_listener([this](const Notice& notice) {
          // What m_ordered takes belongs to its own dealings with the player, such as a restart,
          // and nobody else hears of it.
          const CPlaybackRemoteEvent event(notice);
          if (!m_ordered.Take(event)) emit SignalPlaybackEvent(event);
      }),
      m_ownPlayer(std::move(player)),
      m_ordered(m_player,
          {[this](const PlayOrder& order, time_t place) { return StartPlayer(order, place); },
              [this](bool isSought) { OnSeekOrdered(isSought); }, [this](bool isDone) { Follow(isDone); },
              [this](bool isStarted, bool isLate) { OnStartOrdered(isStarted, isLate); },
              [this](bool isHidden) { HidePictures(isHidden); }, [this] { m_clips.EndFile(); }})
{
    m_progress.setInterval(300);
    connect(&m_progress, &QTimer::timeout, this, &CBaseCameraPlaybackController::OnTimerout);
    // Connected before anybody outside can be, so the controller's own state is up to date when
    // other listeners in this thread get the event.
    connect(this, &CBaseCameraPlaybackController::SignalPlaybackEvent, this,
        &CBaseCameraPlaybackController::OnPlaybackEvent);
    connect(&m_clips, &PlaybackClips::SignalChanged, this, &CBaseCameraPlaybackController::OnClipChanged);
    // Comes after the connections, so that no notice finds them missing.
    m_player.RegisterObserver(&m_listener);
    Enter(PlayPhase::Unbound);
}

CBaseCameraPlaybackController::~CBaseCameraPlaybackController()
{
    blockSignals(true); // whoever listens may be half gone
    // The player is stopped while the members that Clear uses still exist. The class is named
    // because an override in a derived class can't run any more.
    CBaseCameraPlaybackController::Clear();
    m_player.AsyncUnregisterObserver(&m_listener);
}

bool CBaseCameraPlaybackController::SetPlayerParams(
    HWND window, kest7310::IElement* element, const Rewindo::PlaybackFiles& files)
{
    // The cast isn't checked. It holds for the player of the public constructor; a class that
    // hands in another kind has to override this method.
    return static_cast<Rewindo::CPlaybackCamera&>(m_player).SetParams(window, element, files);
}

// Without a window or an element it returns false and changes nothing, not even the flag. If the
// player refuses the parameters, the old camera is forgotten as well, so the controller never
// shows one camera while it names another.
bool CBaseCameraPlaybackController::SetPlaybackParams(
    kest7310::IElement* element, const Rewindo::PlaybackFiles& files, bool flag, bool askAbilities)
{
    if (!m_window || !element) return false;
    m_flag = flag;
    const QPointer<QObject> self = this;
    // Runs while m_record still names the old camera. Its signals may delete this or the window,
    // so both are checked again.
    StopPlayback();
    if (!self || !m_window) return false;
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(element);
    // An element that is no camera gives null here, which clears the abilities of the camera
    // before it. A camera already asked isn't asked twice.
    if (askAbilities && camera != m_asked) InitCameraAbility(camera);
    if (!SetPlayerParams(m_window->winId(), element, files)) {
        m_element = nullptr;
        m_record = {};
        TellFailure(Window(), {}, {});
        if (Enter(PlayPhase::Unbound)) emit SignalParamChanged();
        return false;
    }
    SetPlace(-1);
    m_element = element;
    m_record = element->GetPlaybackFileRecord();
    m_device = element->GetDeviceRecord();
    // Clears the copy; the element keeps its own record.
    m_device.password.clear();
    m_playback = camera ? camera->GetPlaybackRecord() : CameraPlaybackRecord();
    m_eagleEyeBlock = camera ? camera->GetChannelData().eagleEyeBlock : std::array<int32_t, 4>();
    m_isTimeNew = true;
    // If a listener deletes this, Raise gives false and Enter isn't reached. The result is then
    // false although the player has taken the parameters.
    return Raise(&CBaseCameraPlaybackController::SignalParamChanged) && Enter(PlayPhase::Ready);
}

// Null clears the abilities and asks nothing. For a cloud device nothing is asked either; it keeps
// just the mark for its device type. For others, the record gives first values at once, and the
// answers come in later one by one.
void CBaseCameraPlaybackController::InitCameraAbility(const kest7310::ICamera* camera)
{
    m_asked = camera;
    QObject* const owner = m_question.Renew();
    m_ability = {};
    const ElementDeviceRecord device = camera ? camera->GetDeviceRecord() : ElementDeviceRecord();
    m_isCloud = device.accessMode == device::cloud;
    m_ability.bDeviceTypeListed = CheckDeviceType(device.deviceType);
    if (!camera || m_isCloud) return;
    m_ability.bSupportReversePlayback = device.reverseMode != device::onlyForwards;
    m_ability.bSupportEagleEye = device::IsPanorama(*camera);
    const auto ask = [=](const auto& question) {
        const auto insist = [question] { // one answer may get lost, and the user would miss a tool
            // An old noAnswer would look like the result of this question and cause a needless
            // second one.
            Fundo::Error::SetLastError({});
            const Answer answer = question();
            return Fundo::Error::GetLastError() == device::noAnswer ? question() : answer;
        };
        // The question runs in the background, while the answer is a function that is applied to
        // this controller. The controls are worked out again after each answer, so one slow
        // question doesn't hold up the tools of the others.
        InBackground(owner, insist, [=](const Answer& answer) {
            answer(*this);
            EnterControls(GetFacts());
            emit SignalPlayStateChanged();
        });
    };
    // Login and channel are read now and copied, so the background work doesn't touch the camera,
    // which may be gone by then.
    for (const Question question : questions)
        ask([=, login = camera->GetUserID(0), channel = camera->GetChannelNo()] { return question(login, channel); });
    ask([panorama = device::PanoramaQuestion(*camera)] { return Ask(panorama); });
}

void CBaseCameraPlaybackController::Clear()
{
    const QPointer<QObject> self = this;
    StopPlayback();
    // Raised before m_record is emptied, since listeners need the camera's ID.
    if (self) emit SignalAboutToClear(m_record.cameraID);
    if (!self) return;
    m_player.DisableParams();
    SetPlace(-1);
    m_record = {};
    m_element = nullptr;
    m_isTimeNew = false;
    // Also resets m_asked, so the same camera is asked anew when it comes back.
    InitCameraAbility(nullptr);
    if (Enter(PlayPhase::Unbound)) emit SignalParamChanged();
}

bool CBaseCameraPlaybackController::IsAllowed(Check check) { return check(m_record.cameraID, Window(), true); }

void CBaseCameraPlaybackController::ShowFailure(const char* what)
{
    TellFailure(Window(), m_record.name, what ? tr(what) : QString());
}

// Types 1 to 3 of the camera's record become 0 to 2 for the player, and whatever else becomes -1:
// 2 gives 1, 0 gives -1. Backwards, the parameters for synchronous play, the panoramic view and
// the smaller picture keep their defaults, even if the order still holds a smaller picture.
Rewindo::PlaybackParam CBaseCameraPlaybackController::MakeParam(const PlayOrder& order, time_t place) const
{
    Rewindo::PlaybackParam param;
    param.startTime = place;
    param.privacy = order.isUnmasked;
    param.streamType = m_playback.streamType >= 1 && m_playback.streamType <= 3 ? m_playback.streamType - 1 : -1;
    if (order.isReverse) return param; // recorders transcode forwards only
    param.syncPlayback = m_isSync;
    param.eagleEye = m_ability.bSupportEagleEye && !order.smaller;
    param.eagleEyeBlock = m_eagleEyeBlock;
    if (!order.smaller) return param;
    param.option = true;
    param.resolution = order.smaller->resolution;
    param.bitRate = order.smaller->bitRate;
    param.frameRate = order.smaller->frameRate;
    return param;
}

bool CBaseCameraPlaybackController::StartSequencePlayback(time_t start, bool)
{
    PlayOrder order = GetOrder();
    // Already playing so: another time is a matter for SetPlaybackTime. From backwards or from a
    // smaller picture it does start anew.
    if (IsPlaybacking() && !order.isReverse && !order.smaller) return false;
    order.Run(false);
    order.smaller.reset();
    return Start(order, start);
}

bool CBaseCameraPlaybackController::StartReversePlayback(time_t start, bool)
{
    // The smaller picture stays in the order though it isn't used backwards; StartSequencePlayback
    // drops it.
    PlayOrder order = GetOrder();
    if (IsPlaybacking() && order.isReverse) return false;
    order.Run(true);
    return Start(order, start);
}

bool CBaseCameraPlaybackController::StartConvertPlayback(int resolution, int bitRate, int frameRate, time_t start)
{
    PlayOrder order = GetOrder();
    order.Run(false);
    order.smaller = {resolution, bitRate, frameRate};
    return Start(order, start);
}

bool CBaseCameraPlaybackController::RestartPrivacyPlayback(bool privacy, time_t start)
{
    PlayOrder order = GetOrder();
    order.isUnmasked = privacy;
    if (!m_element || !IsAllowed(CheckPrivacyMaskPermission)) return false;
    // If the playback stands still at this very time, the same picture has to come back with the
    // other masking, so it restarts with no picture further. Otherwise it is an ordinary start at
    // that time.
    const bool isSeen = order.standsStill && start == GetPlace();
    return isSeen ? Restart(order, 0) : Start(order, start);
}

bool CBaseCameraPlaybackController::Start(const PlayOrder& order, time_t place)
{
    return MayStart(order) && m_ordered.Start(order, place);
}

bool CBaseCameraPlaybackController::Restart(const PlayOrder& order, int further)
{
    if (!MayStart(order) || !m_ordered.Restart(order, further)) return false;
    if (IsRestarting()) TellRestart();
    return true;
}

void CBaseCameraPlaybackController::TellRestart()
{
    // Goes to the controls directly and leaves m_phase as it is, because a restart is an interlude
    // in the present phase.
    m_controls.Enter(PlayPhase::Restarting, GetFacts());
    emit SignalPlayStateChanged();
}

// Takes a place for backward playback as a side effect, so call it only right before the order is
// given. An order that already runs backwards holds its place and isn't counted against the limit
// again.
bool CBaseCameraPlaybackController::MayStart(const PlayOrder& order)
{
    if (!m_element || !IsAllowed(CheckRemotePlaybackPermission)) return false;
    if (!order.isReverse || GetOrder().isReverse) return true;
    if (Backwards()->IsReversePlaybackFull()) {
        ShowInfo(Window(), tr("NoMoreCameraCanBeAllowedForReversePlayback"));
        return false;
    }
    Backwards()->AddReversePlayback(&m_player); // at once: the player may be busy
    return true;
}

// Brings the place into line with the order that holds now. After a failed turn to backwards the
// old order is forwards again, and the place taken in MayStart is given back.
void CBaseCameraPlaybackController::FollowOrder()
{
    if (GetOrder().isReverse) Backwards()->AddReversePlayback(&m_player);
    else Backwards()->RemoveReversePlayback(&m_player);
}

bool CBaseCameraPlaybackController::StartPlayer(const PlayOrder& order, time_t place)
{
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(m_element);
    m_player.setDeviceIsEagle(camera && device::IsPanorama(*camera));
    m_player.SetPlinqSession(m_device.accessMode == device::cloud ? m_session : std::string());
    // Carries the sound over a change of direction. Playing at volume 40 and turned round, it
    // keeps 40; turned again before the sound has opened, it finds 40 in m_soundToOpen. If nothing
    // plays, nothing is carried over. The member is set only after a successful start, so a
    // refusal leaves it alone.
    auto sound = IsPlaybacking() ? m_soundToOpen : std::nullopt;
    if (IsOpenSound()) sound = GetVolume();
    m_clips.EndFile();
    m_player.SetSelectInfoToDraw(m_selection.first, m_selection.second);
    // Stands before the start, so that the first notice of the new playback can't come before the
    // bridge expects it.
    m_listener.notices.Begin();
    const Rewindo::PlaybackParam param = MakeParam(order, place);
    if (order.isReverse ? !m_player.StartReversePlayback(param) : !m_player.StartSequencePlayback(param, true)) {
        m_listener.notices.Refused();
        return false;
    }
    m_soundToOpen = sound;
    return true;
}

// Late means that the order had to wait and its caller was already told true. If that start then
// fails in the phase Ready, the failure goes out as an event, like one of the player's. Other
// failures are shown here, unless room is made for another try. If the old playback still runs,
// its phase is entered again.
void CBaseCameraPlaybackController::OnStartOrdered(bool isStarted, bool isLate)
{
    FollowOrder();
    if (!isStarted) m_toRestore.reset();
    if (!isStarted && isLate && m_phase == PlayPhase::Ready) { // somebody waits for the first picture
        Notice failure;
        failure.state = CPlaybackRemoteEvent::Failed;
        failure.record = m_record;
        failure.error = Fundo::Error::GetLastError();
        return emit SignalPlaybackEvent(CPlaybackRemoteEvent(failure));
    }
    if (isStarted) {
        LogStart();
        return IsRestarting() ? TellRestart() : void(Enter(PlayPhase::Opening));
    }
    if (!GetsRoom(Fundo::Error::GetLastError())) ShowFailure("PlaybackFailed");
    if (IsPlaybacking()) EnterCurrent(); // as before
}

// Asking has an effect, as another playback may be ended for it. So the function is called for
// this one error alone, and callers should ask once for a failure.
bool CBaseCameraPlaybackController::GetsRoom(const Fundo::Error::ErrorCode& error) const
{
    return error == device::tooManyStreams && m_makeRoom && m_makeRoom();
}

void CBaseCameraPlaybackController::StopPlayback()
{
    // What still waits is dropped first, or it could start after the stop.
    m_ordered.Forget();
    m_showsTemperatures = false;
    // Also needed when nothing plays: a start that is still waiting may already hold a place for
    // backward playback.
    Release();
    if (!IsPlaybacking()) return;
    m_player.StopPlayback(false, 4, 0, false);
    if (Enter(PlayPhase::Stopped)) emit signalCloseFisheye();
}

void CBaseCameraPlaybackController::Release()
{
    m_ordered.End();
    m_clips.End();
    m_toRestore.reset();
    FollowOrder();
    // The exchange empties m_logged, so a second call, say a stop after the end of the records,
    // writes no second entry.
    if (const auto record = std::exchange(m_logged, {})) WriteLog(kest7310::OperationLogStruct::PlaybackStop, *record);
}

bool CBaseCameraPlaybackController::SetPlaybackTime(time_t time)
{
    return time != -1 && IsPlaybacking() && IsAllowed(CheckRemotePlaybackPermission) && m_ordered.Seek(time);
}

void CBaseCameraPlaybackController::OnSeekOrdered(bool isSought)
{
    if (isSought) m_progress.stop(); // until its picture is there
    else if (Fundo::Error::GetLastError() == device::playerBusy) ShowFailure("PlaybackFailed");
    if (isSought) emit SignalPlayStateChanged();
}

// Listeners of EnterCurrent may delete this, so nothing but the parameter is used afterwards.
bool CBaseCameraPlaybackController::Follow(bool isDone)
{
    if (!isDone) ShowFailure("PlaybackFailed");
    if (IsPlaybacking()) EnterCurrent();
    return isDone;
}

bool CBaseCameraPlaybackController::Pause(bool pause)
{
    // Single frames aren't paused; Normal leads out of them.
    return IsPlaybacking() && !IsFrame() && Follow(m_ordered.Pause(pause));
}

bool CBaseCameraPlaybackController::Normal() { return IsPlaybacking() && Follow(m_ordered.Normal()); }
bool CBaseCameraPlaybackController::Fast() { return IsNormalPlaying() && Follow(m_ordered.ChangeSpeed(1)); }
bool CBaseCameraPlaybackController::Slow() { return IsNormalPlaying() && Follow(m_ordered.ChangeSpeed(-1)); }
bool CBaseCameraPlaybackController::SetPlaybackSpeed(int level)
{
    return IsNormalPlaying() && m_ordered.SetSpeed(level);
}

bool CBaseCameraPlaybackController::SetSmartPlayControlMode(bool on)
{
    m_playsHits = on;
    const bool isDone = m_player.SetSmartPlayControlMode(on);
    FollowSpeed();
    return isDone;
}

void CBaseCameraPlaybackController::CancelSmartPlayControl()
{
    m_playsHits = false;
    m_player.CancelSmartPlayControl();
    FollowSpeed();
}

// The speed is left free while somebody else sets it: the player between hits, or the group in
// synchronous play. Call it after a change of either flag.
void CBaseCameraPlaybackController::FollowSpeed() { m_ordered.SetFreeSpeed(m_playsHits || m_isSync); }

bool CBaseCameraPlaybackController::Frame() { return IsPlaybacking() && m_ordered.Step(); }

bool CBaseCameraPlaybackController::Step(bool isReverse)
{
    if (!IsPlaybacking()) return false;
    PlayOrder order = GetOrder();
    // While the picture is still on its way, steps are only added up: one in the direction of the
    // order counts 1, one against it -1. With a backward order, Step(true) gives 1 and Step(false)
    // takes it back.
    if (IsRestarting()) {
        m_ordered.GoFurther(order.isReverse == isReverse ? 1 : -1);
        return true;
    }
    if (order.isReverse == isReverse) return Frame();
    // Against the present direction the player has to start anew the other way, from the picture
    // that is seen, and go one picture further. This needs the rights and the place that MayStart
    // asks for.
    order.Run(isReverse);
    order.standsStill = true;
    return Restart(order, 1);
}

// The time is written only on success.
bool CBaseCameraPlaybackController::SDKFrame(time_t& time)
{
    int64_t seen = 0;
    if (m_isCloud || !IsPlaybacking() || IsPause() || IsRestarting() || !m_player.SDKFrame(seen)) return false;
    m_ordered.KeepStanding(true);
    time = time_t(seen);
    return true;
}

bool CBaseCameraPlaybackController::CancelSDKFrame()
{
    // Nothing to cancel counts as done.
    if (!IsSDKFrame()) return true;
    m_ordered.KeepStanding(false);
    return m_player.CancelSDKFrame(GetOSDTime());
}

void CBaseCameraPlaybackController::SetFrameStatus(bool on)
{
    if (IsPlaybacking()) m_ordered.KeepStanding(on);
    m_player.SetFrameStatus(on);
}

// Goes to the player past m_ordered, so nothing would keep the jump for later; a busy or
// restarting player therefore means false. The clip's file is ended first, as the pictures behind
// the jump don't follow on those before it.
bool CBaseCameraPlaybackController::JumpTo(const std::function<bool()>& jump)
{
    if (!IsPlaybacking() || IsAbortToPlayback() || IsRestarting() || !IsAllowed(CheckRemotePlaybackPermission))
        return false;
    m_clips.EndFile();
    return Follow(jump());
}

bool CBaseCameraPlaybackController::SetPlaybackByFile(uint64_t file)
{
    return JumpTo([=] { return m_player.SetPlaybackByFile(file, false); });
}

bool CBaseCameraPlaybackController::SetPlaySmartFileIndex(uint64_t index)
{
    return JumpTo([=] { return m_player.SetPlaySmartFileIndex(index); });
}

void CBaseCameraPlaybackController::ClearFileByTime(time_t begin, time_t end)
{
    if (IsPlaybacking()) m_player.clearFileByTime(begin, end);
}

PlaybackStatus CBaseCameraPlaybackController::GetPlaybackStatus() const
{
    PlaybackStatus status;
    status.bPlaying = IsPlaybacking();
    status.bSync = m_isSync;
    status.struAbility = GetAbilityInfo();
    // When nothing plays, the rest keeps its defaults, with -1 as the time.
    if (!status.bPlaying) return status;
    status.bReverse = GetOrder().isReverse;
    status.bFrame = IsFrame();
    // Single frames stand still as well, so pause and frame are never both true.
    status.bPause = GetOrder().standsStill && !status.bFrame;
    status.bClips = IsClips();
    status.bSound = IsOpenSound();
    // The place rather than the time of the last picture, so that a seek still on its way isn't
    // lost.
    status.tmOSD = GetPlace();
    status.iSpeed = GetOrder().speed;
    status.wVolume = GetVolume();
    status.strCameraGuid = m_record.cameraID;
    return status;
}

// True also if a listener has deleted this on the way, so a caller who goes on has to check that
// itself. The order is copied before the stop and then changed to the given direction, pause and
// speed.
bool CBaseCameraPlaybackController::RestorePlaybackStatus(const PlaybackStatus& status)
{
    if (!IsEnable() || !IsAllowed(CheckRemotePlaybackPermission)) return false;
    const QPointer<QObject> self = this;
    PlayOrder order = GetOrder();
    if (IsClips()) StopClips();
    if (self && !status.bPlaying) StopPlayback();
    if (self) SetAbilityInfo(status.struAbility);
    if (self) SetSyncPlayback(status.bSync);
    if (!self) return true;
    EnterControls(GetFacts());
    if (!status.bPlaying) {
        emit SignalPlayStateChanged();
        return true;
    }
    order.Run(status.bReverse);
    order.standsStill = status.bPause || status.bFrame;
    // A level of 7 becomes 4, and -6 becomes -4.
    order.speed = qBound(-4, status.iSpeed, 4); // no player has other levels
    if (!Start(order, status.tmOSD)) return false;
    // Frames, sound and clip need a picture, so they wait for RestoreRest. It is set after Start,
    // since a start that fails clears what was waiting.
    if (self) m_toRestore = status;
    return true;
}

void CBaseCameraPlaybackController::RestoreRest() // a clip may wait for the disk: it is the last
{
    // Taken out before it is used, so that signals raised below can't make it run twice.
    const auto status = std::exchange(m_toRestore, {});
    if (!status) return;
    const QPointer<QObject> self = this;
    if (status->bFrame) Frame();
    if (self && status->bSound && OpenSound()) SetVolume(status->wVolume);
    if (self && status->bClips) StartClips();
}

void CBaseCameraPlaybackController::SetSyncPlayback(bool on)
{
    if (on == m_isSync) return;
    m_isSync = on;
    FollowSpeed();
    // Read after m_isSync has changed. The controls first get the state of the phase, and then
    // what synchronous play changes in it.
    const PlayFacts facts = GetFacts();
    EnterControls(facts);
    m_controls.Enter(on ? PlayPhase::SyncOn : PlayPhase::SyncOff, facts);
    emit SignalPlayStateChanged();
}

bool CBaseCameraPlaybackController::OpenSound()
{
    if (!IsPlaybacking() || !IsAllowed(CheckSoundPermission)) return false;
    if (m_player.OpenSound()) return true;
    ShowFailure("OpeningSoundFailed");
    return false;
}

bool CBaseCameraPlaybackController::SetVolume(uint16_t volume)
{
    if (!IsPlaybacking()) return false;
    if (m_player.SetVolume(volume)) return true;
    ShowFailure("FailedToSetVolumn");
    return false;
}

void CBaseCameraPlaybackController::RegisterDrawFun(
    void (*callback)(long port, HDC context, void* user), void* user, uint32_t type)
{
    // The drawing is taken off first because Draw runs on the player's thread and must not meet a
    // half-changed m_hostDrawing. FollowDrawing then sets it up again.
    m_player.RegisterDrawFun(nullptr, nullptr, 0);
    m_hostDrawing = {callback, user, type};
    FollowDrawing();
}

bool CBaseCameraPlaybackController::HasLastPicture() const
{
    uint32_t width = 0, height = 0;
    // The size itself isn't wanted; that the player can tell it shows that it still has a picture.
    return !IsPlaybacking() && m_player.GetPictureSize(width, height);
}

bool CBaseCameraPlaybackController::SetDisplayRegion(float left, float top, float right, float bottom)
{
    if (!IsPlaybacking() && !HasLastPicture()) return false;
    if (m_player.SetDisplayRegion(left, top, right, bottom)) return true;
    ShowFailure(nullptr);
    return false;
}

void CBaseCameraPlaybackController::PlinqPlayCallback(int kind, int errorModule, int errorCode)
{
    // The player hears of everything, the listeners only of failures.
    m_player.PlinqPlayCallback(kind, errorModule, errorCode);
    if (kind == 0) emit SignalPlinqPlayException(errorModule, errorCode);
}

} // namespace KestPlayWindow
