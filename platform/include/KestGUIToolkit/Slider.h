#pragma once
#include <QSlider>

namespace KestGUIToolkit {

class CSlider : public QSlider { // a name of its own for style sheets
    Q_OBJECT

public:
    using QSlider::QSlider;
};

} // namespace KestGUIToolkit
