/*
 * Draws one shape at a time onto a gray picture of 100 x 100 and looks at single pixels. paint()
 * makes picture and overlay anew for each pixel, so nothing is left of an earlier shape, and
 * isNear() compares the colors.
 */
#include "PlayWindow/Overlay.h"
#include <QImage>
#include <QPainter>
#include <QTest>

using namespace KestPlayWindow;

class OverlayTest : public QObject {
    Q_OBJECT

    static QColor paint(const Mediora::Sharp& shape, const QPoint& place)
    {
        QImage picture(100, 100, QImage::Format_RGB32);
        picture.fill(Qt::gray);
        QPainter painter(&picture);
        DeviceContext context{&painter, 100, 100};
        Overlay overlay;
        overlay.Set({shape});
        const int port = 7;
        Overlay::Draw(port, &context, &overlay);
        return picture.pixelColor(place);
    }
    static bool isNear(const QColor& one, const QColor& other) // edges are smooth
    {
        // White is 95 + 91 = 186 away from Qt::gray (160, 160, 164) and the orange 40 + 164 = 204,
        // so 20 forgives an edge without mixing them up.
        return qAbs(one.red() - other.red()) + qAbs(one.blue() - other.blue()) < 20;
    }

private slots:
    void eachKindHasItsLines()
    {
        const std::vector<std::pair<int, int>> square{{20, 20}, {80, 20}, {80, 80}, {20, 80}},
            corners{{80, 80}, {20, 20}};
        // The middles of the four sides. LineShape leaves the way from the last point to the first
        // open, so (20, 50) stays gray there; PolygonShape closes it.
        const QVector<QPoint> sides{{50, 20}, {80, 50}, {50, 80}, {20, 50}};
        const struct {
            int kind;
            std::vector<std::pair<int, int>> points;
            QVector<QPoint> painted, free;
        } cases[] = {
            {LineShape, square, sides.mid(0, 3), {{20, 50}, {50, 50}}},
            {RectangleShape, corners, sides, {{50, 50}}},
            {PolygonShape, square, sides, {{50, 50}}},
            {EllipseShape, corners, sides, {{50, 50}, {20, 20}}},
            {CrossShape, {{50, 50}}, {{42, 50}, {58, 50}, {50, 42}, {50, 58}}, {{50, 50}, {70, 50}}},
        };
        const QColor orange(200, 100, 0);
        for (const auto& c : cases) {
            Mediora::Sharp shape;
            shape.kind = c.kind;
            shape.points = c.points;
            for (const QPoint& place : c.painted) QVERIFY(isNear(paint(shape, place), Qt::white));
            for (const QPoint& place : c.free) QVERIFY(isNear(paint(shape, place), Qt::gray));
            // The lowest byte is red: 0xC8 is 200, 0x64 is 100 and blue is 0.
            shape.color = 0x0064C8;
            for (const QPoint& place : c.painted) QVERIFY(isNear(paint(shape, place), orange));
        }
    }

    void aTextStandsOnItsPlate()
    {
        Mediora::Sharp text;
        text.kind = TextShape;
        text.points = {{20, 20}, {80, 40}};
        text.text = "21.4 °C";
        const QColor plate = paint(text, {23, 30});
        QVERIFY(plate.lightness() < 50);
        QVERIFY(isNear(paint(text, {10, 30}), Qt::gray));
    }
};

QTEST_MAIN(OverlayTest)
#include "OverlayTest.moc"
