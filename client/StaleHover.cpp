#include "StaleHover.h"
#include <QApplication>
#include <QEvent>
#include <QTimer>

bool StaleHover::eventFilter(QObject* object, QEvent* event)
{
    const bool opens = event->type() == QEvent::Show, closes = event->type() == QEvent::Hide;
    if ((!opens && !closes) || !object->isWidgetType()) return false;
    if (static_cast<QWidget*>(object)->windowType() != Qt::Popup) return false;
    if (closes) QTimer::singleShot(0, this, &StaleHover::End); // it still has the mouse
    else
        for (QWidget* widget : QApplication::allWidgets())
            if (widget->underMouse()) m_lit += widget;
    return false;
}

void StaleHover::End()
{
    const QPoint mouse = QCursor::pos();
    for (QWidget* widget : qAsConst(m_lit)) {
        if (!widget || widget->rect().contains(widget->mapFromGlobal(mouse))) continue;
        widget->setAttribute(Qt::WA_UnderMouse, false);
        widget->update();
    }
    if (!QApplication::activePopupWidget()) m_lit.clear();
}
