#pragma once
#include "Cortexkit/TreeView.h"

namespace kest7310 {
struct ICamera;
}

namespace quorvex {

// The tree of groups and cameras, which can be dragged out of it. Its model is a filter over a CQuorixCameraModel.
class CQuorletTreeView : public cortexkit::CAIExpandTreeView {
    Q_OBJECT

public:
    explicit CQuorletTreeView(QWidget* parent);

signals:
    void signalStartLiveView(const QModelIndex& miIndex); // of this view's model

public slots:
    void OnItemClicked(const QModelIndex& miIndex, KestGUIToolkit::CItemDataRole enumTypeRole);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void startDrag(Qt::DropActions) override;

private:
    const kest7310::ICamera* CameraAt(const QModelIndex& index) const; // null for a group, or when the site lost it

    QPoint m_ptPress; // null unless the left button is down
};

} // namespace quorvex
