// What the panel does with the views of a fisheye.
#include "KestGUIToolkit/WarningDlg.h"
#include "PlayWindow/Rights.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PaneFisheye.h"
#include "ui/PTZ/FishEyeModeCheck.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"

using domeview::Domeview;
using kest7310::IPTZState;
using KestPlayWindow::HasRight;
using KestPlayWindow::Right;

void PaneFisheye::SetPTZControlWnd(CPTZControlWnd* panel)
{
    // The stop signal of the old panel can no longer arrive, so a held button is ended here.
    m_repeat.stop();
    m_panel = panel;
    // The connections to the panel use this object as receiver. Replacing it deletes the former
    // one and with it the former panel's connections, so that no panel is heard twice; without a
    // panel it stays unconnected.
    m_panelLink = std::make_unique<QObject>();
    if (!panel) return;
    const auto connect = [&](auto signal, auto call) { QObject::connect(panel, signal, m_panelLink.get(), call); };
    connect(&CPTZControlWnd::SignalPTZControlStart,
        [this](int command, int speed) { onFishEyePtzControl(command, speed); });
    connect(&CPTZControlWnd::SignalPTZControlStop, [this] { m_repeat.stop(); });
    connect(&CPTZControlWnd::SignalPTZAutoScanClicked, [this](int speed) { onFishEyePtzAutoScan(speed); });
    connect(&CPTZControlWnd::SignalCallPreset, [this](int place) { onFishEyeCallPreset(place); });
    connect(&CPTZControlWnd::SignalSetPreset, [this](int number) { onFishEyeSetPreset(number); });
    connect(&CPTZControlWnd::SignalRunPratrol, [this] { onFishEyeRunPratrol(); });
    connect(&CPTZControlWnd::SinalStopPratrol, [this] { onFishEyeStopPratrol(); });
}

// The first step is made at once and the timer repeats it every 30 ms until the panel's stop:
// holding for 100 ms gives steps at about 0, 30, 60 and 90. Command and speed are stored first,
// because onFishEyePTZ reads them.
void PaneFisheye::onFishEyePtzControl(int command, int speed)
{
    if (!m_pane.ui.fisheye || !m_pane.isSteered) return;
    m_command = command;
    m_speed = speed;
    m_repeat.start();
    onFishEyePTZ();
    ShowInPanel();
}

// Steering may be lost while the button is held; then the timer ends itself. The view needs no
// test, as CloseViews stops the timer before it clears the pointer.
void PaneFisheye::onFishEyePTZ()
{
    if (m_pane.isSteered) m_pane.ui.fisheye->PTZControl(domeview::PTZCtrlCmd::Cmd(m_command), m_speed);
    else m_repeat.stop();
}

void PaneFisheye::onFishEyePtzAutoScan(int speed)
{
    Domeview* view = m_pane.ui.fisheye;
    if (!view || !m_pane.isSteered) return;
    // One button for both: a running scan is given speed 0, otherwise one starts with the panel's
    // speed.
    view->PTZAutoScan(view->isAutoScan() ? 0 : speed);
    ShowInPanel();
}

void PaneFisheye::onFishEyeCallPreset(int place)
{
    const std::vector<Livecast::FishEyePresetInfo> presets = m_panel->GetFishEyePresets();
    if (!m_pane.ui.fisheye || !m_pane.isSteered || place < 0 || place >= int(presets.size())) return;
    const Livecast::FishEyePresetInfo& preset = presets[size_t(place)];
    // The panel keeps zoom in thousandths: 2500 becomes 2.5 here, and onFishEyeSetPreset turns 2.5
    // back into 2500.
    m_pane.ui.fisheye->setPTZ({preset.pan, preset.tilt, float(preset.zoom) / 1000});
    ShowInPanel();
}

void PaneFisheye::onFishEyeSetPreset(int number)
{
    if (!m_pane.ui.fisheye || !m_pane.isSteered) return;
    domeview::WndCtrlParam now;
    m_pane.ui.fisheye->getPTZ(now);
    m_panel->AddFishEyePresetToTable({uint32_t(number), now.pan, now.tilt, uint16_t(now.zoom * 1000), 0});
}

void PaneFisheye::onFishEyeRunPratrol()
{
    // The message in TellPatrolModes may take the window and this object with it. Hence the guard
    // lives on the stack and is tested before any member is read; after the message the patrol is
    // still tried.
    const QPointer<QFrame> window = m_pane.Frame();
    if (!m_pane.ui.fisheye || !m_pane.isSteered) return;
    if (!CFishEyeModeCheck::IsPTZMode(m_pane.ui.fisheye->GetMode().number)) TellPatrolModes();
    if (!window || !m_panel || !m_pane.ui.fisheye) return;
    std::vector<Livecast::FishEyeCruisePoint> points;
    m_panel->GetSelectedFishEyeCruisePath(points);
    QVector<domeview::FisheyeCruiseInfo> places;
    for (const Livecast::FishEyeCruisePoint& point : points)
        places += {point.preset.pan, point.preset.tilt, float(point.preset.zoom) / 1000, point.dwell, point.speed};
    m_pane.ui.fisheye->startCurise(places); // if it can
    ShowInPanel();
}

void PaneFisheye::onFishEyeStopPratrol()
{
    if (!m_pane.ui.fisheye || !m_pane.isSteered) return;
    m_pane.ui.fisheye->stopCurise();
    ShowInPanel();
}

void PaneFisheye::TellPatrolModes()
{
    const QString panorama = m_pane.Text("360Panorama+%1PTZ");
    const QStringList modes{"2PTZ", m_pane.Text("4PTZ"), m_pane.Text("Fisheye+3PTZ"), m_pane.Text("Fisheye+8PTZ"),
        panorama.arg(1), panorama.arg(3), panorama.arg(6), panorama.arg(8), m_pane.Text("1Panorama+3PTZ"),
        m_pane.Text("Panorama+8PTZ")};
    KestGUIToolkit::CWarningDlg::ShowMessageInfo(m_pane.Text("Information"),
        m_pane.Text("PleaseUseTheCruiseFunctionInTheFollowingMode") + modes.join(','), m_pane.Frame());
}

void PaneFisheye::ShowInPanel() // the panel learns that it turns views, and what runs in the chosen one
{
    const Domeview* view = m_pane.ui.fisheye;
    if (m_panel && m_pane.isSteered) {
        m_panel->UpdatePatternTab(view);
        if (m_pane.showsPast) {
            m_panel->ShowOnlyView(!view);
            // For a recording the steering is enabled only with open views and the right to steer;
            // for a live picture it is left as it is.
            m_panel->SetPTZControlEnabled(view && HasRight(m_camera->GetID(), Right::Steering, m_pane.Frame(), false));
        }
        m_panel->PlaySelectedPattern(view && view->isCurise());
    }
    if (m_pane.ui.playbackMenu) m_pane.ui.playbackMenu->SetFisheyeState(view);
    const bool isScanning = view && view->isAutoScan();
    // With no view isScanning is false, so closing also clears the state; it is set only when it
    // differs. m_camera is needed even then, and stays set once the views were first opened.
    if (m_camera->GetPTZState()->Get(IPTZState::AutoScan) != isScanning)
        PtzConnection::SetState(*m_camera, IPTZState::AutoScan, isScanning);
}
