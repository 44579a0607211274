/*
 * Combo box that opens a container with a search field above a tree in place of its own list. The
 * container's filter model m_found stands between the given model and the tree, so indexes are
 * mapped on the way in and out. The model and the container may be set in either order, as the
 * second call joins them.
 */
#include "KestGUIToolkit/LocationComboBox.h"
#include "KestGUIToolkit/LocationViewWidget.h"
#include "KestGUIToolkit/Windows.h"
#include <QKeyEvent>
#include <QLineEdit>
#include <QTreeView>
#include <QVBoxLayout>

namespace KestGUIToolkit {

bool CFilterViewContainer::Found::filterAcceptsRow(int row, const QModelIndex& parent) const
{
    // A top row without children would be a heading over nothing, so it is left out whatever the
    // search says.
    const bool isEmpty = !parent.isValid() && !sourceModel()->rowCount(sourceModel()->index(row, 0));
    return !isEmpty && CSecondarySortFilterModel::filterAcceptsRow(row, parent);
}

CFilterViewContainer::CFilterViewContainer(QTreeView* view, int, QWidget* parent, int)
    : QFrame(parent, Qt::Popup), m_view(view)
{
    auto* search = new CLocationViewWidget(this);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(8, 8, 8, 8);
    layout->addWidget(search);
    layout->addWidget(view);
    // showEvent casts the focus proxy to QLineEdit unchecked, so the search widget must contain
    // one.
    setFocusProxy(search->findChild<QLineEdit*>());
    view->setModel(&m_found);
    search->SetView(view);
    for (const auto press : {&QTreeView::clicked, &QTreeView::activated})
        connect(view, press, this, [this](const QModelIndex& row) { emit SignalPressed(m_found.mapToSource(row)); });
}

void CFilterViewContainer::SetModel(QAbstractItemModel* model) { m_found.setSourceModel(model); }

void CFilterViewContainer::SetCurrentIndex(const QModelIndex& index)
{
    // A row that the filter hides maps to an invalid index, and the tree then has no current row.
    m_view->setCurrentIndex(m_found.mapFromSource(index));
}

void CFilterViewContainer::keyPressEvent(QKeyEvent* event)
{
    // The first child of the first top row, which Enter in the search field chooses. If nothing is
    // found it is invalid, and SignalPressed passes on an invalid index.
    const QModelIndex first = m_found.index(0, 0, m_found.index(0, 0));
    switch (event->key()) {
    case Qt::Key_Down: return m_view->setFocus();
    case Qt::Key_Return:
    case Qt::Key_Enter: return emit m_view->activated(first);
    default: QFrame::keyPressEvent(event);
    }
}

void CFilterViewContainer::showEvent(QShowEvent* event)
{
    // Every opening starts with an empty search field, open branches and the current row in view;
    // the focus then goes to the field.
    static_cast<QLineEdit*>(focusProxy())->clear();
    m_view->expandAll();
    m_view->scrollTo(m_view->currentIndex());
    setFocus();
    QFrame::showEvent(event);
}

CLocationComboBox::CLocationComboBox(QWidget* parent, bool) : CComboBox(parent) {}

void CLocationComboBox::SetLocationModel(QAbstractItemModel* model)
{
    m_model = model;
    if (m_container) m_container->SetModel(model);
}

void CLocationComboBox::SetViewContainer(CFilterViewContainer* container)
{
    m_container = container;
    if (m_model) container->SetModel(m_model);
}

void CLocationComboBox::SetPopupSize(int width, int height) { m_popupSize = {width, height}; }

void CLocationComboBox::showPopup()
{
    if (!m_container) return;
    // A width below 0 stands for the width of the box itself.
    const int wide = m_popupSize.width() < 0 ? width() : m_popupSize.width();
    QRect place(mapToGlobal({0, height()}), QSize(wide, m_popupSize.height()));
    m_container->setGeometry(GetAvailableGeometry(place, this));
    m_container->show();
}

void CLocationComboBox::hidePopup()
{
    if (m_container) m_container->hide();
    CComboBox::hidePopup();
}

} // namespace KestGUIToolkit
