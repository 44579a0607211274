#pragma once
#include <QCheckBox>

namespace KestGUIToolkit {

class CSwitchBox : public QCheckBox { // a name of its own for style sheets
    Q_OBJECT

public:
    using QCheckBox::QCheckBox;
};

} // namespace KestGUIToolkit
