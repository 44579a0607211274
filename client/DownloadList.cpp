/*
 * Shows the download centre's model as a list and turns mouse and keys into pause, continue,
 * delete or open. The handlers find a Place, which is a row with one of its parts, and Do() picks
 * the action by part and state. The hovered, pressed and focused parts live in the delegate, which
 * paints them; a change there shows once the row is updated. A Place holds a persistent index, so
 * it follows its download when other rows come or go.
 */
#include "DownloadList.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/OpenPath.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/Question.h"
#include <QFileInfo>
#include <QMouseEvent>

using Centre = Panelstore::CDownloadCentre;
using Look = DownloadDelegate;

DownloadList::DownloadList(QWidget* parent) : QTreeView(parent), m_looks(new DownloadDelegate(this))
{
    setItemDelegate(m_looks);
    setModel(Centre::Instance());
    setHeaderHidden(true);
    setRootIsDecorated(false);
    setUniformRowHeights(true);        // thousands of rows are laid out at once
    setSelectionMode(SingleSelection); // the next row follows one that is deleted
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setMouseTracking(true);
}

DownloadList::Place DownloadList::FindPlace(const QPoint& point) const
{
    const QModelIndex row = indexAt(point);
    return {row, m_looks->FindPart(visualRect(row), point)};
}

void DownloadList::Hover(const Place& place)
{
    const Place before = std::exchange(m_looks->hovered, place);
    if (before == place) return;
    update(before.row);
    update(place.row);
}

bool DownloadList::viewportEvent(QEvent* event)
{
    if (event->type() == QEvent::Leave) Hover({});
    return QTreeView::viewportEvent(event);
}

void DownloadList::mouseMoveEvent(QMouseEvent* event) { Hover(FindPlace(event->pos())); }

void DownloadList::mousePressEvent(QMouseEvent* event)
{
    const Place place = FindPlace(event->pos());
    Hover(place);
    if (event->button() == Qt::LeftButton) m_looks->pressed = place;
    m_looks->focus.TakeClick();
    QTreeView::mousePressEvent(event);
    // After the base class, which makes the clicked row the current one; Focus() redraws that row.
    Focus(place.part);
}

void DownloadList::mouseReleaseEvent(QMouseEvent* event)
{
    // Emptied before anything is done: Do() may ask a question, and the button would look pressed
    // meanwhile.
    const Place pressed = std::exchange(m_looks->pressed, {});
    QTreeView::mouseReleaseEvent(event);
    update(pressed.row);
    // A drag to another row or part cancels the click.
    if (pressed.part != Look::Text && pressed == FindPlace(event->pos())) Do(pressed);
}

// Qt sends this in place of the second press, so pressed stays empty and the release after it does
// nothing.
void DownloadList::mouseDoubleClickEvent(QMouseEvent* event)
{
    const Place place = FindPlace(event->pos()); // of a button, the first click may have deleted the row that was here
    if (place.part == Look::Text && place.row.data(Centre::StateRole) == Centre::Done) Do(place);
}

void DownloadList::keyPressEvent(QKeyEvent* event)
{
    const Place place{currentIndex(), m_looks->focused};
    m_looks->focus.TakeKey();
    update(place.row);
    const bool isDelete = event->key() == Qt::Key_Delete;
    if (!isDelete && event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter && event->key() != Qt::Key_Space)
        return QTreeView::keyPressEvent(event);
    // A held key counts once, or it would go on deleting the rows that follow.
    if (!place.row.isValid() || event->isAutoRepeat()) return;
    if (isDelete) Delete(place.row);
    else Do(place);
}

void DownloadList::focusInEvent(QFocusEvent* event)
{
    m_looks->focus.Come(*event);
    if (event->reason() == Qt::TabFocusReason) m_looks->focused = Look::Text;
    if (event->reason() == Qt::BacktabFocusReason) m_looks->focused = Look::DeleteButton;
    QTreeView::focusInEvent(event);
}

void DownloadList::focusOutEvent(QFocusEvent* event)
{
    m_looks->focus.Go();
    QTreeView::focusOutEvent(event);
}

bool DownloadList::focusNextPrevChild(bool next)
{
    m_looks->focus.TakeKey();
    // Tab goes from the text over both buttons and then leaves the list; Shift+Tab goes back.
    // Without a current row it leaves at once.
    const int part = m_looks->focused + (next ? 1 : -1);
    if (!currentIndex().isValid() || part < Look::Text || part > Look::DeleteButton)
        return QTreeView::focusNextPrevChild(next);
    Focus(Look::Part(part));
    return true;
}

void DownloadList::Focus(Look::Part part)
{
    m_looks->focused = part;
    update(currentIndex());
}

// The text of an unfinished row acts like its main button, so Enter pauses or continues there,
// too.
void DownloadList::Do(const Place& place)
{
    const int state = place.row.data(Centre::StateRole).toInt();
    const QString path = place.row.data(Centre::PathRole).toString();
    if (place.part == Look::DeleteButton) Delete(place.row);
    else if (state != Centre::Done)
        Centre::Instance()->Operate(place.row, state <= Centre::Running ? "pause" : "continue");
    else KestPlayWindow::OpenPath(this, place.part == Look::Text ? path : QFileInfo(path).path(), path);
}

void DownloadList::Delete(const QPersistentModelIndex& download) // it may have gone when the user has answered
{
    // Looked up anew at each call: a download that finishes while the question is open is not
    // deleted, as the answer was about an unfinished one.
    const auto isDone = [&] { return download.data(Centre::StateRole) == Centre::Done; };
    const QString name = KestPlayWindow::PlainText(download.data().toString());
    const QString text = tr("Delete the download %1? What was fetched so far is lost").arg(name);
    const auto isToBeLost = [&] {
        return question::Ask(window(), tr("Download"), text, tr("Delete")) == question::Yes && !isDone();
    };
    if (isDone() || isToBeLost()) Centre::Instance()->Operate(download, "delete");
}
