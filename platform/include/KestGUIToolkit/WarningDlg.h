#pragma once
#include <QPixmap>

class QWidget;

namespace KestGUIToolkit {

struct CWarningDlg { // modal. No parent: it belongs to the active window; no title: the program's name
    // Shows a text to be confirmed. 1: the user has confirmed it.
    static int ConfirmMessageInfo(
        const QString& title, const QString& text, const QString& button, QWidget* parent, const QPixmap& picture);
    static void ShowMessageInfo(const QString& title, const QString& text, QWidget* parent);
    // Shows a text with links, which open in the browser. 1: the user has confirmed it.
    static int SkipWebMessageInfo(const QString& title, const QString& text, QWidget* parent, const QPixmap& picture);
};

} // namespace KestGUIToolkit
