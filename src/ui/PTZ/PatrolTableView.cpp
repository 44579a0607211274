/*
 * Translates a click on one of a row's icons into a signal for playing, editing or deleting; the
 * receiver does the work.
 */
#include "ui/PTZ/PatrolTableView.h"
#include "ui/PTZ/PtzRoundModel.h"

namespace KestPlayWindow {

CPatrolTableView::CPatrolTableView(QWidget* parent) : PtzRoundView(parent, 1)
{
    connect(this, &CPatrolTableView::SignalClicked, this, &CPatrolTableView::onItemClicked);
}

void CPatrolTableView::onItemClicked(const QModelIndex& miIndex, KestGUIToolkit::CItemDataRole enumType)
{
    switch (enumType) {
    case KestGUIToolkit::RightPixmapRole: return emit signalPatrolDelete(miIndex);
    case KestGUIToolkit::GroupPixmapRole: return emit signalPatrolEdit(miIndex);
    // One icon serves both ways: it asks for the opposite of what RunsRole tells.
    case KestGUIToolkit::ThirdPixmapRole: return emit signalPlayControl(miIndex, !miIndex.data(RunsRole).toBool());
    default: return;
    }
}

} // namespace KestPlayWindow
