// How cells of the host's tables are drawn and edited.
#pragma once
#include "KestGUIToolkit/ItemDataRole.h"
#include <QStyledItemDelegate>

namespace KestGUIToolkit {

// Up to three pictures at the right end of a cell. The third one from the right is always shown, the others in the
// chosen row and under the mouse: what could do harm is not beside what is clicked in a hurry.
class CRightToLeftPixmapDelegate : public QStyledItemDelegate {
    Q_OBJECT

public:
    using QStyledItemDelegate::QStyledItemDelegate;
    CItemDataRole RoleAt(const QRect& cell, const QModelIndex& index, const QPoint& place) const; // TextRole: none

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    bool helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
        const QModelIndex& index) override;
};

// Offers what a cell has under its ChoicesRole: texts, or CMultiPairData with a text, a number and maybe a colour.
class CTableDelegate : public QStyledItemDelegate {
    Q_OBJECT

public:
    using QStyledItemDelegate::QStyledItemDelegate;
    QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    void setEditorData(QWidget* editor, const QModelIndex& index) const override;
    void setModelData(QWidget* editor, QAbstractItemModel* model, const QModelIndex& index) const override;
};

} // namespace KestGUIToolkit
