#pragma once
#include "Panelstore/Messages.h"

namespace KestPlayWindow {

inline auto* Messages() { return KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance(); }

inline void showInfo(QWidget* widget, const QString& text) // a pop-up that waits for nobody
{
    Messages()->ShowInformationAtScreenRightBottom(text, widget, false, false, false);
}

} // namespace KestPlayWindow
