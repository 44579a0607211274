/*
 * Layout that sets items from left to right and begins a new row when the next one doesn't fit.
 * Arrange does the walk for both purposes: with move it places the items, without it the result is
 * just the height needed.
 */
#include "KestGUIToolkit/FlowLayout.h"

namespace KestGUIToolkit {

QFlowLayout::QFlowLayout(QWidget* parent, int margin, int horizontalSpacing, int verticalSpacing)
    : QLayout(parent), m_horizontalSpacing(horizontalSpacing), m_verticalSpacing(verticalSpacing)
{
    if (margin >= 0) setContentsMargins(margin, margin, margin, margin);
}

QFlowLayout::~QFlowLayout() { qDeleteAll(m_items); }

QLayoutItem* QFlowLayout::takeAt(int index)
{
    return index >= 0 && index < m_items.size() ? m_items.takeAt(index) : nullptr;
}

QSize QFlowLayout::minimumSize() const
{
    QSize size(0, 0);
    // The largest item is enough, as every item can have a row to itself.
    for (const QLayoutItem* item : m_items) size = size.expandedTo(item->minimumSize());
    return size.grownBy(contentsMargins());
}

void QFlowLayout::setGeometry(const QRect& rect)
{
    QLayout::setGeometry(rect);
    Arrange(rect, true);
}

int QFlowLayout::Arrange(const QRect& rect, bool move) const
{
    const QMargins margins = contentsMargins();
    const QRect room = rect.marginsRemoved(margins);
    QPoint at = room.topLeft();
    int rowHeight = 0;
    for (QLayoutItem* item : m_items) {
        if (item->isEmpty()) continue;
        const QSize size = item->sizeHint();
        // In a room of 100 with a spacing of 10, items 40 wide stand at 0 and 50; the third would
        // reach 140 and wraps. A rowHeight of 0 marks a new row, where even too wide an item is
        // placed.
        if (rowHeight && at.x() + size.width() > room.left() + room.width()) {
            at = {room.left(), at.y() + rowHeight + m_verticalSpacing};
            rowHeight = 0;
        }
        if (move) item->setGeometry({at, size});
        at.rx() += size.width() + m_horizontalSpacing;
        rowHeight = qMax(rowHeight, size.height());
    }
    return at.y() + rowHeight + margins.bottom() - rect.top();
}

} // namespace KestGUIToolkit
