// Trees of groups, which a menu expands and collapses.
#pragma once
#include "Cortexkit/TreeView.h"
#include "KestGUIToolkit/Menu.h"

namespace quorvex {

class CCustomMenu : public KestGUIToolkit::CMenu {
    Q_OBJECT

public:
    explicit CCustomMenu(cortexkit::CAITreeView* view);

private slots:
    void OnSelectionChanged(const QItemSelection& selected, const QItemSelection& deselected);
    void OnTriggered(QAction* pAct);

private:
    const QPersistentModelIndex m_current; // of the view when the menu opens
    cortexkit::CAITreeView* m_view;
};

class CAbstractHeatMapGroupView : public cortexkit::CAIExpandTreeView {
    Q_OBJECT

public:
    explicit CAbstractHeatMapGroupView(QWidget* parent);

private slots:
    void OnShowMenu(QPoint ptMenu);
};

class CCheckBoxHeatMapGroupView : public CAbstractHeatMapGroupView { // shows a CCameraConfigModel behind a filter
    Q_OBJECT

public:
    using CAbstractHeatMapGroupView::CAbstractHeatMapGroupView;

protected:
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void Toggle(const QModelIndex& row);
};

} // namespace quorvex
