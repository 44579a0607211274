#pragma once
#include "ui/PTZ/PtzRoundView.h"

namespace KestPlayWindow {

class CPatternTableView : public PtzRoundView {
    Q_OBJECT

public:
    explicit CPatternTableView(QWidget* parent = nullptr);

signals:
    void signalPlayControl(const QModelIndex& miIndex, bool bPlay); // this and the last not while it is recorded
    void signalRecordControl(const QModelIndex& miIndex, bool bRecord);
    void signalDeleteControl(const QModelIndex& miIndex);

private:
    void onItemClicked(const QModelIndex& miIndex, KestGUIToolkit::CItemDataRole enumType);
};

} // namespace KestPlayWindow
