#pragma once
#include "KestGUIToolkit/AbstractItemView.h"

namespace KestGUIToolkit {

class CTableView : public CAbstractItemView { // rows without a tree, for reading
    Q_OBJECT

public:
    explicit CTableView(QWidget* parent = nullptr);

protected:
    int sizeHintForColumn(int column) const override;
};

} // namespace KestGUIToolkit
