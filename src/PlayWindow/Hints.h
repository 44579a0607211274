// Tool tips that tell more than the name of a button.
#pragma once
#include "KestGUIToolkit/ToolTip.h"
#include <QWidget>

namespace KestPlayWindow {

inline void askFor(QWidget* field, const QString& what) // that the user has left out
{
    const QPoint cursor(2, 16); // tool tips leave room for it
    field->setFocus();
    // Beside the field: what stands below it may be next.
    KestGUIToolkit::CToolTip::ShowText(field->mapToGlobal({field->width() + 8, 0}) - cursor, what, field);
}

} // namespace KestPlayWindow
