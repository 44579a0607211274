#pragma once
#include <QWidget>

// The button that confirms stands at the right end, and Tab reaches it after the one that cancels.
inline bool confirmsAtTheEnd(const QWidget& window, const char* cancel, const char* confirm)
{
    const auto* first = window.findChild<QWidget*>(cancel);
    const auto* last = window.findChild<QWidget*>(confirm);
    const QWidget* next = first->nextInFocusChain();
    while (next->isHidden() || !(next->focusPolicy() & Qt::TabFocus)) next = next->nextInFocusChain();
    return next == last && first->mapTo(&window, QPoint()).x() < last->mapTo(&window, QPoint()).x();
}
