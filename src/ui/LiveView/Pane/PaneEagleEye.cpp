#include "ui/LiveView/Pane/PaneEagleEye.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QLabel>
#include <QTouchEvent>

using kest7310::IPTZState;
using KestPlayWindow::PanoramaStep;

PaneEagleEye::PaneEagleEye(PlayPane& pane, PaneHover& hover) : PanePart(pane), m_hover(hover)
{
    m_repeat.setInterval(30);
    QObject::connect(&m_repeat, &QTimer::timeout, [this] {
        if (!GetView().state || m_turnsPast != m_pane.showsPast || (m_command != PtzCommand::Scan && !m_pane.isSteered))
            return OnEagleControlStop();
        RotateEagleEye(KestPlayWindow::HoldCommand(m_command, m_speed));
    });
}

void PaneEagleEye::SetPTZControlWnd(CPTZControlWnd* panel)
{
    OnEagleControlStop();
    m_panel = std::make_unique<QObject>();
    if (!panel) return;
    QObject::connect(panel, &CPTZControlWnd::SignalEagleControl, m_panel.get(),
        [this](int command, int speed) { OnEagleControl(uint32_t(command), speed); });
    QObject::connect(panel, &CPTZControlWnd::SignalEagleControlStop, m_panel.get(), [this] {
        if (m_command != PtzCommand::Scan) OnEagleControlStop();
    });
    QObject::connect(panel, &CPTZControlWnd::SignalEagleAutoScanClicked, m_panel.get(),
        [this](int speed) { OnEagleEagleAutoScan(speed); });
}

bool PaneEagleEye::Act(int entry, const EntryDetails&)
{
    if (entry != CLiveViewMenuMgr::PanoramicView) return false;
    Switch(!m_view.GetView().state);
    return true;
}

void PaneEagleEye::Switch(bool on)
{
    OnEagleControlStop();
    m_isFailureTold = false;
    if (!m_view.EagleEyeSetParam(m_pane.ui.preview->GetPlayPort(), on)) ShowFailure("FailedToSetParameters");
    ShowState();
}

void PaneEagleEye::ShowState()
{
    const bool isOn = m_view.GetView().state;
    m_pane.ui.liveMenu->SetEagleEyeState(isOn);
    m_pane.Frame()->setAttribute(Qt::WA_AcceptTouchEvents, isOn); // else a finger is a mouse
}

const KestPlayWindow::CEagleEyeController::View& PaneEagleEye::GetView() const
{
    return m_pane.showsPast ? m_pane.ui.playback->GetView() : m_view.GetView();
}

void PaneEagleEye::PreviewStarted(const kest7310::ICamera&) // another stream of the same camera, on a new port
{
    const KestPlayWindow::CEagleEyeController::View left = m_view.GetView();
    if (!left.state) return;
    const int port = m_pane.ui.preview->GetPlayPort();
    if (m_view.EagleEyeSetParam(port, true)) m_view.EagleEyeRotate(port, {left.horizontal, left.vertical, left.zoom});
    else m_view = {};
    ShowState();
}

void PaneEagleEye::PreviewStops()
{
    OnEagleControlStop();
    if (!m_view.GetView().state) return;
    m_view.EagleEyeSetParam(m_pane.ui.preview->GetPlayPort(), false);
    m_view = {}; // also if it was refused: the next picture has none
    ShowState();
}

bool PaneEagleEye::Event(QEvent* event)
{
    if (event->type() == QEvent::Wheel || !TakeGesture(event)) return false;
    const bool isTouch = event->type() == QEvent::TouchBegin; // else the window is selected already
    event->accept();
    if (isTouch) m_hover.Select();
    return true;
}

bool PaneEagleEye::ChildEvent(QObject* child, QEvent* event) // else the wheel steers the camera
{
    return event->type() == QEvent::Wheel && child == m_pane.ui.live
        && m_pane.ui.gestures->GetMode() != COnScreenPtzController::DigitalZoom && TakeGesture(event);
}

bool PaneEagleEye::TakeGesture(QEvent* event)
{
    if (!m_view.GetView().state || m_pane.showsPast || !m_pane.ui.preview->IsPlaying()) return false;
    if (event->type() == QEvent::MouseButtonPress) m_isFailureTold = false;
    return m_view.TakeEvent(*event, m_pane.ui.live->size(), [this](const PanoramaStep& step) { RotateEagleEye(step); });
}

void PaneEagleEye::RotateEagleEye(const PanoramaStep& step)
{
    if (m_pane.showsPast ? m_pane.ui.playback->MoveView(step)
                         : m_view.EagleEyeRotate(m_pane.ui.preview->GetPlayPort(), step)) {
        m_isFailureTold = false;
        return;
    }
    ShowFailure("MovingTheViewFailed");
    OnEagleControlStop();
    m_view.LetGo();
}

void PaneEagleEye::ShowFailure(const char* text)
{
    const kest7310::IElement* camera = m_pane.GetSeen().GetElement();
    if (std::exchange(m_isFailureTold, true) || !camera) return;
    KestPlayWindow::TellFailure(m_pane.Frame(), *camera, m_pane.Text(text));
}

void PaneEagleEye::OnEagleControl(uint32_t command, int speed)
{
    if (!GetView().state || !m_pane.isSteered) return;
    OnEagleControlStop();
    m_isFailureTold = false;
    m_command = command;
    m_speed = speed;
    m_turnsPast = m_pane.showsPast;
    m_repeat.start();
    RotateEagleEye(KestPlayWindow::HoldCommand(m_command, m_speed));
}

void PaneEagleEye::OnEagleEagleAutoScan(int speed) // the panel shows it as running unless that is taken back
{
    if (speed) OnEagleControl(PtzCommand::Scan, speed);
    else if (m_command == PtzCommand::Scan) OnEagleControlStop();
    kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    if (speed && camera && m_pane.isSteered && m_command != PtzCommand::Scan)
        PtzConnection::SetState(*camera, IPTZState::AutoScan, 0);
}

void PaneEagleEye::OnEagleControlStop()
{
    m_repeat.stop();
    if (std::exchange(m_command, 0) != PtzCommand::Scan) return;
    if (kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera())
        PtzConnection::SetState(*camera, IPTZState::AutoScan, false);
}
