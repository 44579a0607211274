#include "KestGUIToolkit/TreeModels.h"
#include <algorithm>

namespace KestGUIToolkit {

void CCombination_Model::SetColumnCount(int count)
{
    if (count == m_columnCount) return;
    beginResetModel();
    m_columnCount = count;
    endResetModel();
}

void CCombination_Model::AddModel(QStandardItemModel* model)
{
    const int first = rowCount(), count = model->rowCount();
    if (count) beginInsertRows({}, first, first + count - 1);
    m_parts.push_back({model, first});
    m_firstRows[model] = first;
    if (count) endInsertRows();

    // The items themselves know their rows, so only the places of the models have to be counted again.
    const auto indexOf = [=](const QModelIndex& source) { return IndexOf(model->itemFromIndex(source)); };
    const auto offset = [=](const QModelIndex& parent) { return parent.isValid() ? 0 : FirstRow(model); };
    connect(model, &QAbstractItemModel::rowsAboutToBeInserted, this, [=](const QModelIndex& parent, int from, int to) {
        beginInsertRows(indexOf(parent), from + offset(parent), to + offset(parent));
    });
    connect(model, &QAbstractItemModel::rowsInserted, this, [=](const QModelIndex& parent) {
        if (!parent.isValid()) CountRows();
        endInsertRows();
    });
    connect(model, &QAbstractItemModel::rowsAboutToBeRemoved, this, [=](const QModelIndex& parent, int from, int to) {
        beginRemoveRows(indexOf(parent), from + offset(parent), to + offset(parent));
    });
    connect(model, &QAbstractItemModel::rowsRemoved, this, [=](const QModelIndex& parent) {
        if (!parent.isValid()) CountRows();
        endRemoveRows();
    });
    connect(model, &QAbstractItemModel::dataChanged, this,
        [=](const QModelIndex& from, const QModelIndex& to, const QVector<int>& roles) {
            emit dataChanged(indexOf(from), indexOf(to), roles);
        });
}

void CCombination_Model::RemoveModel(QStandardItemModel* model)
{
    disconnect(model, nullptr, this, nullptr);
    const int first = FirstRow(model), count = model->rowCount();
    if (count) beginRemoveRows({}, first, first + count - 1);
    m_firstRows.erase(model);
    m_parts.erase(std::find_if(m_parts.begin(), m_parts.end(), [=](const Part& part) { return part.model == model; }));
    CountRows();
    if (count) endRemoveRows();
}

QList<QStandardItemModel*> CCombination_Model::GetAllModels() const
{
    QList<QStandardItemModel*> models;
    for (const Part& part : m_parts) models.append(part.model);
    return models;
}

void CCombination_Model::CountRows()
{
    int row = 0;
    for (Part& part : m_parts) {
        part.firstRow = m_firstRows[part.model] = row;
        row += part.model->rowCount();
    }
}

// An index carries the item above its own, as the indexes of the models do.
QStandardItem* CCombination_Model::Item(const QModelIndex& index) const
{
    if (!index.isValid()) return nullptr;
    if (const auto* above = static_cast<const QStandardItem*>(index.internalPointer()))
        return above->child(index.row(), index.column());
    const auto next = std::upper_bound(
        m_parts.begin(), m_parts.end(), index.row(), [](int row, const Part& part) { return row < part.firstRow; });
    return std::prev(next)->model->item(index.row() - std::prev(next)->firstRow, index.column());
}

QModelIndex CCombination_Model::IndexOf(const QStandardItem* item) const
{
    if (!item) return {};
    QStandardItem* above = item->parent();
    return createIndex(item->row() + (above ? 0 : FirstRow(item->model())), item->column(), above);
}

QModelIndex CCombination_Model::index(int row, int column, const QModelIndex& parent) const
{
    if (row < 0 || column < 0 || column >= m_columnCount) return {};
    QStandardItem* above = Item(parent);
    return row < (above ? above->rowCount() : rowCount()) ? createIndex(row, column, above) : QModelIndex();
}

QModelIndex CCombination_Model::parent(const QModelIndex& index) const
{
    return IndexOf(static_cast<const QStandardItem*>(index.internalPointer()));
}

int CCombination_Model::rowCount(const QModelIndex& parent) const
{
    if (parent.isValid()) {
        const QStandardItem* item = Item(parent);
        return item ? item->rowCount() : 0;
    }
    return m_parts.empty() ? 0 : m_parts.back().firstRow + m_parts.back().model->rowCount();
}

int CCombination_Model::columnCount(const QModelIndex&) const { return m_columnCount; }

QVariant CCombination_Model::data(const QModelIndex& index, int role) const
{
    const QStandardItem* item = Item(index);
    return item ? item->data(role) : QVariant();
}

bool CCombination_Model::setData(const QModelIndex& index, const QVariant& value, int role)
{
    const QStandardItem* item = Item(index);
    return item && item->model()->setData(item->index(), value, role);
}

Qt::ItemFlags CCombination_Model::flags(const QModelIndex& index) const
{
    const QStandardItem* item = Item(index);
    return item ? item->flags() : Qt::NoItemFlags;
}

static int HeaderRole(int role) { return role == Qt::EditRole ? int(Qt::DisplayRole) : role; }

QVariant CCombination_Model::headerData(int section, Qt::Orientation orientation, int role) const
{
    const auto found = m_header.find({section, HeaderRole(role)});
    if (orientation == Qt::Horizontal && found != m_header.end()) return found->second;
    return QAbstractItemModel::headerData(section, orientation, role);
}

bool CCombination_Model::setHeaderData(int section, Qt::Orientation orientation, const QVariant& value, int role)
{
    if (orientation != Qt::Horizontal) return false;
    if (value.isValid()) m_header[{section, HeaderRole(role)}] = value;
    else m_header.erase({section, HeaderRole(role)});
    emit headerDataChanged(orientation, section, section);
    return true;
}

CSecondarySortFilterModel::CSecondarySortFilterModel(QObject* parent) : CSortFilterModel(parent)
{
    setFilterCaseSensitivity(Qt::CaseInsensitive);
    setRecursiveFilteringEnabled(true); // the rows above
}

void CSecondarySortFilterModel::SetSecondaryFilterRole(int role)
{
    m_secondaryRole = role;
    invalidateFilter();
}

void CSecondarySortFilterModel::SetSecondaryFilterRegExp(const QString& pattern)
{
    m_secondaryFilter.setPattern(QRegularExpression::anchoredPattern(pattern));
    m_secondaryFits.clear();
    invalidateFilter();
}

// Qt would begin to count the rows of a hidden one, and not hear of those that come later.
QModelIndex CSecondarySortFilterModel::mapFromSource(const QModelIndex& row) const
{
    const QModelIndex above = row.parent();
    const bool isHidden = above.isValid() && !mapFromSource(above).isValid();
    return isHidden ? QModelIndex() : CSortFilterModel::mapFromSource(row);
}

bool CSecondarySortFilterModel::FitsSecondary(const QString& value) const
{
    const auto known = m_secondaryFits.find(value);
    if (known != m_secondaryFits.end()) return known->second;
    return m_secondaryFits[value] = m_secondaryFilter.match(value).hasMatch();
}

bool CSecondarySortFilterModel::filterAcceptsRow(int row, const QModelIndex& parent) const
{
    const QModelIndex index = sourceModel()->index(row, 0, parent);
    const QRegExp filter = filterRegExp();
    const bool isText = filter.patternSyntax() == QRegExp::FixedString; // is found much faster
    const auto fits = [&](const QModelIndex& row) {
        if (filter.isEmpty()) return true;
        return isText ? row.data(filterRole()).toString().contains(filter.pattern(), filter.caseSensitivity())
                      : CSortFilterModel::filterAcceptsRow(row.row(), row.parent());
    };
    QModelIndex fitting = index; // or a row above
    while (fitting.isValid() && !fits(fitting)) fitting = fitting.parent();
    if (!fitting.isValid()) return false;
    const QVariant value = index.data(m_secondaryRole);
    return !value.isValid() || FitsSecondary(value.toString());
}

int GetCheckCount(const QAbstractItemModel* model, const QModelIndex& root, int role, const QVariant& value)
{
    int count = 0;
    for (int row = 0; row < model->rowCount(root); ++row) {
        const QModelIndex index = model->index(row, 0, root);
        const QVariant state = index.data(Qt::CheckStateRole);
        const bool checked = state.toInt() != Qt::Unchecked;
        if (state.isValid() && !checked) continue;
        if (checked && index.data(role) == value) ++count;
        count += GetCheckCount(model, index, role, value);
    }
    return count;
}

} // namespace KestGUIToolkit
