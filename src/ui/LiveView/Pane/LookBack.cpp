/*
 * Turns a wish to look back into a span to search and a position to play from, by arithmetic on
 * seconds.
 */
#include "ui/LiveView/Pane/LookBack.h"
#include <QDateTime>
#include <algorithm>

namespace KestPlayWindow {

PlaySpan LookBack(int secondsBack, int64_t now)
{
    // At now = 10000, 30 seconds back give begin 2800 and position 9970; 9000 back give 1000 for
    // both.
    const int searched = 2 * 60 * 60;
    return {now - std::max(searched, secondsBack), now, now - secondsBack, secondsBack};
}

PlaySpan LookBack(int secondsBack, const HostTimes& times)
{
    const int64_t position = times.reference - secondsBack;
    return {std::min(times.begin, position), times.end, position, secondsBack};
}

PlaySpan SpanUpTo(int64_t reference, int seconds)
{
    return {reference - seconds, reference, reference - seconds, seconds};
}

PlaySpan DayFrom(int64_t time)
{
    const int downloaded = 5 * 60; // at first
    // A day in local time: with a change of clocks it is not 86400 seconds long.
    const QDate day = QDateTime::fromSecsSinceEpoch(time).date();
    return {day.startOfDay().toSecsSinceEpoch(), day.endOfDay().toSecsSinceEpoch(), time, downloaded};
}

} // namespace KestPlayWindow
