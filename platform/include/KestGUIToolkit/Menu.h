#pragma once
#include <QMenu>

namespace KestGUIToolkit {

class CMenu : public QMenu {
    Q_OBJECT

public:
    // The menu's parent is the widget's: a style sheet that a widget has for itself is not meant for its menus.
    explicit CMenu(QWidget* widget) : QMenu(widget && !widget->isWindow() ? widget->parentWidget() : widget) {}
};

} // namespace KestGUIToolkit
