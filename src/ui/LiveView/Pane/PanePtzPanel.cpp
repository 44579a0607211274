// The road from the picture of a window to the panel, which steers the camera.
#include "PlayWindow/InBackground.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PanePtz.h"
#include "ui/PTZ/PtzConnection.h"

using Gestures = COnScreenPtzController;
using Panel = CPTZControlWnd;

void PanePtz::SetPTZControlWnd(Panel* panel)
{
    // Both movements end while m_panel is still the old panel, since End sends the stop through
    // it. Exchanged first, the camera would go on turning. The timer is stopped too, lest a press
    // that is still held start a movement on the new panel.
    End(m_movement);
    End(m_zoomStep);
    m_holdTimer.stop();
    m_panel = panel;
}

// The same path as a change of panel, so a window that closes in the middle of a movement still
// stops the camera.
PanePtz::~PanePtz() { PanePtz::SetPTZControlWnd(nullptr); }

void PanePtz::ConnectGestures()
{
    // Ties a gesture's signal to a method of the panel and passes the values on unchanged. The
    // panel is looked up when the signal comes, not when it is connected, so a later panel or
    // camera is respected.
    const auto forward = [this](auto gesture, auto order) {
        connect(m_pane.ui.gestures, gesture, this, [=](auto... values) {
            const bool isLinked = m_pane.ui.gestures->GetMode() == Gestures::BallLinkage;
            // With a linked dome it is the dome that turns, so a fixed camera is no obstacle then.
            Panel* panel = m_isChoice ? nullptr : ReachPanel(!isLinked);
            if (panel) std::invoke(order, *panel, values...);
        });
    };
    forward(&Gestures::Signal3DPosition, &Panel::SelZoomIn);
    forward(&Gestures::SignalRegionalExposurePosition, &Panel::RegionalExposure);
    forward(&Gestures::SignalRegionalFocusPosition, &Panel::RegionalFocus);
    forward(&Gestures::SignalBallLinkage, &Panel::ManualTrack);
    forward(&Gestures::signalManualPersonTrack, &Panel::ManualPersonTrack);
    forward(&Gestures::SignalManualTrack,
        [](Panel& panel, float x1, float y1, float x2, float y2) { panel.ManualTrack(x1, y1, x2, y2, 0); });
    connect(m_pane.ui.gestures, &Gestures::SignalOnScreenPtzCtrl, this,
        [this](int code, bool stop) { OnPtzControl(code, stop); });

    m_holdTimer.setSingleShot(true);
    m_holdTimer.setInterval(300); // longer than a click
    // The button has been held long enough to mean steering. The flag must fall first, or
    // OnPtzControl would take the press for a choice again and restart the timer.
    QObject::connect(&m_holdTimer, &QTimer::timeout, [this] {
        m_isChoice = false;
        OnPtzControl(m_held, false);
    });
    m_wheelTimer.setSingleShot(true);
    QObject::connect(&m_wheelTimer, &QTimer::timeout, [this] {
        const int rest = 100;
        // The timer runs twice for each step: the first timeout ends the zoom and starts the rest
        // of 100 ms, the second finds no step and leaves the wheel free. If the step was ended
        // from elsewhere, the first timeout already frees it.
        if (!m_zoomStep) return;
        End(m_zoomStep);
        m_wheelTimer.start(rest);
    });
}

Panel* PanePtz::ReachPanel(bool turnsIt)
{
    const CLiveViewController& preview = *m_pane.ui.preview;
    const kest7310::ICamera* camera = preview.GetPreviewCamera();
    if (!m_panel || !preview.IsPlaying() || m_pane.showsPast) return nullptr;
    // A camera that can't turn has no use for the panel, unless its picture is shown as a fisheye
    // or the linked dome is meant.
    if (turnsIt && !m_pane.ui.fisheye && PtzAbilities::IsFixed(*camera)) return nullptr;
    if (m_panel->GetCamera() != camera) {
        const QPointer<QFrame> window = m_pane.Frame();
        m_hover.Select();
        // Selecting can close this window, replace the panel or fail to give it our camera, so all
        // three are tested again, the window before any member.
        if (!window || !m_panel || m_panel->GetCamera() != camera) return nullptr;
    }
    // A refusal is told once, then kept quiet until the next press or preview. A wheel turned
    // without a right would otherwise repeat the message at each notch.
    const bool isAllowed = preview.MaySteer(!m_isRefusalTold);
    m_isRefusalTold = !isAllowed;
    return isAllowed ? m_panel : nullptr;
}

