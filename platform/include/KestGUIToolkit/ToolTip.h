#pragma once
#include <QToolTip>

namespace KestGUIToolkit {

struct CToolTip {
    // Above the point: at the upper left corner of a refused field, all of it stays readable. No markup.
    static void ShowText(const QPoint& globalPosition, const QString& text, QWidget* widget = nullptr);
    static void HideText() { QToolTip::hideText(); }
};

} // namespace KestGUIToolkit
