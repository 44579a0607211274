/*
 * Makes what a window shows out of a scene's picture: all of it or an enlarged part, with the
 * drawings of registered callbacks on top. ChooseSize comes first and says how large the scene
 * must paint; Show then takes that picture and turns its changed area into the window's.
 */
#include "Livecast/Magnifier.h"
#include <QPainter>
#include <QTransform>

namespace Livecast {

void Magnifier::SetRegion(const QRectF& region)
{
    std::lock_guard lock(m_mutex);
    m_nextRegion = region;
}

QSize Magnifier::ChooseSize(QSize camera, QSize window)
{
    std::lock_guard lock(m_mutex);
    // The region is taken over only here, so Show works with the one the picture was sized for,
    // even if SetRegion is called in between.
    m_region = m_nextRegion;
    return IsWhole() ? window : camera;
}

const QImage& Magnifier::Show(const QImage& picture, QSize window, int port, QRegion& changed)
{
    const bool wasWhole = m_enlarged.isNull(), wasDrawn = !m_drawn.isNull();
    if (IsWhole()) m_enlarged = {};
    else Enlarge(picture, window, changed);
    const QImage& shown = IsWhole() ? picture : m_enlarged;
    const bool isDrawn = drawing.IsSet() || recordDrawing.IsSet();
    // Callbacks may draw anywhere, and drawings that have gone must be wiped, so the whole window
    // counts as changed.
    if (isDrawn || wasDrawn || IsWhole() != wasWhole) changed = QRect(QPoint(), window);
    if (!isDrawn) {
        m_drawn = {};
        return shown;
    }
    m_drawn = shown.copy();
    QPainter painter(&m_drawn);
    DeviceContext context{&painter, m_drawn.width(), m_drawn.height()};
    drawing(port, &context);
    recordDrawing(port, &context);
    return m_drawn;
}

void Magnifier::Enlarge(const QImage& picture, QSize window, QRegion& changed)
{
    const bool isNew = m_enlarged.size() != window || m_enlargedRegion != m_region;
    if (m_enlarged.size() != window) m_enlarged = QImage(window, QImage::Format_RGB32);
    m_enlargedRegion = m_region;

    // Moves the region's corner to (0, 0), then scales it to the window. Region (.5, .5, .25, .25)
    // of 1920x1080 in a 960x540 window: shift by (-960, -540), scale by 2, so pixel (1200, 675)
    // lands at (480, 270).
    const QTransform toWindow =
        QTransform::fromTranslate(-m_region.x() * picture.width(), -m_region.y() * picture.height())
        * QTransform::fromScale(window.width() / (m_region.width() * picture.width()),
            window.height() / (m_region.height() * picture.height()));
    QRegion enlarged;
    if (isNew) enlarged = m_enlarged.rect();
    else // neighbours change with a pixel that is blended into them
        for (const QRect& area : changed)
            enlarged += toWindow.mapRect(QRectF(area.adjusted(-1, -1, 1, 1))).toAlignedRect() & m_enlarged.rect();

    QPainter painter(&m_enlarged);
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (const QRect& area : enlarged) {
        painter.resetTransform();
        painter.setClipRect(area);
        painter.setTransform(toWindow);
        painter.drawImage(0, 0, picture);
    }
    changed = enlarged;
}

} // namespace Livecast
