/*
 * Draws what a given lens sees of one fixed panorama, and the walkers in front of it.
 * PaintPanorama takes the panorama at a resolution that suits the lens, turns the corners of
 * 16-pixel squares into panorama positions through Sight, and steps evenly between them with whole
 * numbers in 1/256 pixel. Finer levels are read in the background, so it returns false while it
 * has to draw from a coarser one. PaintWalkers places its figures through the same Sight and
 * returns the area they cover.
 */
#include "Livecast/Panorama.h"
#include "Livecast/Traffic.h"
#include "Site/Walkers.h"
#include <QImageReader>
#include <QPainter>
#include <QPainterPath>
#include <QThreadPool>
#include <QTransform>
#include <QtMath>
#include <array>
#include <mutex>

namespace Livecast {

using scenery::Sight;

// look/make-scenes.py made the picture with these numbers: equal steps of angle, the camera's north in the middle.
constexpr QSize wholeSize(12288, 3072);
constexpr double highest = -20, lowest = 90; // degrees below the horizon
constexpr QRgb sky = 0xFF86ACD6;             // over it

namespace {

class Levels { // the same picture, each time half as large
public:
    // Reads the smallest level on the spot, holding the lock, so that there is something to draw
    // at once. Another level is read by the pool, once; until it is there, the next coarser one at
    // hand is returned and isWanted is false.
    QImage Find(int wanted, bool* isWanted)
    {
        std::lock_guard lock(m_mutex);
        if (m_images[smallest].isNull()) m_images[smallest] = Read(smallest);
        if (m_images[wanted].isNull() && !m_isReading[wanted]) {
            m_isReading[wanted] = true;
            QThreadPool::globalInstance()->start([this, wanted] {
                const QImage image = Read(wanted);
                std::lock_guard lock(m_mutex);
                m_images[wanted] = image;
            });
        }
        int found = wanted;
        while (m_images[found].isNull()) ++found;
        *isWanted = found == wanted;
        return m_images[found];
    }
    static constexpr int smallest = 2;

private:
    static QImage Read(int level)
    {
        QImageReader reader(":/Livecast/panorama.jpg");
        reader.setScaledSize(wholeSize / (1 << level));
        return reader.read().convertToFormat(QImage::Format_RGB32);
    }

    std::mutex m_mutex;
    std::array<QImage, smallest + 1> m_images;
    std::array<bool, smallest + 1> m_isReading{};
};

struct Point { // in the panorama
    double x, y;
};

// Red and blue share one multiplication, as the 8 bits between them take up what runs over. Part 0
// gives a, 256 gives b; 0 and 255 at part 128 give 127.
uint32_t Mix(uint32_t a, uint32_t b, uint32_t part) // of 256
{
    const uint32_t redBlue = ((a & 0xFF00FF) * (256 - part) + (b & 0xFF00FF) * part) >> 8 & 0xFF00FF;
    const uint32_t green = ((a & 0xFF00) * (256 - part) + (b & 0xFF00) * part) >> 8 & 0xFF00;
    return 0xFF000000 | redBlue | green;
}

class Sampler {
public:
    explicit Sampler(const QImage& image)
        : m_pixels(reinterpret_cast<const QRgb*>(image.constBits())), m_width(image.width()), m_height(image.height())
    {
    }
    int Around() const { return m_width * 256; }

