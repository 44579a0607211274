/*
 * Finds the visible top-level windows named "notice" and hands their texts to tests, closing them
 * on the way.
 */
#pragma once
#include "Support/Seen.h"
#include <QApplication>
#include <QLabel>

// The host's messages that are shown, the oldest first.
inline QList<QLabel*> findMessages()
{
    QList<QLabel*> messages;
    for (QWidget* window : QApplication::topLevelWidgets())
        if (window->isVisible() && window->objectName() == "notice") messages += static_cast<QLabel*>(window);
    // topLevelWidgets() promises no order, so the window IDs stand for age: the lower one counts
    // as older.
    std::sort(
        messages.begin(), messages.end(), [](const QLabel* a, const QLabel* b) { return a->winId() < b->winId(); });
    return messages;
}
inline QStringList takeMessages() // their texts; they go
{
    QStringList texts;
    for (QLabel* message : findMessages()) {
        texts += seen(message->text()).simplified();
        message->close();
    }
    return texts;
}
