#include "ui/PTZ/PatrolTableView.h"
#include "PlayWindow/ScreenClass.h"
#include "ui/PTZ/PtzRoundModel.h"
#include <QHeaderView>

namespace KestPlayWindow {

CPatrolTableView::CPatrolTableView(QWidget* parent) : CTableView(parent)
{
    setHeaderHidden(true);
    header()->setSectionResizeMode(QHeaderView::Fixed);
    header()->setMinimumSectionSize(0);
    connect(this, &CPatrolTableView::SignalClicked, this, &CPatrolTableView::onItemClicked);
}

void CPatrolTableView::onItemClicked(const QModelIndex& miIndex, KestGUIToolkit::CItemDataRole enumType)
{
    switch (enumType) {
    case KestGUIToolkit::RightPixmapRole: return emit signalPatrolDelete(miIndex);
    case KestGUIToolkit::GroupPixmapRole: return emit signalPatrolEdit(miIndex);
    case KestGUIToolkit::ThirdPixmapRole: return emit signalPlayControl(miIndex, !miIndex.data(RunsRole).toBool());
    default: return;
    }
}

void CPatrolTableView::resizeEvent(QResizeEvent* event)
{
    const int number = 40 * quorvex::SizeFactor(), buttons = 84 * quorvex::SizeFactor();
    header()->resizeSection(0, number);
    header()->resizeSection(1, viewport()->width() - number - buttons);
    header()->resizeSection(2, buttons);
    CTableView::resizeEvent(event);
}

} // namespace KestPlayWindow
