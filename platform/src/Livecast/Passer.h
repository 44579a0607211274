// Somebody who was sighted, cut out of the picture: comes from far away, and passes where it shows him at the moment
// of the sighting.
#pragma once
#include "Livecast/Traffic.h"
#include "Site/Sightings.h"

class QPainter;
class QTransform;

namespace Livecast {

class Passer { // used by one thread
public:
    // Reads two pictures, which takes some hundredths of a second. Nobody is there when the alarm shows another place.
    Passer(const Place& place, const site::Sighting& sighting);
    bool IsOf(const site::Sighting& sighting) const;
    // To pixels: from fractions of the place's picture. Returns what it has covered. time: ms since 1970.
    QRect Paint(QPainter& painter, const QTransform& toPixels, int64_t time) const;

    static constexpr int64_t before = 25000, after = 4000; // ms around the alarm in which somebody may be seen

private:
    void Cut(const QImage& scene, const QImage& empty);
    void FindLegs();
    QPointF FindPlaceAt(double seconds) const; // after the alarm

    struct Legs {                               // in the picture
        int hip = 0, leftEnd = 0, rightEnd = 0; // rows
        int between = 0;                        // column
    };
    const site::Sighting m_sighting;
    const double m_passage, m_farthest; // metres
    QImage m_picture;                   // opaque where the target is
    QPointF m_feet;                     // in it
    QPointF m_ground;                   // where it was seen, in metres
    double m_metre = 0;                 // there, in pixels of the picture
    Legs m_legs;                        // of somebody who walks
};

} // namespace Livecast
