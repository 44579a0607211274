#include "KestGUIToolkit/ToolTip.h"
#include "KestGUIToolkit/PlainTip.h"
#include <QApplication>
#include <QScreen>

void KestGUIToolkit::CToolTip::ShowText(const QPoint& globalPosition, const QString& text, QWidget* widget)
{
    QToolTip::showText(globalPosition, PlainTip(text), widget);
    if (text.isEmpty()) return;
    const int gap = 4;
    for (QWidget* tip : QApplication::topLevelWidgets()) { // Qt has put it below the point
        if (!tip->isVisible() || !tip->inherits("QTipLabel")) continue;
        const int top = globalPosition.y() - gap - tip->height();
        if (top >= tip->screen()->geometry().top()) tip->move(tip->x(), top);
    }
}
