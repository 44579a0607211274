/*
 * Keeps a list of shapes that one thread replaces and another paints. Set and Get copy it under
 * the lock, so painting works on its own copy and holds up no one. Texts get a plate, filled
 * shapes a plain area, and other shapes a coloured line over a wider dark one.
 */
#include "PlayWindow/Overlay.h"
#include "PlayWindow/ScreenClass.h"
#include <QFontMetrics>
#include <QPainter>
#include <QPainterPath>

namespace KestPlayWindow {

void Overlay::Set(const Shapes& shapes)
{
    std::lock_guard lock(m_mutex);
    m_shapes = shapes;
}

Shapes Overlay::Get() const
{
    std::lock_guard lock(m_mutex);
    return m_shapes;
}

static QPainterPath Outline(const Mediora::Sharp& shape)
{
    QPolygonF points;
    for (const auto& point : shape.points) points += QPointF(point.first, point.second);
    // Two opposite corners are enough, in whatever order; a single point gives an empty rectangle
    // whose centre is that point.
    const QRectF bounds = points.boundingRect();
    QPainterPath path;
    switch (shape.kind) {
    case LineShape: path.addPolygon(points); break;
    case RectangleShape: path.addRect(bounds); break;
    case PolygonShape:
        path.addPolygon(points);
        path.closeSubpath();
        break;
    case EllipseShape: path.addEllipse(bounds); break;
    case CrossShape: // open: the place itself stays visible
        // With a size factor of 1, each arm runs from 4 to 13 pixels off the centre.
        for (const QPointF arm : {QPointF(1, 0), QPointF(0, 1), QPointF(-1, 0), QPointF(0, -1)}) {
            path.moveTo(bounds.center() + 4 * quorvex::SizeFactor() * arm);
            path.lineTo(bounds.center() + 13 * quorvex::SizeFactor() * arm);
        }
    }
    return path;
}

static QFont GetFont(int height)
{
    QFont font("Roboto");
    // A height of 22 gives 13 pixels; a height of 1 would give 0, which Qt refuses, hence the
    // minimum.
    font.setPixelSize(qMax(1, height * 13 / 22));
    return font;
}

QSize GetTextSize(const QString& text, int height)
{
    // The 12 leaves 6 pixels on either side, as the text is centred.
    return {QFontMetrics(GetFont(height)).horizontalAdvance(text) + 12, height};
}

static void PaintText(QPainter& painter, const Mediora::Sharp& shape, const QColor& plate)
{
    const auto corner = [&shape](size_t i) { return QPoint(shape.points[i].first, shape.points[i].second); };
    // Needs two points, top left first. QRect counts both corners: y from 0 to 21 is a height of
    // 22.
    const QRect place(corner(0), corner(1));
    painter.setFont(GetFont(place.height()));
    painter.setPen(Qt::NoPen);
    painter.setBrush(plate);
    painter.drawRoundedRect(place, 3, 3);
    painter.setPen(Qt::white);
    painter.drawText(place, Qt::AlignCenter, QString::fromStdString(shape.text));
}

void PaintShapes(QPainter& painter, const Shapes& shapes)
{
    const auto canvas = [](int percent) { return QColor(12, 14, 17, 255 * percent / 100); };
    painter.setRenderHint(QPainter::Antialiasing);
    for (const Mediora::Sharp& shape : shapes) {
        if (shape.kind == TextShape) {
            // A colour of 0 counts as none given.
            PaintText(painter, shape, shape.color ? ColorFromRef(shape.color) : canvas(80));
            continue;
        }
        const QPainterPath outline = Outline(shape);
        const QColor colour = shape.color ? ColorFromRef(shape.color) : Qt::white;
        if (shape.fill) {
            painter.fillPath(outline, colour);
            continue;
        }
        const int factor = quorvex::SizeFactor();
        // The dark line must come first: 5 wide under 2, it shows as a rim of 1.5 on both sides,
        // which sets the shape off from a bright picture.
        painter.strokePath(outline, QPen(canvas(60), 5 * factor, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.strokePath(outline, QPen(colour, 2 * factor, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
    }
}

} // namespace KestPlayWindow
