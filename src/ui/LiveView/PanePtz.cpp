/*
 * Turns mouse events on the live picture into calls of ui.gestures, for digital zoom and for
 * steering. The frame filters the events of ui.live and hands them to ChildEvent, which acts only
 * while a mode is set and the preview plays. A region that the gestures signal comes back through
 * OnEZoomControl to the preview. Gestures are suspended when the preview stops or ends, and
 * resumed when one starts.
 */
#include "ui/LiveView/PanePtz.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/PaneHover.h"
#include <QLabel>
#include <QMouseEvent>

PanePtz::PanePtz(PlayPane& pane, PaneHover& hover) : PanePart(pane), m_hover(hover)
{
    const PaneWidgets& ui = pane.ui;
    ui.live->installEventFilter(pane.Frame());
    ui.live->setMouseTracking(true); // the pointer shows where the camera would turn
    // The frame is the context object, so the connection ends with it.
    QObject::connect(ui.preview, &CLiveViewController::SignalUpdateLiveViewState, pane.Frame(), [this] {
        if (!m_pane.ui.preview->IsPlaying()) m_pane.ui.gestures->LetGo();
    });
}

void PanePtz::OnEZoomControl(float left, float top, float right, float bottom)
{
    m_pane.ui.preview->SetDisplayRegion(left, top, right, bottom);
}

void PanePtz::PreviewStarted(const kest7310::ICamera&) { m_pane.ui.gestures->Resume(); }
void PanePtz::PreviewStops() { m_pane.ui.gestures->Suspend(); }

bool PanePtz::Act(int entry, int, unsigned)
{
    if (entry != CLiveViewMenuMgr::OpenDigitalZoom) return false;
    COnScreenPtzController& gestures = *m_pane.ui.gestures;
    const int zoom = COnScreenPtzController::DigitalZoom;
    // Choosing the entry again while zoom is on gives NoMode; from another mode it goes to zoom.
    gestures.SetMode(gestures.GetMode() == zoom ? COnScreenPtzController::NoMode : zoom);
    return true;
}

bool PanePtz::Event(QEvent* event) // a dialog, a menu or another window has taken the mouse
{
    if (event->type() == QEvent::FocusOut || event->type() == QEvent::Hide) m_pane.ui.gestures->LetGo();
    return false;
}

bool PanePtz::ChildEvent(QObject* child, QEvent* event) // taken: the window is not dragged out meanwhile
{
    COnScreenPtzController& gestures = *m_pane.ui.gestures;
    if (child != m_pane.ui.live || !gestures.GetMode() || !m_pane.ui.preview->IsPlaying()) return false;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick: return Press(static_cast<QMouseEvent*>(event));
    case QEvent::MouseMove: {
        const auto* move = static_cast<QMouseEvent*>(event);
        // A move event has no button() of its own, so the held buttons tell whether this is a
        // drag.
        gestures.OnMouseMove(move->pos(), move->buttons() & Qt::LeftButton);
        return true;
    }
    case QEvent::MouseButtonRelease: {
        const auto* release = static_cast<QMouseEvent*>(event);
        if (release->button() != Qt::LeftButton) return false;
        gestures.OnMouseRelease(release->pos());
        return true;
    }
    case QEvent::Wheel: {
        const auto* wheel = static_cast<QWheelEvent*>(event);
        const int delta = wheel->angleDelta().y();
        // A sideways wheel has y 0 and is left alone; 120 passes true, -120 false.
        if (gestures.GetMode() != COnScreenPtzController::DigitalZoom || !delta) return false;
        gestures.ZoomByWheel(wheel->position().toPoint(), delta > 0);
        return true;
    }
    default: return false;
    }
}

bool PanePtz::Press(const QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton) {
        m_pane.ui.gestures->LetGo();
        return false;
    }
    // Select can run the host's handlers, which may delete the window; m_pane must not be touched
    // then.
    const QPointer<QFrame> window = m_pane.Frame();
    m_hover.Select(); // the panel steers the camera of the selected window
    if (window) m_pane.ui.gestures->OnMousePress(event->pos());
    return event->type() == QEvent::MouseButtonPress; // the window may know a double click of its own
}
