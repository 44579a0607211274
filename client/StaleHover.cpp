#include "StaleHover.h"
#include <QApplication>
#include <QEvent>
#include <QTimer>
#include <QWidget>

bool StaleHover::eventFilter(QObject* object, QEvent* event)
{
    const bool isPopup = event->type() == QEvent::Hide && object->isWidgetType()
        && static_cast<QWidget*>(object)->windowType() == Qt::Popup;
    if (isPopup) QTimer::singleShot(0, this, &StaleHover::End); // it still has the mouse
    return false;
}

void StaleHover::End()
{
    const QPoint mouse = QCursor::pos();
    for (QWidget* widget : QApplication::allWidgets()) {
        if (!widget->underMouse() || widget->rect().contains(widget->mapFromGlobal(mouse))) continue;
        widget->setAttribute(Qt::WA_UnderMouse, false);
        widget->update();
    }
}
