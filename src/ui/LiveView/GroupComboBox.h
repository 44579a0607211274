// Lets the user choose an item of a tree of two levels: groups, and their items. The choice follows the model.
#pragma once
#include "KestGUIToolkit/LocationComboBox.h"
#include "KestGUIToolkit/TreeModels.h"
#include <QPersistentModelIndex>
#include <QStandardItemModel>

class CGroupComboBox : public KestGUIToolkit::CLocationComboBox {
    Q_OBJECT

public:
    explicit CGroupComboBox(QWidget* parent = nullptr);
    void SetLocationModel(QAbstractItemModel* model) override;
    QModelIndex CurrentModelIndex() const { return m_item; } // invalid: nothing is chosen
    void SetCurrentIndex(const QModelIndex& index);          // groups can't be chosen
    void ClearSelection();                                   // until somebody chooses, or an item is added
    void showPopup() override;

signals:
    void SignalPressed(QModelIndex index);             // in the list: a group, too, but not what is chosen already
    void SignalCurrentIndexChanged(QModelIndex index); // invalid: the last one was removed

private:
    void OnRowsInserted(const QModelIndex& parent, int first);
    void OnRowsRemoved(const QModelIndex& parent, int first);
    void OnDataChanged(const QModelIndex& index);

    KestGUIToolkit::CFilterViewContainer* m_list = nullptr; // from its first use on
    QPersistentModelIndex m_group, m_item;                  // the group stays when its last item has gone
};

// For a box whose choice can be taken back: what the host adds follows a first row that stands for nothing.
class CCombinationModelWithClearItem : public KestGUIToolkit::CCombination_Model {
    Q_OBJECT

public:
    static constexpr int ClearRole = Qt::UserRole + 1; // "Clear" for the first row
    explicit CCombinationModelWithClearItem(QObject* parent = nullptr);

private:
    QStandardItemModel m_clear;
};
