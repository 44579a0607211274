// A combo box for trees: its list has a search line.
#pragma once
#include "KestGUIToolkit/ComboBox.h"
#include "KestGUIToolkit/TreeModels.h"
#include <QFrame>

class QTreeView;

namespace KestGUIToolkit {

class CFilterViewContainer : public QFrame { // the list that opens; groups with nothing to choose are left out
    Q_OBJECT

public:
    CFilterViewContainer(QTreeView* view, int, QWidget* parent, int);
    void SetModel(QAbstractItemModel* model);
    void SetCurrentIndex(const QModelIndex& index); // an index of the model that was set

signals:
    void SignalPressed(const QModelIndex& index); // an index of the model, clicked or chosen with Enter

private:
    void keyPressEvent(QKeyEvent* event) override; // takes the keys of the search line, too
    void showEvent(QShowEvent* event) override;

    struct Found : CSecondarySortFilterModel {
        bool filterAcceptsRow(int row, const QModelIndex& parent) const override;
    };
    QTreeView* const m_view;
    Found m_found;
};

class CLocationComboBox : public CComboBox {
    Q_OBJECT

public:
    CLocationComboBox(QWidget* parent, bool);
    virtual void SetLocationModel(QAbstractItemModel* model); // not owned
    QAbstractItemModel* GetLocationModel() const { return m_model; }
    void SetViewContainer(CFilterViewContainer* container);
    void SetPopupSize(int width, int height); // width -1: as wide as the box
    void showPopup() override;
    void hidePopup() override;

private:
    QAbstractItemModel* m_model = nullptr;
    CFilterViewContainer* m_container = nullptr;
    QSize m_popupSize;
};

} // namespace KestGUIToolkit
