/*
 * Compares the picture of a sighting with that of the same place when empty, keeps what differs as
 * a cut-out with soft edges, and paints it elsewhere and at other sizes, so that somebody seems to
 * come nearer. All reading happens once, in the constructor: Cut makes the picture and its
 * measures, then FindLegs works on the finished cut-out. After that nothing changes, and Paint
 * derives place, size and legs from the time alone. When the scene can't be read or nothing of a
 * fitting size differs, m_picture stays null and Paint returns an empty area.
 */
#include "Livecast/Passer.h"
#include "JSONStruct/Alarm/Picture.h"
#include "Site/Site.h"
#include <QBuffer>
#include <QImageReader>
#include <QPainter>
#include <QTransform>
#include <algorithm>
#include <cmath>

namespace Livecast {

// Of 255. A pale coat before a pale ground differs little, but more than a picture loses when it is encoded; a shadow
// on the ground as much.
constexpr int faint = 9, clear = 20;

static QImage ReadScene(const std::string& bytes, QSize size)
{
    // Wraps the bytes without copying them, so they must live until the read is over; the returned
    // image has pixels of its own.
    QByteArray data = QByteArray::fromRawData(bytes.data(), int(bytes.size()));
    QBuffer buffer(&data);
    QImageReader reader(&buffer);
    reader.setScaledSize(size);
    return reader.read().convertToFormat(QImage::Format_RGB32);
}

// The largest difference of the three channels: (100, 100, 100) and (108, 100, 95) give 8, just
// below faint, and count as the same.
static int Compare(QRgb a, QRgb b)
{
    return std::max({std::abs(qRed(a) - qRed(b)), std::abs(qGreen(a) - qGreen(b)), std::abs(qBlue(a) - qBlue(b))});
}

static double FindEnd(const Place& place) // of the ways there, in metres
{
    double end = 0;
    for (const Lane& lane : place.lanes) end = std::max({end, lane.fromY, lane.toY});
    return end;
}

Passer::Passer(const Place& place, const site::Sighting& sighting)
    : m_sighting(sighting), m_passage(place.passage), m_farthest(FindEnd(place))
{
    const QImage empty = QImage(QString(":/Livecast/%1.jpg").arg(place.file)).convertToFormat(QImage::Format_RGB32);
    const QImage scene = sighting.scene ? ReadScene(sighting.scene->data, empty.size())
                                        : ReadScene(site::Site::Instance()->Picture(sighting.sceneName), empty.size());
    if (scene.isNull()) return;
    Cut(scene, empty);
    if (!m_picture.isNull() && sighting.walks) FindLegs();
}

bool Passer::IsOf(const site::Sighting& sighting) const
{
    return m_sighting.time == sighting.time && m_sighting.target == sighting.target;
}

// Marks all that differs from the empty place and hangs together, and returns where it is.
static QRect FindTarget(QImage& found, const QImage& scene, const QImage& empty, const QRect& part)
{
    found = QImage(scene.size(), QImage::Format_Grayscale8);
    found.fill(0);
    std::vector<QPoint> open;
    // The fill starts from the whole middle column of the target, so a gap there does no harm, but
    // what hangs together with nothing in this column is not found.
    for (int y = part.top(); y <= part.bottom(); ++y) open.emplace_back(part.center().x(), y);
    QRect area;
    while (!open.empty()) {
        const QPoint point = open.back();
        open.pop_back();
        if (!found.rect().contains(point) || found.constScanLine(point.y())[point.x()]
            || Compare(scene.pixel(point), empty.pixel(point)) < faint)
            continue;
        found.scanLine(point.y())[point.x()] = 255;
        area |= QRect(point, QSize(1, 1));
        for (const QPoint& step : {QPoint(1, 0), QPoint(-1, 0), QPoint(0, 1), QPoint(0, -1)})
            open.push_back(point + step);
    }
    QRect solid; // without the shadow
    for (int y = area.top(); y <= area.bottom(); ++y)
        for (int x = area.left(); x <= area.right(); ++x) {
            uchar& mark = found.scanLine(y)[x];
            // Only the lower part gets the stricter limit. With top 100 and height 50, differences
            // of 9 to 19 count down to row 130 and are dropped below it.
            const bool isLow = y > area.top() + area.height() * 3 / 5;
            if (isLow && Compare(scene.pixel(x, y), empty.pixel(x, y)) < clear) mark = 0;
            if (mark) solid |= QRect(x, y, 1, 1);
        }
    return solid;
}

void Passer::Cut(const QImage& scene, const QImage& empty)
{
    QImage found;
    const QTransform toPixels = QTransform::fromScale(scene.width(), scene.height());
    QRect area = FindTarget(found, scene, empty, toPixels.mapRect(m_sighting.target).toRect());
    if (area.height() < 20 || area.width() > scene.width() / 2) return; // nobody, or another place

    const QSize size = area.size() + QSize(2, 2);
    m_picture = QImage(size, QImage::Format_ARGB32_Premultiplied);
    m_picture.fill(Qt::transparent);
    area.adjust(-1, -1, 1, 1);
    // Leaves one pixel of the scene on each side, because the sum below reads all eight
    // neighbours.
    area &= scene.rect().adjusted(1, 1, -1, -1);
    for (int y = area.top(); y <= area.bottom(); ++y) {
        auto* row = reinterpret_cast<QRgb*>(m_picture.scanLine(y - area.top()));
        for (int x = area.left(); x <= area.right(); ++x) {
            int sum = 0; // soft at the edge
            for (int line = y - 1; line <= y + 1; ++line)
                for (int column = x - 1; column <= x + 1; ++column) sum += found.constScanLine(line)[column];
            // A pixel beside the target gets at most 8 * 255 / 18 = 113, and next to a straight
            // edge 3 * 255 / 18 = 42. So the soft edge never passes IsSolid, which wants more than
            // 128.
            const int opacity = found.constScanLine(y)[x] ? 255 : sum / 18;
            const QRgb pixel = scene.pixel(x, y);
            row[x - area.left()] = qPremultiply(qRgba(qRed(pixel), qGreen(pixel), qBlue(pixel), opacity));
        }
    }
    m_feet = QPointF(size.width() / 2., size.height() - 2);
    const QPointF feet = area.topLeft() + m_feet;
    m_ground = FindGround({feet.x() / scene.width(), feet.y() / scene.height()});
    m_metre = ShowGround(m_ground).metre * scene.width();
}

static bool IsSolid(const QImage& picture, int x, int y) { return qAlpha(picture.pixel(x, y)) > 128; }

void Passer::FindLegs()
{
    const int width = m_picture.width(), height = m_picture.height();
    // Above 0 for whoever gets here, as Cut takes no target under 20 rows; 0 tells Paint that
    // there are no legs to move.
    m_legs.hip = height * 55 / 100;
    const int shins = height * 4 / 5;
    const auto count = [&](int x) {
        int solid = 0;
        for (int y = shins; y < height; ++y) solid += IsSolid(m_picture, x, y);
        return solid;
    };
    int first = 0, last = width - 1; // columns where there are feet
    while (first < last && !count(first)) ++first;
    while (first < last && !count(last)) --last;
    m_legs.between = (first + last) / 2;
    // Looks for the gap between the legs in the middle third only: feet in columns 6 to 36 are
    // searched from 16 to 25. If no column there is emptier, the middle one stays.
    for (int x = first + (last - first) / 3; x < last - (last - first) / 3; ++x)
        if (count(x) < count(m_legs.between)) m_legs.between = x;
    // The row below the lowest solid pixel in these columns. It is always greater than hip, so
    // Paint can divide by the difference.
    const auto findEnd = [&](int from, int to) {
        for (int y = height - 1; y > m_legs.hip; --y)
            for (int x = from; x < to; ++x)
                if (IsSolid(m_picture, x, y)) return y + 1;
        return height;
    };
    m_legs.leftEnd = findEnd(0, m_legs.between);
    m_legs.rightEnd = findEnd(m_legs.between, width);
}

QPointF Passer::FindPlaceAt(double seconds) const
{
    const double speed = m_sighting.walks ? 1.2 : 5, ahead = -speed * seconds; // metres to where it was seen
    const double side = std::copysign(m_passage, m_ground.x());
    // Keeps to the passage until 6 metres before the place of the sighting, then drifts over and
    // is in line with it from 1 metre on: at 3.5 metres it is halfway.
    const double part = m_passage ? std::clamp((ahead - 1) / 5, 0., 1.) : 0;
    return {m_ground.x() + (side - m_ground.x()) * part, m_ground.y() + ahead};
}

QRect Passer::Paint(QPainter& painter, const QTransform& toPixels, int64_t time) const
{
    const double seconds = double(time - m_sighting.time) / 1000, nearest = 2;
    const QPointF ground = FindPlaceAt(seconds);
    if (m_picture.isNull() || ground.y() < nearest || ground.y() > m_farthest) return {};
    const Spot spot = ShowGround(ground);
    const QPointF feet = toPixels.map(spot.point);
    const double metre = toPixels.m11() * spot.metre, scale = metre / m_metre;
    const QRectF whole(feet - m_feet * scale, QSizeF(m_picture.size()) * scale);
    const QRect covered = whole.toAlignedRect().adjusted(-1, -1, 1, 1);
    if (!covered.intersects(painter.viewport())) return {};

    painter.save();
    painter.setRenderHints(QPainter::SmoothPixmapTransform | QPainter::Antialiasing);
    painter.translate(whole.topLeft());
    painter.scale(scale, scale);
    const int width = m_picture.width(), height = m_picture.height(), hip = m_legs.hip;
    if (!hip) {
        painter.drawImage(0, 0, m_picture);
    } else {
        painter.drawImage(QRect(0, 0, width, hip), m_picture, QRect(0, 0, width, hip));
        // The 1.2 must stay the walking speed of FindPlaceAt, or the feet slide over the ground.
        const double stride = 1.5, walked = seconds * 1.2; // metres of two steps, and since it was seen
        const double step = (1 - std::cos(2 * M_PI * walked / stride)) / 2; // 0: as it was seen, 1: the other leg ahead
        const auto paintLeg = [&](int from, int to, int end, int otherEnd) {
            // Stretches the leg so that its end moves towards the row of the other one: with hip
            // 55, height 100, ends 95 and 85 and step 1, its 45 rows become 30 / 40 * 45 = 33.75.
            const double length = (end + (otherEnd - end) * step - hip) / (end - hip) * (height - hip);
            painter.drawImage(
                QRectF(from, hip, to - from, length), m_picture, QRectF(from, hip, to - from, height - hip));
        };
        paintLeg(0, m_legs.between, m_legs.leftEnd, m_legs.rightEnd);
        paintLeg(m_legs.between, width, m_legs.rightEnd, m_legs.leftEnd);
    }
    painter.restore();
    return covered;
}

} // namespace Livecast
