// How a picture shows what lies all round a camera: where each of its points looks, and where something is seen.
#pragma once
#include <QPointF>
#include <QSize>
#include <QVector3D>

namespace scenery {

// Angles are degrees: bearings to the right, tilts below the horizon.
QVector3D Direction(double bearing, double tilt); // x to the right of bearing 0, y ahead, z down

struct Lens {
    enum Kind {
        Flat,  // straight lines stay straight
        Wide,  // unrolled: equal steps of bearing and tilt
        Round, // a fisheye's disc
    } kind = Flat;
    double bearing = 0, tilt = 0; // of the middle
    double width = 60;            // seen between the left and the right edge, of a disc across it

    bool operator!=(const Lens& other) const
    {
        return kind != other.kind || bearing != other.bearing || tilt != other.tilt || width != other.width;
    }
};

class Sight { // through a lens, in a picture of a certain size
public:
    Sight(const Lens& lens, QSize picture);
    QVector3D Look(QPointF point) const;
    bool Find(const QVector3D& direction, QPointF* point) const; // false: it cannot be seen

private:
    const Lens m_lens;
    const QPointF m_middle;
    const double m_scale; // pixels from there to what is a quarter turn aside; of a flat lens, 45 degrees
    const QVector3D m_ahead, m_right, m_down;
};

} // namespace scenery
