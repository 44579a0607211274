#include "Livecast/WidePicture.h"
#include "Livecast/Panorama.h"
#include <QPainter>
#include <algorithm>

namespace Livecast {

QRect ToPixels(const QRectF& fractions, QSize size)
{
    const auto toPixel = [size](QPointF point) {
        return QPoint(qRound(point.x() * size.width()), qRound(point.y() * size.height()));
    };
    return {toPixel(fractions.topLeft()), toPixel(fractions.bottomRight()) - QPoint(1, 1)};
}

QRegion WidePicture::Paint(
    QImage& picture, QSize size, const std::vector<WidePart>& parts, const QDateTime& now, const Overlay& overlay)
{
    QRegion changed = m_painted;
    const auto isThere = [size](const Place& place, const WidePart& part) {
        return place.area == ToPixels(part.area, size);
    };
    if (picture.size() != size || !std::equal(m_places.begin(), m_places.end(), parts.begin(), parts.end(), isThere)) {
        picture = QImage(size, QImage::Format_RGB32);
        picture.fill(Qt::black);
        m_places.assign(parts.size(), {});
        changed = picture.rect();
    }
    m_painted = {};

    QPainter painter(&picture);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (size_t i = 0; i < parts.size(); ++i) {
        const QRect area = ToPixels(parts[i].area, size);
        Place& place = m_places[i];
        if (area.isEmpty()) continue;
        if (!place.isFine || place.lens != parts[i].lens) {
            if (place.picture.isNull()) place.picture = QImage(area.size(), QImage::Format_RGB32);
            place.area = area;
            place.lens = parts[i].lens;
            place.isFine = PaintPanorama(place.picture, place.lens);
            changed += area;
        }
        for (const QRect& old : changed.intersected(area))
            painter.drawImage(old.topLeft(), place.picture, old.translated(-area.topLeft()));
        painter.setClipRect(area);
        painter.translate(area.topLeft());
        const double seconds = double(now.toMSecsSinceEpoch()) / 1000;
        m_painted += PaintWalkers(painter, place.lens, area.size(), seconds).translated(area.topLeft());
        painter.resetTransform();
        painter.setClipping(false);
    }
    m_painted += overlay(painter);
    return changed + m_painted;
}

} // namespace Livecast
