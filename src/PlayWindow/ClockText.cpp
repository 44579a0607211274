#include "PlayWindow/ClockText.h"
#include "PlayWindow/PlainText.h"
#include <QDateTime>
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

QString spanText(int64_t begin, int64_t end, const QString& format)
{
    const QDateTime from = QDateTime::fromSecsSinceEpoch(begin), to = QDateTime::fromSecsSinceEpoch(end);
    const bool isToldAtEnd = ComesTwice(end) && from.offsetFromUtc() == to.offsetFromUtc();
    const auto write = [&](const QDateTime& time, bool withZone) {
        return time.toString(withZone ? format + " t" : format);
    };
    return write(from, ComesTwice(begin) && !isToldAtEnd) + " – " + write(to, ComesTwice(end));
}

QString momentText(const QDateTime& time) { return time.toString("MM/dd HH:mm:ss"); }

QString momentText(const std::string& time)
{
    const QDateTime moment = QDateTime::fromString(QString::fromStdString(time), "yyyy-MM-dd HH:mm:ss");
    return moment.isValid() ? momentText(moment) : plainText(time);
}

} // namespace KestPlayWindow
