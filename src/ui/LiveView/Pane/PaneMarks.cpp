/*
 * Keeps a floating bar of marks in step with the camera whose live picture the pane shows:
 * recording, alarm, siren and light. Follow finds that camera, and Watch sets all marks anew when
 * it has changed; between such changes, signals and ShowCameraAlarm switch single marks. They are
 * matched against m_camera and m_channel, so Watch has to change both together. Whether the bar is
 * seen, and where it lies, is decided in onTimeUpdateStateBar alone, which therefore runs after a
 * change of marks, place or reason.
 */
#include "ui/LiveView/Pane/PaneMarks.h"
#include "Device/DeviceKinds.h"
#include "KestGUIToolkit/ToolTip.h"
#include "PlayWindow/ScreenClass.h"
#include "controller/LiveView/GetDeviceRecordStateManager.h"
#include "controller/LiveView/LiveViewController.h"
#include "controller/LiveView/StreamPlayWindowAlarmListener.h"
#include "ui/LiveView/CameraStateParentBar.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/SirensAndLights.h"
#include <QHelpEvent>
#include <QLabel>
#include <QWindow>

using KestPlayWindow::CGetDeviceRecordStateManager;
using KestPlayWindow::CStreamPlayWindowAlarmListener;
using KestPlayWindow::SirensAndLights;

static CGetDeviceRecordStateManager& Recorders()
{
    return *KestGUIToolkit::CUiSingleton<CGetDeviceRecordStateManager>::Instance();
}
static CStreamPlayWindowAlarmListener& Alarms()
{
    return *Fundo::CSingleton<CStreamPlayWindowAlarmListener>::Instance();
}

PaneMarks::PaneMarks(PlayPane& pane, const PaneHover& hover)
    : PanePart(pane), m_hover(hover), m_marks(new CCameraStateParentBar(pane.Frame()))
{
    QFrame* const window = pane.Frame();
    m_retry.setInterval(1000);
    QObject::connect(&m_retry, &QTimer::timeout, [this] { onTimeUpdateStateBar(); });
    connect(m_marks, &CCameraStateParentBar::signalMoved, this, [this](QEvent::Type how) {
        // Held lasts until the next move or resize. The other two reasons stay until KeepAway
        // takes them back.
        if (how == QEvent::Move || how == QEvent::Resize) m_keptAway.reset(Held);
        onTimeUpdateStateBar();
        // What was moved while it was hidden only comes to its place after it has told that it is seen.
        if (how == QEvent::Show) QTimer::singleShot(0, this, [this] { onTimeUpdateStateBar(); });
    });
    connect(pane.ui.preview, &CLiveViewController::SignalUpdateLiveViewState, this, [this] { Follow(); });
    connect(
        &Recorders(), &CGetDeviceRecordStateManager::signalCameraShowChange, this, [this] { onTimeUpdateStateBar(); });
    connect(&Recorders(), &CGetDeviceRecordStateManager::signalDeviceRecordStateChange, this,
        [this](bool isRecording, int channel, const std::string& deviceID) {
            // The signal tells of other channels, too, so both the number and the device have to
            // fit.
            if (m_camera && m_channel == std::pair(channel, deviceID)) SetState(MarkWindow::Recording, isRecording);
        });
    connect(SirensAndLights::Instance(), &SirensAndLights::Changed, this, [this](const std::string& device) {
        if (!m_camera || m_camera->GetDeviceID() != device) return;
        ShowSirenAndLight();
        onTimeUpdateStateBar();
    });
    pane.ui.title->installEventFilter(window);
}

// What hides while the picture ends may have made it follow that once more.
PaneMarks::~PaneMarks() { Recorders().RemoveChannel(m_channel.first, m_channel.second); }

void PaneMarks::Follow()
{
    const CLiveViewController& preview = *m_pane.ui.preview;
    // While the past is shown, or nothing plays, there is no camera to watch, and its marks go.
    const kest7310::ICamera* camera = preview.IsPlaying() && !m_pane.showsPast ? preview.GetPreviewCamera() : nullptr;
    // The marks are set anew for another camera only, but the bar is placed each time, because
    // moves and resizes come here as well.
    if (camera != m_camera) Watch(camera);
    onTimeUpdateStateBar();
}

// The channel whose record state can be asked for.
static std::pair<int, std::string> FindChannel(const kest7310::ICamera* camera)
{
    // No camera, a zero channel and an unrecorded one all give the same empty pair.
    if (!camera) return {};
    const int kind = camera->GetChannelData().channelKind;
    if (kind == device::zeroChannel || kind == device::unrecorded) return {};
    return {camera->GetChannelNo(), camera->GetDeviceID()};
}

void PaneMarks::Watch(const kest7310::ICamera* camera)
{
    // Set first, as ShowLastingAlarm and ShowSirenAndLight below read it.
    m_camera = camera;
    const auto [left, leftDevice] = std::exchange(m_channel, FindChannel(camera));
    const auto [channel, deviceID] = m_channel;
    // The new channel is added before the old one is removed, so that one which is both has no gap
    // between the two calls.
    Recorders().AddChannel(channel, deviceID);
    Recorders().RemoveChannel(left, leftDevice);
    m_marks->SetState(MarkWindow::Recording, Recorders().GetRecordState(channel, deviceID));
    ShowLastingAlarm();
    ShowSirenAndLight();
}

