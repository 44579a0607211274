/*
 * Delegates for cells with pictures at the right end and for cells edited by a list of choices.
 * Painting, hit test and hints all take their rectangles from PictureAt, so a click meets what is
 * drawn. In the table, a choice makes the view call setModelData through commitData before
 * closeEditor ends the edit.
 */
#include "KestGUIToolkit/ItemDelegates.h"
#include "KestGUIToolkit/ComboBox.h"
#include "KestGUIToolkit/MultiPairData.h"
#include "KestGUIToolkit/ToolTip.h"
#include <QAbstractItemView>
#include <QHelpEvent>
#include <QPainter>
#include <QTimer>

namespace KestGUIToolkit {

static constexpr struct { // from the right
    CItemDataRole picture, tip;
} pictures[] = {
    {RightPixmapRole, RightPixmapTipRole},
    {GroupPixmapRole, GroupPixmapTipRole},
    {ThirdPixmapRole, ThirdPixmapTipRole},
};

// Pictures 24 wide have a gap of 4. In a cell from 0 to 199 they begin at 172, 144 and 116. The
// place is fixed by the role, so a picture that is absent leaves its place empty.
static QRect PictureAt(int place, const QRect& cell, const QPixmap& picture)
{
    // A picture of 48 pixels with a ratio of 2 takes up 24 units of the cell.
    const QSize size = picture.size() / picture.devicePixelRatio();
    const int gap = size.width() / 6; // also after the last one
    return QStyle::alignedRect(Qt::LeftToRight, Qt::AlignRight | Qt::AlignVCenter, size, cell)
        .translated(-place * (size.width() + gap) - gap, 0);
}

// The cell and the point must be in the same coordinates, those of the viewport. Where no picture
// is hit, the answer is TextRole.
CItemDataRole CRightToLeftPixmapDelegate::RoleAt(const QRect& cell, const QModelIndex& index, const QPoint& place) const
{
    for (int i = 0; i < 3; ++i) {
        const QPixmap picture = index.data(pictures[i].picture).value<QPixmap>();
        if (!picture.isNull() && PictureAt(i, cell, picture).contains(place)) return pictures[i].picture;
    }
    return TextRole;
}

void CRightToLeftPixmapDelegate::paint(
    QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    QStyledItemDelegate::paint(painter, option, index);
    const bool isInHand = option.state & (QStyle::State_MouseOver | QStyle::State_Selected);
    // A row that is neither selected nor under the pointer shows only the third picture.
    for (int i = isInHand ? 0 : 2; i < 3; ++i) {
        const QPixmap picture = index.data(pictures[i].picture).value<QPixmap>();
        if (picture.isNull()) continue;
        const bool isEnabled = option.state & QStyle::State_Enabled;
        const QStyle* style = option.widget->style();
        painter->drawPixmap(PictureAt(i, option.rect, picture),
            isEnabled ? picture : style->generatedIconPixmap(QIcon::Disabled, picture, &option));
    }
}

bool CRightToLeftPixmapDelegate::helpEvent(
    QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option, const QModelIndex& index)
{
    if (event->type() != QEvent::ToolTip) return QStyledItemDelegate::helpEvent(event, view, option, index);
    const CItemDataRole role = RoleAt(option.rect, index, event->pos());
    QString text;
    for (const auto& each : pictures)
        if (each.picture == role) text = index.data(each.tip).toString();
    if (!role && sizeHint(option, index).width() > option.rect.width()) text = index.data().toString(); // cut off
    CToolTip::ShowText(event->globalPos(), text, view->parentWidget()); // the view's own style sheet is not for hints
    return true;
}

QWidget* CTableDelegate::createEditor(
    QWidget* parent, const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    const QVariant choices = index.data(ChoicesRole);
    if (!choices.isValid()) return QStyledItemDelegate::createEditor(parent, option, index);
    auto* editor = new CComboBox(parent);
    // ChoicesRole holds either plain strings or CMultiPairData. The other conversion gives an
    // empty list, so one of the two ways fills the box.
    editor->addItems(choices.toStringList());
    for (const CMultiPairData& choice : choices.value<QList<CMultiPairData>>()) {
        editor->addItem(choice.GetValue(Qt::DisplayRole).toString(), choice.GetValue(NumberRole));
        editor->setItemData(editor->count() - 1, choice.GetValue(Qt::ForegroundRole), Qt::ForegroundRole);
    }
    auto* self = const_cast<CTableDelegate*>(this);
    // activated comes only from a choice by the user, even of the same entry. A signal for a
    // changed index would also come from setEditorData and close the editor at once.
    connect(editor, QOverload<int>::of(&QComboBox::activated), self, [self, editor] {
        emit self->commitData(editor);
        emit self->closeEditor(editor);
    });
    // By then the view has placed and filled the editor. If the editor is deleted earlier, the
    // call is dropped.
    QTimer::singleShot(0, editor, &QComboBox::showPopup); // one click less
    return editor;
}

void CTableDelegate::setEditorData(QWidget* editor, const QModelIndex& index) const
{
    auto* choices = qobject_cast<CComboBox*>(editor);
    if (!choices) return QStyledItemDelegate::setEditorData(editor, index);
    const QVariant number = index.data(NumberRole);
    // The number decides if there is one, otherwise the text. A value that is not among the
    // choices gives -1, and setModelData then leaves the model as it is.
    choices->setCurrentIndex(number.isValid() ? choices->findData(number) : choices->findText(index.data().toString()));
}

void CTableDelegate::setModelData(QWidget* editor, QAbstractItemModel* model, const QModelIndex& index) const
{
    const auto* choices = qobject_cast<CComboBox*>(editor);
    if (!choices) return QStyledItemDelegate::setModelData(editor, model, index);
    if (choices->currentIndex() < 0) return;
    // The number goes first, so that whoever hears of the new text can already read the number.
    // Choices from plain strings have none.
    if (choices->currentData().isValid()) model->setData(index, choices->currentData(), NumberRole);
    model->setData(index, choices->currentText());
}

} // namespace KestGUIToolkit
