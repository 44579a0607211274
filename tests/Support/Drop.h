// Drops of something that is dragged from another widget. For one source file of a program.
#pragma once
#include <QApplication>
#include <QDropEvent>
#include <QMimeData>
#include <QWidget>

static QObject* s_dragSource = nullptr;

// Replaces Qt's own: it asks the drag that runs, and there is none without a screen.
QObject* QDropEvent::source() const { return s_dragSource; }

inline bool drop(QWidget* target, QObject* source, const QMimeData& dragged) // false: the target refuses it
{
    s_dragSource = source;
    const auto actions = Qt::CopyAction | Qt::MoveAction;
    const QPoint place(5, 5);
    QDragEnterEvent enter(place, actions, &dragged, Qt::LeftButton, {});
    QApplication::sendEvent(target, &enter);
    if (!enter.isAccepted()) return false;
    QDragMoveEvent move(place, actions, &dragged, Qt::LeftButton, {});
    QApplication::sendEvent(target, &move);
    if (!move.isAccepted()) return false;
    QDropEvent drop(place, actions, &dragged, Qt::LeftButton, {});
    QApplication::sendEvent(target, &drop);
    return drop.isAccepted();
}
