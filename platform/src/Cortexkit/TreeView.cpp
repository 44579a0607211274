/*
 * Draws a tree whose rows can carry a pixmap button at their right end, and reports clicks on it.
 * The delegate alone computes where the button lies; painting, tooltips and mouse handling ask it,
 * so they agree on the place. The view remembers whether it was last used by key or by mouse and
 * frames the current row after keys, while the delegate suppresses the frame of the single cell. A
 * derived view adds a menu that opens or closes the whole tree.
 */
#include "Cortexkit/TreeView.h"
#include "KestGUIToolkit/Menu.h"
#include "KestGUIToolkit/ToolTip.h"
#include <QContextMenuEvent>
#include <QGuiApplication>
#include <QPainter>
#include <QPointer>

using namespace KestGUIToolkit;

namespace cortexkit {

CAIAbstractItemView::CAIAbstractItemView(QWidget* parent) : QTreeView(parent)
{
    setUniformRowHeights(true); // thousands of rows are laid out at once
    SetDelegate(true);
    for (const auto moved : {&QTreeView::expanded, &QTreeView::collapsed})
        connect(this, moved, this, &CAIAbstractItemView::LightRow);
}

void CAIAbstractItemView::doItemsLayout()
{
    QTreeView::doItemsLayout();
    LightRow();
}

// Rows can move under a pointer that rests, and Qt changes the lit row only on a hover event. So
// one is made up here with the pointer's present place; (-1, -1) hits no row and puts the light
// out.
void CAIAbstractItemView::LightRow()
{
    const QPoint place = viewport()->underMouse() ? viewport()->mapFromGlobal(QCursor::pos()) : QPoint(-1, -1);
    QHoverEvent move(QEvent::HoverMove, place, place);
    viewportEvent(&move);
}

// The view doesn't own a delegate that it is given, so this one is made its child.
void CAIAbstractItemView::SetDelegate(bool on) { setItemDelegate(new CAITreeViewWithRightPixmapDelegate(this, on)); }

// Gives the row whose button lies under the place, else an invalid index. A row without a pixmap
// has an empty button rectangle, which contains no point.
QModelIndex CAIAbstractItemView::ButtonAt(const QPoint& place) const
{
    const QModelIndex index = indexAt(place);
    const auto* delegate = qobject_cast<const CAITreeViewWithRightPixmapDelegate*>(itemDelegate());
    return delegate && delegate->ButtonPlace(visualRect(index), index).contains(place) ? index : QModelIndex();
}

void CAIAbstractItemView::focusInEvent(QFocusEvent* event)
{
    QTreeView::focusInEvent(event);
    const Qt::FocusReason reason = event->reason();
    if (reason == Qt::ActiveWindowFocusReason || reason == Qt::PopupFocusReason) return; // it is back, as it was
    m_isByKey = reason != Qt::MouseFocusReason;
    if (m_isByKey) setCurrentIndex(currentIndex()); // Qt has chosen it, but doesn't light it
}

void CAIAbstractItemView::keyPressEvent(QKeyEvent* event)
{
    // Set before the base class moves the current row, so that the repaint already draws the
    // frame.
    m_isByKey = true;
    QTreeView::keyPressEvent(event);
}

void CAIAbstractItemView::drawRow(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    QTreeView::drawRow(painter, option, index);
    if (!m_isByKey || !hasFocus() || index != currentIndex()) return;
    QStyleOptionFocusRect frame;
    frame.initFrom(this);
    frame.rect = option.rect;
    style()->drawPrimitive(QStyle::PE_FrameFocusRect, &frame, painter, this); // the outline of the style sheet
}

void CAIAbstractItemView::mousePressEvent(QMouseEvent* event)
{
    m_isByKey = false;
    m_pressedButton = event->button() == Qt::LeftButton ? ButtonAt(event->pos()) : QModelIndex();
    QTreeView::mousePressEvent(event);
}

void CAIAbstractItemView::mouseReleaseEvent(QMouseEvent* event)
{
    // The base class may emit signals whose receivers change the model. A persistent index follows
    // its row or turns invalid, where a plain one could point at another row. The exchange forgets
    // the press, so that it counts once.
    const QPersistentModelIndex button = std::exchange(m_pressedButton, QModelIndex());
    QTreeView::mouseReleaseEvent(event);
    // A click needs press and release on the same button; dragging off it cancels.
    if (button.isValid() && button == ButtonAt(event->pos()))
        emit SignalClicked(button, CAITreeViewWithRightPixmapDelegate::ButtonRole(button));
}

void CAIAbstractItemView::mouseDoubleClickEvent(QMouseEvent* event)
{
    // Qt sends press, release, double click, release. The first release emits the signal; the
    // double click is swallowed here and sets no pressed button, so the second release finds none
    // and emits nothing.
    if (!ButtonAt(event->pos()).isValid()) QTreeView::mouseDoubleClickEvent(event); // on a button it is one click
}

void CAIAbstractItemView::paintEvent(QPaintEvent* event)
{
    QTreeView::paintEvent(event);
    if (!model() || model()->rowCount(rootIndex())) return;
    // Opened after the base class has finished, since a widget takes one painter at a time.
    QPainter painter(viewport());
    painter.setPen(QGuiApplication::palette().color(QPalette::PlaceholderText)); // style sheets change the own one
    painter.drawText(viewport()->rect().adjusted(0, 8, 0, 0), Qt::AlignHCenter | Qt::TextWordWrap, tr("NothingFound"));
}

void CAIAbstractItemView::startDrag(Qt::DropActions actions)
{
    // The drag runs its own event loop, in which the view can be deleted, hence the guarded
    // pointer. The pointer may have left meanwhile without a hover event, so a leave is posted to
    // put out the lit row.
    const QPointer<QWidget> rows = viewport();
    QTreeView::startDrag(actions);
    if (rows) QCoreApplication::postEvent(rows, new QHoverEvent(QEvent::HoverLeave, QPoint(-1, -1), QPoint(-1, -1)));
}

// Returns -1 when no row has children, 0 when all that have some are closed, 2 when all are open
// and 1 for a mixture. Closed rows are searched too: a closed group with an open one below it
// gives 1, so both menu entries stay enabled.
int CAITreeView::GetExpandState(const QModelIndex& root) const
{
    bool expanded = false, collapsed = false;
    for (int row = 0; model() && row < model()->rowCount(root); ++row) {
        const QModelIndex index = model()->index(row, 0, root);
        if (!model()->hasChildren(index)) continue;
        const int below = GetExpandState(index);
        expanded |= isExpanded(index) || below > 0;
        collapsed |= !isExpanded(index) || below == 0 || below == 1;
    }
    return expanded && collapsed ? 1 : expanded ? 2 : collapsed ? 0 : -1;
}

void CAIExpandTreeView::CloseDefaultContextMenu(bool close) { m_defaultMenuClosed = close; }

void CAIExpandTreeView::contextMenuEvent(QContextMenuEvent* event)
{
    if (!m_defaultMenuClosed) OnShowMenu(event->pos());
}

void CAIExpandTreeView::OnShowMenu(const QPoint& place)
{
    const int state = GetExpandState(rootIndex());
    if (state < 0) return;
    // popup comes back at once, so the menu lives on the heap and deletes itself when it closes.
    auto* menu = new CMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->addAction(tr("ExpandAll"), this, &QTreeView::expandAll)->setEnabled(state != 2);
    menu->addAction(tr("CollapseAll"), this, &QTreeView::collapseAll)->setEnabled(state != 0);
    menu->popup(viewport()->mapToGlobal(place));
}

CAITreeViewWithRightPixmapDelegate::CAITreeViewWithRightPixmapDelegate(CAIAbstractItemView* view, bool buttons)
    : QStyledItemDelegate(view), m_buttons(buttons)
{
}

// Drawing, hit test and click signal share this choice of role; the receiver of the signal can
// tell a group's button from another by it.
CItemDataRole CAITreeViewWithRightPixmapDelegate::ButtonRole(const QModelIndex& index)
{
    return index.data(NodeTypeRole) == GroupNode ? GroupPixmapRole : RightPixmapRole;
}

QRect CAITreeViewWithRightPixmapDelegate::ButtonPlace(const QRect& row, const QModelIndex& index) const
{
    const QPixmap pixmap = m_buttons ? index.data(ButtonRole(index)).value<QPixmap>() : QPixmap();
    // The size is in logical pixels: a pixmap of 32 at ratio 2 takes 16. In a row whose right edge
    // is 199 it then covers 180 to 195.
    QRect place(QPoint(), pixmap.size() / pixmap.devicePixelRatio());
    place.moveCenter(row.center());
    place.moveRight(row.right() - 4);
    return place;
}

void CAITreeViewWithRightPixmapDelegate::initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const
{
    QStyledItemDelegate::initStyleOption(option, index);
    option->state.setFlag(QStyle::State_HasFocus, false); // the view frames the whole row
    if (option->icon.isNull() || !(option->state & QStyle::State_Selected)) return;
    const QPixmap icon = option->icon.pixmap(option->decorationSize);
    option->icon.addPixmap(icon, QIcon::Selected); // else it is tinted, as if the camera was playing
}

void CAITreeViewWithRightPixmapDelegate::paint(
    QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    const QRect button = ButtonPlace(option.rect, index);
    // The button appears on the row under the pointer and on selected ones; other rows are painted
    // as usual, with the full width for their text.
    const bool inHand = option.state & (QStyle::State_MouseOver | QStyle::State_Selected);
    if (button.isEmpty() || !inHand) return QStyledItemDelegate::paint(painter, option, index);

    QStyleOptionViewItem row = option;
    initStyleOption(&row, index);
    const QStyle* style = row.widget->style();
    const int left = style->subElementRect(QStyle::SE_ItemViewItemText, &row, row.widget).left();
    // Shortens the text in the local copy so that it ends 8 pixels before the button: with text
    // from 40 and a button from 180, 132 pixels are left.
    row.text = row.fontMetrics.elidedText(row.text, Qt::ElideRight, button.left() - left - 8);
    style->drawControl(QStyle::CE_ItemViewItem, &row, painter, row.widget);
    painter->drawPixmap(button, index.data(ButtonRole(index)).value<QPixmap>());
}

bool CAITreeViewWithRightPixmapDelegate::helpEvent(
    QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option, const QModelIndex& index)
{
    if (event->type() != QEvent::ToolTip) return QStyledItemDelegate::helpEvent(event, view, option, index);
    // The button's own hint goes first. Elsewhere a row that is cut off shows its full text above
    // its hint, and trimming removes the line break when there is no hint.
    QString text = index.data(Qt::ToolTipRole).toString();
    if (ButtonPlace(option.rect, index).contains(event->pos())) text = index.data(RightPixmapTipRole).toString();
    else if (sizeHint(option, index).width() > option.rect.width()) // cut off
        text = (index.data().toString() + '\n' + text).trimmed();
    CToolTip::ShowText(event->globalPos(), text, view->parentWidget()); // the view's own style sheet is not for hints
    return true;
}

} // namespace cortexkit
