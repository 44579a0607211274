#pragma once
#include <QTreeView>

namespace quorvex {

class CQuorletTreeView : public QTreeView { // the tree of groups and cameras
    Q_OBJECT

public:
    using QTreeView::QTreeView;
};

} // namespace quorvex
