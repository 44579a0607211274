/*
 * Gives QMenu a class of its own, with constructors and behaviour unchanged.
 */
#pragma once
#include <QMenu>

namespace KestGUIToolkit {

class CMenu : public QMenu {
    Q_OBJECT

public:
    using QMenu::QMenu;
};

} // namespace KestGUIToolkit
