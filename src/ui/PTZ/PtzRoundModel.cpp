#include "ui/PTZ/PtzRoundModel.h"
#include "PlayWindow/ActionSet.h"
#include <QCoreApplication>
#include <QGuiApplication>
#include <QPalette>

namespace KestPlayWindow {

QPixmap FindRowPicture(const char* name)
{
    return FindRowButton(QString(":/Kest7310/Menu/Images/Public/Menu/%1.svg").arg(name));
}

QString PtzRoundModel::Text(const char* key) const
{
    return QCoreApplication::translate(metaObject()->className(), key);
}

void PtzRoundModel::Reset(int first, int count)
{
    beginResetModel();
    m_first = first;
    m_count = count;
    m_runningRow = -1;
    endResetModel();
}

void PtzRoundModel::RowsChanged()
{
    if (m_count) emit dataChanged(index(0, 0), index(m_count - 1, columnCount() - 1));
}

void PtzRoundModel::SetRunningRow(int row)
{
    if (row >= m_count) row = -1; // the camera runs one that it doesn't offer
    if (std::exchange(m_runningRow, row) != row) RowsChanged();
}

QVariant PtzRoundModel::data(const QModelIndex& index, int role) const
{
    const int row = index.row(), number = m_first + row;
    const bool isRunning = row == m_runningRow;
    if (index.column() < 2) {
        const bool isFaint = !index.column() || IsFaint(row); // others are, too, while the panel is off
        if (role == Qt::ForegroundRole)
            return isFaint ? QGuiApplication::palette().brush(QPalette::PlaceholderText) : QVariant();
        if (role != Qt::DisplayRole) return {};
        return index.column() ? Text(Name()) + QString::number(number) : QString("%1").arg(number, 2, 10, QChar('0'));
    }
    switch (role) {
    case RunsRole: return isRunning;
    case IsSetRole: return IsSet(row);
    case PatternNumberRole: return number;
    default: break;
    }
    for (const Button& button : ButtonsOf(row)) {
        if (button.role == role && button.picture) return FindRowPicture(button.picture);
        if (button.tipRole == role) return Text(button.tip);
    }
    return {};
}

QVariant PtzRoundModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    static const char* const names[] = {"Index", "Name", "Operation"};
    return orientation == Qt::Horizontal && role == Qt::DisplayRole ? Text(names[section]) : QVariant();
}

} // namespace KestPlayWindow
