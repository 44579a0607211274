#pragma once
#include "KestGUIToolkit/TableView.h"

namespace KestPlayWindow {

class CPatrolTableView : public KestGUIToolkit::CTableView {
    Q_OBJECT

public:
    explicit CPatrolTableView(QWidget* parent = nullptr);

signals:
    void signalPlayControl(const QModelIndex& miIndex, bool bPlay);
    void signalPatrolEdit(const QModelIndex& miIndex);
    void signalPatrolDelete(const QModelIndex& miIndex);

private:
    void onItemClicked(const QModelIndex& miIndex, KestGUIToolkit::CItemDataRole enumType);
    void resizeEvent(QResizeEvent* event) override;
};

} // namespace KestPlayWindow
