// Item models that the host's lists and trees are made of.
#pragma once
#include <QRegularExpression>
#include <QSortFilterProxyModel>
#include <QStandardItemModel>
#include <map>
#include <unordered_map>
#include <vector>

namespace KestGUIToolkit {

class CStandardItemModel : public QStandardItemModel {
    Q_OBJECT

public:
    using QStandardItemModel::QStandardItemModel;

public slots:
    void OnRemoveAllRows() { setRowCount(0); }
};

// Stacks the rows of its models, one model below the other, and follows the models. They are never sorted.
class CCombination_Model : public QAbstractItemModel {
    Q_OBJECT

public:
    using QAbstractItemModel::QAbstractItemModel;
    void SetColumnCount(int count);           // 1 at first
    void AddModel(QStandardItemModel* model); // not owned; is removed before it is deleted
    void RemoveModel(QStandardItemModel* model);
    QList<QStandardItemModel*> GetAllModels() const;

    QModelIndex index(int row, int column, const QModelIndex& parent = {}) const override;
    QModelIndex parent(const QModelIndex& index) const override;
    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    bool setData(const QModelIndex& index, const QVariant& value, int role = Qt::EditRole) override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role = Qt::DisplayRole) const override;
    bool setHeaderData( // takes any role; an invalid value clears it
        int section, Qt::Orientation orientation, const QVariant& value, int role = Qt::EditRole) override;

protected:
    QStandardItem* Item(const QModelIndex& index) const; // null for the root
    QModelIndex IndexOf(const QStandardItem* item) const;

private:
    struct Part {
        QStandardItemModel* model;
        int firstRow;
    };
    int FirstRow(const QStandardItemModel* model) const { return m_firstRows.at(model); }
    void CountRows();

    std::vector<Part> m_parts;
    std::unordered_map<const QStandardItemModel*, int> m_firstRows;
    int m_columnCount = 1;
    std::map<std::pair<int, int>, QVariant> m_header; // by section and role
};

class CSortFilterModel : public QSortFilterProxyModel {
    Q_OBJECT

public:
    using QSortFilterProxyModel::QSortFilterProxyModel;
};

// Shows the rows that fit the filter, with the rows above and below them. Each row must also fit the secondary filter.
class CSecondarySortFilterModel : public CSortFilterModel {
    Q_OBJECT

public:
    explicit CSecondarySortFilterModel(QObject* parent = nullptr);
    void SetSecondaryFilterRole(int role);
    void SetSecondaryFilterRegExp(const QString& pattern); // must match the whole value; rows without a value fit
    QModelIndex mapFromSource(const QModelIndex& row) const override;

protected:
    bool filterAcceptsRow(int row, const QModelIndex& parent) const override;

private:
    bool FitsSecondary(const QString& value) const;

    int m_secondaryRole = Qt::DisplayRole;
    QRegularExpression m_secondaryFilter;
    mutable std::map<QString, bool> m_secondaryFits; // the few values that all rows have
};

// The checked or partly checked rows at any depth below root whose role has this value. Below an unchecked row there
// are none.
int GetCheckCount(const QAbstractItemModel* model, const QModelIndex& root, int role, const QVariant& value);

} // namespace KestGUIToolkit
