/*
 * A table of patrols that reports which icon of a row was clicked and leaves acting on it to
 * whoever connects.
 */
#pragma once
#include "ui/PTZ/PtzRoundView.h"

namespace KestPlayWindow {

class CPatrolTableView : public PtzRoundView {
    Q_OBJECT

public:
    explicit CPatrolTableView(QWidget* parent = nullptr);

signals:
    // bPlay is true to start and false to stop the patrol of that row.
    void signalPlayControl(const QModelIndex& miIndex, bool bPlay);
    void signalPatrolEdit(const QModelIndex& miIndex);
    void signalPatrolDelete(const QModelIndex& miIndex);

private:
    void onItemClicked(const QModelIndex& miIndex, KestGUIToolkit::CItemDataRole enumType);
};

} // namespace KestPlayWindow
