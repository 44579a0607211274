/*
 * Tree view that reports a click together with the part of the cell it hit. A press stores the
 * role under the pointer in m_pressed, a release elsewhere turns it into TextRole, and the clicked
 * signal, which Qt emits inside its own release handler, carries it on in SignalClicked. Editing
 * runs through edit, commitData and closeEditor, which share m_edited and m_isCommitted, so that
 * an edit is reported only if its data was committed. Without rows, the view paints a picture and
 * m_blankText.
 */
#include "KestGUIToolkit/AbstractItemView.h"
#include "KestGUIToolkit/ItemDelegates.h"
#include <QGuiApplication>
#include <QIcon>
#include <QMouseEvent>
#include <QPainter>

namespace KestGUIToolkit {

namespace {
struct PictureDelegate : QStyledItemDelegate {
    using QStyledItemDelegate::QStyledItemDelegate;
    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        QStyledItemDelegate::paint(painter, option, index);
        const QPixmap picture = index.data(RightPixmapRole).value<QPixmap>();
        if (!picture.isNull()) option.widget->style()->drawItemPixmap(painter, option.rect, Qt::AlignCenter, picture);
    }
};
}

CAbstractItemView::CAbstractItemView(QWidget* parent) : QTreeView(parent)
{
    setItemDelegate(new PictureDelegate(this));
    // Without tracking, moves arrive only while a button is held, and the pointer would not turn
    // into a hand.
    setMouseTracking(true);
    connect(
        this, &QTreeView::clicked, this, [this](const QModelIndex& index) { emit SignalClicked(index, m_pressed); });
}

void CAbstractItemView::updateBlankPage() { viewport()->update(); }

// With a delegate other than CRightToLeftPixmapDelegate the entire cell answers RightPixmapRole.
// Callers that look for a button therefore check the delegate first, and they need TextRole to be
// zero.
CItemDataRole CAbstractItemView::RoleAt(const QPoint& place) const
{
    const QModelIndex index = indexAt(place);
    const auto* delegate = qobject_cast<const CRightToLeftPixmapDelegate*>(itemDelegate(index));
    return delegate ? delegate->RoleAt(visualRect(index), index, place) : RightPixmapRole;
}

void CAbstractItemView::mousePressEvent(QMouseEvent* event)
{
    m_pressed = RoleAt(event->pos());
    QTreeView::mousePressEvent(event);
}

void CAbstractItemView::mouseReleaseEvent(QMouseEvent* event)
{
    // This must come before the base call, which emits clicked and thereby reads m_pressed.
    if (m_pressed != RoleAt(event->pos())) m_pressed = TextRole; // as a button that is left before it is released
    QTreeView::mouseReleaseEvent(event);
}

void CAbstractItemView::mouseDoubleClickEvent(QMouseEvent* event)
{
    const bool isButton = indexAt(event->pos()).data(HandCursorRole).toBool()
        || (qobject_cast<CRightToLeftPixmapDelegate*>(itemDelegate()) && RoleAt(event->pos()));
    if (isButton) m_pressed = TextRole; // it is one click: the first may have brought another row under the pointer
    else QTreeView::mouseDoubleClickEvent(event);
}

void CAbstractItemView::mouseMoveEvent(QMouseEvent* event)
{
    const QModelIndex index = indexAt(event->pos());
    const bool acts = index.data(HandCursorRole).toBool()
        || (qobject_cast<CRightToLeftPixmapDelegate*>(itemDelegate()) && RoleAt(event->pos()));
    viewport()->setCursor(acts ? Qt::PointingHandCursor : Qt::ArrowCursor);
    QTreeView::mouseMoveEvent(event);
}

bool CAbstractItemView::edit(const QModelIndex& index, EditTrigger trigger, QEvent* event)
{
    const bool isBegun = QTreeView::edit(index, trigger, event);
    // The base also returns true when the delegate handled the event itself and no editor was
    // opened; such a call must not touch the state of an edit.
    if (isBegun && state() == EditingState) {
        m_edited = index;
        m_isCommitted = false;
    }
    return isBegun;
}

void CAbstractItemView::commitData(QWidget* editor)
{
    QTreeView::commitData(editor);
    m_isCommitted = true;
}

void CAbstractItemView::closeEditor(QWidget* editor, QAbstractItemDelegate::EndEditHint hint)
{
    // Taken out before the base call, which may begin the next edit and set m_edited anew;
    // emptying it afterwards would lose that index.
    const QPersistentModelIndex edited = std::exchange(m_edited, QPersistentModelIndex());
    QTreeView::closeEditor(editor, hint);
    if (m_isCommitted && edited.isValid()) emit SignalEditingFinished(edited);
}

void CAbstractItemView::paintEvent(QPaintEvent* event)
{
    QTreeView::paintEvent(event);
    if (m_blankText.isEmpty() || !model() || model()->rowCount(rootIndex())) return;
    QPainter painter(viewport());
    const int side = 2 * painter.fontMetrics().height();
    // With a font height of 16 the side is 32. In a viewport of 400 x 300 the centre is (199,
    // 149), so the picture begins at (183, 117) and ends at 148, and the text starts 12 below, at
    // 160.
    const QRect page = viewport()->rect(), picture(page.center() - QPoint(side / 2, side), QSize(side, side));
    static const QIcon quiet(":/Quorvex/Look/quiet.svg");
    quiet.paint(&painter, picture);
    painter.setPen(QGuiApplication::palette().color(QPalette::PlaceholderText)); // style sheets change the own one
    painter.drawText(
        page.adjusted(8, picture.bottom() + side * 3 / 8, -8, 0), Qt::AlignHCenter | Qt::TextWordWrap, m_blankText);
}

} // namespace KestGUIToolkit
