#include "ui/Playback/BasePlaybackDisplayWnd.h"
#include "Device/PrivacyMask.h"
#include "KestGUIToolkit/WarningDlg.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/OpenDialog.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/Question.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/PlaybackAbilityManager.h"
#include "ui/Playback/AudioDBDataDelegate.h"
#include "ui/Playback/DigitalZoomDelegate.h"
#include "ui/Playback/PlaybackEditTag.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/TagTable.h"
#include <QScreen>
#include <QWheelEvent>

namespace KestPlayWindow {

CBasePlaybackDisplayWnd::CBasePlaybackDisplayWnd(CPlaybackMenuManager* menu, QWidget* parent)
    : CBasePlayDisplayWnd(parent), m_menu(menu), m_zoom(new CDigitalZoomDelegate(this)),
      m_sound(new CAudioDBDataDelegate(this))
{
    AddDrawDelegate(m_zoom);
    AddDrawDelegate(m_sound);
    connect(m_zoom, &CDigitalZoomDelegate::SignalDigitalZoomRegion, this, &Window::OnSetDisplayRegion);
}

CBasePlaybackDisplayWnd::~CBasePlaybackDisplayWnd()
{
    if (m_player) m_player->RegisterAudioDBCBFun(nullptr, nullptr);
}

void CBasePlaybackDisplayWnd::AddDrawDelegate(CAbstractDrawDelegate* delegate)
{
    CBasePlayDisplayWnd::AddDrawDelegate(delegate);
    connect(delegate, &CAbstractDrawDelegate::SignalDrawDigitalZoom, this, [this](const Shapes& shapes) {
        if (m_player) m_player->OnDrawDigitalZoom(shapes);
    });
}

void CBasePlaybackDisplayWnd::SetPlaybackController(CAbstractPlaybackController* controller)
{
    auto* const player = qobject_cast<Player*>(controller);
    if (!player) return;
    OnCloseAllDraw();
    LeaveMenu();
    if (m_player) m_player->RegisterAudioDBCBFun(nullptr, nullptr);
    if (m_player) m_player->disconnect(this);
    CBasePlayDisplayWnd::SetPlaybackController(player);
    m_player = player;
    m_player->SetDisplayWnd(this);
    FollowMenu();
    connect(m_player, &Player::signalStateAnalyzeResult, this, &Window::signalAnalyzeResult);
    connect(m_player, &Player::signalPlayBackToolBarShow, this, &Window::signalPlayBackToolBarShow);
    m_player->RegisterAudioDBCBFun(
        [](float level, void* sound) { static_cast<CAudioDBDataDelegate*>(sound)->OnDBData(level); }, m_sound);
    connect(m_player, &Player::SignalPlaybackStopped, this, [this] {
        if (!m_player->HasLastPicture()) OnCloseAllDraw();
    });
    connect(m_player, &Player::SignalPlaybackStopped, this, &Window::ForgetView);
    connect(m_player, &Player::SignalPlaybackStarted, this, &Window::ShowView);
    connect(m_player, &Player::SignalEagleStateChanged, this, [this](bool on) {
        m_isPlain = false;
        OnPlaybackEagleStateChanged(on);
    });
    connect(m_player, &Player::signalEagleStateFromDev, this, [this](bool on) {
        if (m_player->IsPlaybacking() && bool(GetView().state) != on) OnPlaybackEagleStateChanged(on);
    });
    connect(m_player, &Player::SignalPlaybackStarted, this, [this] { // the player remembers what it has shown last
        if (!m_zoom->IsAttached()) m_player->SetDisplayRegion(-1, -1, -1, -1);
    });
}

void CBasePlaybackDisplayWnd::SetPlaybackMenuManager(CPlaybackMenuManager* menu)
{
    if (!menu) return;
    LeaveMenu();
    m_menu = menu;
    if (!m_player) return;
    FollowMenu();
    menu->SetRecordState(m_player->IsClips());
    menu->SetDigitalZoomState(m_zoom->IsAttached());
    menu->SetEagleEyeState(GetView().state);
}

void CBasePlaybackDisplayWnd::LeaveMenu()
{
    m_menu->disconnect(this);
    if (m_player) m_player->disconnect(m_menu);
    m_zoom->disconnect(m_menu);
}

void CBasePlaybackDisplayWnd::FollowMenu()
{
    using Menu = CPlaybackMenuManager;
    connect(m_menu, &Menu::SignalPlaybackMenuTriggered, this, &Window::OnBasePlaybackDisplayMenu);
    connect(m_player, &Player::SignalRecordChanged, m_menu, &Menu::SetRecordState);
    connect(m_zoom, &CDigitalZoomDelegate::SignalDigitalZoomChanged, m_menu, &Menu::SetDigitalZoomState);
}

void CBasePlaybackDisplayWnd::OnSetDisplayRegion(float left, float top, float right, float bottom)
{
    if (m_player && !m_player->SetDisplayRegion(left, top, right, bottom)) {
        m_zoom->Reset();
    }
    emit SignalZoomChanged();
}

bool CBasePlaybackDisplayWnd::IsZoomed() const { return m_zoom->GetRegion() != wholePicture; }

void CBasePlaybackDisplayWnd::SwitchZoom()
{
    const bool begins = !m_zoom->IsAttached();
    m_zoom->SetEndsWhole(false);
    AttachDrawDelegate(begins ? CAbstractDrawDelegate::DigitalZoom : 0);
    if (begins) TellHowToZoom(this);
}

bool CBasePlaybackDisplayWnd::BeginZoom(const QWheelEvent& wheel)
{
    const QAction* entry = m_menu->GetAction(PlaybackMenuParam::DigitalZoom);
    if (wheel.angleDelta().y() <= 0 || !entry || !entry->isEnabled() || !entry->isVisible()) return false;
    const QPointer<QObject> self = this;
    emit SignalTouched(); // Escape is for the selected window
    if (!self) return true;
    m_zoom->SetEndsWhole(true);
    AttachDrawDelegate(CAbstractDrawDelegate::DigitalZoom);
    m_zoom->TurnWheel(wheel);
    return true;
}

static bool NeedsPicture(int action)
{
    using Menu = PlaybackMenuParam;
    static const QSet<int> actions{Menu::DigitalZoom, Menu::AddDefaultTag, Menu::AddCustomTag, Menu::EditTag,
        Menu::TemperatureInformation, Menu::Screenshot, Menu::PrintSnapshot, Menu::SendCaptureFileEmail,
        Menu::CustomCapture, Menu::EnableMotionDetection, Menu::EnableTraversingPlane, Menu::EnableIntrusionDetection};
    return actions.contains(action);
}

void CBasePlaybackDisplayWnd::OnBasePlaybackDisplayMenu(PlaybackMenuParam choice)
{
    if (!m_player) return;
    if (m_player->IsAudioElement() && NeedsPicture(choice.action))
        return ShowInfo(this, tr("TheOperationIsNotSupportedByTheChannel"));
    switch (choice.action) {
    case PlaybackMenuParam::BackPlay: return PlayBackwards();
    case PlaybackMenuParam::Play: return LeaveOthers() ? m_player->Play(false) : void();
    case PlaybackMenuParam::Pause: return void(m_player->Pause(!m_player->IsPause()));
    case PlaybackMenuParam::Stop:
        return m_player->CBaseCameraPlaybackController::StopPlayback(); // it keeps the records
    case PlaybackMenuParam::FastForward: return void(m_player->Fast());
    case PlaybackMenuParam::SlowForward: return void(m_player->Slow());
    case PlaybackMenuParam::SingleFrameReverse: return void(m_player->Step(true));
    case PlaybackMenuParam::SingleFrame: return void(m_player->Step(false));
    case PlaybackMenuParam::DigitalZoom: return SwitchZoom();
    case PlaybackMenuParam::AddDefaultTag: return AddTag(false);
    case PlaybackMenuParam::AddCustomTag: return AddTag(true);
    case PlaybackMenuParam::EditTag: return EditTags();
    case PlaybackMenuParam::TranscodingPlayback:
        return m_player->PlaySmaller({choice.resolution, choice.bitRate, choice.frameRate});
    case PlaybackMenuParam::TemperatureInformation: return m_player->SetShowTemperature(!m_player->IsShowTemperature());
    case PlaybackMenuParam::AccuratePositioning: return SetSyncPlaybackTime(choice.time);
    case PlaybackMenuParam::Screenshot: return void(m_player->Capture());
    case PlaybackMenuParam::Recording: return void(m_player->SwitchClips());
    case PlaybackMenuParam::Sound: return m_player->SwitchSound();
    case PlaybackMenuParam::PanoramicView: return m_player->UpdateEagleEyeState(!GetView().state);
    case PlaybackMenuParam::PrivacyMask: return SwitchMask();
    default: return;
    }
}

void CBasePlaybackDisplayWnd::PlayBackwards()
{
    time_t begin = 0, end = 0;
    if (!m_player->IsPlaybacking() && m_player->GetFileTimeRange(begin, end)) m_player->SetPlayTime(end);
    m_player->Play(true);
}

void CBasePlaybackDisplayWnd::GoTo(time_t time)
{
    const QPointer<QObject> self = this;
    const time_t place = m_player->FindRecorded(time);
    if (!m_player->GoTo(time) || !self || place == time) return;
    const auto clock = [](time_t moment) { return ClockText(moment, "HH:mm:ss"); };
    ShowInfo(this,
        PlainText(m_player->GetFileRecord().name) + ": "
            + ToLines(QObject::tr("No recording at %1. Now at %2").arg(clock(time), clock(place))));
}

void CBasePlaybackDisplayWnd::SetSyncPlaybackTime(const QDateTime& time)
{
    if (m_together && m_together->IsSyncPlaybacking()) m_together->SetSyncPlaybackTime(time.toSecsSinceEpoch());
    else if (m_player) GoTo(time.toSecsSinceEpoch());
}

bool CBasePlaybackDisplayWnd::LeaveOthers()
{
    const kest7310::IElement* element = m_player->GetElement();
    if (!m_together || !m_together->IsSyncPlaybacking() || !element
        || CPlaybackAbilityManager::IsSupportSynchronousPlayback(element->GetDeviceRecord().reverseMode))
        return true;
    const QPointer<QObject> self = this;
    const auto answer = question::Ask(window(), tr("Information"), tr("SynchronousPlaybackIsNotSupportedByTheCamera"),
        tr("StopTheSynchronousPlayback"));
    if (!self || answer != question::Yes) return false;
    if (m_together) m_together->StopSyncPlayback();
    return self;
}

DeviceAnswer<bool> CBasePlaybackDisplayWnd::AskForMask()
{
    const auto* camera = m_player ? dynamic_cast<const kest7310::ICamera*>(m_player->GetElement()) : nullptr;
    if (!camera) return {};
    return AskDevice<bool>(parentWidget(), {},
        [login = camera->GetUserID(0), channel = camera->GetChannelNo(), user = camera->GetDeviceData().userName](
            const auto&) { return device::MayRemoveMask(login, channel, user); });
}

bool CBasePlaybackDisplayWnd::IsSupportPlaybackPrivacy() { return AskForMask().content.value_or(false); }

void CBasePlaybackDisplayWnd::SwitchMask()
{
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(m_player->GetElement());
    if (!camera) return;
    const QPointer<Window> self = this;
    const auto answer = AskForMask();
    if (!self || answer.isCancelled || m_player->GetElement() != camera) return;
    if (!answer.content) return TellFailure(parentWidget(), m_player->GetFileRecord().name, {});
    if (!*answer.content)
        return KestGUIToolkit::CWarningDlg::ShowMessageInfo(
            {}, tr("Kest-7310_Client.cda96963c367406aac62762cb065b984.msg"), parentWidget());
    m_player->RestartPrivacyPlayback(!m_player->IsUnmasked(), m_player->GetPlace());
}

void CBasePlaybackDisplayWnd::OnPlaybackEagleStateChanged(bool on)
{
    auto* camera = dynamic_cast<kest7310::ICamera*>(m_player->GetElement());
    if (!camera) return;
    const CEagleEyeController::View left = camera->GetEagleEyePlayBack();
    if (!m_panorama.EagleEyeSetParam(m_player->GetPort(), on)) {
        if (on) ShowFailure("SwitchingToPanoramicViewFailed");
        return;
    }
    if (on) m_panorama.EagleEyeRotate(m_player->GetPort(), {left.horizontal, left.vertical, left.zoom});
    camera->SetEagleEyePlayBack({on, left.horizontal, left.vertical, left.zoom});
    m_player->SetEagleEyePlayBackParam(camera->GetEagleEyePlayBack());
    m_menu->SetEagleEyeState(on);
    setAttribute(Qt::WA_AcceptTouchEvents, on); // else a finger is a mouse
}

void CBasePlaybackDisplayWnd::ShowView()
{
    ForgetView(); // the player has a new port
    if (!m_isPlain && m_player->GetAbilityInfo().bSupportEagleEye) m_player->UpdateEagleEyeState(-1);
}

bool CBasePlaybackDisplayWnd::ShowPlain(bool on)
{
    if (!m_player) return false;
    if (on && GetView().state && !m_panorama.EagleEyeSetParam(m_player->GetPort(), false)) {
        TellFailure(parentWidget(), m_player->GetFileRecord().name, {});
        return false;
    }
    if (std::exchange(m_isPlain, on) == on) return true;
    if (on) ForgetView();
    else if (m_player->IsPlaybacking()) ShowView();
    return true;
}

void CBasePlaybackDisplayWnd::ForgetView()
{
    m_panorama = {};
    m_menu->SetEagleEyeState(false);
    setAttribute(Qt::WA_AcceptTouchEvents, false);
}

bool CBasePlaybackDisplayWnd::MoveView(const PanoramaStep& step)
{
    auto* camera = m_player ? dynamic_cast<kest7310::ICamera*>(m_player->GetElement()) : nullptr;
    if (!camera || !m_panorama.EagleEyeRotateAndStore(m_player->GetPort(), step, *camera)) return false;
    m_player->SetEagleEyePlayBackParam(GetView());
    return true;
}

void CBasePlaybackDisplayWnd::ShowFailure(const char* text)
{
    TellFailure(parentWidget(), m_player->GetFileRecord().name, tr(text));
}

bool CBasePlaybackDisplayWnd::event(QEvent* event)
{
    const bool isUncovered = event->type() == QEvent::Paint || event->type() == QEvent::Resize;
    const bool hasPicture = m_player && (m_player->IsPlaybacking() || m_player->HasLastPicture());
    if (isUncovered && hasPicture) m_player->RefreshPlay(); // one that stands still isn't drawn again by itself
    const auto isZoomed = [this] { return IsDrawDelegateAttached(CAbstractDrawDelegate::DigitalZoom); };
    TellTemperature(this, *event, [=](const QPoint& at) { // while it is zoomed, a click has another meaning
        const QPointF place(double(at.x()) / width(), double(at.y()) / height());
        return isZoomed() || !m_player ? Mediora::TemperatureData() : m_player->Measure(size(), place);
    });
    const bool isTurned = GetView().state && !isZoomed();
    const bool isTaken = isTurned && m_panorama.TakeEvent(*event, size(), [this](const PanoramaStep& step) {
        if (MoveView(step)) return;
        m_panorama.LetGo();
        ShowFailure("MovingTheViewFailed");
    });
    if (event->type() == QEvent::Wheel && !isTurned && BeginZoom(*static_cast<QWheelEvent*>(event))) {
        event->accept();
        return true;
    }
    if (!isTaken || event->type() == QEvent::MouseButtonPress) // a press selects the play window, too
        return CBasePlayDisplayWnd::event(event);
    event->accept();
    if (event->type() == QEvent::TouchBegin) emit SignalTouched();
    return true;
}

void CBasePlaybackDisplayWnd::AddTag(bool isNamed)
{
    CSearchLabelFileController* tags = m_player->GetTags();
    const time_t time = m_player->GetOSDTime();
    if (!m_player->IsPlaybacking() || time == -1) return;
    if (!isNamed) return void(tags->AddLabel(time, m_player->GetStreamHandle(), {}));

    const QPointer<QObject> self = this;
    const bool wasPaused = m_player->IsPause();
    const kest7310::ICamera* camera = tags->GetCamera();
    m_player->Pause(true); // what is named stays in sight
    const QString name = AskForTagName(window(), tr("AddCustomTag"), time, {});
    const auto isSame = [&] { return self && tags->GetCamera() == camera; };
    if (isSame() && !name.isEmpty()) tags->AddLabel(time, m_player->GetStreamHandle(), name.toStdString());
    if (isSame() && !wasPaused && m_player->IsPause()) m_player->Pause(false);
}

void CBasePlaybackDisplayWnd::CloseEditTagWnd()
{
    if (!m_pEditTagWnd) return;
    m_pEditTagWnd->close();
    m_pEditTagWnd->deleteLater();
    m_pEditTagWnd = nullptr;
}

void CBasePlaybackDisplayWnd::EditTags()
{
    if (!m_pEditTagWnd) {
        m_pEditTagWnd = new CPlaybackEditTag(m_player->GetTags(), window());
        connect(m_pEditTagWnd, &CPlaybackEditTag::SignalSetPlaybackTime, m_player, &Player::PlayFrom);
        const QAction* entry = m_menu->GetAction(PlaybackMenuParam::EditTag);
        connect(entry, &QAction::changed, m_pEditTagWnd, [=] {
            if (!entry->isEnabled()) m_pEditTagWnd->hide();
        });
        connect(m_player, &Player::SignalAboutToClear, m_pEditTagWnd, &QWidget::hide);
    }
    m_pEditTagWnd->move(window()->screen()->geometry().center() - m_pEditTagWnd->rect().center());
    OpenDialog(m_pEditTagWnd);
}

} // namespace KestPlayWindow
