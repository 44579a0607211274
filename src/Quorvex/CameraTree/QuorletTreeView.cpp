/*
 * Lets groups and cameras be dragged out of the tree and starts live view from the icons in its
 * rows. A left press stores its point and startDrag turns it back into a row, so the row pressed
 * is dragged, not the one the mouse has reached. CameraAt looks behind the filter for the camera,
 * without which a camera row cannot be dragged.
 */
#include "Quorvex/CameraTree/QuorletTreeView.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include <QCoreApplication>
#include <QDrag>
#include <QIcon>
#include <QMimeData>
#include <QMouseEvent>
#include <QPointer>
#include <QSortFilterProxyModel>

using namespace KestGUIToolkit;

namespace quorvex {

CQuorletTreeView::CQuorletTreeView(QWidget* parent) : CAIExpandTreeView(parent)
{
    setMouseTracking(true);
    setDragDropMode(DragOnly);
    setDropIndicatorShown(false);
    CloseDefaultContextMenu(true);
    // customContextMenuRequested is emitted only under this policy.
    setContextMenuPolicy(Qt::CustomContextMenu);
    setItemDelegate(new cortexkit::CAITreeViewWithRightPixmapDelegate(this, true));
    connect(this, &CQuorletTreeView::customContextMenuRequested, this, &CQuorletTreeView::OnShowMenu);
    connect(this, &CQuorletTreeView::SignalClicked, this, &CQuorletTreeView::OnItemClicked);
}

void CQuorletTreeView::OnItemClicked(const QModelIndex& miIndex, CItemDataRole enumTypeRole)
{
    const QVariant type = miIndex.data(NodeTypeRole);
    // Groups and cameras answer to different icons; a click on the name starts nothing.
    const bool startsLiveView = (type == GroupNode && enumTypeRole == GroupPixmapRole)
        || (type == CameraNode && enumTypeRole == RightPixmapRole);
    if (startsLiveView && miIndex.data(enumTypeRole).isValid()) emit signalStartLiveView(miIndex);
}

void CQuorletTreeView::mousePressEvent(QMouseEvent* event)
{
    CAIExpandTreeView::mousePressEvent(event);
    if (event->button() == Qt::LeftButton) m_ptPress = event->pos();
    const QModelIndex index = indexAt(event->pos());
    // Whatever the button, so a right click moves the current row too.
    if (index.isValid()) setCurrentIndex(index);
}

void CQuorletTreeView::mouseReleaseEvent(QMouseEvent* event)
{
    m_ptPress = QPoint();
    CAIExpandTreeView::mouseReleaseEvent(event);
}

const kest7310::ICamera* CQuorletTreeView::CameraAt(const QModelIndex& index) const
{
    const auto* filter = qobject_cast<const QSortFilterProxyModel*>(model());
    const auto* cameras = filter ? qobject_cast<const CQuorixCameraModel*>(filter->sourceModel()) : nullptr;
    return cameras ? cameras->FindCamera(filter->mapToSource(index)) : nullptr;
}

void CQuorletTreeView::mouseMoveEvent(QMouseEvent* event)
{
    const QModelIndex index = indexAt(event->pos());
    // For a camera the site has lost the base class gets no moves, and so begins no drag.
    if (index.data(NodeTypeRole) != CameraNode || CameraAt(index)) CAIExpandTreeView::mouseMoveEvent(event);
}

void CQuorletTreeView::startDrag(Qt::DropActions)
{
    // Cleared now, as the drag takes the mouse and the release may not reach mouseReleaseEvent.
    const QModelIndex index = indexAt(std::exchange(m_ptPress, QPoint()));
    if (!index.isValid()) return;
    const bool isGroup = index.data(NodeTypeRole) == GroupNode;
    const kest7310::ICamera* camera = CameraAt(index);
    if (!isGroup && (!camera || !camera->IsEnabled())) return; // an offline one tells why there is no picture

    auto* payload = new QMimeData;
    // The IDs travel as properties, not as MIME formats, so the drop target has to read them
    // there.
    payload->setProperty(
        "GroupGUID", isGroup ? index.data(GroupIDRole).toString() : QString::fromStdString(camera->GetParentID()));
    payload->setProperty("CameraGUID", isGroup ? QString("") : QString::fromStdString(camera->GetID()));
    auto* drag = new QDrag(this); // Qt deletes it
    drag->setMimeData(payload);
    const QIcon picture(isGroup ? ":/public/btn/Public/Group.svg" : ":/public/btn/Public/Camera.svg");
    drag->setPixmap(picture.pixmap(48 * SizeFactor()));
    // exec runs an event loop in which the view can be destroyed; nothing after it touches a
    // member.
    const QPointer<QWidget> rows = viewport();
    drag->exec(Qt::MoveAction);
    QHoverEvent leave(QEvent::HoverLeave, QPoint(-1, -1), QPoint(-1, -1)); // nobody tells it where the mouse has gone
    if (rows) QCoreApplication::sendEvent(rows, &leave);
}

} // namespace quorvex
