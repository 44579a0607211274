/*
 * One event filter sits on both the line and the tree and sends each key press to the handler of
 * the widget it came to. A handler returns true when it has dealt with the key, which the widget
 * then never sees, and false to let the widget act as usual. Both handlers show a camera by
 * emitting the tree's own doubleClicked, so whoever listens for the mouse hears of Enter, too.
 */
#include "ui/LiveView/CameraSearch.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include <QKeyEvent>
#include <QLineEdit>
#include <QTreeView>

CameraSearch::CameraSearch(QWidget* search, QTreeView* cameras)
    : QObject(cameras), m_line(search->findChild<QLineEdit*>()), m_cameras(cameras)
{
    m_line->installEventFilter(this);
    m_cameras->installEventFilter(this);
}

bool CameraSearch::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() != QEvent::KeyPress) return false;
    const int key = static_cast<QKeyEvent*>(event)->key();
    return watched == m_line ? OnKey(key) : OnKeyOfTree(key);
}

bool CameraSearch::OnKeyOfTree(int key)
{
    const QModelIndex row = m_cameras->currentIndex();
    switch (key) {
    case Qt::Key_Return:
    case Qt::Key_Enter: emit m_cameras->doubleClicked(row); return true;
    case Qt::Key_Up:
        // Nothing lies above the top row, nor above an invalid index when no row is current, so in
        // both cases the focus goes to the line.
        if (m_cameras->indexAbove(row).isValid()) return false;
        m_line->setFocus();
        return true;
    case Qt::Key_Escape:
        if (m_line->text().isEmpty()) return false;
        m_line->clear();
        m_line->setFocus();
        return true;
    default: return false;
    }
}

bool CameraSearch::OnKey(int key)
{
    // Enter in an empty line is left alone, or it would show the first camera though nobody had
    // searched.
    if (m_line->text().isEmpty() && key != Qt::Key_Down) return false;
    switch (key) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
        m_cameras->setCurrentIndex(FirstCamera());
        emit m_cameras->doubleClicked(m_cameras->currentIndex());
        return true;
    case Qt::Key_Escape: m_line->clear(); return true;
    case Qt::Key_Down:
        if (!m_cameras->currentIndex().isValid()) m_cameras->setCurrentIndex(FirstCamera());
        m_cameras->setFocus();
        return true;
    default: return false;
    }
}

QModelIndex CameraSearch::FirstCamera() const
{
    // Rows without an element ID are passed over. The result is invalid when the model is empty or
    // no row further down has an ID.
    QModelIndex row = m_cameras->model()->index(0, 0);
    while (row.isValid() && row.data(KestGUIToolkit::ElementIDRole).toString().isEmpty())
        row = m_cameras->indexBelow(row);
    return row;
}
