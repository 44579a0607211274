/*
 * Keeps one PTZ panel in step with the play window selected last, in both directions: the panel's
 * buttons set the mouse mode of that window's gestures, and a changed mode comes back to the
 * buttons through ShowModes. Replace connects windows that come and lets go of those that leave.
 * Selection, camera state, playback and removal all lead to UpdatePTZControlWnd, which reads the
 * state anew from the window and doesn't rely on what the signal said. A timer adds the one change
 * that no signal tells, that of the user's right.
 */
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "Device/Panorama.h"
#include "Domeview/Domeview.h"
#include "PlayWindow/Rights.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <algorithm>

using KestPlayWindow::CLiveViewEvent;
using Gestures = COnScreenPtzController;
using Panel = CPTZControlWnd;

// Each row ties a mode to the signal that asks for it and the setter that shows it.
// SetPTZControlWnd and ShowModes both walk this table, so a further button needs just a row.
// BallLinkage is set elsewhere and lights none of these buttons.
static constexpr struct { // what the buttons of the panel let the mouse do
    int mode;
    void (Panel::*opens)(bool);
    void (Panel::*show)(bool);
} modes[] = {
    {Gestures::Positioning, &Panel::SignalOpen3DPos, &Panel::Set3DPositionState},
    {Gestures::ManualTracking, &Panel::SignalOpenManualTrack, &Panel::SetManualTrackState},
    {Gestures::PersonTracking, &Panel::signalOpenManualPersonTrack, &Panel::SetManualPersonTrackState},
    {Gestures::RegionalExposure, &Panel::SignalOpenRegionalExposure, &Panel::SetRegionalExposureState},
    {Gestures::RegionalFocus, &Panel::SignalOpenRegionalFocus, &Panel::SetRegionalFocusState},
};

CPlayWindowsPtzMgr::CPlayWindowsPtzMgr(QObject* parent) : QObject(parent)
{
    // Updates only when the answer differs from the one kept at the last update, so nothing is
    // redrawn while the right stays the same.
    connect(&m_nextLook, &QTimer::timeout, this, [this] {
        if (m_panel && MaySteer(m_panel->GetCamera()) != m_isAllowed) UpdatePTZControlWnd();
    });
    m_nextLook.start(1000);
}

// A null camera gives false, so callers needn't check for one.
bool CPlayWindowsPtzMgr::MaySteer(const kest7310::ICamera* camera) const
{
    return camera && KestPlayWindow::HasRight(camera->GetID(), KestPlayWindow::Right::Steering, m_selected, false);
}

void CPlayWindowsPtzMgr::SetPTZControlWnd(Panel* panel)
{
    m_panel = panel;
    for (const auto& each : modes)
        connect(panel, each.opens, this, [this, mode = each.mode](bool on) {
            if (!m_selected) return;
            Gestures& gestures = *m_selected->ui.gestures;
            // Switching off ends a mode only while it is still the current one. If Positioning has
            // already replaced ManualTracking, a late "off" for ManualTracking leaves Positioning
            // alone.
            if (on) gestures.SetMode(mode);
            else if (gestures.GetMode() == mode) gestures.SetMode(Gestures::NoMode);
        });
    connect(panel, &Panel::SignalBallLinked, this, [this] {
        // Starts only when no other mode is on, so it doesn't take the mouse from one that the
        // user chose.
        const bool isFree = m_selected && m_selected->syncBallLinkage && !m_selected->ui.gestures->GetMode();
        if (isFree) m_selected->ui.gestures->SetMode(Gestures::BallLinkage);
    });
    // Windows set before the panel get it here, later ones in Replace, so the two may be set in
    // either order.
    for (const Windows* windows : {&m_windows, &m_taskWindows})
        for (PaneWindow* window : *windows)
            if (window) window->SetPTZControlWnd(panel);
}

