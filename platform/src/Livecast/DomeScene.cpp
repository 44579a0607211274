/*
 * Keeps two pictures of a turning camera's view: a background of panorama and boards, and a copy
 * on which whatever moves is drawn. Paint first calls Update, which fetches the look for the
 * moment into m_look and m_seconds; the painting methods and GetSeen rely on both. The background
 * is made anew only when Update or a new size asks for it; otherwise the areas drawn last time are
 * restored from it. Walkers belong to the front while the picture is plain, and to the background
 * once blur or exposure has to act on them.
 */
#include "Livecast/DomeScene.h"
#include "Livecast/Panorama.h"
#include "Livecast/WidePicture.h"
#include "Site/Walkers.h"
#include <QPainter>
#include <QStringList>
#include <QTransform>
#include <QtMath>
#include <algorithm>
#include <cmath>

namespace Livecast {

bool DomeScene::IsPlain() const
{
    // Equal first and third values mean a region without width, so no part of the picture sets the
    // exposure. The .02 has to agree with the limit at which PaintBackground begins to blur.
    return m_look.blur < .02 && std::abs(m_look.brightness - 1) < .01 && m_look.exposed[0] == m_look.exposed[2];
}

bool DomeScene::Update(const QDateTime& now)
{
    const site::DomeLook look = site::FindLook(m_cameraID, now.toMSecsSinceEpoch()).value_or(m_look);
    // What runs, such as the wiper, is left out: PaintFront draws it, so it needs no new
    // background.
    const auto background = [](const site::DomeLook& l) {
        return std::tie(l.view.pan, l.view.tilt, l.view.zoom, l.blur, l.brightness, l.exposed);
    };
    const bool hasChanged = background(look) != background(m_look);
    m_look = look;
    m_seconds = double(now.toMSecsSinceEpoch()) / 1000;
    // A picture that isn't plain contains walkers, who move, so it is due at each call. So is one
    // whose panorama PaintPanorama has not yet called fine.
    return hasChanged || !IsPlain() || !m_isFine;
}

// Boards are drawn, so that they can be read however close the camera looks.
struct Board {
    double x, y, z, width, height; // metres to the east, to the north and above the ground; it faces the camera
    const char* text;
};
// Narrow boards without text are posts. Each comes before its plate, which is therefore painted
// over it: the first reaches from 0 to 2.2 m, its plate from 1.95 to 2.85 m.
static const Board boards[]{
    {-3.2, 47.5, 2.6, 1.1, .7, "Platforms\n1 to 8"},
    {3.2, 47.5, 2.6, 1.6, .6, "Tickets"},
    {13.6, 1.4, 1.1, .06, 2.2, ""},
    {13.6, 1.4, 2.4, .9, .9, "P\n2 hours"},
    {13.6, -9, .5, .06, 1, ""},
    {13.6, -9, 1.2, .9, .5, "Row A\nStaff only"},
    {-1.2, -28.4, 2.7, .9, .6, "Dock 3\nRing twice"},
    {5.4, -28.4, 2.7, .9, .6, "Dock 4\nClosed"},
    {-15, 6, 1.3, .06, 2.6, ""},
    {-15, 6, 2.8, 1.8, .45, "Mill Street"},
};

static void PaintBoard(QPainter& painter, const site::View& view, const Board& board)
{
    const double distance = std::hypot(board.x, board.y);
    // Half the width, at right angles to the line from the camera at the origin. Tickets, at 3.2
    // east and 47.5 north, gets about .80 east and -.05 north, so side 1 is the right end.
    const double acrossX = board.y / distance * board.width / 2, acrossY = -board.x / distance * board.width / 2;
    QPolygonF corners;
    // The corners go round from the top left, in the order of the plate's own, or quadToQuad would
    // twist the board.
    for (const auto& [side, up] : {std::pair{-1, 1}, {1, 1}, {1, -1}, {-1, -1}}) {
        const auto corner = site::Project(view,
            site::DirectionTo(board.x + side * acrossX, board.y + side * acrossY, board.z + up * board.height / 2));
        if (!corner.isAhead) return;
        corners << QPointF(corner.x * painter.device()->width(), corner.y * painter.device()->height());
    }
    if (!corners.boundingRect().intersects(QRectF(painter.viewport()))) return;

    const QRectF plate(0, 0, board.width * 200, board.height * 200);
    QTransform onWall;
    // A polygon made from a rectangle repeats its first corner at the end; quadToQuad takes
    // exactly four.
    if (!QTransform::quadToQuad(QPolygonF(plate).mid(0, 4), corners, onWall)) return;
    const QString text = board.text;
    QFont font("Roboto");
    font.setPixelSize(int(plate.height() / (text.count('\n') + 1) * .62));
    font.setWeight(QFont::Medium);
    painter.save();
    painter.setTransform(onWall);
    painter.fillRect(plate, QColor("#1D4E68"));
    painter.setFont(font);
    painter.setPen(QColor("#F3F6F7"));
    painter.drawText(plate, Qt::AlignCenter, text);
    painter.restore();
}

void DomeScene::PaintBackground(QImage& picture)
{
    const Lens lens = site::ToLens(m_look.view);
    m_isFine = PaintPanorama(picture, lens);
    {
        // The painter has to be gone before the picture is replaced or its pixels are written
        // below.
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        for (const Board& board : boards) PaintBoard(painter, m_look.view, board);
        if (IsPlain()) return;
        PaintWalkers(painter, lens, picture.size(), m_seconds);
    }
    if (m_look.blur >= .02) {
        // Shrinking and enlarging blurs: at .5, a picture of 1920 by 1080 goes through 175 by 98.
        const QSize small = picture.size() / (1 + 20 * m_look.blur);
        picture = picture.scaled(small.expandedTo({8, 8}), Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                      .scaled(picture.size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    }
    Expose(picture);
}

void DomeScene::Expose(QImage& picture) const
{
    double brightness = m_look.brightness;
    const auto [x1, y1, x2, y2] = m_look.exposed;
    if (x1 != x2 && y1 != y2) {
        const QRectF region(
            x1 * picture.width(), y1 * picture.height(), (x2 - x1) * picture.width(), (y2 - y1) * picture.height());
        const QRect inside = region.normalized().toAlignedRect() & picture.rect();
        const QImage mean = picture.copy(inside).scaled(1, 1, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        // Brings the region's mean grey towards 120: a mean of 60 doubles the light, one of 10
        // would ask for 12 times and gets 4. Black counts as 1, which avoids a division by zero.
        brightness *= std::clamp(120. / std::max(1, qGray(mean.pixel(0, 0))), .3, 4.);
    }
    std::array<uchar, 256> light;
    // Capped, since a uchar would wrap: at brightness 2, 100 becomes 200, and 200 becomes 255.
    for (int i = 0; i < 256; ++i) light[size_t(i)] = uchar(std::min(255., i * brightness));
    for (int y = 0; y < picture.height(); ++y) {
        auto* pixels = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < picture.width(); ++x)
            pixels[x] = qRgb(light[qRed(pixels[x])], light[qGreen(pixels[x])], light[qBlue(pixels[x])]);
    }
}

static QRect PaintMenu(QPainter& painter, QSize size)
{
    const QRect menu(size.width() / 4, size.height() / 6, size.width() / 2, size.height() * 2 / 3);
    QFont font("Roboto");
    font.setPixelSize(std::max(11, menu.height() / 11));
    painter.setFont(font);
    painter.fillRect(menu, QColor(12, 14, 17, 215));
    painter.setPen(Qt::white);
    painter.drawText(menu, Qt::AlignCenter, "Camera menu\n\nPicture\nMovement\nPresets\nPrivacy\nSystem");
    return menu;
}

QRegion DomeScene::PaintFront(QPainter& painter, QSize size) const
{
    QRegion covered;
    if (IsPlain()) covered = PaintWalkers(painter, site::ToLens(m_look.view), size, m_seconds);
    if (m_look.running.count("Wiper")) {
        painter.save();
        painter.setRenderHint(QPainter::Antialiasing);
        painter.translate(size.width() / 2., size.height() * 1.1);
        painter.rotate(75 * std::sin(m_seconds * 3));
        painter.fillRect(QRectF(-size.height() * .02, -size.height() * 1.2, size.height() * .04, size.height() * 1.2),
            QColor(15, 16, 18, 225));
        painter.restore();
        covered += QRect(QPoint(), size);
    }
    if (m_look.running.count("Menu")) covered += PaintMenu(painter, size);
    return covered;
}

std::vector<Seen> DomeScene::GetSeen() const
{
    auto walkers = site::FindWalkers(m_seconds);
    std::sort(walkers.begin(), walkers.end(), [](auto& a, auto& b) { return a.distance > b.distance; });
    std::vector<Seen> seen;
    for (const site::Walker& walker : walkers) {
        // One point behind the camera is enough to drop the walker, so all calls of find come
        // before the test.
        bool isAhead = true;
        const auto find = [&](double east, double north, double height) { // metres from where the walker stands
            const auto point = site::Project(m_look.view, site::DirectionTo(walker.x + east, walker.y + north, height));
            isAhead &= point.isAhead;
            return QPointF(point.x, point.y);
        };
        const double east = walker.y / walker.distance * .3, north = -walker.x / walker.distance * .3; // half the body
        const QPolygonF body(
            {find(-east, -north, 0), find(east, north, 0), find(east, north, 1.75), find(-east, -north, 1.75)});
        const double course = qDegreesToRadians(walker.course), length = 1.2 * stepSeconds;
        const QLineF step(find(-length * std::sin(course), -length * std::cos(course), 0), find(0, 0, 0));
        const QRectF whole = body.boundingRect(), picture(0, 0, 1, 1);
        // A walker counts once the middle of his body is in the picture; the area is cut to it,
        // the step is not.
        if (isAhead && picture.contains(whole.center())) seen.push_back({whole & picture, false, step});
    }
    return seen;
}

void DomeScene::FindSteps(std::vector<QLineF>& steps, double seconds, double height) const
{
    // Asks for the look at the given time, which need not be that of the last picture.
    const site::DomeLook look = site::FindLook(m_cameraID, int64_t(seconds * 1000)).value_or(m_look);
    steps = FindWalks({{{0, 0, 1, 1}, site::ToLens(look.view)}}, seconds, height);
}

QString DomeScene::Describe() const
{
    const site::View& view = m_look.view;
    QStringList lines;
    for (const std::string& name : m_look.running) lines << QString::fromStdString(name);
    lines << QString("%1°  %2° down  %3x").arg(view.pan, 0, 'f', 1).arg(view.tilt, 0, 'f', 1).arg(view.zoom, 0, 'f', 1);
    return lines.join('\n');
}

QRegion DomeScene::Paint(QSize size, const QDateTime& now)
{
    // What was drawn last time disappears now, so it has changed too.
    QRegion changed = m_painted;
    if (Update(now) || m_background.size() != size) {
        if (m_background.size() != size) m_background = QImage(size, QImage::Format_RGB32);
        PaintBackground(m_background);
        m_picture = m_background.copy();
        changed = m_picture.rect();
    }
    QPainter painter(&m_picture);
    for (const QRect& area : m_painted) painter.drawImage(area.topLeft(), m_background, area);
    m_painted = PaintFront(painter, size);
    PaintSurroundings(painter, now);
    PaintTexts(painter, now, Describe() + '\n');
    return changed + m_painted;
}

} // namespace Livecast
