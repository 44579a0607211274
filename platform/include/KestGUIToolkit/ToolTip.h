#pragma once
#include <QToolTip>

namespace KestGUIToolkit {

struct CToolTip {
    // Above the point: at the upper left corner of a refused field, all of it stays readable. No markup.
    static void ShowText(const QPoint& globalPosition, const QString& text, QWidget* widget = nullptr);
    // Beside the field, so that those above and below it can be read; above it where its window has no room.
    static void ShowBeside(QWidget* field, const QString& text);
    static void HideText() { QToolTip::hideText(); }
};

} // namespace KestGUIToolkit
