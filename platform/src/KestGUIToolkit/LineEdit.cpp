#include "KestGUIToolkit/LineEdit.h"
#include <QMouseEvent>

void KestGUIToolkit::CLineEdit::mouseReleaseEvent(QMouseEvent* event)
{
    QLineEdit::mouseReleaseEvent(event);
    if (event->button() == Qt::LeftButton && rect().contains(event->pos())) emit SignalCursorPosition(cursorPosition());
}
