#pragma once
#include <QLine>
#include <QVector>
#include <deque>

namespace KestPlayWindow {

class SoundLevels { // how loud it has been lately, as bars from the left edge; once they fill 7/8 they move on
public:
    void SetWidth(int pixels) { m_capacity = size_t(pixels / 8 * 7 / distance); }
    void Add(float level) // half as long as its bar, in pixels
    {
        while (!m_levels.empty() && m_levels.size() >= m_capacity) m_levels.pop_front();
        m_levels.push_back(level);
    }
    void Clear() { m_levels.clear(); }
    QVector<QLine> GetBars(int middle) const // the oldest first
    {
        QVector<QLine> bars;
        for (const float level : m_levels) {
            const int x = bars.size() * distance;
            bars += {x, int(float(middle) - level), x, int(float(middle) + level)};
        }
        return bars;
    }
    int GetEnd() const { return int(m_levels.size()) * distance; } // where the next bar will stand

private:
    static constexpr int distance = 3;
    size_t m_capacity = 0;
    std::deque<float> m_levels;
};

} // namespace KestPlayWindow
