#include "ui/Playback/AudioDBDataDelegate.h"
#include <QGuiApplication>
#include <QPalette>

namespace KestPlayWindow {

CAudioDBDataDelegate::CAudioDBDataDelegate(QObject* parent) : CAbstractDrawDelegate(parent)
{
    m_timer.setInterval(50);
    connect(&m_timer, &QTimer::timeout, this, &CAudioDBDataDelegate::OnDrawTimeOut);
}

bool CAudioDBDataDelegate::Attach(QWidget* picture)
{
    if (!CAbstractDrawDelegate::Attach(picture)) return false;
    {
        std::lock_guard lock(m_mutex);
        m_levels.SetWidth(picture->width());
    }
    m_timer.start();
    return true;
}

void CAudioDBDataDelegate::Detach()
{
    m_timer.stop();
    {
        std::lock_guard lock(m_mutex);
        m_levels.Clear();
    }
    CAbstractDrawDelegate::Detach();
}

void CAudioDBDataDelegate::OnDBData(float level)
{
    std::lock_guard lock(m_mutex);
    m_levels.AppendLevel(level);
}

static Mediora::Sharp MakeBar(const QLine& line, const QColor& colour)
{
    Mediora::Sharp bar;
    bar.kind = RectangleShape;
    bar.fill = true;
    bar.color = RefFromColor(colour);
    bar.points = {{line.x1(), line.y1()}, {line.x2() + quorvex::SizeFactor(), line.y2() + 1}};
    return bar;
}

void CAudioDBDataDelegate::OnDrawTimeOut()
{
    if (!m_picture) return;
    SoundLevels levels;
    {
        std::lock_guard lock(m_mutex);
        m_levels.SetWidth(m_picture->width());
        levels = m_levels;
    }
    const int height = m_picture->height();
    const QPalette colours = QGuiApplication::palette();
    Shapes bars;
    for (const QLine& line : levels.GetBars(height / 2)) bars += MakeBar(line, colours.color(QPalette::Link));
    if (bars.isEmpty()) return;
    bars += MakeBar({levels.GetEnd(), 0, levels.GetEnd(), height}, colours.color(QPalette::Text));
    emit SignalDrawDigitalZoom(bars);
}

} // namespace KestPlayWindow
