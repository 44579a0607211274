#include "PlayWindow/ClockText.h"
#include <QDateTime>
#include <QLocale>
#include <algorithm>
#include <ctime>

namespace KestPlayWindow {

static long FindOffset(time_t time) // from UTC; QDateTime takes a hundred times as long, and lists have thousands
{
    tm local{};
    localtime_r(&time, &local);
    return local.tm_gmtoff;
}

static bool ComesTwice(time_t time)
{
    const auto distances = {-3600, -1800, 1800, 3600}; // by which clocks are set back; half an hour on Lord Howe Island
    return std::any_of(distances.begin(), distances.end(),
        [&](int distance) { return FindOffset(time + distance) + distance == FindOffset(time); });
}

static QString Write(const QDateTime& time, const QString& format, bool withZone)
{
    return QLocale::c().toString(time, withZone ? format + " t" : format);
}

QString ClockText(int64_t time, const QString& format)
{
    return Write(QDateTime::fromSecsSinceEpoch(time), format, ComesTwice(time));
}

QString ZoneText(int64_t time)
{
    return ComesTwice(time) ? QDateTime::fromSecsSinceEpoch(time).timeZoneAbbreviation() : QString();
}

QString SpanText(int64_t begin, int64_t end, const QString& format)
{
    const QDateTime from = QDateTime::fromSecsSinceEpoch(begin), to = QDateTime::fromSecsSinceEpoch(end);
    const bool isToldAtEnd = ComesTwice(end) && from.offsetFromUtc() == to.offsetFromUtc();
    return Write(from, format, ComesTwice(begin) && !isToldAtEnd) + " – " + Write(to, format, ComesTwice(end));
}

QString DateText(int64_t time) { return ClockText(time, "yyyy-MM-dd HH:mm:ss"); }

} // namespace KestPlayWindow
