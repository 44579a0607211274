#include "PlayWindow/WindowShape.h"
#include <QBitmap>
#include <QEvent>
#include <QPainter>
#include <QWidget>

namespace KestPlayWindow {

namespace {
class RoundCorners : public QObject { // of the window that it belongs to
public:
    explicit RoundCorners(QWidget* window) : QObject(window) { window->installEventFilter(this); }

private:
    bool eventFilter(QObject* object, QEvent* event) override
    {
        auto* window = static_cast<QWidget*>(object);
        if (event->type() == QEvent::Resize) setShape(window, {window->rect()}, 8);
        return false;
    }
};
} // namespace

void roundCorners(QWidget* window) { new RoundCorners(window); }

void setShape(QWidget* window, const std::vector<QRect>& parts, int radius)
{
    if (parts.empty()) return window->setMask(QRegion(-1, -1, 1, 1)); // an empty one would show all
    QBitmap shape(window->size());
    shape.clear();
    QPainter painter(&shape);
    painter.setPen(Qt::NoPen);
    painter.setBrush(Qt::color1);
    for (const QRect& part : parts) painter.drawRoundedRect(part, radius, radius);
    painter.end();
    window->setMask(shape);
}

} // namespace KestPlayWindow
