#pragma once
#include <QTreeView>

namespace KestGUIToolkit {

class CTableView : public QTreeView { // rows without a tree, for reading
    Q_OBJECT

public:
    explicit CTableView(QWidget* parent = nullptr);
};

} // namespace KestGUIToolkit
