#include "KestGUIToolkit/ComboBox.h"
#include "KestGUIToolkit/PlainTip.h"
#include <QGuiApplication>
#include <QKeyEvent>
#include <QListView>
#include <QStyledItemDelegate>
#include <QStylePainter>

namespace KestGUIToolkit {

CComboBox::CComboBox(QWidget* parent) : QComboBox(parent)
{
    setItemDelegate(new QStyledItemDelegate(this)); // the one that a combo box has ignores the height in style sheets
}

void CComboBox::AddItem(const QString& text, const QString& toolTip, const QVariant& data)
{
    addItem(text, data);
    setItemData(count() - 1, PlainTip(toolTip), Qt::ToolTipRole);
}

void CComboBox::showPopup()
{
    // Measuring a text is much faster than asking for the size of its row, and there may be a thousand.
    if (auto* list = qobject_cast<QListView*>(view())) list->setUniformItemSizes(true);
    const QFontMetrics metrics = view()->fontMetrics();
    int longest = 0, length = 0;
    for (int row = 0; row < count(); ++row) {
        const int advance = metrics.horizontalAdvance(itemText(row));
        if (advance > length) longest = row;
        length = qMax(length, advance);
    }
    const int scrollBar = 24;
    const QSize room = view()->sizeHintForIndex(model()->index(longest, modelColumn(), rootModelIndex()));
    view()->setMinimumWidth(qMin(room.width() + scrollBar, 2 * width())); // a long name is read whole
    view()->installEventFilter(this);                                     // it hears of keys before Qt's own filter
    QComboBox::showPopup();
}

// Qt closes the list when it only asks whether a key is a shortcut. The key itself would then go to the pop-up that the
// box is in: Escape would close that, too, and Enter press its button.
bool CComboBox::eventFilter(QObject* list, QEvent* event)
{
    const bool isAsked = event->type() == QEvent::ShortcutOverride;
    if (!isAsked && event->type() != QEvent::KeyPress) return QComboBox::eventFilter(list, event);
    const auto& key = static_cast<const QKeyEvent&>(*event);
    const bool closes = key.matches(QKeySequence::Cancel) || key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    if (!closes) return QComboBox::eventFilter(list, event);
    QKeyEvent question(QEvent::ShortcutOverride, key.key(), key.modifiers(), key.text());
    if (!isAsked) list->parent()->eventFilter(list, &question);
    event->accept();
    return true;
}

void CComboBox::paintEvent(QPaintEvent*)
{
    QStylePainter painter(this);
    QStyleOptionComboBox option;
    initStyleOption(&option);
    const QRect room = style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxEditField, this);
    option.currentText = fontMetrics().elidedText(option.currentText, Qt::ElideRight, room.width());
    painter.drawComplexControl(QStyle::CC_ComboBox, option);
    if (currentIndex() >= 0) return painter.drawControl(QStyle::CE_ComboBoxLabel, option);
    painter.setPen(QGuiApplication::palette().color(QPalette::PlaceholderText)); // style sheets change the own one
    painter.drawText(room, Qt::AlignVCenter, fontMetrics().elidedText(placeholderText(), Qt::ElideRight, room.width()));
}

} // namespace KestGUIToolkit
