/*
 * Paints a column of labelled icons at the lower left of a picture, one row for each sign.
 * PaintSigns derives all sizes from the picture's height, gets text and colour from Describe and
 * scales the painter so that PaintIcon can draw in a unit square. The colour reaches the icon
 * functions through the pen, from which they also take their fill.
 */
#include "Livecast/PaintSigns.h"
#include <QPainter>
#include <QPainterPath>

namespace Livecast {
namespace {

const QColor quiet(214, 219, 226), loud(255, 184, 56), alarm(255, 96, 84), open(120, 220, 120);

struct Look {
    QString text;
    QColor colour;
};

Look Describe(const site::Sign& sign)
{
    using site::Door;
    const QString name = QString::fromStdString(sign.name).left(longestName);
    switch (sign.kind) {
    case site::Sign::Door:
        switch (sign.state) {
        case Door::Closed: return {name + ": closed", quiet};
        case Door::Open: return {name + ": open", open};
        case Door::HeldOpen: return {name + ": held open", loud};
        case Door::HeldClosed: return {name + ": held closed", alarm};
        }
        // A door in some other state ends below, with its bare name in the quiet colour.
        break;
    case site::Sign::Lock: return {"Electric lock: open", open};
    case site::Sign::Output: return {name + ": on", loud};
    case site::Sign::Lamp: return {"Lamp: on", loud};
    case site::Sign::Siren: return {"Siren: on", alarm};
    case site::Sign::Loudspeaker: return {"Loudspeaker in use", loud};
    }
    return {name, quiet};
}

// In a square from (0, 0) to (1, 1).

void PaintDoor(QPainter& painter, site::Door::State state)
{
    painter.drawRect(QRectF(.2, .06, .6, .88));
    const bool isOpen = state == site::Door::Open || state == site::Door::HeldOpen;
    QPainterPath leaf;
    // An open leaf is narrower than the frame and leaves its right side empty. A closed one fills
    // the frame, so the handle has to be black to be seen.
    if (isOpen) leaf.addPolygon(QPolygonF({{.2, .06}, {.46, .2}, {.46, 1}, {.2, .94}, {.2, .06}}));
    else leaf.addRect(QRectF(.2, .06, .6, .88));
    painter.fillPath(leaf, painter.pen().color());
    if (isOpen) return;
    painter.fillRect(QRectF(.64, .46, .08, .12), Qt::black); // handle
}

void PaintLamp(QPainter& painter)
{
    painter.setBrush(painter.pen().color());
    // Angles count in sixteenths of a degree. This is the upper half of the ellipse, from .34 down
    // to .7, just above the base.
    painter.drawChord(QRectF(.26, .34, .48, .72), 0, 180 * 16);
    painter.drawRect(QRectF(.2, .76, .6, .12));
    for (const QLineF ray : {QLineF(.5, .22, .5, .04), QLineF(.18, .4, .04, .28), QLineF(.82, .4, .96, .28)})
        painter.drawLine(ray);
}

void PaintSound(QPainter& painter)
{
    painter.setBrush(painter.pen().color());
    painter.drawPolygon(QPolygonF({{.06, .36}, {.24, .36}, {.46, .14}, {.46, .86}, {.24, .64}, {.06, .64}}));
    painter.setBrush(Qt::NoBrush);
    // Arcs from -50 to 50 degrees around (.6, .5), bulging to the right, away from the
    // loudspeaker.
    for (const double radius : {.16, .34})
        painter.drawArc(QRectF(.5 - radius, .5 - radius, 2 * radius, 2 * radius).translated(.1, 0), -50 * 16, 100 * 16);
}

void PaintIcon(QPainter& painter, const site::Sign& sign)
{
    switch (sign.kind) {
    case site::Sign::Door: return PaintDoor(painter, sign.state);
    case site::Sign::Lock: return PaintDoor(painter, site::Door::Open);
    case site::Sign::Output:
    case site::Sign::Lamp: return PaintLamp(painter);
    case site::Sign::Siren:
    case site::Sign::Loudspeaker: return PaintSound(painter);
    }
}

} // namespace

QRect PaintSigns(QPainter& painter, const QRect& picture, const std::vector<site::Sign>& signs)
{
    QFont font("Roboto");
    // At a height of 1080 the font has 36 pixels, the margin is 18, a row is 72 high and the step
    // is 81.
    font.setPixelSize(qMax(11, picture.height() / 30));
    font.setWeight(QFont::Medium);
    const int size = font.pixelSize(), margin = size / 2, step = 2 * size + margin / 2;
    const bool isSmall = picture.height() < 140; // names would cover it
    // Rows are placed from below, so more signs start higher: three in that picture start at 1079
    // - 180 - 243 = 656. Under a height of 270 the 45 pixels take over from the sixth.
    const int top = picture.bottom() - qMax(picture.height() / 6, 45) - int(signs.size()) * step;
    QRect used, row(picture.left() + margin, top, 0, 2 * size);

    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setFont(font);
    for (const site::Sign& sign : signs) {
        const Look look = Describe(sign);
        // In units of the font size: a half before the icon, 1.5 for the icon, a half after it,
        // then the text and a last half. Without text 2.5 remain.
        row.setWidth(isSmall ? 5 * size / 2 : painter.fontMetrics().horizontalAdvance(look.text) + 3 * size);
        painter.fillRect(row, QColor(0, 0, 0, 150));
        painter.setPen(look.colour);
        if (!isSmall) painter.drawText(row.adjusted(5 * size / 2, 0, 0, 0), Qt::AlignVCenter, look.text);

        painter.save();
        painter.translate(row.left() + size / 2, row.top() + size / 4);
        painter.scale(1.5 * size, 1.5 * size);
        // The width is scaled with the square: .07 of 54 pixels is nearly 4 at a font of 36.
        painter.setPen(QPen(look.colour, .07));
        PaintIcon(painter, sign);
        painter.restore();

        used |= row;
        row.translate(0, step);
    }
    painter.restore();
    return used;
}

} // namespace Livecast
