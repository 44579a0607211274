#pragma once
#include "PlayWindow/ScreenClass.h"
#include <QLine>
#include <QVector>
#include <deque>

namespace KestPlayWindow {

class SoundLevels { // how loud it has been lately, as bars from the left edge; once they fill 7/8 they move on
public:
    void SetWidth(int pixels) { m_capacity = size_t(pixels / 8 * 7 / Distance()); }
    void AppendLevel(float level) // half as long as its bar, in pixels of a usual screen
    {
        while (!m_levels.empty() && m_levels.size() >= m_capacity) m_levels.pop_front();
        m_levels.push_back(level);
    }
    void Clear() { m_levels.clear(); }
    QVector<QLine> GetBars(int middle) const // the oldest first
    {
        QVector<QLine> bars;
        for (const float level : m_levels) {
            const int x = bars.size() * Distance();
            const float length = level * float(quorvex::SizeFactor());
            bars += {x, int(float(middle) - length), x, int(float(middle) + length)};
        }
        return bars;
    }
    int GetEnd() const { return int(m_levels.size()) * Distance(); } // where the next bar will stand

private:
    static int Distance() { return 3 * quorvex::SizeFactor(); }

    size_t m_capacity = 0;
    std::deque<float> m_levels;
};

} // namespace KestPlayWindow
