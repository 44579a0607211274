/*
 * Remembers which widgets the mouse was on when a pop-up opened, and takes the hover mark from
 * them once the mouse is elsewhere. The Show event of a pop-up fills m_lit; its Hide, or the mouse
 * entering a widget, runs End, which compares each remembered widget with the cursor.
 */
#include "StaleHover.h"
#include <QApplication>
#include <QEvent>
#include <QTimer>

StaleHover::StaleHover() { qApp->installEventFilter(this); }

bool StaleHover::eventFilter(QObject* object, QEvent* event)
{
    const bool opens = event->type() == QEvent::Show, closes = event->type() == QEvent::Hide;
    const bool enters = event->type() == QEvent::Enter && !m_lit.isEmpty();
    if ((!opens && !closes && !enters) || !object->isWidgetType()) return false;
    const auto* widget = static_cast<QWidget*>(object);
    if (enters) End(widget->window()); // what the mouse was still on when its pop-up closed
    if (enters || widget->windowType() != Qt::Popup) return false;
    if (closes) QTimer::singleShot(0, this, [this] { End(); }); // it still has the mouse
    else
        for (QWidget* other : QApplication::allWidgets())
            if (other->underMouse() && !m_lit.contains(other)) m_lit += other;
    return false;
}

void StaleHover::End(const QWidget* window)
{
    const QPoint mouse = QCursor::pos();
    // True takes the widget off the list: it has been deleted, or its mark is cleared. One in
    // another window or still under the mouse stays for a later event.
    const auto end = [&](QWidget* widget) {
        if (!widget) return true;
        if (window && widget->window() != window) return false;
        if (widget->rect().contains(widget->mapFromGlobal(mouse))) return false;
        widget->setAttribute(Qt::WA_UnderMouse, false);
        widget->update();
        return true;
    };
    m_lit.erase(std::remove_if(m_lit.begin(), m_lit.end(), end), m_lit.end());
}
