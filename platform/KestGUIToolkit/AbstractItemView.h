// What the host's tables and trees have in common: a cell can show a picture in place of a text.
#pragma once
#include "KestGUIToolkit/ItemDataRole.h"
#include <QTreeView>

namespace KestGUIToolkit {

class CAbstractItemView : public QTreeView {
    Q_OBJECT

public:
    explicit CAbstractItemView(QWidget* parent = nullptr);

signals:
    void SignalClicked(const QModelIndex& index, KestGUIToolkit::CItemDataRole role); // of the cell's picture

protected:
    void mouseMoveEvent(QMouseEvent* event) override;
};

} // namespace KestGUIToolkit