bool PanePtz::Begin(int& movement, int code)
{
    // The code is kept just when the panel was reached, so End sends no stop for a movement that
    // was refused.
    Panel* panel = ReachPanel();
    if (!panel) return false;
    movement = code;
    panel->KeyboardPTZControl(code, false, -1, -1, false, m_pane.ui.preview->GetPlinqSession());
    return true;
}

void PanePtz::End(int& movement)
{
    // Cleared before the call, so that a second End sends nothing. The panel is used directly,
    // without ReachPanel, because a stop must get through even when the picture no longer plays.
    const int code = std::exchange(movement, 0);
    if (code && m_panel) m_panel->KeyboardPTZControl(code, true, -1, -1, false, {});
}

void PanePtz::OnPtzControl(int code, bool stop)
{
    // Whatever moved before ends first, so a change of direction is a stop followed by a start. A
    // click of 100 ms that chooses the window stops the timer here before its 300 ms are over, and
    // the camera stays still.
    End(m_movement);
    m_holdTimer.stop();
    if (stop) return;
    if (m_isChoice) {
        m_held = code;
        if (code != Panel::AutoScan) m_holdTimer.start(); // a scan would go on after the click
        return;
    }
    Begin(m_movement, code);
}

void PanePtz::Do3DPosition(const tagKB3DPTZCONTROL* frame, bool stop)
{
    if (Panel* panel = ReachPanel()) panel->Position3D(frame, stop);
}

bool PanePtz::IsWheelForCamera() const
{
    const auto* config = Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance()->GetVideoSystemConfig();
    const int mode = m_pane.ui.gestures->GetMode();
    return mode == Gestures::PTZControl || mode == Gestures::Positioning || mode == Gestures::ManualTracking
        || (config && config->IsWheelPTZEnabled());
}

void PanePtz::ZoomCamera(bool isCloser)
{
    // Notches that come during a step or its rest are dropped, not queued, so the camera doesn't
    // zoom on after the wheel has stopped.
    if (m_wheelTimer.isActive()) return;
    const QPointer<QFrame> window = m_pane.Frame();
    m_hover.Select();
    if (window && Begin(m_zoomStep, isCloser ? Panel::ZoomIn : Panel::ZoomOut))
        m_wheelTimer.start(m_pane.traits.pulseMs);
}

bool PanePtz::LinkDome(int entry)
{
    const bool isManual = entry == CLiveViewMenuMgr::ManualBallLink, ends = entry == CLiveViewMenuMgr::CloseBallLink;
    if (!isManual && !ends && entry != CLiveViewMenuMgr::AutoBallLink) return false;
    if (!ends) { // else the dome isn't told, and goes on as it was
        Panel* panel = ReachPanel(false);
        // The entry is ours even if the panel can't be reached; the mode then stays as it was.
        if (!panel) return true;
        panel->SetBallLinkState(isManual);
    }
    Gestures& gestures = *m_pane.ui.gestures;
    // Manual linkage needs the mouse to point the dome. The automatic one and the end of linkage
    // take that mode away but leave any other mode alone.
    if (isManual) gestures.SetMode(Gestures::BallLinkage);
    else if (gestures.GetMode() == Gestures::BallLinkage) gestures.SetMode(Gestures::NoMode);
    return true;
}

void PanePtz::SyncPTZPanelState()
{
    // The setting is tested first, since ReachPanel may select the window and tell of a lack of
    // rights.
    kest7310::ICamera* camera =
        m_pane.syncBallLinkage && ReachPanel(false) ? m_pane.ui.preview->GetPreviewCamera() : nullptr;
    if (!camera) return;
    KestPlayWindow::InBackground(
        this,
        [connection = std::make_shared<PtzConnection>(*camera, m_pane.ui.preview->GetPlinqSession())] {
            return connection->stream.GetLinkageStatus() == 1;
        },
        [this, camera](bool isLinked) {
            Gestures& gestures = *m_pane.ui.gestures;
            // While the device was asked, the window may have got another camera or the user may
            // have chosen a mode; the answer is then ignored. The old camera is just compared, not
            // used.
            const bool isFree = m_pane.ui.preview->GetPreviewCamera() == camera && !gestures.GetMode();
            if (isLinked && isFree) gestures.SetMode(Gestures::BallLinkage);
        });
}

void PanePtz::MenuOpens(const kest7310::ICamera& camera)
{
    using Menu = CLiveViewMenuMgr;
    const bool isLinked = m_pane.ui.gestures->GetMode() == Gestures::BallLinkage;
    const bool isDomeAlone = PtzQueue::To(camera).isDomeAlone;
    for (const auto& [mode, isOn] : {std::pair(Menu::ManualBallLink, isLinked), {Menu::AutoBallLink, isDomeAlone}})
        if (QAction* entry = m_pane.ui.liveMenu->GetAction(mode)) entry->setChecked(isOn);
}
