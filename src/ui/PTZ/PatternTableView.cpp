#include "ui/PTZ/PatternTableView.h"
#include "PlayWindow/ScreenClass.h"
#include "ui/PTZ/PtzRoundModel.h"
#include <QHeaderView>

namespace KestPlayWindow {

CPatternTableView::CPatternTableView(QWidget* parent) : CTableView(parent)
{
    setHeaderHidden(true);
    header()->setSectionResizeMode(QHeaderView::Fixed);
    header()->setMinimumSectionSize(0);
    connect(this, &CPatternTableView::SignalClicked, this, &CPatternTableView::onItemClicked);
}

void CPatternTableView::onItemClicked(const QModelIndex& miIndex, KestGUIToolkit::CItemDataRole enumType)
{
    const bool isRecorded = miIndex.data(IsSetRole).toBool();
    if (enumType == KestGUIToolkit::GroupPixmapRole) return emit signalRecordControl(miIndex, !isRecorded);
    if (isRecorded) return;
    if (enumType == KestGUIToolkit::RightPixmapRole) emit signalDeleteControl(miIndex);
    if (enumType == KestGUIToolkit::ThirdPixmapRole) emit signalPlayControl(miIndex, !miIndex.data(RunsRole).toBool());
}

void CPatternTableView::resizeEvent(QResizeEvent* event)
{
    const int number = 40 * quorvex::SizeFactor(), name = 84 * quorvex::SizeFactor();
    header()->resizeSection(0, number);
    header()->resizeSection(1, name);
    header()->resizeSection(2, viewport()->width() - number - name);
    CTableView::resizeEvent(event);
}

} // namespace KestPlayWindow
