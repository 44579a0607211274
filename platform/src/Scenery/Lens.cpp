/*
 * Turns points of a picture into directions in space and back. Sight sets up a scale and three
 * unit vectors at right angles once; Look and Find then go opposite ways with them, through the
 * offset from the middle in units of that scale. The wide lens needs no vectors and works on the
 * angles themselves.
 */
#include "Scenery/Lens.h"
#include <algorithm>
#include <cmath>

namespace scenery {

constexpr double degree = M_PI / 180;

QVector3D Direction(double bearing, double tilt)
{
    const double level = std::cos(tilt * degree);
    return {float(level * std::sin(bearing * degree)), float(level * std::cos(bearing * degree)),
        float(std::sin(tilt * degree))};
}

// A flat picture 1200 pixels wide that shows 60 degrees gets 600 / tan 30°, about 1039; a wide one
// 1200 / 60 * 90 = 1800. A disc must fit both ways, so the shorter side counts.
static double FindScale(const Lens& lens, QSize picture)
{
    switch (lens.kind) {
    case Lens::Flat: return picture.width() / 2. / std::tan(lens.width / 2 * degree);
    case Lens::Wide: return picture.width() / lens.width * 90;
    case Lens::Round: return std::min(picture.width(), picture.height()) / lens.width * 90;
    }
    return 1;
}

Sight::Sight(const Lens& lens, QSize picture)
    : m_lens(lens), m_middle(picture.width() / 2., picture.height() / 2.), m_scale(FindScale(lens, picture)),
      m_ahead(Direction(lens.bearing, lens.tilt)), m_right(Direction(lens.bearing + 90, 0)),
      m_down(Direction(lens.bearing, lens.tilt + 90))
{
}

QVector3D Sight::Look(QPointF point) const
{
    const QPointF aside = (point - m_middle) / m_scale;
    if (m_lens.kind == Lens::Wide) return Direction(m_lens.bearing + aside.x() * 90, m_lens.tilt + aside.y() * 90);

    const QVector3D outwards = m_right * float(aside.x()) + m_down * float(aside.y());
    if (m_lens.kind == Lens::Flat) return (m_ahead + outwards).normalized();
    const double distance = std::hypot(aside.x(), aside.y()), angle = distance * M_PI / 2;
    if (distance == 0) return m_ahead;
    return m_ahead * float(std::cos(angle)) + outwards * float(std::sin(angle) / distance);
}

bool Sight::Find(const QVector3D& direction, QPointF* point) const
{
    QPointF aside;
    if (m_lens.kind == Lens::Wide) {
        const double bearing = std::atan2(direction.x(), direction.y()) / degree;
        const double tilt = std::asin(std::clamp(direction.z(), -1.F, 1.F)) / degree;
        // The remainder takes the short way round: 340 degrees to the right become 20 to the left.
        aside = QPointF(std::remainder(bearing - m_lens.bearing, 360), tilt - m_lens.tilt) / 90;
    } else {
        const double ahead = QVector3D::dotProduct(direction, m_ahead);
        const QPointF outwards(QVector3D::dotProduct(direction, m_right), QVector3D::dotProduct(direction, m_down));
        if (m_lens.kind == Lens::Flat) {
            // For a unit vector from about 87 degrees off the middle, the division would throw the
            // point far out or, behind the camera, mirror it.
            if (ahead < .05) return false;
            aside = outwards / ahead;
        } else if (const double sine = std::hypot(outwards.x(), outwards.y())) {
            aside = outwards / sine * (std::atan2(sine, ahead) / (M_PI / 2));
        }
    }
    *point = m_middle + aside * m_scale;
    return true;
}

} // namespace scenery
