/*
 * Title bar that drags its window: a left press stores the distance from the window's corner to
 * the pointer, and moves with the button held keep that distance, as long as m_moves is set.
 */
#include "KestGUIToolkit/FancyTitle.h"
#include <QMouseEvent>

namespace KestGUIToolkit {

CFancyTitle::CFancyTitle(QWidget* parent) : QFrame(parent) {}

void CFancyTitle::SetOpenWidgetMoveEnable(bool on) { m_moves = on; }

void CFancyTitle::mousePressEvent(QMouseEvent* event)
{
    if (!m_moves || event->button() != Qt::LeftButton) return QFrame::mousePressEvent(event);
    m_grip = event->globalPos() - window()->pos();
}

void CFancyTitle::mouseMoveEvent(QMouseEvent* event)
{
    if (!m_moves || !(event->buttons() & Qt::LeftButton)) return QFrame::mouseMoveEvent(event);
    window()->move(event->globalPos() - m_grip);
}

} // namespace KestGUIToolkit
