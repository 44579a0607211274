/*
 * A table with an item model of its own, filled cell by cell through row and column numbers.
 */
#include "KestGUIToolkit/TableWidget.h"
#include <QStandardItemModel>

namespace KestGUIToolkit {

CTableWidget::CTableWidget(QWidget* parent) : CTableView(parent), m_rows(new QStandardItemModel(this))
{
    setModel(m_rows);
}

void CTableWidget::SetColumnCount(int count) { m_rows->setColumnCount(count); }

int CTableWidget::AddBottomLevelItem()
{
    QList<QStandardItem*> row;
    // Each column gets an item, so SetColumnCount has to come first; SetEditable relies on the
    // item being there.
    for (int i = 0; i < m_rows->columnCount(); ++i) {
        row += new QStandardItem;
        row.last()->setEditable(false);
    }
    m_rows->appendRow(row);
    // The number of the new row, 0 for the first one, is what the other methods take.
    return m_rows->rowCount() - 1;
}

// Columns stay, so rows can be added again at once.
void CTableWidget::RemoveAll() { m_rows->setRowCount(0); }

void CTableWidget::SetEditable(int row, int column, bool editable) { m_rows->item(row, column)->setEditable(editable); }

void CTableWidget::SetUserDefineData(int row, int column, const QVariant& value, int role)
{
    m_rows->setData(m_rows->index(row, column), value, role);
}

void CTableWidget::SetButtonState(int row, int column, const QPixmap& picture)
{
    SetUserDefineData(row, column, picture, Qt::DecorationRole);
    SetUserDefineData(row, column, true, HandCursorRole);
}

} // namespace KestGUIToolkit
