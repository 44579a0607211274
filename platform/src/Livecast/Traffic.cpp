/*
 * Works out which people and cars are on their way through a place at a given time, and where they
 * appear in its picture. Nothing is remembered between calls: all follows from place, seed and
 * seconds, so the same arguments give the same scene again. FollowLanes moves everybody in metres
 * and Project turns metres into fractions of the picture. FindFigures adds the cells of the
 * picture sheets, while FindSteps wants the movements alone and needs no sheet.
 */
#include "Livecast/Traffic.h"
#include "Scenery/Random.h"
#include <QPainter>
#include <algorithm>
#include <atomic>
#include <cmath>

namespace Livecast {

using scenery::Random;

// look/make-scenes.py made the pictures with these numbers.
constexpr double cameraHeight = 3.4, cameraPitch = 17 * M_PI / 180, focalLength = 24.0 / 36; // of the picture's width
// Lengths are fractions of the width, so whatever is vertical is multiplied by this to become a
// fraction of the height.
constexpr double aspect = 16.0 / 9;

constexpr QSize personPixels(
    109, 184); // a cell for each step: seen from the front, then from behind, then from the side
constexpr double personWidth = 1.3, personHeight = 2.2, personFoot = 1.93; // metres; the foot is so far below the top
constexpr int personCount = 8, viewCount = 3, stepCount = 12;
// The 12 cells of a walk share this length, so the cell changes every 12.5 cm.
constexpr double strideLength = 1.5; // of two steps

constexpr int carPixels = 256, carCount = 5; // a cell for each distance: coming, then going
constexpr double carSize = 4.4, carMiddle = .6, carDistances[] = {7, 10, 14, 21, 36};

static QRegularExpression Names(const char* parts)
{
    return QRegularExpression(parts, QRegularExpression::CaseInsensitiveOption);
}

// Nobody comes or goes where the camera sees it, except at doors and far away.
static const std::vector<Place>& Places()
{
    // In each lane: from x, y, to x, y, the count, then the speed of cars; without a speed it is
    // for people. The list is never deleted.
    static const auto& places = *new std::vector<Place>{
        {"yard", Names("loading|ramp|goods|yard|deliver"), 0,
            {
                {-9, 9, 9, 8, 1},
                {13, 15, -13, 14.5, 1},
                {3, 27, 7, 6.5, 1},
                {-7, 6.5, -3.5, 27, 1},
            }},
        {"gates", Names("gate|ticket"), .1,
            {
                {-3.5, 40, -5.6, 4, 2},
                {3.5, 40, 5.6, 4, 2},
                {3.9, 2, .6, 40, 2},
                {-3.9, 2, -.6, 40, 1},
                {-8, 8, 8, 7.5, 1},
            },
            1.4},
        {"garage", Names("parking|pay|garage|bicycle"), .3,
            {
                {-3.2, 46, -3.9, 3, 1},
                {3.9, 3, 3, 46, 1},
                {-1.6, 48, -1.6, 2, 1, 4},
                {1.6, 2, 1.6, 48, 1, 4},
            }},
        {"tunnel", Names("tunnel"), .2,
            {
                {-2.2, 110, -2.2, 2, 3, 14},
                {2.2, 2, 2.2, 110, 3, 13},
            }},
        {"evening", Names("road|street|taxi"), .35,
            {
                {-1.8, 110, -1.8, 2, 2, 12},
                {-4.8, 110, -4.8, 2, 1, 10},
                {1.8, 2, 1.8, 110, 2, 12},
                {4.8, 2, 4.8, 110, 1, 10},
                {-7.7, 60, -7.7, 8, 2},
                {7.7, 8, 7.7, 60, 2},
            }},
        {"square", Names("square|entrance|station"), 0,
            {
                {-2, 48, -7, 7, 2},
                {2, 48, 7, 7, 2},
                {6.5, 6.5, 0, 48, 2},
                {-14, 14.2, 14, 14.2, 2},
                {17, 18.8, -17, 18.8, 2},
                {8, 8, -8, 9, 1},
            }},
        {"street", Names("bus|bridge|avenue"), .1,
            {
                {-2.2, 110, -2.2, 2, 2, 11},
                {2.2, 2, 2.2, 110, 2, 11},
                {-5.2, 60, -5.2, 5, 2},
                {5.2, 5, 5.2, 60, 2},
            }},
        {"corridor", Names("corridor|office|server|stairs|annex"), .05,
            {
                {-.9, 37, -2.5, 9.1, 1},
                {2.5, 11.4, .8, 37, 1},
                {-2.5, 13.7, 2.5, 11.4, 1},
            }},
        {"hall", Names("hall|lobby|desk|reception|escalator|lift"), .05,
            {
                {-1, 44, -4.6, 3, 2},
                {1.5, 44, 4.6, 3, 2},
                {4.6, 3, 2.5, 44, 2},
                {-4.6, 3, -2.5, 44, 1},
                {-12, 10.5, 12, 10.5, 1},
                {7.5, 6.8, -7.5, 6.5, 1},
            }},
    };
    return places;
}

// The first match wins, so the order of the list matters: "Parking gate" is among the gates, not
// in the garage. Without a match the seed chooses, always the same place for the same seed: 20 % 9
// is 2, the garage.
const Place& FindPlace(const QString& cameraName, uint seed)
{
    for (const Place& place : Places())
        if (cameraName.contains(place.cameras)) return place;
    return Places()[seed % Places().size()];
}

// A sheet holds its figures on the left, their opacity on the right.
static QImage LoadSheet(const char* file)
{
    // JPEG has no opacity of its own, hence the second half: its brightness becomes the alpha
    // channel of the first. Trim relies on the result having 32 bits a pixel.
    const QImage both(file);
    const QRect left(0, 0, both.width() / 2, both.height());
    QImage sheet = both.copy(left).convertToFormat(QImage::Format_ARGB32);
    sheet.setAlphaChannel(both.copy(left.translated(left.width(), 0)).convertToFormat(QImage::Format_Grayscale8));
    return sheet.convertToFormat(QImage::Format_ARGB32_Premultiplied);
}

// Set only after both sheets are there. Asking for it does not load them, so a caller can find out
// without waiting.
static std::atomic<bool> s_areLoaded{false};

// Never deleted, as whatever pictures are drawn from: some may still be drawn while the program ends.
static const QImage& People()
{
    static const QImage& sheet = *new QImage(LoadSheet(":/Livecast/people.jpg"));
    return sheet;
}

static const QImage& Cars()
{
    static const QImage& sheet = *new QImage(LoadSheet(":/Livecast/cars.jpg"));
    return sheet;
}

void LoadFigures()
{
    People();
    Cars();
    s_areLoaded = true;
}

bool AreFiguresLoaded() { return s_areLoaded; }

// Of a body around a point: so many metres to its left and above it.
static Figure Project(double x, double y, double z, const QRectF& body)
{
    // Turns the point by the camera's pitch. The distance is measured along the line of sight, and
    // the whole body is scaled by it like a flat card. For ground 10 m ahead: distance 3.4 * sin +
    // 10 * cos = 10.56, a metre is 0.063 of the width, and the point lies 0.537 down the picture.
    const double down = cameraHeight - z;
    const double distance = y * std::cos(cameraPitch) + down * std::sin(cameraPitch);
    const double metre = focalLength / distance;
    const double below = down * std::cos(cameraPitch) - y * std::sin(cameraPitch); // the middle of the picture
    const QRectF area(.5 + (x + body.x()) * metre, .5 + (below + body.y()) * metre * aspect, body.width() * metre,
        body.height() * metre * aspect);
    return {distance, area, nullptr, {}, false, false};
}

Spot ShowGround(QPointF ground)
{
    // The body is empty, so the corner of its area is the point itself.
    const Figure there = Project(ground.x(), ground.y(), 0, {});
    return {there.area.topLeft(), focalLength / there.distance};
}

QPointF FindGround(QPointF point)
{
    // Project solved for y at height 0: 0.537 down the picture gives 10 m again. The point has to
    // lie below the horizon, which is about 0.138 from the top; above it y comes out negative.
    const double below = (point.y() - .5) / aspect / focalLength; // of what lies one metre ahead
    const double sine = std::sin(cameraPitch), cosine = std::cos(cameraPitch);
    const double y = cameraHeight * (cosine - below * sine) / (sine + below * cosine);
    return {(point.x() - .5) / focalLength * (y * cosine + cameraHeight * sine), y};
}

static Figure ShowCar(double x, double y, bool isLeaving, int which)
{
    // Compares ratios, not differences, as size in the picture goes by ratio: a car at 12 m gets
    // the cell for 14 m, not that for 10. y must be above 0.
    const auto* const seenFrom = std::min_element(std::begin(carDistances), std::end(carDistances),
        [y](double a, double b) { return std::abs(std::log(a / y)) < std::abs(std::log(b / y)); });
    // All cells are in one column. Car 1, leaving, at 12 m: (1 * 2 + 1) * 5 + 2 is row 17.
    const int row = (which * 2 + isLeaving) * int(std::size(carDistances)) + int(seenFrom - carDistances);
    Figure figure = Project(x, y, carMiddle, {-carSize / 2, -carSize / 2, carSize, carSize});
    figure.sheet = &Cars();
    figure.cell = {0, row * carPixels, carPixels, carPixels};
    figure.isCar = true;
    return figure;
}

Figure FindPerson(int who, double walked, int view)
{
    // After 2.05 m: 2.05 / 1.5 * 12 is 16.4, so cell 4 of the second stride.
    const int step = int(walked / strideLength * stepCount) % stepCount;
    // Each person has three rows, one a view: person 3 from behind is in row 10. Numbers from 8 on
    // begin again with the first person.
    const QPoint cell(step * personPixels.width(), (who % personCount * viewCount + view) * personPixels.height());
    return {0, {-personWidth / 2, -personFoot, personWidth, personHeight}, &People(), {cell, personPixels}, false};
}

static Figure ShowPerson(double x, double y, const Lane& lane, double walked, int who)
{
    // The lane decides the view, not the place on it, so nobody turns on the way. The sheet shows
    // people from the side walking right only; those who go left are mirrored.
    const bool isAcross = std::abs(lane.toX - lane.fromX) > std::abs(lane.toY - lane.fromY);
    const int view = isAcross ? 2 : lane.toY > lane.fromY ? 1 : 0;
    Figure figure = FindPerson(who, walked, view);
    // The area from FindPerson is in metres around the feet, just what Project takes as a body.
    const Figure standing = Project(x, y, 0, figure.area);
    figure.distance = standing.distance;
    figure.area = standing.area;
    figure.isMirrored = isAcross && lane.toX < lane.fromX;
    return figure;
}

// Cuts off what is see-through around a figure, so that less is drawn and sent to the screen.
static void Trim(Figure& figure)
{
    const QRect cell = figure.cell;
    // The limits start reversed, so that the first row with something in it sets them all.
    int left = cell.right(), right = cell.left(), top = cell.bottom(), bottom = cell.top();
    for (int y = cell.top(); y <= cell.bottom(); ++y) {
        const auto* pixels = reinterpret_cast<const QRgb*>(figure.sheet->constScanLine(y));
        // Opacity up to 4 of 255 counts as nothing; otherwise faint traces would keep the cell
        // large.
        const auto isSeen = [pixels](int x) { return qAlpha(pixels[x]) > 4; };
        int first = cell.left(), last = cell.right();
        while (first <= last && !isSeen(first)) ++first;
        while (last > first && !isSeen(last)) --last;
        if (first > last) continue;
        left = std::min(left, first);
        right = std::max(right, last);
        top = std::min(top, y);
        bottom = y;
    }
    figure.cell = QRect(QPoint(left, top), QPoint(right, bottom));
    // Measured with the whole cell, before the area shrinks; the figure must neither move nor
    // change its size.
    const double pixelWidth = figure.area.width() / cell.width(), pixelHeight = figure.area.height() / cell.height();
    // In a mirrored figure the right margin of the cell comes first. With columns 20 to 78 of 109
    // seen, the area moves by 20 pixels, or by 30 if mirrored.
    const int before = figure.isMirrored ? cell.right() - right : left - cell.left();
    figure.area = {figure.area.x() + before * pixelWidth, figure.area.y() + (top - cell.top()) * pixelHeight,
        figure.cell.width() * pixelWidth, figure.cell.height() * pixelHeight};
}

// Calls show (lane, number, round, x, y, metres walked, step at that height) for everybody who is on the way.
template <class Show>
static void FollowLanes(const Place& place, uint seed, double seconds, double height, const Show& show)
{
    // Counts through all lanes, and also those who are in their pause, so that everybody keeps the
    // same number and with it the same random values. Adding a lane in front changes everybody
    // after it.
    int number = 0; // of whoever moves here
    for (const Lane& lane : place.lanes) {
        const double alongX = lane.toX - lane.fromX, alongY = lane.toY - lane.fromY;
        // Lanes need a length above 0, as it is a divisor.
        const double length = std::hypot(alongX, alongY), pause = .3; // until the next one comes, as part of the way
        const bool isRoad = lane.speed > 0;
        for (int i = 0; i < lane.count; ++i) {
            ++number;
            // The pace depends on the number but not on the round; if it changed on the way,
            // people would jump.
            const double speed = isRoad ? lane.speed : 1.1 + .4 * Random(seed, number);
            // A round is the way and the pause. On 108 m at 12 m/s it takes 108 * 1.3 / 12 = 11.7
            // s, and the second of two cars is about half a round apart, shifted by chance.
            const double rounds =
                seconds * speed / length / (1 + pause) + (i + .7 * Random(seed, number, 1)) / lane.count;
            // From 0 to 1.3, where more than 1 is the pause: 4.5 rounds give 0.65 of the way, 4.9
            // give 1.17 and nobody is seen.
            const double way = (rounds - std::floor(rounds)) * (1 + pause);
            if (way > 1) continue;

            // Kept below a million, since a long time might not fit an int.
            const int round = int(std::fmod(rounds, 1e6)); // another one each time
            // People keep a little to one side, the same for the whole round, so that they walk
            // straight and not all in one line. Cars stay in the middle.
            const double aside = isRoad ? 0 : .6 * Random(seed, number, -round) - .3;
            const auto at = [&](double part) {
                return QPointF(lane.fromX + alongX * part + alongY / length * aside,
                    lane.fromY + alongY * part - alongX / length * aside);
            };
            // Where it was half a second ago, but not before the start of the lane, so a
            // newcomer's step is shorter.
            const QPointF before = at(std::max(0., way - stepSeconds * speed / length)), now = at(way);
            const auto seen = [=](QPointF place) { return Project(place.x(), place.y(), height, {}).area.topLeft(); };
            show(lane, number, round, now.x(), now.y(), way * length, QLineF(seen(before), seen(now)));
        }
    }
}

std::vector<Figure> FindFigures(const Place& place, uint seed, double seconds)
{
    LoadFigures();
    std::vector<Figure> figures;
    FollowLanes(place, seed, seconds, 0,
        [&](const Lane& lane, int number, int round, double x, double y, double walked, const QLineF& step) {
            // Drawn from the round, so the look stays until the end of the way and may be another
            // the next time.
            const double which = Random(seed, number, round + 2);
            figures.push_back(lane.speed > 0 ? ShowCar(x, y, lane.toY > lane.fromY, int(which * carCount))
                                             : ShowPerson(x, y, lane, walked, int(which * personCount)));
            Trim(figures.back());
            figures.back().step = step;
        });
    // Whoever is nearer has to be painted later, over those behind.
    std::sort(figures.begin(), figures.end(), [](auto& a, auto& b) { return a.distance > b.distance; });
    return figures;
}

QImage PaintFigure(const Figure& figure, QSize size, double shade)
{
    QImage image = figure.sheet->copy(figure.cell).scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    QPainter painter(&image);
    // Darkens only where the figure is and keeps its opacity; otherwise the see-through corners
    // would become a dark box. A shade of 0.35 gives an alpha of 89.
    painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    painter.fillRect(image.rect(), QColor(10, 12, 18, int(255 * shade)));
    painter.end();
    return figure.isMirrored ? image.mirrored(true, false) : image;
}

void FindSteps(std::vector<QLineF>& steps, const Place& place, uint seed, double seconds, double height)
{
    // Keeps the vector's memory for the next call. The steps come in the order of the lanes, not
    // by distance.
    steps.clear();
    FollowLanes(place, seed, seconds, height,
        [&](const Lane&, int, int, double, double, double, const QLineF& step) { steps.push_back(step); });
}

} // namespace Livecast
