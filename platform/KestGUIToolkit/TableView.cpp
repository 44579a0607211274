/*
 * Sets up a tree view to look like a flat table that can't be edited, with columns as wide as
 * their contents.
 */
#include "KestGUIToolkit/TableView.h"
#include <QHeaderView>

namespace KestGUIToolkit {

CTableView::CTableView(QWidget* parent) : CAbstractItemView(parent)
{
    setRootIsDecorated(false);
    // Qt then measures one row for all, so rows must not differ in height.
    setUniformRowHeights(true);
    setEditTriggers(NoEditTriggers);
    header()->setMinimumSectionSize(60);
    header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    header()->setStretchLastSection(false);
}

} // namespace KestGUIToolkit
