/*
 * Paints what a camera sees of a stored panorama through its Lens, and people walking in it.
 * PaintPanorama takes the panorama from Levels in a fitting resolution, asks Sight where the
 * corners of small squares look and fills each square in even steps, with Sampler blending the
 * pixels. Levels reads finer images in the background; until the wanted one is there, a coarser
 * one is used and PaintPanorama returns false. PaintWalkers uses the same kind of Sight, so that
 * the figures fit the ground below them.
 */
#include "Livecast/Panorama.h"
#include "Livecast/Traffic.h"
#include "Livecast/Workers.h"
#include "Site/Walkers.h"
#include <QImageReader>
#include <QPainter>
#include <QPainterPath>
#include <QTransform>
#include <QtMath>
#include <array>
#include <mutex>

namespace Livecast {

using scenery::Sight;

// look/make-scenes.py made the picture with these numbers: equal steps of angle, the camera's north in the middle.
constexpr QSize wholeSize(12288, 3072);
// Negative is above the horizon, so the panorama's height covers 110 degrees.
constexpr double highest = -20, lowest = 90; // degrees below the horizon
constexpr QRgb sky = 0xFF86ACD6;             // over it

namespace {

class Levels { // the picture, each level half as large as the one before
public:
    QImage Find(int wanted, bool* isWanted)
    {
        std::lock_guard lock(m_mutex);
        // Read while the caller waits, because the search below needs this level to stop at.
        if (m_images[smallest].isNull()) m_images[smallest] = Read(smallest);
        if (m_images[wanted].isNull() && !m_isReading[wanted]) {
            // Never cleared, so a level is requested only once.
            m_isReading[wanted] = true;
            Workers().start([this, wanted] {
                // Read before the lock is taken, so Find can hand out a coarser level meanwhile.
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

// Red and blue share one multiplication, as the eight bits free above each hold its product. Part
// 0 gives a and 256 gives b; green 0 and 255 with part 64 give 63.
uint32_t Mix(uint32_t a, uint32_t b, uint32_t part) // of 256
{
    const uint32_t redBlue = ((a & 0xFF00FF) * (256 - part) + (b & 0xFF00FF) * part) >> 8 & 0xFF00FF;
    const uint32_t green = ((a & 0xFF00) * (256 - part) + (b & 0xFF00) * part) >> 8 & 0xFF00;
    return 0xFF000000 | redBlue | green;
}

// Keeps a bare pointer to the pixels, so the image must outlive it. Rows follow one another
// without gaps, as they do at 32 bits a pixel.
class Sampler {
public:
    explicit Sampler(const QImage& image)
        : m_pixels(reinterpret_cast<const QRgb*>(image.constBits())), m_width(image.width()), m_height(image.height())
    {
    }
    int Around() const { return m_width * 256; }

    QRgb At(int x, int y) const // in 1/256; x within the width
    {
        // Stops at the last row but one, since the row below is read too.
        const int column = x >> 8, row = std::clamp(y >> 8, 0, m_height - 2);
        const QRgb* upper = m_pixels + size_t(row) * m_width + column;
        const QRgb* lower = upper + m_width;
        // The last column blends with the first of the same row, which closes the seam.
        const int next = column + 1 < m_width ? 1 : 1 - m_width;
        const QRgb colour = Mix(Mix(upper[0], upper[next], x & 255), Mix(lower[0], lower[next], x & 255), y & 255);
        // Above the panorama its top row fades into the sky, fully so after an eighth of the
        // height. With 768 rows, 48 above it give part 128 and 96 give 256.
        return y >= 0 ? colour : Mix(upper[0], sky, uint32_t(std::min(256, -y / m_height * 8)));
    }

private:
    const QRgb* const m_pixels;
    const int m_width, m_height;
};

constexpr int square = 16; // pixels

// A square is painted from the places of its corners: within it the panorama is passed in equal steps.
struct Corners {
    Point first, right, below, last;
};

// The panorama ends where it begins: none of the corners lies on the other side of that seam.
Corners FindCorners(const Point& first, const Point& right, const Point& below, const Point& last, int around)
{
    // Takes the shorter way round. With around 786432, first.x 786000 and p.x 500, the difference
    // of -785500 becomes 932 and the corner 786932, past the end; PaintSquare wraps it back.
    const auto beside = [&](const Point& p) { return Point{first.x + std::remainder(p.x - first.x, around), p.y}; };
    return {first, beside(right), beside(below), beside(last)};
}

bool IsAtPole(const Corners& c, int around) // where steps within a square are anything but equal
{
    // A 24th of the way round is 15 degrees.
    return std::max({std::abs(c.right.x - c.first.x), std::abs(c.below.x - c.first.x), std::abs(c.last.x - c.first.x)})
        > around / 24.;
}

void PaintSquare(QImage& picture, const QRect& area, const Corners& c, const Sampler& sampler)
{
    const int around = sampler.Around();
    for (int y = area.top(); y <= area.bottom(); ++y) {
        const double part = double(y - area.top()) / square;
        const Point a{c.first.x + (c.below.x - c.first.x) * part, c.first.y + (c.below.y - c.first.y) * part};
        const Point b{c.right.x + (c.last.x - c.right.x) * part, c.right.y + (c.last.y - c.right.y) * part};
        // Divided by the full square even where the area is cut off at the picture's edge, because
        // the corners are those of the full square.
        const int stepX = int((b.x - a.x) / square), stepY = int((b.y - a.y) / square);
        int u = int(a.x), v = int(a.y);
        auto* pixel = reinterpret_cast<QRgb*>(picture.scanLine(y)) + area.left();
        for (int x = 0; x < area.width(); ++x, u += stepX, v += stepY) {
            // Once is enough: squares that span more than a 24th of the width do not come here. At
            // needs u within the width.
            if (u < 0) u += around;
            if (u >= around) u -= around;
            pixel[x] = sampler.At(u, v);
        }
    }
}

void BlackenOutside(QImage& picture) // of a fisheye's disc
{
    const double radius = std::min(picture.width(), picture.height()) / 2.;
    QPainterPath outside;
    // Two shapes in one path fill by the odd-even rule, so the disc stays clear.
    outside.addRect(picture.rect());
    outside.addEllipse(QRectF(picture.rect()).center(), radius, radius);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillPath(outside, Qt::black);
}

int ChooseLevel(double pixels) // pixels of the picture for each degree
{
    int level = 0;
    while (level < Levels::smallest && wholeSize.width() / 360. / (2 << level) > pixels * .9) ++level;
    return level;
}

} // namespace

bool PaintPanorama(QImage& picture, const Lens& lens)
{
    static Levels* const levels = new Levels; // some may still be read when the program ends
    bool isFine = false;
    const QImage image = levels->Find(ChooseLevel(picture.width() / lens.width), &isFine);
    const Sampler sampler(image);
    const int around = sampler.Around();

    const Sight sight(lens, picture.size());
    const auto find = [&](int x, int y) -> Point {
        const QVector3D seen = sight.Look(QPointF(x, y));
        // North gives .5, the middle. Tilt counts downwards, so the horizon lies 20/110 down the
        // image; a tilt above the top edge gives a negative y, which At turns into sky.
        const double column = std::atan2(double(seen.x()), double(seen.y())) / (2 * M_PI) + .5;
        const double tilt = qRadiansToDegrees(std::asin(std::clamp(double(seen.z()), -1., 1.)));
        return {(column - std::floor(column)) * around, (tilt - highest) / (lowest - highest) * image.height() * 256};
    };
    const auto paintEach = [&](const QRect& area) {
        for (int y = area.top(); y <= area.bottom(); ++y) {
            auto* row = reinterpret_cast<QRgb*>(picture.scanLine(y));
            for (int x = area.left(); x <= area.right(); ++x) {
                const Point p = find(x, y);
                // The fraction may round up to a full turn, and At needs x below the width.
                row[x] = sampler.At(std::min(int(p.x), around - 1), int(p.y));
            }
        }
    };
    // One corner more than squares, and one for a cut square: 1930 pixels have 121 squares and 122
    // corners.
    std::vector<Point> upper(size_t(picture.width() / square) + 2), lower(upper.size());
    const auto fill = [&](std::vector<Point>& row, int y) {
        for (size_t i = 0; i < row.size(); ++i) row[i] = find(int(i) * square, y);
    };
    fill(lower, 0);
    for (int top = 0; top < picture.height(); top += square) {
        // The lower corners of one row of squares are the upper ones of the next, so they are
        // computed once.
        upper.swap(lower);
        fill(lower, top + square);
        for (int left = 0; left < picture.width(); left += square) {
            const QRect area = QRect(left, top, square, square) & picture.rect();
            const size_t i = size_t(left / square);
            const Corners corners = FindCorners(upper[i], upper[i + 1], lower[i], lower[i + 1], around);
            if (IsAtPole(corners, around)) paintEach(area);
            else PaintSquare(picture, area, corners, sampler);
        }
    }
    if (lens.kind == Lens::Round) BlackenOutside(picture);
    return isFine;
}

static QRect PaintWalker(QPainter& painter, QSize size, const Sight& sight, const site::Walker& walker)
{
    QPointF ground, head;
    const auto find = [&](double height, QPointF* point) {
        const site::Direction to = site::DirectionTo(walker.x, walker.y, height);
        return sight.Find(scenery::Direction(to.pan, to.tilt), point);
    };
    // The walker is left out if either the feet or the head, at 1.75 metres, has no place in the
    // picture.
    if (!find(0, &ground) || !find(1.75, &head)) return {};
    const QPointF up = head - ground;
    // Pixels for each metre at this place: feet and head 175 pixels apart give 100.
    const double metre = std::hypot(up.x(), up.y()) / 1.75;

    const double turn = site::TurnTo(walker.middle.pan, walker.course); // 0: away from the camera
    // Within 45 degrees of walking away it is view 1, beyond 135 view 0, otherwise the side view
    // 2, which is mirrored below for a negative turn.
    const int seenFrom = std::abs(turn) < 45 ? 1 : std::abs(turn) > 135 ? 0 : 2;
    const Figure figure = FindPerson(walker.who, walker.walked, seenFrom);
    QTransform upright = QTransform::fromTranslate(ground.x(), ground.y());
    // Leans the figure along the line from feet to head, as the lens may tilt it. The picture's y
    // grows downwards, hence the minus: a head straight above gives 0.
    upright.rotateRadians(std::atan2(up.x(), -up.y()));
    upright.scale(seenFrom == 2 && turn < 0 ? -metre : metre, metre);
    // A pixel more on each side for the smoothed edges.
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
    // The farthest come first, so that nearer walkers cover them.
    std::sort(walkers.begin(), walkers.end(), [](auto& a, auto& b) { return a.distance > b.distance; });
    for (const site::Walker& walker : walkers) painted += PaintWalker(painter, size, sight, walker);
    return painted & QRect(QPoint(), size);
}

} // namespace Livecast
