// A picture made of parts of a panorama, each through a lens of its own.
#pragma once
#include "Scenery/Lens.h"
#include <QDateTime>
#include <QImage>
#include <QLineF>
#include <QRegion>
#include <functional>
#include <vector>

class QPainter;

namespace Livecast {

using scenery::Lens;

struct WidePart {
    QRectF area; // of the picture, in fractions
    Lens lens;
};

QRect ToPixels(const QRectF& fractions, QSize size); // areas side by side stay so
// Where the feet of all who are seen, or what is so many metres above the ground, have gone in the last half second; as
// fractions of the picture.
std::vector<QLineF> FindWalks(const std::vector<WidePart>& parts, double seconds, double height);

class WidePicture { // used by one thread
public:
    // Paints what goes over the places, and tells where.
    using Overlay = std::function<QRegion(QPainter& painter)>;
    // Brings the picture up to date and tells what has changed: only people, unless a part looks elsewhere.
    QRegion Paint(
        QImage& picture, QSize size, const std::vector<WidePart>& parts, const QDateTime& now, const Overlay& overlay);

private:
    struct Place { // of one part, without anybody
        QRect area;
        Lens lens;
        QImage picture;
        bool isFine = false; // else it is painted again
    };

    std::vector<Place> m_places;
    QRegion m_painted; // over the places
};

} // namespace Livecast
