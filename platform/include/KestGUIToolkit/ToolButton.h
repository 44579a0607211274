#pragma once
#include <QToolButton>

namespace KestGUIToolkit {

class CToolButton : public QToolButton { // a name of its own for style sheets
    Q_OBJECT

public:
    using QToolButton::QToolButton;
};

} // namespace KestGUIToolkit
