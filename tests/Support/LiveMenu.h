// The menu of a live picture, as a person uses it.
#pragma once
#include "ui/LiveView/LiveViewMenuMgr.h"
#include <QApplication>
#include <QContextMenuEvent>
#include <QMenu>

using Live = CLiveViewMenuMgr; // its entries

inline QMenu* openMenu(QWidget* picture) // with the right button; null when no menu opens
{
    const QPoint place(20, 30);
    QContextMenuEvent event(QContextMenuEvent::Mouse, place, picture->mapToGlobal(place));
    QCoreApplication::sendEvent(picture, &event);
    return qobject_cast<QMenu*>(QApplication::activePopupWidget());
}
inline QString offered(const QMenu* menu) // in brackets: not now; with a star: checked
{
    QStringList texts;
    for (const QAction* action : menu->actions()) {
        if (!action->isVisible()) continue;
        QString text = action->isSeparator() ? "-" : action->text();
        if (action->isChecked()) text += "*";
        if (action->menu()) text += " {" + offered(action->menu()) + "}";
        texts += action->isEnabled() || action->isSeparator() ? text : "(" + text + ")";
    }
    return texts.join(" ");
}
inline QAction* findEntry(const QMenu* menu, const QString& text)
{
    for (QAction* action : menu->actions())
        if (action->isVisible() && action->text() == text) return action;
    return nullptr;
}
inline void choose(QMenu* menu, const QString& text)
{
    menu->setActiveAction(findEntry(menu, text));
    QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, {});
    QCoreApplication::sendEvent(menu, &enter);
}
