#pragma once
#include <QTabWidget>

namespace KestGUIToolkit {

class CTabWidget : public QTabWidget { // a name of its own for style sheets
    Q_OBJECT

public:
    using QTabWidget::QTabWidget;
};

} // namespace KestGUIToolkit
