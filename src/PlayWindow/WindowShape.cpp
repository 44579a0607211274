/*
 * Cuts windows to rounded shapes by means of a mask. RoundCorners leaves a filter with the window
 * that calls SetShape for its whole area at each resize; SetShape also takes several parts
 * directly.
 */
#include "PlayWindow/WindowShape.h"
#include <QBitmap>
#include <QEvent>
#include <QPainter>
#include <QWidget>

namespace KestPlayWindow {

namespace {
class RoundShape : public QObject { // of the window that it belongs to
public:
    explicit RoundShape(QWidget* window) : QObject(window) { window->installEventFilter(this); }

private:
    bool eventFilter(QObject* object, QEvent* event) override
    {
        auto* window = static_cast<QWidget*>(object);
        // A mask doesn't grow with its window: without a new one, the added area would stay
        // invisible.
        if (event->type() == QEvent::Resize) SetShape(window, {window->rect()}, 8);
        return false;
    }
};
} // namespace

void RoundCorners(QWidget* window) { new RoundShape(window); }

void SetShape(QWidget* window, const std::vector<QRect>& parts, int radius)
{
    if (parts.empty()) return window->setMask(QRegion(-1, -1, 1, 1)); // an empty one would show all
    QBitmap shape(window->size());
    // A new bitmap has undefined contents, which would show as stray pixels outside the parts.
    shape.clear();
    QPainter painter(&shape);
    painter.setPen(Qt::NoPen);
    painter.setBrush(Qt::color1);
    for (const QRect& part : parts) painter.drawRoundedRect(part, radius, radius);
    painter.end();
    window->setMask(shape);
}

} // namespace KestPlayWindow
