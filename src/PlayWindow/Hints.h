#pragma once
#include "KestGUIToolkit/ToolTip.h"
#include <QWidget>

namespace KestPlayWindow {

// Tells beside a field or box why it can't stay so, and gives it the keyboard.
inline void Refuse(QWidget* field, const QString& reason)
{
    field->setFocus();
    KestGUIToolkit::CToolTip::ShowBeside(field, reason);
}

} // namespace KestPlayWindow
