#pragma once
#include "KestGUIToolkit/Menu.h"

namespace KestGUIToolkit {

class CWidgetMenu : public CMenu { // shows one widget in place of entries
    Q_OBJECT

public:
    explicit CWidgetMenu(QWidget* parent);
    QWidget* GetWidget() const { return m_widget; } // empty: to be filled before the menu is opened

private:
    void keyPressEvent(QKeyEvent* event) override; // gets the keys that no control has taken

    QWidget* const m_widget;
};

} // namespace KestGUIToolkit
