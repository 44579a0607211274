#pragma once
#include <QWidget>

namespace KestGUIToolkit {

class CLocationViewWidget : public QWidget { // the search line over a tree view
    Q_OBJECT

public:
    explicit CLocationViewWidget(QWidget* parent = nullptr);
};

} // namespace KestGUIToolkit
