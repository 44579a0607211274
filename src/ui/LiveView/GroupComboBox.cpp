/*
 * Shows the chosen item of the tree as the only entry of the box and keeps it in step with the
 * model. The persistent m_group and m_item move along with their rows and turn invalid when these
 * are removed, which is how the slots see that a new choice is due. An item chosen by click or by
 * a slot goes through SetCurrentIndex, which fills the box before it signals.
 */
#include "ui/LiveView/GroupComboBox.h"
#include "KestGUIToolkit/TreeView.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include <QPointer>
#include <QTimer>

using KestGUIToolkit::CFilterViewContainer;

CGroupComboBox::CGroupComboBox(QWidget* parent) : CLocationComboBox(parent, false)
{
    SetPopupSize(-1, 300 * quorvex::SizeFactor());
}

void CGroupComboBox::showPopup()
{
    if (!m_list) {
        auto* view = new KestGUIToolkit::CTreeView(this);
        view->setHeaderHidden(true);
        m_list = new CFilterViewContainer(view, 1, this, 9);
        SetViewContainer(m_list);
        connect(m_list, &CFilterViewContainer::SignalPressed, this, [this](const QModelIndex& pressed) {
            // A click on a group leaves the list open, so that the user can go on to its items.
            if (pressed.parent().isValid()) hidePopup();
            // The list has still to end its click, and whoever hears of the choice may delete it with all this.
            QTimer::singleShot(0, this, [this, row = QPersistentModelIndex(pressed)] {
                // SetCurrentIndex emits a signal whose listener may delete this box, so self is
                // tested before anything else is emitted. The row is persistent because the model
                // may change before the timer fires.
                const QPointer<QObject> self = this;
                if (row == m_item) return;
                SetCurrentIndex(row);
                if (self && row.isValid()) emit SignalPressed(row);
            });
        });
    }
    m_list->SetCurrentIndex(m_item);
    CLocationComboBox::showPopup();
}

void CGroupComboBox::SetLocationModel(QAbstractItemModel* model)
{
    CLocationComboBox::SetLocationModel(model);
    connect(model, &QAbstractItemModel::rowsInserted, this, &CGroupComboBox::OnRowsInserted);
    connect(model, &QAbstractItemModel::rowsRemoved, this, &CGroupComboBox::OnRowsRemoved);
    connect(model, &QAbstractItemModel::dataChanged, this, &CGroupComboBox::OnDataChanged);
}

void CGroupComboBox::SetCurrentIndex(const QModelIndex& index)
{
    if (!index.parent().isValid() || index == m_item) return;
    m_group = index.parent();
    m_item = index;
    clear();
    addItem(KestPlayWindow::PlainText(index.data().toString()));
    emit SignalCurrentIndexChanged(index);
}

void CGroupComboBox::ClearSelection()
{
    // The emptied box also keeps OnRowsRemoved from choosing a neighbour later on.
    m_group = m_item = QModelIndex();
    clear();
}

void CGroupComboBox::OnRowsInserted(const QModelIndex& parent, int first)
{
    const QModelIndex inserted = GetLocationModel()->index(first, 0, parent);
    // The first group to come is remembered, and its first new item is then chosen. Items added to
    // other groups don't count while m_group is valid; without one, an item of any group will do.
    if (!parent.isValid() && !m_group.isValid()) m_group = inserted;
    const bool isOpen = !m_group.isValid() || parent == m_group;
    if (isOpen && !m_item.isValid()) SetCurrentIndex(inserted);
}

void CGroupComboBox::OnRowsRemoved(const QModelIndex& parent, int first)
{
    // An invalid m_item with an entry still in the box means that the chosen row has just gone.
    // Other removals change nothing.
    if (m_item.isValid() || !count()) return;
    clear();
    const QAbstractItemModel& model = *GetLocationModel();
    const QModelIndex group = parent.isValid() ? parent : model.index(0, 0);
    // If row 2 of three goes, two are left and qMin(1, 2) gives row 1, the new last one; if row 0
    // goes, its successor at 0 is taken. An emptied group gives -1, so no index and the invalid
    // signal. If the group itself went, the first item of the first group follows.
    const int neighbour = parent.isValid() ? qMin(model.rowCount(parent) - 1, first) : 0;
    const QModelIndex next = group.isValid() ? model.index(neighbour, 0, group) : group;
    if (next.isValid()) SetCurrentIndex(next);
    else emit SignalCurrentIndexChanged({});
}

void CGroupComboBox::OnDataChanged(const QModelIndex& index)
{
    if (index == m_item && count()) setItemText(0, KestPlayWindow::PlainText(index.data().toString()));
}

CCombinationModelWithClearItem::CCombinationModelWithClearItem(QObject* parent) : CCombination_Model(parent)
{
    auto* row = new QStandardItem(tr("Clear"));
    // Unlike the text, this value isn't translated, so the row can be recognised in each language.
    row->setData("Clear", ClearRole);
    row->setEditable(false);
    m_clear.appendRow(row);
    AddModel(&m_clear);
}
