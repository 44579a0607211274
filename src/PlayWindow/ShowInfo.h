#pragma once
#include "Panelstore/Messages.h"

namespace KestPlayWindow {

inline void showInfo(QWidget* widget, const QString& text) // a pop-up that waits for nobody
{
    KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance()->ShowInformationAtScreenRightBottom(
        text, widget, false, false, false);
}

} // namespace KestPlayWindow
