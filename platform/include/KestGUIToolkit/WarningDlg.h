#pragma once
#include <QPixmap>

class QWidget;

namespace KestGUIToolkit {

struct CWarningDlg { // modal
    // A question. 1: yes.
    static int CheckMessageInfo(const QString& title, const QString& text, QWidget* parent, const QPixmap& picture);
    // A text to be confirmed. 1: it was.
    static int ConfirmMessageInfo(
        const QString& title, const QString& text, const QString& button, QWidget* parent, const QPixmap& picture);
    static void ShowMessageInfo(const QString& title, const QString& text, QWidget* parent); // no title: as below
    // A text with links, which open in the browser. No title: the program's name. 1: it was confirmed.
    static int SkipWebMessageInfo(const QString& title, const QString& text, QWidget* parent, const QPixmap& picture);
};

} // namespace KestGUIToolkit
