// Lets the user choose an item of a tree of two levels: groups, and their items. The choice follows the model.
#pragma once
#include "KestGUIToolkit/LocationComboBox.h"
#include <QPersistentModelIndex>

class CGroupComboBox : public KestGUIToolkit::CLocationComboBox {
    Q_OBJECT

public:
    explicit CGroupComboBox(QWidget* parent = nullptr);
    void SetLocationModel(QAbstractItemModel* model) override;
    QModelIndex CurrentModelIndex() const { return m_item; } // invalid: nothing is chosen
    void SetCurrentIndex(const QModelIndex& index);          // groups can't be chosen
    void showPopup() override;

private:
    void OnRowsInserted(const QModelIndex& parent, int first);
    void OnRowsRemoved(const QModelIndex& parent, int first);
    void OnDataChanged(const QModelIndex& index);

    KestGUIToolkit::CFilterViewContainer* m_list = nullptr; // from its first use on
    QPersistentModelIndex m_group, m_item;                  // the group stays when its last item has gone
};
