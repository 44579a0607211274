// The host's tree views. A row can have a button at its right, which the model gives as a pixmap.
#pragma once
#include "KestGUIToolkit/ItemDataRole.h"
#include <QStyledItemDelegate>
#include <QTreeView>

namespace cortexkit {

class CAIAbstractItemView : public QTreeView {
    Q_OBJECT

public:
    explicit CAIAbstractItemView(QWidget* parent = nullptr);
    void SetDelegate(bool on); // off: rows have no buttons
    void doItemsLayout() override;

signals:
    // A button was clicked, the one whose pixmap has this role.
    void SignalClicked(const QModelIndex& index, KestGUIToolkit::CItemDataRole role);

protected:
    void focusInEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void drawRow(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void startDrag(Qt::DropActions actions) override;

private:
    void LightRow();                                 // the one under the pointer, below which rows have moved
    QModelIndex ButtonAt(const QPoint& place) const; // its row; invalid when there is none

    QPersistentModelIndex m_pressedButton;
    bool m_isByKey = false; // the focus is: its row has a frame
};

class CAITreeView : public CAIAbstractItemView {
    Q_OBJECT

public:
    using CAIAbstractItemView::CAIAbstractItemView;
    // Of the rows that can be expanded: 0 all collapsed, 1 some expanded, 2 all expanded; -1: there are none.
    int GetExpandState(const QModelIndex& root) const;
};

class CAIExpandTreeView : public CAITreeView {
    Q_OBJECT

public:
    using CAITreeView::CAITreeView;
    void CloseDefaultContextMenu(bool close); // closed: the owner decides when a menu is shown, and which one

public slots:
    void OnShowMenu(const QPoint& place); // in the view: expand all, collapse all

protected:
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    bool m_defaultMenuClosed = false;
};

class CAITreeViewWithRightPixmapDelegate : public QStyledItemDelegate { // shows the button of the row in hand
    Q_OBJECT

public:
    CAITreeViewWithRightPixmapDelegate(CAIAbstractItemView* view, bool buttons);
    static KestGUIToolkit::CItemDataRole ButtonRole(const QModelIndex& index);
    QRect ButtonPlace(const QRect& row, const QModelIndex& index) const; // empty when the row has no button

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    bool helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
        const QModelIndex& index) override;

protected:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override;

private:
    const bool m_buttons;
};

} // namespace cortexkit