void PaneMarks::ShowSirenAndLight()
{
    using KestPlayWindow::AlarmOutput;
    // isOn reads m_camera unchecked, so it is asked only behind a flag of the ability record.
    const auto ability = m_camera ? m_camera->GetAbilityRecord() : kest7310::CameraAbilityRecord();
    const auto isOn = [this](AlarmOutput::Kind kind) {
        return SirensAndLights::Instance()->Get(m_camera->GetDeviceID(), kind) == AlarmOutput::On;
    };
    m_marks->SetState(MarkWindow::AudibleWarning, ability.alarmAudio && isOn(AlarmOutput::AudibleWarning));
    m_marks->SetState(MarkWindow::Light, ability.alarmLight && isOn(AlarmOutput::Light));
}

void PaneMarks::ShowLastingAlarm()
{
    QList<QVariant> alarms;
    Alarms().MatchAlarmToCamera(m_camera, alarms);
    if (!alarms.isEmpty()) {
        // Of several alarms the last in the list gives type and name. With none, only the state is
        // switched off.
        const auto last = alarms.last().value<KestPlayWindow::AlarmParam>();
        m_marks->SetAlarm(last.enumAlarmType, last.strAlarmName);
    }
    m_marks->SetState(MarkWindow::Alarm, !alarms.isEmpty());
}

void PaneMarks::ShowCameraAlarm(
    const std::string& channelID, kest7310::Alarm::AlarmType type, bool begins, const QString& name)
{
    if (!m_camera || m_camera->GetID() != channelID || !Alarms().IsShownAlarmType(type)) return;
    // An alarm that begins takes the mark from the one before. When one ends, the mark stays as
    // long as the camera still has an alarm of the type shown; else the last remaining alarm takes
    // its place, or the mark goes out.
    if (begins) {
        m_marks->SetAlarm(type, name);
        m_marks->SetState(MarkWindow::Alarm, true);
    } else if (!Alarms().HasCameraAlarm(m_camera, m_marks->GetAlarmType())) ShowLastingAlarm();
    onTimeUpdateStateBar();
}

void PaneMarks::SetState(int kind, bool isOn)
{
    m_marks->SetState(kind, isOn);
    onTimeUpdateStateBar();
}

void PaneMarks::PreviewStops()
{
    // Watch sets the states once more, so the clearing has to come after it.
    Watch(nullptr);
    m_marks->ClearAll();
}

void PaneMarks::KeepAway(Reason reason, bool isKeptAway)
{
    // Each reason is a bit of its own: with Forbidden and Held both set, taking back Held still
    // leaves the marks away.
    m_keptAway.set(reason, isKeptAway);
    onTimeUpdateStateBar();
}

bool PaneMarks::Event(QEvent* event)
{
    // The bar lets input through to what lies below, so the pane is asked for the tip and looks up
    // the mark under that place. Without a text it answers false, and the event goes on.
    if (event->type() != QEvent::ToolTip) return false;
    const QPoint place = static_cast<const QHelpEvent*>(event)->globalPos();
    const QString text = m_marks->FindText(m_marks->mapFromGlobal(place));
    if (!text.isEmpty()) KestGUIToolkit::CToolTip::ShowText(place, text, m_pane.Frame());
    return !text.isEmpty();
}

bool PaneMarks::ChildEvent(QObject*, QEvent* event)
{
    // It is the live picture or the past now, it lies elsewhere, or something else lies above it.
    if (event->type() == QEvent::Show || event->type() == QEvent::Hide || event->type() == QEvent::Move
        || event->type() == QEvent::Resize)
        Follow();
    return false;
}

// A visible widget may still wait for its native window, or for the system to expose it; both are
// needed here.
static bool IsOnScreen(const QWidget* window) { return window->windowHandle() && window->windowHandle()->isExposed(); }

void PaneMarks::onTimeUpdateStateBar()
{
    const QWidget* const window = m_pane.Frame();
    const QWidget* const client = window->window();
    const bool isOpen = client->isVisible() && !client->isMinimized();
    // This decides whether the marks are seen, apart from show and hide below, which follow the
    // client.
    m_marks->SetSeen(m_camera && isOpen && window->isVisible() && Recorders().IsShowState() && m_keptAway.none());
    const QRect picture = m_pane.ui.live->geometry();
    // For example, at a factor of 1.5 a picture 400 wide gets a margin of 15, and one 120 wide
    // gets 7, as the fraction is cut off.
    const int margin = (picture.width() > 130 ? 10 : 5) * quorvex::SizeFactor();
    const int top = qMax(picture.top(), m_hover.IsTopUsed() ? m_pane.ui.title->geometry().bottom() + 1 : 0);
    // Sized first, since the place is reckoned from the width of the bar.
    m_marks->AdjustToWindow(picture.size());
    // The bar is placed on the screen, not in the pane. QRect::right() is the last column inside,
    // hence the 1: for a picture 400 wide from 0, a margin of 10 and a bar of 60, it begins at 399
    // + 1 - 10 - 60 = 330.
    m_marks->move(window->mapToGlobal({picture.right() + 1 - margin - m_marks->width(), top + margin}));

    // It comes and goes with the client only: whatever comes later lies above other programs, and above dialogs.
    if (!client->isVisible()) m_marks->hide();
    else if (IsOnScreen(client)) m_marks->show();
    const bool isReady = IsOnScreen(m_marks);
    // Not earlier: there are window managers that only notice a change.
    if (m_marks->windowHandle()) m_marks->windowHandle()->setFlag(Qt::WindowTransparentForInput, isReady);
    // An open client whose bar isn't exposed yet is tried again each second; a hidden or minimised
    // one isn't.
    if (isOpen && !isReady) m_retry.start();
    else m_retry.stop();
}
