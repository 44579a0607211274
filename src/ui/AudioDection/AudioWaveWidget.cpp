#include "ui/AudioDection/AudioWaveWidget.h"
#include "PlayWindow/ScreenClass.h"
#include <QPainter>

namespace KestPlayWindow {

void CAudioWaveWidget::onDbCallBack(float fValue)
{
    m_levels.AppendLevel(fValue);
    update();
}

void CAudioWaveWidget::ClearLevels()
{
    m_levels.Clear();
    update();
}

void CAudioWaveWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), palette().window());
    const QVector<QLine> bars = m_levels.GetBars(height() / 2);
    if (bars.isEmpty()) return;
    const int factor = quorvex::SizeFactor();
    painter.setPen(QPen(palette().alternateBase(), factor));
    painter.drawLine(0, height() / 2, width(), height() / 2);
    painter.setPen(QPen(palette().highlight(), factor));
    painter.drawLines(bars);
    painter.setPen(QPen(palette().windowText(), 2 * factor));
    painter.drawLine(m_levels.GetEnd(), 0, m_levels.GetEnd(), height() - 3);
}

} // namespace KestPlayWindow
