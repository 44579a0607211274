/*
 * Opens a menu that expands or collapses a whole tree, and turns clicks and the space bar into
 * changes of check boxes. OnShowMenu builds a CCustomMenu for each request and deletes it after it
 * closes. Mouse and keyboard both end in Toggle, which goes through the filter to the
 * CCameraConfigModel behind it.
 */
#include "Quorvex/Setup/CheckBoxHeatMapGroupView.h"
#include "KestGUIToolkit/TreeModels.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/Setup/CameraConfigModel.h"
#include <QMouseEvent>
#include <QPointer>

using namespace KestGUIToolkit;

namespace quorvex {

enum ExpandState { AllCollapsed = 0, AllExpanded = 2 };

CCustomMenu::CCustomMenu(cortexkit::CAITreeView* view)
    : CMenu(view), m_current(view ? view->currentIndex() : QModelIndex()), m_view(view)
{
    if (!view || !view->selectionModel()) return; // there is nothing to expand
    connect(view->selectionModel(), &QItemSelectionModel::selectionChanged, this, &CCustomMenu::OnSelectionChanged);
    connect(this, &QMenu::triggered, this, &CCustomMenu::OnTriggered);

    const int now = view->GetExpandState(QModelIndex());
    // The menu stays empty then, and OnShowMenu doesn't open it.
    if (now < 0) return; // the same
    const std::pair<QString, int> entries[] = {{tr("ExpandAll"), AllExpanded}, {tr("CollapseAll"), AllCollapsed}};
    for (const auto& [text, state] : entries) {
        const QString icon = QString(":/QuorletOperation/Images/Quorvex/operation/Attr_%1_nor.svg");
        QAction* action = addAction(QIcon(icon.arg(state == now ? "sel" : "unsel")), text);
        action->setData(state);
        action->setCheckable(state == now);
    }
}

void CCustomMenu::OnSelectionChanged(const QItemSelection&, const QItemSelection& deselected)
{
    // The menu closes when the row that was current at its opening loses its selection.
    if (deselected.contains(m_current)) hide();
}

void CCustomMenu::OnTriggered(QAction* pAct)
{
    if (pAct->data() == AllExpanded) m_view->expandAll();
    if (pAct->data() == AllCollapsed) m_view->collapseAll();
}

CAbstractHeatMapGroupView::CAbstractHeatMapGroupView(QWidget* parent) : CAIExpandTreeView(parent)
{
    SetDelegate(false);
    CloseDefaultContextMenu(true);
    setContextMenuPolicy(Qt::CustomContextMenu);
    connect(this, &QWidget::customContextMenuRequested, this, &CAbstractHeatMapGroupView::OnShowMenu);
}

void CAbstractHeatMapGroupView::OnShowMenu(QPoint ptMenu)
{
    const QModelIndex row = indexAt(ptMenu);
    // A row without children gets no menu; the empty space below the rows does.
    if (!model() || (row.isValid() && !model()->hasChildren(row))) return;
    // exec runs an event loop in which the view may be destroyed, and the menu, its child, with
    // it. The pointer is null then, and delete does nothing.
    const QPointer<CCustomMenu> menu = new CCustomMenu(this);
    if (!menu->isEmpty()) menu->exec(QCursor::pos());
    delete menu;
}

void CCheckBoxHeatMapGroupView::mouseReleaseEvent(QMouseEvent* event)
{
    CAbstractHeatMapGroupView::mouseReleaseEvent(event);
    const QModelIndex row = indexAt(event->pos());
    if (!row.isValid() || event->button() != Qt::LeftButton) return;

    QStyleOptionViewItem item = viewOptions();
    item.rect = visualRect(row);
    // Without this feature the style reports no rectangle for the box, and no click would hit it.
    item.features |= QStyleOptionViewItem::HasCheckIndicator;
    if (style()->subElementRect(QStyle::SE_ItemViewItemCheckIndicator, &item, this).contains(event->pos())) Toggle(row);
}

void CCheckBoxHeatMapGroupView::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Space) Toggle(currentIndex());
    else CAbstractHeatMapGroupView::keyPressEvent(event);
}

void CCheckBoxHeatMapGroupView::Toggle(const QModelIndex& row)
{
    auto* filter = qobject_cast<CSortFilterModel*>(model());
    auto* cameras = filter ? qobject_cast<CCameraConfigModel*>(filter->sourceModel()) : nullptr;
    if (!cameras || !row.isValid()) return;
    // A partially checked group counts as not checked, so toggling it checks more of its cameras.
    const bool checked = row.data(Qt::CheckStateRole).toInt() == Qt::Checked;
    // Only checking needs a free place; at the limit rows can still be unchecked.
    if (!checked && cameras->FreePlaces() <= 0)
        KestPlayWindow::ShowInfo(parentWidget(), tr("NumberOfCamerasHasReachedItsLimit"));
    else cameras->SetCheckState(filter->mapToSource(row), checked ? Qt::Unchecked : Qt::Checked);
}

} // namespace quorvex
