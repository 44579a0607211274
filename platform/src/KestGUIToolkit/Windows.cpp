#include "KestGUIToolkit/Windows.h"
#include <QScreen>

namespace KestGUIToolkit {

QWidget* GetParentWindow(QObject* object)
{
    while (object && !object->isWidgetType()) object = object->parent();
    return object ? static_cast<QWidget*>(object)->window() : nullptr;
}

QWidget* GetIndependentWindow(QWidget* widget)
{
    QWidget* window = widget ? widget->window() : nullptr;
    while (window && window->windowType() == Qt::Popup)
        window = window->parentWidget() ? window->parentWidget()->window() : nullptr;
    return window;
}

QRect GetAvailableGeometry(const QRect& rect, QWidget* widget)
{
    const QRect screen = widget->screen()->availableGeometry();
    QRect moved = rect;
    moved.moveRight(qMin(moved.right(), screen.right()));
    moved.moveBottom(qMin(moved.bottom(), screen.bottom()));
    moved.moveLeft(qMax(moved.left(), screen.left()));
    moved.moveTop(qMax(moved.top(), screen.top()));
    return moved;
}

} // namespace KestGUIToolkit
