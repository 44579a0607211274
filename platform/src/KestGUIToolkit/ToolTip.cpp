#include "KestGUIToolkit/ToolTip.h"
#include "KestGUIToolkit/PlainTip.h"

void KestGUIToolkit::CToolTip::ShowText(const QPoint& globalPosition, const QString& text, QWidget* widget)
{
    QToolTip::showText(globalPosition, PlainTip(text), widget);
}
