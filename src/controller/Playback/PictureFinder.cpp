#include "controller/Playback/PictureFinder.h"

namespace KestPlayWindow {

using FrameEvent = CPlaybackRemoteEvent;

void PictureFinder::Find(time_t second, bool wasReverse, bool isReverse, int further, int due)
{
    m_second = second;
    m_wasReverse = wasReverse;
    m_isReverse = isReverse;
    m_further = further;
    m_due = due;
    m_count = 0;
    m_stage = Counting;
    if (!m_due) m_calls.step();
}

void PictureFinder::GoFurther(int pictures)
{
    if (m_stage == Counting) m_further += pictures;
    else m_left = std::max(1, m_left + pictures);
}

void PictureFinder::Return()
{
    if (IsSearching()) Approach(m_wasReverse, 0, m_calls.seek);
}

void PictureFinder::Cancel()
{
    if (std::exchange(m_stage, Idle) != Idle) m_calls.end();
}

static bool IsOver(const FrameEvent& event) // all has been played
{
    return event.GetState() == FrameEvent::Ended || event.GetState() == FrameEvent::RuleSearchEnded;
}

bool PictureFinder::Take(const FrameEvent& event, time_t second)
{
    const int state = event.GetState();
    const auto& [width, height, bytes, rate, isFraction] = event.GetFiveValues();
    if (state == FrameEvent::StreamInfo && rate > 0 && !isFraction) m_rate = rate;
    if (!IsSearching()) return false;
    if (state == FrameEvent::Stopped || state == FrameEvent::Failed) {
        Cancel();
        return false;
    }
    if (m_stage == Counting) return Count(event, second);
    if (m_stage == Starting && (state == FrameEvent::Started || state == FrameEvent::Positioned)) {
        m_stage = Stepping;
        return GoOn() && state == FrameEvent::Positioned; // after a start there is another player behind the window
    }
    if (m_stage == Starting) return state == FrameEvent::Opening;
    if (IsOver(event)) { // there are fewer pictures: the last one it is
        Start(m_gone, m_calls.start);
        return IsSearching();
    }
    if (state != FrameEvent::SingleFrame) return false;
    --m_left;
    ++m_gone;
    return GoOn();
}

bool PictureFinder::Count(const FrameEvent& event, time_t second)
{
    const int state = event.GetState();
    const bool isOver = IsOver(event); // behind the last second
    if (state != FrameEvent::SingleFrame && !isOver)
        return state == FrameEvent::SwitchesFile || state == FrameEvent::Positioned;
    if (m_due && !isOver) {
        m_second = second;
        if (!--m_due) m_calls.step();
        return true;
    }
    ++m_count;
    if (second == m_second && !isOver) {
        m_calls.step();
        return true;
    }
    if (isOver && m_wasReverse) ++m_count; // the very first moment is only played forwards
    Approach(m_isReverse, m_further, m_calls.start);
    return IsSearching();
}

void PictureFinder::Approach(bool isReverse, int further, const std::function<void(time_t second)>& go)
{
    const int fromBegin = m_wasReverse ? m_count - 1 : m_rate - m_count; // of its second
    m_isReverse = isReverse;
    Start(std::max(0, isReverse ? m_rate - fromBegin : fromBegin) + further, go);
}

void PictureFinder::Start(int pictures, const std::function<void(time_t second)>& go)
{
    m_left = pictures;
    m_gone = 0;
    m_stage = Starting;
    go(m_isReverse ? m_second + 1 : m_second);
}

bool PictureFinder::GoOn()
{
    if (m_left > 0) m_calls.step();
    else Cancel();
    return IsSearching();
}

} // namespace KestPlayWindow
