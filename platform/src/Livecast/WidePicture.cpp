/*
 * Composes one picture from several views of a panorama, and finds how people move in it. Paint
 * keeps each part's background without people in m_places and renders it again when the layout or
 * its lens changes, or while it is not fine. It puts the background back where something was
 * painted last time, then draws the walkers and the overlay and returns the region that differs.
 * FindWalks works from the same parts without a picture.
 */
#include "Livecast/WidePicture.h"
#include "Livecast/Panorama.h"
#include "Livecast/Traffic.h"
#include "Site/Walkers.h"
#include <QPainter>
#include <algorithm>

namespace Livecast {

QRect ToPixels(const QRectF& fractions, QSize size)
{
    const auto toPixel = [size](QPointF point) {
        return QPoint(qRound(point.x() * size.width()), qRound(point.y() * size.height()));
    };
    // QRect takes its last pixel, not the one after it: on 1920 by 1080, a lower half from .5
    // begins at row 540 and the upper one ends at 539.
    return {toPixel(fractions.topLeft()), toPixel(fractions.bottomRight()) - QPoint(1, 1)};
}

std::vector<QLineF> FindWalks(const std::vector<WidePart>& parts, double seconds, double height)
{
    constexpr QSize whole(1920, 1080); // only its shape matters
    const auto before = site::FindWalkers(seconds - stepSeconds), now = site::FindWalkers(seconds);
    std::vector<QLineF> walks;
    for (const WidePart& part : parts) {
        const QRect area = ToPixels(part.area, whole);
        const scenery::Sight sight(part.lens, area.size());
        const auto find = [&](const site::Walker& walker, QPointF* place) {
            const site::Direction to = site::DirectionTo(walker.x, walker.y, height);
            return sight.Find(scenery::Direction(to.pan, to.tilt), place);
        };
        const auto toFractions = [&](const QPointF& point) {
            return QPointF((area.x() + point.x()) / whole.width(), (area.y() + point.y()) / whole.height());
        };
        for (size_t i = 0; i < now.size(); ++i) {
            QPointF from, to;
            // The same index must mean the same person in both lists. A walk may begin outside the
            // part but must end inside it.
            if (find(before[i], &from) && find(now[i], &to) && QRectF(QPointF(), area.size()).contains(to))
                walks.emplace_back(toFractions(from), toFractions(to));
        }
    }
    return walks;
}

QRegion WidePicture::Paint(
    QImage& picture, QSize size, const std::vector<WidePart>& parts, const QDateTime& now, const Overlay& overlay)
{
    // What was drawn over the places last time has to be wiped, even if nobody is there now.
    QRegion changed = m_painted;
    const auto isThere = [size](const Place& place, const WidePart& part) {
        return place.area == ToPixels(part.area, size);
    };
    if (picture.size() != size || !std::equal(m_places.begin(), m_places.end(), parts.begin(), parts.end(), isThere)) {
        picture = QImage(size, QImage::Format_RGB32);
        picture.fill(Qt::black);
        // New places have no picture and are not fine, so the loop below renders them in the new
        // size.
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
