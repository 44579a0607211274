// Push buttons, each with a name of its own for style sheets.
#pragma once
#include <QPushButton>

namespace KestGUIToolkit {

class CPushButton : public QPushButton {
    Q_OBJECT

public:
    using QPushButton::QPushButton;
};
class CCommandButton : public CPushButton { // does what a window is for
    Q_OBJECT

public:
    using CPushButton::CPushButton;
};
class CSecondaryButton : public CPushButton {
    Q_OBJECT

public:
    using CPushButton::CPushButton;
};
class CToolPushButton : public CPushButton { // stands in a bar
    Q_OBJECT

public:
    using CPushButton::CPushButton;
};

} // namespace KestGUIToolkit
