#pragma once
#include <QTreeView>

namespace KestGUIToolkit {

class CTreeView : public QTreeView { // a name of its own for style sheets
    Q_OBJECT

public:
    using QTreeView::QTreeView;
};

} // namespace KestGUIToolkit
