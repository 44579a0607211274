#include "ui/Playback/DigitalZoomDelegate.h"
#include <QCursor>
#include <QMouseEvent>
#include <QPixmap>
#include <QWheelEvent>

namespace KestPlayWindow {

static const int smallestPart = 32; // of the picture, in the pixels that it has when it is whole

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
    Show(wholePicture);
    CAbstractDrawDelegate::Detach();
    emit SignalDigitalZoomChanged(false);
}

void CDigitalZoomDelegate::Reset()
{
    m_isPressed = false;
    m_region = wholePicture;
    emit SignalDrawDigitalZoom({});
}

bool CDigitalZoomDelegate::eventFilter(QObject* picture, QEvent* event)
{
    if (picture != m_picture) return false;
    const QSize size = m_picture->size().expandedTo({1, 1});
    const auto clamp = [&size](const QPoint& place) {
        return QPoint(qBound(0, place.x(), size.width() - 1), qBound(0, place.y(), size.height() - 1));
    };
    const auto mouse = [event]() -> const QMouseEvent& { return *static_cast<QMouseEvent*>(event); };
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        if (mouse().buttons() != Qt::LeftButton) break;
        m_isPressed = true;
        m_from = mouse().pos();
        break;
    case QEvent::MouseMove:
        if (m_isPressed) Draw(clamp(mouse().pos()));
        break;
    case QEvent::MouseButtonRelease:
        if (!std::exchange(m_isPressed, false)) break;
        emit SignalDrawDigitalZoom({});
        Show(ZoomToFrame(m_region, m_from, clamp(mouse().pos()), size, smallestPart));
        break;
    case QEvent::Wheel: {
        const auto* wheel = static_cast<QWheelEvent*>(event);
        const int turned = wheel->angleDelta().y();
        if (turned) Show(ZoomByWheel(m_region, clamp(wheel->position().toPoint()), turned, size, smallestPart));
        break;
    }
    default: break;
    }
    return false;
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
