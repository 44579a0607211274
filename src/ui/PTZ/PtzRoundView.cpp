#include "ui/PTZ/PtzRoundView.h"
#include "KestGUIToolkit/ItemDelegates.h"
#include "PlayWindow/ScreenClass.h"
#include "ui/PTZ/PtzRoundModel.h"
#include <QHeaderView>

namespace KestPlayWindow {

namespace {
struct RoundDelegate : KestGUIToolkit::CRightToLeftPixmapDelegate {
    using CRightToLeftPixmapDelegate::CRightToLeftPixmapDelegate;
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override
    {
        CRightToLeftPixmapDelegate::initStyleOption(option, index);
        const bool isRunning = index.siblingAtColumn(2).data(RunsRole).toBool();
        option->state.setFlag(QStyle::State_On, isRunning); // the style sheet knows it as "checked"
    }
};
}

PtzRoundView::PtzRoundView(QWidget* parent, int widest) : CTableView(parent), m_widest(widest)
{
    setItemDelegate(new RoundDelegate(this));
    setFocusPolicy(Qt::TabFocus); // the arrow keys go on steering
    setHeaderHidden(true);
    header()->setMinimumSectionSize(0);
    header()->setSectionResizeMode(QHeaderView::Fixed);
}

void PtzRoundView::resizeEvent(QResizeEvent* event)
{
    const int number = 40 * quorvex::SizeFactor(), other = 84 * quorvex::SizeFactor();
    header()->resizeSection(0, number);
    for (const int column : {1, 2})
        header()->resizeSection(column, column == m_widest ? viewport()->width() - number - other : other);
    CTableView::resizeEvent(event);
}

} // namespace KestPlayWindow
