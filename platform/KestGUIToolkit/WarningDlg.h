#pragma once
#include <QPixmap>

class QWidget;

namespace KestGUIToolkit {

struct CWarningDlg { // modal
    // A text with links, which open in the browser. No title: the program's name. 1: it was confirmed.
    static int CheckMessageInfo( // a question; 1: yes
        const QString& title, const QString& text, QWidget* parent, const QPixmap& picture);
    static int SkipWebMessageInfo(const QString& title, const QString& text, QWidget* parent, const QPixmap& picture);
};

} // namespace KestGUIToolkit
