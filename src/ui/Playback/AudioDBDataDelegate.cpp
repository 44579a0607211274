#include "ui/Playback/AudioDBDataDelegate.h"
#include <QGuiApplication>
#include <QPalette>

namespace KestPlayWindow {

static const int barDistance = 3; // pixels

static size_t CountBars(const QWidget& picture) { return size_t(picture.width() / 8 * 7 / barDistance); }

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
        m_capacity = CountBars(*picture);
    }
    m_timer.start();
    return true;
}

void CAudioDBDataDelegate::Detach()
{
    m_timer.stop();
    {
        std::lock_guard lock(m_mutex);
        m_levels.clear();
    }
    CAbstractDrawDelegate::Detach();
}

void CAudioDBDataDelegate::OnDBData(float level)
{
    std::lock_guard lock(m_mutex);
    while (!m_levels.empty() && m_levels.size() >= m_capacity) m_levels.pop_front();
    m_levels.push_back(level);
}

static Mediora::Sharp Bar(int x, int top, int bottom, const QColor& colour)
{
    Mediora::Sharp bar;
    bar.kind = RectangleShape;
    bar.fill = true;
    bar.color = RefFromColor(colour);
    bar.points = {{x, top}, {x + 1, bottom + 1}};
    return bar;
}

void CAudioDBDataDelegate::OnDrawTimeOut()
{
    if (!m_picture) return;
    const int height = m_picture->height(), middle = height / 2;
    const QPalette colours = QGuiApplication::palette();
    Shapes bars;
    int x = 0;
    {
        std::lock_guard lock(m_mutex);
        m_capacity = CountBars(*m_picture);
        for (const float level : m_levels) {
            bars += Bar(x, int(middle - level), int(middle + level), colours.color(QPalette::Link));
            x += barDistance;
        }
    }
    if (bars.isEmpty()) return;
    bars += Bar(x, 0, height, colours.color(QPalette::Text));
    emit SignalDrawDigitalZoom(bars);
}

} // namespace KestPlayWindow
