/*
 * Turns mouse frames and wheel turns over a picture into the region that is to fill the window.
 * The event filter tracks a frame from press to release, and passes the new region through Choose
 * to Show, which keeps it in m_region and signals it. Detach and Reset call Show directly, so they
 * don't count as the user's return to the whole picture.
 */
#include "ui/Playback/DigitalZoomDelegate.h"
#include "PlayWindow/ShowInfo.h"
#include <QCursor>
#include <QMouseEvent>
#include <QPixmap>
#include <QPointer>
#include <QWheelEvent>

namespace KestPlayWindow {

static const int smallestPart = 32; // of the picture, in the pixels that it has when it is whole

void TellHowToZoom(QWidget* window)
{
    // Shared by all windows, so the hint comes once in a run of the program.
    static bool isTold = false;
    if (!std::exchange(isTold, true))
        ShowInfo(window, QObject::tr("Draw a frame in the picture, or turn the wheel. Escape ends it"));
}

bool CDigitalZoomDelegate::Attach(QWidget* picture)
{
    if (!CAbstractDrawDelegate::Attach(picture)) return false;
    picture->setCursor(QCursor(QPixmap(":/Kest7310/PTZ/Images/Public/Component/PTZ/EZoom.png"), 11, 11));
    emit SignalDigitalZoomChanged(true);
    return true;
}

void CDigitalZoomDelegate::Detach()
{
    if (!IsAttached()) return;
    m_isPressed = false;
    // Goes before the closing signal, so that its listeners find the region already reset.
    Show(wholePicture);
    CAbstractDrawDelegate::Detach();
    emit SignalDigitalZoomChanged(false);
}

void CDigitalZoomDelegate::Reset()
{
    m_isPressed = false;
    emit SignalDrawDigitalZoom({});
    Show(wholePicture);
}

bool CDigitalZoomDelegate::eventFilter(QObject* picture, QEvent* event)
{
    if (picture != m_picture) return false;
    const auto mouse = [event]() -> const QMouseEvent& { return *static_cast<QMouseEvent*>(event); };
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        if (mouse().buttons() != Qt::LeftButton) break;
        m_isPressed = true;
        m_from = mouse().pos();
        break;
    case QEvent::MouseMove:
        if (m_isPressed) Draw(Clamp(mouse().pos()));
        break;
    case QEvent::MouseButtonRelease:
        // A release without a press that began here chooses nothing.
        if (!std::exchange(m_isPressed, false)) break;
        emit SignalDrawDigitalZoom({});
        Choose(ZoomToFrame(m_region, m_from, Clamp(mouse().pos()), Size(), smallestPart));
        break;
    case QEvent::Wheel:
        TurnWheel(*static_cast<QWheelEvent*>(event));
        event->accept();
        return true;
    default: break;
    }
    return false;
}

// At least one pixel each way, so that the upper bounds in Clamp don't fall below 0.
QSize CDigitalZoomDelegate::Size() const { return m_picture->size().expandedTo({1, 1}); }

QPoint CDigitalZoomDelegate::Clamp(const QPoint& place) const
{
    // In a window 800 pixels wide, -5 becomes 0 and 900 becomes 799: a frame may be dragged past
    // the edge.
    return {qBound(0, place.x(), Size().width() - 1), qBound(0, place.y(), Size().height() - 1)};
}

void CDigitalZoomDelegate::TurnWheel(const QWheelEvent& wheel)
{
    const int delta = wheel.angleDelta().y();
    if (delta) Choose(ZoomByWheel(m_region, Clamp(wheel.position().toPoint()), delta, Size(), smallestPart));
}

void CDigitalZoomDelegate::Choose(const QRectF& region)
{
    // A slot of the signal in Show may delete this object, so m_endsWhole and m_region are read
    // only if it still exists.
    const QPointer<QObject> self = this;
    Show(region);
    // Also emitted if the whole picture was shown before: Show then stays silent, but the user's
    // choice still ends the zoom.
    if (self && m_endsWhole && m_region == wholePicture) emit SignalBackToWhole();
}

void CDigitalZoomDelegate::Show(const QRectF& region)
{
    if (region == m_region) return;
    m_region = region;
    if (region == wholePicture) emit SignalDigitalZoomRegion(-1, -1, -1, -1);
    else emit SignalDigitalZoomRegion(region.left(), region.top(), region.right(), region.bottom());
}

void CDigitalZoomDelegate::Draw(const QPoint& to)
{
    Shapes frame(1);
    frame[0].kind = RectangleShape;
    frame[0].points = {{m_from.x(), m_from.y()}, {to.x(), to.y()}};
    emit SignalDrawDigitalZoom(frame);
}

} // namespace KestPlayWindow
