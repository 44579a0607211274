/*
 * Breaks a label's text into lines for its present width. Asking for size and painting both go
 * through Break, the first with a limit of five lines, the second with as many as the height
 * holds.
 */
#include "Quorvex/ShowCard/TextLines.h"
#include <QPainter>
#include <QResizeEvent>
#include <QStyle>
#include <QTextLayout>

namespace quorvex {

QStringList TextLines::Break(int most) const
{
    const int width = Room().width();
    const auto fits = [&] { return fontMetrics().elidedText(text(), Qt::ElideRight, width) == text(); };
    if (most < 2 || width <= 0 || fits()) return {text()};
    QStringList lines;
    QTextLayout layout(text(), font());
    layout.beginLayout();
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        line.setLineWidth(width);
        const bool isLast = lines.size() + 1 == most;
        // The last line allowed takes all the remaining text, not just its own part, so that
        // elidedText finds it too long and adds the ellipsis.
        const QString rest = text().mid(line.textStart(), isLast ? -1 : line.textLength()).trimmed();
        lines += fontMetrics().elidedText(rest, Qt::ElideRight, width);
        if (isLast) break;
    }
    layout.endLayout();
    return lines;
}

QSize TextLines::sizeHint() const
{
    const int furtherLines = Break(5).size() - 1;
    return CLabel::sizeHint() + QSize(0, furtherLines * fontMetrics().lineSpacing());
}

void TextLines::resizeEvent(QResizeEvent* event)
{
    CLabel::resizeEvent(event);
    // The hint depends on the width, so layouts must ask again when that changes. A change of
    // height alone doesn't matter.
    if (event->size().width() != event->oldSize().width()) updateGeometry();
}

void TextLines::paintEvent(QPaintEvent* event)
{
    const QFontMetrics metrics = fontMetrics();
    // Adding the descent lets a slightly low room hold one more line: with 38 pixels, a spacing of
    // 20 and a descent of 4 it is 42 / 20 = 2.
    const QStringList lines = Break((Room().height() + metrics.descent()) / metrics.lineSpacing());
    if (lines.size() < 2) return CLabel::paintEvent(event);
    QPainter painter(this);
    drawFrame(&painter);
    style()->drawItemText(&painter, Room(), int(Qt::AlignLeft | (alignment() & Qt::AlignVertical_Mask)), palette(),
        isEnabled(), lines.join('\n'), foregroundRole());
}

} // namespace quorvex
