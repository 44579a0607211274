/*
 * A flat table made from a tree view, without editing by the user, whose columns are as wide as
 * their contents.
 */
#include "KestGUIToolkit/TableView.h"
#include <QHeaderView>

namespace KestGUIToolkit {

CTableView::CTableView(QWidget* parent) : CAbstractItemView(parent)
{
    setRootIsDecorated(false);
    setUniformRowHeights(true);
    setEditTriggers(NoEditTriggers);
    header()->setMinimumSectionSize(60);
    header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    header()->setStretchLastSection(false);
}

int CTableView::sizeHintForColumn(int column) const
{
    // WidthRole is a lower bound: 80 against contents of 50 gives 80. Without a model it counts as
    // 0.
    const int width = model() ? model()->headerData(column, Qt::Horizontal, WidthRole).toInt() : 0;
    return qMax(width, CAbstractItemView::sizeHintForColumn(column));
}

} // namespace KestGUIToolkit
