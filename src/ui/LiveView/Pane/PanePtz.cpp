/*
 * Turns what the mouse, the wheel and Escape do in the live picture into calls of the gesture
 * controller, which holds the current mouse mode. The frame filters the events of the live widget,
 * so they arrive in ChildEvent, where true takes an event away from the widget. Press notes
 * whether it has merely chosen the window, and a move that goes far enough withdraws that note
 * before the gesture hears of it. Act switches the mode from the menu, and the start and stop of a
 * preview resume and suspend the gestures.
 */
#include "ui/LiveView/Pane/PanePtz.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/StreamPlayStateBar.h"
#include "ui/Playback/DigitalZoomDelegate.h"
#include <QApplication>
#include <QLabel>
#include <QMouseEvent>

PanePtz::PanePtz(PlayPane& pane, PaneHover& hover) : PanePart(pane), m_hover(hover)
{
    const PaneWidgets& ui = pane.ui;
    ui.live->installEventFilter(pane.Frame());
    ui.live->setMouseTracking(true); // the pointer shows where the camera would turn
    connect(ui.preview, &CLiveViewController::SignalUpdateLiveViewState, this, [this] {
        if (!m_pane.ui.preview->IsPlaying()) m_pane.ui.gestures->LetGo();
    });
    connect(ui.gestures, &COnScreenPtzController::SignalModeChanged, this, [this] { ShowStates(); });
    ConnectGestures();
}

unsigned PanePtz::GetUses() const
{
    // Also while the first frame is drawn.
    const bool isZoom = m_pane.ui.gestures->GetMode() == COnScreenPtzController::DigitalZoom;
    const bool isSteering = m_panel && m_pane.isSteered && m_panel->IsInUse();
    return (isZoom ? Zoomed : Unused) | (isSteering ? Steering : Unused);
}

void PanePtz::OnEZoomControl(float left, float top, float right, float bottom)
{
    m_pane.ui.preview->SetDisplayRegion(left, top, right, bottom);
    ShowStates();
}

void PanePtz::ShowStates()
{
    // isHidden reads the widget's own flag, so the live picture counts as seen even while the
    // window around it is not on the screen yet.
    const bool isSeen = !m_pane.ui.live->isHidden();
    m_hover.SetState(CStreamPlayStateBar::Steering, isSeen && m_pane.ui.gestures->IsSteering());
    m_hover.FollowZoom();
}

void PanePtz::PreviewStarted(const kest7310::ICamera& camera)
{
    m_isRefusalTold = false;
    // The token is shared by the play windows of this camera and held weakly by its queue. The
    // first window makes it, later ones join it, and its lifetime tells whether any of them is
    // left.
    std::weak_ptr<void>& watched = PtzQueue::To(camera).watched;
    m_watched = watched.lock();
    if (!m_watched) watched = m_watched = std::make_shared<bool>();
    m_pane.ui.gestures->Resume(camera.GetID());
}

void PanePtz::PreviewStops()
{
    End(m_zoomStep);
    m_pane.ui.gestures->Suspend();
    kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    // The own share must go before the test. With two windows on one camera, the first to stop
    // finds the token alive and leaves the recording alone; the second finds it expired and ends
    // it.
    m_watched.reset();
    if (camera && PtzQueue::To(*camera).watched.expired()) // nobody sees any more what is recorded
        KestPlayWindow::CPTZControl::EndRecording(*camera);
}

static void TellHowToSteer(QWidget* window) // once: later the pointer is enough
{
    static bool isTold = false;
    if (!std::exchange(isTold, true))
        KestPlayWindow::ShowInfo(window,
            QCoreApplication::translate(
                "PanePtz", "Press and hold in the picture: the camera turns that way. Escape ends it"));
}

bool PanePtz::Act(int entry, const EntryDetails&)
{
    using Gestures = COnScreenPtzController;
    const bool isZoom = entry == CLiveViewMenuMgr::OpenDigitalZoom;
    if (!isZoom && entry != CLiveViewMenuMgr::OpenPTZControl) return LinkDome(entry);
    const int mode = isZoom ? Gestures::DigitalZoom : Gestures::PTZControl;
    // Choosing the entry of the mode that is on switches it off. The hint is shown just when a
    // mode begins.
    const bool begins = m_pane.ui.gestures->GetMode() != mode;
    m_pane.ui.gestures->SetMode(begins ? mode : Gestures::NoMode);
    if (begins) (isZoom ? KestPlayWindow::TellHowToZoom : TellHowToSteer)(m_pane.Frame());
    return true;
}

