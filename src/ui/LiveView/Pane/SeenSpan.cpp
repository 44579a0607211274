#include "ui/LiveView/Pane/SeenSpan.h"
#include <algorithm>

namespace KestPlayWindow {

static int64_t CountRecorded(const Rewindo::PlaybackFiles& files, int64_t begin, int64_t end) // seconds
{
    int64_t recorded = 0;
    for (const Rewindo::CPlaybackFile* file : files) { // in the order of their begins; an alarm may lie within another
        const int64_t first = std::max(begin, file->GetFileBegTime()), last = std::min(end, file->GetFileEndTime());
        if (first >= last) continue;
        recorded += last - first;
        begin = last;
    }
    return recorded;
}

void SeenSpan::Follow(int64_t place, const Rewindo::PlaybackFiles& files)
{
    const int jump = 30; // seconds: more than pass between two calls at any speed that one can choose
    if (CountRecorded(files, std::min(m_place, place), std::max(m_place, place)) > jump) return Choose(place);
    m_place = place;
    m_begin = std::min(m_begin, place);
    m_end = std::max(m_end, place + 1);
}

int64_t SeenSpan::GetEnd(const Rewindo::PlaybackFiles& files) const
{
    int64_t recorded = m_begin + 1;
    for (const Rewindo::CPlaybackFile* file : files) {
        if (file->GetFileBegTime() >= m_end) return std::min(m_end, recorded);
        recorded = std::max(recorded, file->GetFileEndTime());
    }
    return m_end; // newer records may not be known yet
}

} // namespace KestPlayWindow
