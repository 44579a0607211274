// Tool tips that tell more than the name of a button.
#pragma once
#include "KestGUIToolkit/ToolTip.h"
#include <QWidget>

namespace KestPlayWindow {

inline void askFor(QWidget* field, const QString& what) // that the user has left out
{
    field->setFocus();
    KestGUIToolkit::CToolTip::ShowBeside(field, what);
}

} // namespace KestPlayWindow
