#include "PlayWindow/ClockText.h"
#include <QDateTime>
#include <QLocale>
#include <algorithm>
#include <ctime>

namespace KestPlayWindow {

// QDateTime takes a hundred times as long, and lists have thousands. Now and then it finds no name of the zone, while
// another thread asks for the time.
static tm FindLocal(time_t time)
{
    tm local{};
    localtime_r(&time, &local);
    return local;
}

static bool ComesTwice(time_t time)
{
    const auto distances = {-3600, -1800, 1800, 3600}; // by which clocks are set back; half an hour on Lord Howe Island
    return std::any_of(distances.begin(), distances.end(),
        [&](int distance) { return FindLocal(time + distance).tm_gmtoff + distance == FindLocal(time).tm_gmtoff; });
}

static QString Write(int64_t time, const QString& format, bool withZone)
{
    const QString text = QLocale::c().toString(QDateTime::fromSecsSinceEpoch(time), format);
    return withZone ? text + ' ' + FindLocal(time).tm_zone : text;
}

QString ClockText(int64_t time, const QString& format) { return Write(time, format, ComesTwice(time)); }

QString ZoneText(int64_t time) { return ComesTwice(time) ? FindLocal(time).tm_zone : QString(); }

QString SpanText(int64_t begin, int64_t end, const QString& format)
{
    const bool isToldAtEnd = ComesTwice(end) && FindLocal(begin).tm_gmtoff == FindLocal(end).tm_gmtoff;
    return Write(begin, format, ComesTwice(begin) && !isToldAtEnd) + " – " + Write(end, format, ComesTwice(end));
}

QString DateText(int64_t time) { return ClockText(time, "yyyy-MM-dd HH:mm:ss"); }

} // namespace KestPlayWindow
