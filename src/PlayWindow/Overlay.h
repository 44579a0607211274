// Shapes over a picture: the GUI thread changes them, the thread that plays paints the newest ones.
#pragma once
#include "Mediora/Sharp.h"
#include "Windows/Windows.h"
#include <QVector>
#include <mutex>

namespace KestPlayWindow {

using Shapes = QVector<Mediora::Sharp>;
enum ShapeKind { LineShape, RectangleShape, PolygonShape, EllipseShape, TextShape = 7, CrossShape = 9 };
// White, unless a shape brings its colour; that of a text is its plate's.
void PaintShapes(QPainter& painter, const Shapes& shapes);
// The size of a TextShape with its plate, which fills the shape's two points. The text grows with the height.
QSize GetTextSize(const QString& text, int height = 22);

class Overlay {
public:
    void Set(const Shapes& shapes);
    Shapes Get() const;
    // For RegisterDrawFun, with the overlay as its user. The port is an int where it is live, and a long where
    // recorded.
    template <class Port> static void Draw(Port, HDC context, void* overlay)
    {
        PaintShapes(*context->painter, static_cast<const Overlay*>(overlay)->Get());
    }

private:
    mutable std::mutex m_mutex; // guards m_shapes
    Shapes m_shapes;
};

} // namespace KestPlayWindow
