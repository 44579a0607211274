/*
 * Turns clicks on the pictures of a pattern's row into requests to record, play or delete it,
 * judged by the row's state at the time of the click.
 */
#include "ui/PTZ/PatternTableView.h"
#include "ui/PTZ/PtzRoundModel.h"

namespace KestPlayWindow {

CPatternTableView::CPatternTableView(QWidget* parent) : PtzRoundView(parent, 2)
{
    connect(this, &CPatternTableView::SignalClicked, this, &CPatternTableView::onItemClicked);
}

void CPatternTableView::onItemClicked(const QModelIndex& miIndex, KestGUIToolkit::CItemDataRole enumType)
{
    const bool isRecorded = miIndex.data(IsSetRole).toBool();
    if (enumType == KestGUIToolkit::GroupPixmapRole) return emit signalRecordControl(miIndex, !isRecorded);
    // From here on the row must not be recording; the record picture above still works, to stop
    // it.
    if (isRecorded) return;
    if (enumType == KestGUIToolkit::RightPixmapRole) emit signalDeleteControl(miIndex);
    if (enumType == KestGUIToolkit::ThirdPixmapRole) emit signalPlayControl(miIndex, !miIndex.data(RunsRole).toBool());
}

} // namespace KestPlayWindow
