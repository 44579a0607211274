#pragma once
#include "Kest7310/Kest7310.h"
#include "Panelstore/Messages.h"

namespace KestPlayWindow {

inline auto* Messages() { return KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance(); }

inline void showInfo(QWidget* widget, const QString& text) // a pop-up that waits for nobody
{
    Messages()->ShowInformationAtScreenRightBottom(text, widget, false, false, false);
}

inline void showFailure(QWidget* widget, const kest7310::IElement& element, const QString& what) // and the last error
{
    Messages()->ShowLastErrorInfo(
        Panelstore::CErrorInfoMgr::GetErrorInfo(), QString::fromStdString(element.GetName()), what, widget);
}

} // namespace KestPlayWindow