    QRgb At(int x, int y) const // in 1/256; x within the width
    {
        // At most the last row but one, so that there is a row below to mix with.
        const int column = x >> 8, row = std::clamp(y >> 8, 0, m_height - 2);
        const QRgb* upper = m_pixels + size_t(row) * m_width + column;
        const QRgb* lower = upper + m_width;
        // The last column is mixed with the first: the panorama closes into a circle.
        const int next = column + 1 < m_width ? 1 : 1 - m_width;
        const QRgb colour = Mix(Mix(upper[0], upper[next], x & 255), Mix(lower[0], lower[next], x & 255), y & 255);
        // Above the upper edge the top row fades into the sky, fully so at an eighth of the
        // height: -y is then 32 * m_height, and 32 * 8 = 256.
        return y >= 0 ? colour : Mix(upper[0], sky, uint32_t(std::min(256, -y / m_height * 8)));
    }

private:
    const QRgb* const m_pixels;
    const int m_width, m_height;
};

} // namespace

// The angles are worked out at the corners of small squares; within these the panorama is passed in equal steps.
bool PaintPanorama(QImage& picture, const Lens& lens)
{
    static Levels* const levels = new Levels; // the pool may still read when the program ends
    constexpr int square = 16;
    const int width = picture.width(), height = picture.height();
    const double pixels = width / lens.width, whole = wholeSize.width() / 360.; // for each degree
    // Goes coarser while the next level still has more than 0.9 pixels for each one of the
    // picture. At 640 pixels for 60 degrees that is 9.6 a degree: level 1 has 17.1 and is taken,
    // level 2 has only 8.5.
    int level = 0;
    while (level < Levels::smallest && whole / (2 << level) > pixels * .9) ++level;
    bool isFine = false;
    const QImage image = levels->Find(level, &isFine);
    const Sampler sampler(image);
    const int around = sampler.Around();

    const Sight sight(lens, picture.size());
    // A look along y, to the north, falls in the middle column, one along x at three quarters. A
    // tilt of 35 degrees gives (35 + 20) / 110, the middle row.
    const auto find = [&](double x, double y) -> Point {
        const QVector3D seen = sight.Look({x, y});
        const double column = std::atan2(double(seen.x()), double(seen.y())) / (2 * M_PI) + .5;
        const double tilt = qRadiansToDegrees(std::asin(std::clamp(double(seen.z()), -1., 1.)));
        return {(column - std::floor(column)) * around, (tilt - highest) / (lowest - highest) * image.height() * 256};
    };
    std::vector<Point> upper(size_t(width / square) + 2), lower(upper.size());
    const auto fill = [&](std::vector<Point>& row, int y) {
        for (size_t i = 0; i < row.size(); ++i) row[i] = find(double(i * square), y);
    };
    fill(lower, 0);
    for (int top = 0; top < height; top += square) {
        upper.swap(lower);
        fill(lower, top + square);
        for (int left = 0; left < width; left += square) {
            const size_t i = size_t(left / square);
            const Point first = upper[i];
            // Takes the short way round: from 100 before the seam, a corner at 50 becomes around +
            // 50, not a step back across the whole panorama. The loop over the pixels brings u
            // back into the width.
            const auto beside = [&](Point p) { return Point{first.x + std::remainder(p.x - first.x, around), p.y}; };
            const Point right = beside(upper[i + 1]), below = beside(lower[i]), last = beside(lower[i + 1]);
            const double widest =
                std::max({std::abs(right.x - first.x), std::abs(below.x - first.x), std::abs(last.x - first.x)});
            // Near straight down or up the columns run together; a square wider than 15 degrees is
            // too bent for equal steps, so each pixel gets its own angles.
            const bool isAtPole = widest > around / 24.;
            for (int y = top; y < std::min(top + square, height); ++y) {
                auto* pixel = reinterpret_cast<QRgb*>(picture.scanLine(y)) + left;
                const int count = std::min(square, width - left);
                if (isAtPole) {
                    for (int x = 0; x < count; ++x) {
                        const Point p = find(left + x, y);
                        // Rounding can turn the fraction in find into a full 1, one past the last
                        // column.
                        pixel[x] = sampler.At(std::min(int(p.x), around - 1), int(p.y));
                    }
                    continue;
                }
                const double part = double(y - top) / square;
                const Point a{first.x + (below.x - first.x) * part, first.y + (below.y - first.y) * part};
                const Point b{right.x + (last.x - right.x) * part, right.y + (last.y - right.y) * part};
                const int stepX = int((b.x - a.x) / square), stepY = int((b.y - a.y) / square);
                int u = int(a.x), v = int(a.y);
                for (int x = 0; x < count; ++x, u += stepX, v += stepY) {
                    if (u < 0) u += around;
                    if (u >= around) u -= around;
                    pixel[x] = sampler.At(u, v);
                }
            }
        }
    }
    if (lens.kind == Lens::Round) {
        const double radius = std::min(width, height) / 2.;
        QPainterPath outside;
        // Rectangle and circle overlap, and the path's odd-even rule leaves the circle unfilled.
        outside.addRect(picture.rect());
        outside.addEllipse(QRectF(picture.rect()).center(), radius, radius);
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.fillPath(outside, Qt::black);
    }
    return isFine;
}

// Finds the feet and a head 1.75 m above them in the picture; their distance gives the pixels for
// a metre, so 35 pixels make 20. The figure is turned along that line, which needn't be upright in
// the picture. Empty when either point isn't found or the figure lies outside.
static QRect PaintWalker(QPainter& painter, QSize size, const Sight& sight, const site::Walker& walker)
{
    QPointF ground, head;
    const auto find = [&](double height, QPointF* point) {
        const site::Direction to = site::DirectionTo(walker.x, walker.y, height);
        return sight.Find(scenery::Direction(to.pan, to.tilt), point);
    };
    if (!find(0, &ground) || !find(1.75, &head)) return {};
    const QPointF up = head - ground;
    const double metre = std::hypot(up.x(), up.y()) / 1.75;

    const double turn = site::TurnTo(walker.middle.pan, walker.course); // 0: away from the camera
    const int seenFrom = std::abs(turn) < 45 ? 1 : std::abs(turn) > 135 ? 0 : 2;
    const Figure figure = FindPerson(walker.who, walker.walked, seenFrom);
    QTransform upright = QTransform::fromTranslate(ground.x(), ground.y());
    upright.rotateRadians(std::atan2(up.x(), -up.y()));
    // One side figure serves both directions: for a negative turn it is mirrored.
    upright.scale(seenFrom == 2 && turn < 0 ? -metre : metre, metre);
    const QRect area = upright.mapRect(figure.area).toAlignedRect().adjusted(-1, -1, 1, 1);
    if (!area.intersects(QRect(QPoint(), size))) return {};
    painter.save();
    painter.setTransform(upright, true);
    painter.drawImage(figure.area, *figure.sheet, figure.cell);
    painter.restore();
    return area;
}

QRegion PaintWalkers(QPainter& painter, const Lens& lens, QSize size, double seconds)
{
    QRegion painted;
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    const Sight sight(lens, size);
    auto walkers = site::FindWalkers(seconds);
    // Farthest first, so that nearer walkers cover those behind.
    std::sort(walkers.begin(), walkers.end(), [](auto& a, auto& b) { return a.distance > b.distance; });
    for (const site::Walker& walker : walkers) painted += PaintWalker(painter, size, sight, walker);
    return painted & QRect(QPoint(), size);
}

} // namespace Livecast
