#pragma once
#include "Kest7310/Kest7310.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/PlainText.h"

namespace KestPlayWindow {

inline auto* Messages() { return KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance(); }

inline QString ToLines(QString text) // one for each sentence: where it stands in place of a picture or list
{
    return text.replace(". ", "\n").trimmed();
}

// What a message begins with that may be read beside another camera.
inline QString About(const kest7310::IElement& element) { return PlainText(element.GetName()) + ": "; }

inline void ShowInfo(QWidget* widget, const QString& text) // a pop-up that waits for nobody
{
    Messages()->ShowInformationAtScreenRightBottom(text, widget, false, false, false);
}

// Tells whose operation has failed, which one, and why: by the last error of this thread, unless another one is given.
// The name and the text may be empty.
inline void TellFailure(QWidget* widget, const std::string& name, const QString& what,
    const Fundo::Error::ErrorCode& error = Fundo::Error::GetLastError())
{
    Messages()->ShowLastErrorInfo(
        Panelstore::CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code), PlainText(name), what, widget);
}

inline void TellFailure(QWidget* widget, const kest7310::IElement& element, const QString& what)
{
    TellFailure(widget, element.GetName(), what);
}

} // namespace KestPlayWindow
