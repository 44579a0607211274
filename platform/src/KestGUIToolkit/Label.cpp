/*
 * Label that shortens its text with an ellipsis where room is lacking and then offers the whole
 * text as a hint. ShownText decides for painting and hints alike; if it equals text(), QLabel does
 * the work.
 */
#include "KestGUIToolkit/Label.h"
#include <QHelpEvent>
#include <QPainter>
#include <QStyle>
#include <QTextDocument>
#include <QToolTip>

namespace KestGUIToolkit {

CLabel::CLabel(QWidget* parent) : QLabel(parent) { setTextFormat(Qt::PlainText); }

QSize CLabel::minimumSizeHint() const
{
    QSize size = QLabel::minimumSizeHint();
    // Otherwise a layout could not make the label narrower than its whole text.
    if (!wordWrap()) size.setWidth(qMin(size.width(), fontMetrics().horizontalAdvance(text().left(1) + "\u2026")));
    return size;
}

QString CLabel::ShownText() const
{
    // A negative indent, the default, is no distance and counts as 0.
    const int room = contentsRect().width() - 2 * margin() - qMax(indent(), 0);
    return wordWrap() ? text() : fontMetrics().elidedText(text(), Qt::ElideRight, room);
}

bool CLabel::event(QEvent* event)
{
    if (event->type() != QEvent::ToolTip || !toolTip().isEmpty() || ShownText() == text()) return QLabel::event(event);
    // Converted so that angle brackets in the text are not read as markup.
    QToolTip::showText(static_cast<QHelpEvent*>(event)->globalPos(), Qt::convertFromPlainText(text()), this);
    return true;
}

void CLabel::paintEvent(QPaintEvent* event)
{
    const QString shown = ShownText();
    if (shown == text()) return QLabel::paintEvent(event);
    QPainter painter(this);
    drawFrame(&painter);
    const QRect room = contentsRect().adjusted(margin() + qMax(indent(), 0), margin(), -margin(), -margin());
    style()->drawItemText(&painter, room, int(Qt::AlignLeft | (alignment() & Qt::AlignVertical_Mask)), palette(),
        isEnabled(), shown, foregroundRole());
}

} // namespace KestGUIToolkit
