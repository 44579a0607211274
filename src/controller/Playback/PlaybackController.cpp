#include "controller/Playback/PlaybackController.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/PlaybackAbilityManager.h"

namespace KestPlayWindow {

using KestGUIToolkit::GetParentWindow;

static const int cloud = 1; // access mode of a device

static CPlaybackAbilityManager* Backwards()
{
    return KestGUIToolkit::CUiSingleton<CPlaybackAbilityManager>::Instance();
}

static bool IsEnd(const Rewindo::CPlaybackObserver::Param& notice) { return notice.state >= 5 && notice.state <= 7; }

CBaseCameraPlaybackController::CBaseCameraPlaybackController(QObject* parent, bool playerOption)
    : CAbstractPlaybackController(parent), m_delegate(new CCameraPlaybackDelegate(this)),
      m_notices([this](const Notice& notice) { emit SignalPlaybackEvent(CPlaybackRemoteEvent(notice)); }, IsEnd,
          [](const Notice& notice) { return notice.state == 1; }),
      m_player(playerOption)
{
    m_progress.setInterval(300);
    connect(&m_progress, &QTimer::timeout, this, &CBaseCameraPlaybackController::OnTimerout);
    connect(this, &CBaseCameraPlaybackController::SignalPlaybackEvent, this,
        &CBaseCameraPlaybackController::OnPlaybackEvent);
    m_player.RegisterObserver(this);
}

CBaseCameraPlaybackController::~CBaseCameraPlaybackController()
{
    blockSignals(true); // whoever listens may be half gone
    CBaseCameraPlaybackController::Clear();
    m_player.AsyncUnregisterObserver(this);
}

bool CBaseCameraPlaybackController::SetPlaybackParams(
    kest7310::IElement* element, const Rewindo::PlaybackFiles& files, bool, bool askAbilities)
{
    if (!m_window || !element) return false;
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(element);
    if (askAbilities && camera != m_asked) InitCameraAbility(camera);
    m_orders.Forget();
    const bool isBound = m_player.SetParams(m_window->winId(), element, files);
    m_element = isBound ? element : nullptr;
    m_record = isBound ? element->GetPlaybackFileRecord() : PlaybackFileRecord();
    m_device = isBound ? element->GetDeviceRecord() : ElementDeviceRecord();
    m_device.password.clear();
    m_playback = isBound && camera ? camera->GetPlaybackRecord() : CameraPlaybackRecord();
    if (!isBound)
        Messages()->ShowLastErrorInfo(Panelstore::CErrorInfoMgr::GetErrorInfo(), {}, {}, GetParentWindow(this));
    const QPointer<QObject> self = this;
    emit SignalParamChanged();
    if (self && isBound) Enter(PlayPhase::Ready);
    return isBound;
}

void CBaseCameraPlaybackController::InitCameraAbility(const kest7310::ICamera* camera)
{
    m_asked = camera;
    m_ability = {};
    m_resolutions.clear();
    m_isCloud = camera && camera->GetDeviceRecord().accessMode == cloud;
    if (!camera || m_isCloud) return;
    const int noReverse = 2;
    m_ability.bSupportReversePlayback = camera->GetDeviceRecord().reverseMode != noReverse;
    m_ability.bEagleEye = camera->GetAbilityRecord().eagleEye;
    for (const Question ask : questions)
        InBackground(
            this, [=, login = camera->GetUserID(0), channel = camera->GetChannelNo()] { return ask(login, channel); },
            [=](const Answer& answer) {
                if (camera != m_asked) return;
                answer(*this);
                Enter(m_phase);
            });
}

bool CBaseCameraPlaybackController::IsAllowed(
    bool (*check)(const std::string& cameraID, QWidget* parent, bool tell)) const
{
    return check(m_record.cameraID, GetParentWindow(const_cast<CBaseCameraPlaybackController*>(this)), true);
}

void CBaseCameraPlaybackController::ShowFailure(const char* what) const
{
    Messages()->ShowLastErrorInfo(Panelstore::CErrorInfoMgr::GetErrorInfo(), QString::fromStdString(m_record.name),
        tr(what), GetParentWindow(const_cast<CBaseCameraPlaybackController*>(this)));
}

bool CBaseCameraPlaybackController::StartSequencePlayback(time_t start, bool option)
{
    if (!m_element || !IsAllowed(CheckRemotePlaybackPermission)) return false;
    if (IsSequencePlaybacking() && !m_player.IsConvertPlaybacking()) return false;
    Rewindo::PlaybackParam param;
    param.startTime = start;
    return Start(false, param, option);
}

bool CBaseCameraPlaybackController::StartReversePlayback(time_t start, bool option)
{
    if (!m_element || !IsAllowed(CheckRemotePlaybackPermission) || IsReversePlaybacking()) return false;
    if (Backwards()->IsReversePlaybackFull()) {
        showInfo(GetParentWindow(this), tr("NoMoreCameraCanBeAllowedForReversePlayback"));
        return false;
    }
    Rewindo::PlaybackParam param;
    param.startTime = start;
    param.option = option;
    return Start(true, param, option);
}

bool CBaseCameraPlaybackController::Start(bool isReverse, const Rewindo::PlaybackParam& param, bool option)
{
    const auto start = [=] {
        m_notices.Begin();
        const bool isStarted =
            isReverse ? m_player.StartReversePlayback(param) : m_player.StartSequencePlayback(param, option);
        if (!isStarted) m_notices.Refused();
        return isStarted;
    };
    const auto followUp = [=](bool isStarted) {
        if (!isStarted) return ShowFailure("PlaybackFailed");
        if (isReverse) Backwards()->AddReversePlayback(&m_player);
        Enter(PlayPhase::Playing);
    };
    return m_orders.Replace({start, followUp});
}

void CBaseCameraPlaybackController::StopPlayback()
{
    m_orders.Forget();
    m_record.name.clear();
    if (!IsPlaybacking() && !IsAbortToPlayback()) return;
    Backwards()->RemoveReversePlayback(&m_player);
    m_player.StopPlayback(false, 4, 0, false);
    const QPointer<QObject> self = this;
    Enter(PlayPhase::Stopped);
    if (self) emit signalCloseFisheye();
}

void CBaseCameraPlaybackController::Clear()
{
    const QPointer<QObject> self = this;
    StopPlayback();
    if (self) emit SignalAboutToClear(m_record.cameraID);
    if (!self) return;
    m_player.DisableParams();
    m_record = {};
    m_device = {};
    m_element = nullptr;
    InitCameraAbility(nullptr);
    Enter(PlayPhase::Unbound);
    if (self) emit SignalParamChanged();
}

bool CBaseCameraPlaybackController::SetPlaybackTime(time_t time)
{
    if (time == -1 || !IsPlaybacking() || !IsAllowed(CheckRemotePlaybackPermission)) return false;
    const auto seek = [=] { return m_player.SetPlaybackTime(time, false, false); };
    const auto followUp = [=](bool isSought) {
        if (!isSought) return;
        m_progress.stop(); // until its picture is there
        emit SignalPlayStateChanged();
    };
    return m_orders.Replace({seek, followUp, true});
}

bool CBaseCameraPlaybackController::Frame()
{
    if (!IsPlaybacking() || IsPause()) return false;
    return m_orders.Add({[=] { return m_player.Frame(); },
        [=](bool isDone) {
            if (isDone) Enter(PlayPhase::Frame);
            else ShowFailure("PlaybackFailed");
        }});
}

bool CBaseCameraPlaybackController::Pause(bool pause)
{
    if (!IsPlaybacking() || IsFrame()) return false;
    const bool isDone = m_player.Pause(pause);
    if (isDone) Enter(pause ? PlayPhase::Paused : PlayPhase::Playing);
    else ShowFailure("PlaybackFailed");
    return isDone;
}

bool CBaseCameraPlaybackController::Normal()
{
    if (!IsPlaybacking()) return false;
    const bool isDone = m_player.Normal();
    if (isDone) Enter(PlayPhase::Playing);
    else ShowFailure("PlaybackFailed");
    return isDone;
}

bool CBaseCameraPlaybackController::Fast()
{
    if (!IsNormalPlaying()) return false;
    const bool isDone = m_player.Fast();
    if (isDone) emit SignalPlayStateChanged();
    else ShowFailure("PlaybackFailed");
    return isDone;
}

bool CBaseCameraPlaybackController::Slow()
{
    if (!IsNormalPlaying()) return false;
    const bool isDone = m_player.Slow();
    if (isDone) emit SignalPlayStateChanged();
    else ShowFailure("PlaybackFailed");
    return isDone;
}

bool CBaseCameraPlaybackController::SetPlaybackSpeed(int level)
{
    return IsNormalPlaying() && m_player.SetSpeedTo(level, true);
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
    m_player.RegisterDrawFun(callback, user, type);
}

bool CBaseCameraPlaybackController::SetDisplayRegion(float left, float top, float right, float bottom)
{
    if (!IsPlaybacking()) return false;
    if (m_player.SetDisplayRegion(left, top, right, bottom)) return true;
    ShowFailure("");
    return false;
}

} // namespace KestPlayWindow