// With A and B in old and B and C in windows, A is let go, B stays untouched and C is connected.
// Connecting B again would make each of its signals arrive twice. A new window must not be null,
// while old may hold nulls for windows that were destroyed.
void CPlayWindowsPtzMgr::Replace(Windows& old, const Windows& windows)
{
    for (const QPointer<PaneWindow>& window : old) {
        if (!window || windows.contains(window)) continue; // what moves in one that stays goes on
        // The connections start from three objects, so each has to be cut.
        for (QObject* told : std::initializer_list<QObject*>{window, window->ui.preview, window->ui.gestures})
            disconnect(told, nullptr, this, nullptr);
        window->SetPTZControlWnd(nullptr);
        window->isSteered = false;
        // Its destroyed signal has just been disconnected, so nothing else would clear this plain
        // pointer when the window dies.
        if (m_selected == window) m_selected = nullptr;
    }
    for (PaneWindow* window : windows) {
        if (old.contains(window)) continue;
        window->SetPTZControlWnd(m_panel);
        connect(window, &PaneWindow::SignalPlayWindowSelected, this, [=] { OnUpdateActiveState(window); });
        connect(window, &QObject::destroyed, this, [=] {
            // The window is already half destroyed here, so only its address is compared. The
            // pointer must be cleared before the update, which would read through it.
            if (m_selected != window) return;
            m_selected = nullptr;
            UpdatePTZControlWnd();
        });
        // Its own signal doesn't tell of a camera that was removed.
        connect(window->ui.preview, &CLiveViewController::SignalUpdateLiveViewState, this,
            [=](const CLiveViewEvent& event) {
                const auto changes = {CLiveViewEvent::Started, CLiveViewEvent::Stopped, CLiveViewEvent::Restored,
                    CLiveViewEvent::Lost, CLiveViewEvent::ConnectFailed, CLiveViewEvent::Playing};
                const bool isChange = std::find(changes.begin(), changes.end(), event.GetState()) != changes.end();
                if (isChange && m_selected == window) UpdatePTZControlWnd();
            });
        for (const auto seesOther : {&PaneWindow::SignalPlayTypeChanged, &PaneWindow::signalPlaybackResult})
            connect(window, seesOther, this, [=] {
                if (m_selected == window) UpdatePTZControlWnd();
            });
        connect(window->ui.gestures, &Gestures::SignalModeChanged, this, [=] {
            if (m_selected != window) return;
            if (m_panel) m_panel->MouseModeChanged();
            ShowModes();
        });
    }
    old = windows;
    UpdatePTZControlWnd();
}

void CPlayWindowsPtzMgr::SetPlayWindows(const QVector<CStreamPlayWindow*>& windows)
{
    Replace(m_windows, {windows.begin(), windows.end()});
}

void CPlayWindowsPtzMgr::SetPlayWindowsWithTask(const QVector<CStreamPlayWindowWithTask*>& windows)
{
    Replace(m_taskWindows, {windows.begin(), windows.end()});
}

void CPlayWindowsPtzMgr::ClearPlayWindows()
{
    SetPlayWindows({});
    SetPlayWindowsWithTask({});
}

void CPlayWindowsPtzMgr::OnUpdateActiveState(PaneWindow* window)
{
    // Cleared before the new one is set, so selecting the same window again still leaves it
    // steered.
    if (m_selected) m_selected->isSteered = false;
    if (m_panel && m_selected != window) m_panel->MouseModeChanged(); // also when this one shows the same camera
    m_selected = window;
    m_selected->isSteered = true;
    UpdatePTZControlWnd();
}

void CPlayWindowsPtzMgr::UpdatePTZControlWnd()
{
    const CLiveViewController* preview = m_selected ? m_selected->ui.preview : nullptr;
    // The exchange empties m_makePanel before the maker runs, so there is one panel at most, even
    // if making it leads back here.
    if (m_makePanel && preview && preview->IsPlaying()) SetPTZControlWnd(std::exchange(m_makePanel, nullptr)());
    if (!m_panel) return;
    kest7310::ICamera* const live = preview ? preview->GetPreviewCamera() : nullptr;
    const bool isPast = m_selected && m_selected->showsPast; // perhaps another camera's
    // The cast gives null when what is played back is no camera; the panel then has nothing to
    // steer.
    auto* camera = isPast ? dynamic_cast<kest7310::ICamera*>(m_selected->GetPastElement()) : live;
    const bool isAllowed = MaySteer(camera);
    const bool isUnfolded = camera && m_selected->ui.fisheye;
    m_panel->UpdatePatternTab(isUnfolded);
    // The session belongs to the live camera, so a different one from the past gets an empty
    // string.
    m_panel->SetCamera(camera, camera && camera == live ? preview->GetPlinqSession() : std::string());
    // The timer asks about the panel's own camera, so the answer to compare with must be about
    // that one too.
    m_isAllowed = MaySteer(m_panel->GetCamera());
    // In the past nobody sees the camera turn, but a view in its picture.
    m_panel->ShowOnlyView(isPast && !isUnfolded);
    const bool hasView = isUnfolded || (camera && device::IsPanorama(*camera));
    // If isAllowed is true there is a camera, hence a window and its preview, so preview isn't
    // read while null. A live picture has to be playing; a recorded one needs a view to turn, so
    // an ordinary camera's recording leaves the panel disabled.
    m_panel->SetPTZControlEnabled(isAllowed && (isPast ? hasView : preview->IsPlaying()));
    if (isUnfolded) m_panel->PlaySelectedPattern(m_selected->ui.fisheye->isCurise());
    if (m_selected) ShowModes();
    // Not reached while there is no panel, so until then listeners hear nothing.
    emit SignalFollowed(camera, isAllowed);
}

void CPlayWindowsPtzMgr::ShowModes()
{
    if (!m_panel) return;
    // A disabled panel shows every mode as off, though the gestures keep theirs. m_selected is
    // read without a check: callers make sure that there is one.
    const int mode = m_panel->isEnabled() ? m_selected->ui.gestures->GetMode() : Gestures::NoMode;
    for (const auto& each : modes) (m_panel->*each.show)(mode == each.mode);
}
