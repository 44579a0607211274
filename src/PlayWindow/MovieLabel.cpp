/*
 * Lets QLabel paint its own content first, then draws m_text over it inside the same margins, so
 * an empty text leaves a plain label.
 */
#include "PlayWindow/MovieLabel.h"
#include <QPainter>
#include <QStyleOption>

namespace quorvex {

void CMovieLabel::paintEvent(QPaintEvent* event)
{
    QLabel::paintEvent(event);
    if (m_text.isEmpty()) return;

    // The text's own script decides, not the widget's layout: AlignLeft becomes AlignRight for
    // Hebrew.
    const bool rightToLeft = m_text.isRightToLeft();
    const auto aligned = QStyle::visualAlignment(rightToLeft ? Qt::RightToLeft : Qt::LeftToRight, alignment());
    const int direction = rightToLeft ? Qt::TextForceRightToLeft : Qt::TextForceLeftToRight;
    QStyleOption option;
    option.initFrom(this);
    QPainter painter(this);
    style()->drawItemText(&painter, contentsRect().marginsRemoved({margin(), margin(), margin(), margin()}),
        int(aligned) | direction, option.palette, isEnabled(), m_text, foregroundRole());
}

} // namespace quorvex
