// Tool tips that tell more than the name of a button.
#pragma once
#include "KestGUIToolkit/ToolTip.h"
#include <QWidget>

namespace KestPlayWindow {

inline void askFor(QWidget* field, const QString& what) // that the user has left out
{
    const int cursor = 16; // tool tips stand so far below their position
    field->setFocus();
    KestGUIToolkit::CToolTip::ShowText(field->mapToGlobal({0, field->height() - cursor}), what, field);
}

} // namespace KestPlayWindow
