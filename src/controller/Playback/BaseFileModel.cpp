/*
 * Builds a table from a list of column kinds and keeps its rows numbered. The constructor writes
 * each kind into the header of its column, and the other methods find a column by that mark, so
 * tables may order their columns freely. Numbering goes to the first column, whatever its kind.
 */
#include "controller/Playback/BaseFileModel.h"
#include "KestGUIToolkit/ItemDataRole.h"

namespace KestPlayWindow {

using namespace KestGUIToolkit;

// Looked up with kind - 1, so the entries must keep the order of Kind: Time is 5 and takes
// kinds[4], "Time" with a width of 160.
static constexpr struct {
    const char* text;
    int width;
} kinds[]{{"Index", 60}, {"Index", 60}, {"Camera", 160}, {"TagName", 160}, {"Time", 160}, {"StartTime", 160},
    {"EndTime", 160}, {"Size", 80}, {"Status", 120}, {"Edit", 60}, {"Remove", 60}, {"Location", 60}};

CBaseFileModel::CBaseFileModel(const QList<Kind>& columns, QObject* parent)
    : CStandardItemModel(0, columns.size(), parent)
{
    for (int column = 0; column < columns.size(); ++column) {
        const Kind kind = columns[column];
        const auto set = [=](const QVariant& value, int role) { setHeaderData(column, Qt::Horizontal, value, role); };
        set(tr(kinds[kind - 1].text), Qt::EditRole);
        set(kinds[kind - 1].width, WidthRole);
        set(int(kind), ColumnKindRole);
        set(int(Qt::AlignLeft | Qt::AlignVCenter), Qt::TextAlignmentRole);
        if (kind != CheckedIndex) continue;
        set(Qt::Unchecked, Qt::CheckStateRole);
        set(true, CheckableRole);
    }
    // Queued, so the numbering runs from the event loop, after the code that changed the rows has
    // returned.
    connect(this, &QAbstractItemModel::rowsInserted, this, &CBaseFileModel::OnUpdateIndex, Qt::QueuedConnection);
    connect(this, &QAbstractItemModel::rowsRemoved, this, &CBaseFileModel::OnUpdateIndex, Qt::QueuedConnection);
}

int CBaseFileModel::FindColumn(uint kind) const
{
    for (int column = 0; column < columnCount(); ++column)
        if (headerData(column, Qt::Horizontal, ColumnKindRole).toUInt() == kind) return column;
    return -1;
}

QModelIndex CBaseFileModel::GetFirstCheckedIndex() const
{
    const int column = FindColumn(CheckedIndex);
    for (int row = 0; column >= 0 && row < rowCount(); ++row)
        if (item(row, column)->checkState() == Qt::Checked) return index(row, column);
    return {};
}

void CBaseFileModel::SetIndexCheckable(bool bIsCheckable)
{
    const int column = FindColumn(CheckedIndex);
    if (column < 0) return;
    setHeaderData(column, Qt::Horizontal, bIsCheckable, CheckableRole);
    for (int row = 0; row < rowCount(); ++row) item(row, column)->setCheckable(bIsCheckable);
}

void CBaseFileModel::OnUpdateIndex()
{
    if (!rowCount()) return;
    {
        // Each setText and setData would otherwise signal a change of its own; the views learn of
        // the new numbers from the dataChanged below.
        const QSignalBlocker silence(this); // one signal for all
        for (int row = 0; row < rowCount(); ++row) {
            item(row)->setText(QString::number(row + 1));
            item(row)->setData(row + 1, RowNumberRole);
        }
    }
    emit dataChanged(index(0, 0), index(rowCount() - 1, 0));
}

} // namespace KestPlayWindow
