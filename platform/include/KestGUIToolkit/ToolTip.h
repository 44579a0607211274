#pragma once
#include <QToolTip>

namespace KestGUIToolkit {

struct CToolTip {
    static void ShowText(const QPoint& globalPosition, const QString& text, QWidget* widget = nullptr); // no markup
    static void HideText() { QToolTip::hideText(); }
};

} // namespace KestGUIToolkit
