/*
 * Filters a tree view by the text of a search line. A changed text goes to Find, which hands the
 * keyword to the source model and to the view's proxy filter, then opens the whole tree. The
 * expanded top rows and the current row are kept as source indexes, because proxy indexes are lost
 * while a row is filtered out, and are put back when the text is cleared.
 */
#include "KestGUIToolkit/LocationViewWidget.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/LineEdit.h"
#include <QHBoxLayout>
#include <QFocusEvent>
#include <QSortFilterProxyModel>
#include <utility>

namespace KestGUIToolkit {

namespace {
class SearchLine : public CLineEdit { // a click into it selects the old text: the next search replaces it
    using CLineEdit::CLineEdit;

    void focusInEvent(QFocusEvent* event) override
    {
        CLineEdit::focusInEvent(event);
        m_isEntered = event->reason() == Qt::MouseFocusReason;
    }
    void mouseReleaseEvent(QMouseEvent* event) override // before that, the press would take the selection away
    {
        CLineEdit::mouseReleaseEvent(event);
        // The flag is spent on the first release after the mouse brought the focus, so later
        // clicks place the cursor as usual. Text selected by dragging is kept.
        if (std::exchange(m_isEntered, false) && !hasSelectedText()) selectAll();
    }

    bool m_isEntered = false;
};
} // namespace

CLocationViewWidget::CLocationViewWidget(QWidget* parent) : QWidget(parent), m_line(new SearchLine(this))
{
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    m_line->setPlaceholderText(tr("Search"));
    m_line->setClearButtonEnabled(true);
    layout->addWidget(m_line);
    connect(m_line, &QLineEdit::textChanged, this, &CLocationViewWidget::Find);
}

void CLocationViewWidget::SetView(QTreeView* view) { m_view = view; }

void CLocationViewWidget::Find(const QString& text)
{
    auto* rows = m_view ? qobject_cast<QSortFilterProxyModel*>(m_view->model()) : nullptr;
    const QString keyword = text.trimmed();
    if (!rows || keyword == m_keyword) return;

    // The open rows are saved on the step from no keyword to one. From "a" to "ab" it would be too
    // late: expandAll has opened everything.
    if (m_keyword.isEmpty()) {
        m_expanded.clear();
        for (int row = 0; row < rows->rowCount(); ++row)
            if (m_view->isExpanded(rows->index(row, 0))) m_expanded.append(rows->mapToSource(rows->index(row, 0)));
    }
    // An invalid index leaves m_current alone, so a row hidden by one keyword can come back with
    // the next.
    if (m_view->currentIndex().isValid()) m_current = rows->mapToSource(m_view->currentIndex());
    m_keyword = keyword;
    const QVariant keywords = keyword.isEmpty() ? QVariant() : QStringList(keyword);
    rows->sourceModel()->setHeaderData(0, Qt::Horizontal, keywords, KeywordsRole);
    rows->setFilterFixedString(keyword);
    m_view->setCurrentIndex(rows->mapFromSource(m_current)); // the view took a neighbour when the filter hid it

    if (!keyword.isEmpty()) return m_view->expandAll();
    m_view->collapseAll();
    for (const QPersistentModelIndex& row : m_expanded) m_view->expand(rows->mapFromSource(row));
    m_view->scrollTo(m_view->currentIndex());
}

} // namespace KestGUIToolkit
