/*
 * Gives item views pictures in their cells and a hand cursor over cells that act. The model steers
 * both through item roles: the delegate paints the picture it finds there, and the mouse handler
 * reads whether to show the hand.
 */
#include "KestGUIToolkit/AbstractItemView.h"
#include <QMouseEvent>
#include <QPainter>
#include <QStyledItemDelegate>

namespace KestGUIToolkit {

namespace {
struct PictureDelegate : QStyledItemDelegate {
    using QStyledItemDelegate::QStyledItemDelegate;
    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        // The usual painting comes first, so that the background and selection lie under the
        // picture.
        QStyledItemDelegate::paint(painter, option, index);
        const QPixmap picture = index.data(RightPixmapRole).value<QPixmap>();
        if (!picture.isNull()) option.widget->style()->drawItemPixmap(painter, option.rect, Qt::AlignCenter, picture);
    }
};
}

CAbstractItemView::CAbstractItemView(QWidget* parent) : QTreeView(parent)
{
    setItemDelegate(new PictureDelegate(this));
    // Without tracking, move events come only while a button is down, and the cursor wouldn't
    // follow the mouse.
    setMouseTracking(true);
    connect(this, &QTreeView::clicked, this,
        [this](const QModelIndex& index) { emit SignalClicked(index, RightPixmapRole); });
}

void CAbstractItemView::mouseMoveEvent(QMouseEvent* event)
{
    // Beside the rows the index is invalid and its data reads as false, which gives the arrow.
    const bool acts = indexAt(event->pos()).data(HandCursorRole).toBool();
    viewport()->setCursor(acts ? Qt::PointingHandCursor : Qt::ArrowCursor);
    QTreeView::mouseMoveEvent(event);
}

} // namespace KestGUIToolkit
