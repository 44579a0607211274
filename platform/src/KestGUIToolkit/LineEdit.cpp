/*
 * Line edit that keeps the application's colour for hints and reports the cursor position when a
 * left click ends inside it.
 */
#include "KestGUIToolkit/LineEdit.h"
#include <QGuiApplication>
#include <QMouseEvent>

void KestGUIToolkit::CLineEdit::changeEvent(QEvent* event)
{
    QLineEdit::changeEvent(event);
    if (event->type() != QEvent::PaletteChange) return;
    const QColor hint = QGuiApplication::palette().color(QPalette::PlaceholderText);
    QPalette colours = palette(); // style sheets show a hint like something that was entered
    // setPalette causes another PaletteChange; without this test the handler would call itself
    // again and again.
    if (colours.color(QPalette::PlaceholderText) == hint) return;
    colours.setColor(QPalette::PlaceholderText, hint);
    setPalette(colours);
}

void KestGUIToolkit::CLineEdit::mouseReleaseEvent(QMouseEvent* event)
{
    QLineEdit::mouseReleaseEvent(event);
    if (event->button() == Qt::LeftButton && rect().contains(event->pos())) emit SignalCursorPosition(cursorPosition());
}