bool PanePtz::Event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::FocusOut: // a dialog, a menu or another window has taken the mouse
    case QEvent::Hide: m_pane.ui.gestures->LetGo(); return false;
    // Escape is taken if it has ended a mode; otherwise it goes on to the window.
    case QEvent::KeyPress: return static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape && EndMouseMode();
    default: return false;
    }
}

bool PanePtz::EndMouseMode()
{
    if (!m_pane.ui.gestures->GetMode() || !m_pane.ui.live->isVisible()) return false;
    m_pane.ui.gestures->SetMode(COnScreenPtzController::NoMode);
    return true;
}

bool PanePtz::ChildEvent(QObject* child, QEvent* event) // taken: the window is not dragged out meanwhile
{
    COnScreenPtzController& gestures = *m_pane.ui.gestures;
    if (child != m_pane.ui.live) return false;
    // These events come when the widget's own hidden flag changes, which is what ShowStates reads.
    // They are not taken.
    if (event->type() == QEvent::ShowToParent || event->type() == QEvent::HideToParent) ShowStates();
    if (!m_pane.ui.preview->IsPlaying()) return false;
    // The wheel comes before the test of the mode, because it may zoom the camera with no mode on,
    // if the configuration allows it.
    if (event->type() == QEvent::Wheel) return TurnWheel(*static_cast<QWheelEvent*>(event));
    if (!gestures.GetMode()) return false;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick: return Press(static_cast<QMouseEvent*>(event));
    case QEvent::MouseMove: {
        const auto* move = static_cast<QMouseEvent*>(event);
        const int way = (move->pos() - m_pressed).manhattanLength();
        // This must precede OnMouseMove: signals of the gesture are dropped while the press counts
        // as a choice, so a frame drawn by that same press would be lost.
        if (move->buttons() & Qt::LeftButton && way >= QApplication::startDragDistance()) m_isChoice = false;
        gestures.OnMouseMove(move->pos(), move->buttons() & Qt::LeftButton);
        return true;
    }
    case QEvent::MouseButtonRelease: {
        const auto* release = static_cast<QMouseEvent*>(event);
        if (release->button() != Qt::LeftButton) return false;
        gestures.OnMouseRelease(release->pos());
        return true;
    }
    default: return false;
    }
}

// A purely horizontal turn has a delta of 0 and is left to others. Digital zoom has precedence
// over the camera and uses the size of the delta, while the camera gets one step by its sign: 120
// and 240 do the same.
bool PanePtz::TurnWheel(const QWheelEvent& wheel)
{
    COnScreenPtzController& gestures = *m_pane.ui.gestures;
    const int delta = wheel.angleDelta().y();
    const bool isZoom = gestures.GetMode() == COnScreenPtzController::DigitalZoom;
    if (!delta || (!isZoom && !IsWheelForCamera())) return false;
    if (isZoom) gestures.ZoomByWheel(wheel.position().toPoint(), delta);
    else ZoomCamera(delta > 0);
    return true;
}

bool PanePtz::Press(const QMouseEvent* event)
{
    // Another button breaks off the gesture but isn't taken, so that the window can still use it.
    if (event->button() != Qt::LeftButton) {
        m_pane.ui.gestures->LetGo();
        return false;
    }
    m_isRefusalTold = false;
    const bool isSecond = event->type() == QEvent::MouseButtonDblClick;
    // Read before Select, which may make this the steered window. A double click keeps the answer
    // of its first press, as by the second one the window is already chosen.
    if (!isSecond) m_isChoice = !m_pane.isSteered;
    m_pressed = event->pos();
    // Selecting may destroy the window and this object with it, so no member is touched after it
    // until the pointer has been tested.
    const QPointer<QFrame> window = m_pane.Frame();
    m_hover.Select(); // the panel steers the camera of the selected window
    if (!window) return true;
    COnScreenPtzController& gestures = *m_pane.ui.gestures;
    // In manual thermometry the second press of a double click is kept from the gesture, so it
    // starts nothing new.
    const bool takesBack = isSecond && gestures.GetMode() == COnScreenPtzController::ManualThermometry;
    if (!takesBack) gestures.OnMousePress(event->pos());
    return !isSecond; // the window may know a double click of its own
}
