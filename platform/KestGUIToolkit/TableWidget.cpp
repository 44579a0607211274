/*
 * Keeps a table's rows in a model of its own, which the view shows. Rows are built from empty
 * items, and their cells are then filled role by role.
 */
#include "KestGUIToolkit/TableWidget.h"
#include <QStandardItemModel>

namespace KestGUIToolkit {

CTableWidget::CTableWidget(QWidget* parent) : CTableView(parent), m_rows(new QStandardItemModel(this))
{
    setModel(m_rows);
}

// The items belong to nobody until the row is appended to a model, which then owns them.
static QList<QStandardItem*> EmptyRow(int columns)
{
    QList<QStandardItem*> row;
    for (int i = 0; i < columns; ++i) {
        row += new QStandardItem;
        row.last()->setEditable(false);
    }
    return row;
}

void CTableWidget::SetTable(int rows, int columns)
{
    // Clearing drops the columns too, so their number has to be set afterwards.
    m_rows->clear();
    m_rows->setColumnCount(columns);
    while (rows-- > 0) m_rows->appendRow(EmptyRow(columns));
}

int CTableWidget::AddBottomLevelItem()
{
    m_rows->appendRow(EmptyRow(m_rows->columnCount()));
    return m_rows->rowCount() - 1;
}

void CTableWidget::SetUserDefineData(int row, int column, const QVariant& value, int role)
{
    m_rows->setData(m_rows->index(row, column), value, role);
}

void CTableWidget::SetButtonState(int row, int column, const QPixmap& picture)
{
    SetUserDefineData(row, column, picture, Qt::DecorationRole);
    // CAbstractItemView reads this role to show the hand cursor over the cell.
    SetUserDefineData(row, column, true, HandCursorRole);
}

} // namespace KestGUIToolkit
