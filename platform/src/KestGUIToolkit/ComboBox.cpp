#include "KestGUIToolkit/ComboBox.h"
#include "KestGUIToolkit/PlainTip.h"
#include <QAbstractItemView>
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
    const int scrollBar = 24;
    view()->setMinimumWidth(qMin(view()->sizeHintForColumn(0) + scrollBar, 2 * width())); // a long name is read whole
    QComboBox::showPopup();
}

void CComboBox::paintEvent(QPaintEvent*)
{
    QStylePainter painter(this);
    QStyleOptionComboBox option;
    initStyleOption(&option);
    const QRect room = style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxEditField, this);
    option.currentText = fontMetrics().elidedText(option.currentText, Qt::ElideRight, room.width());
    painter.drawComplexControl(QStyle::CC_ComboBox, option);
    painter.drawControl(QStyle::CE_ComboBoxLabel, option);
}

} // namespace KestGUIToolkit
