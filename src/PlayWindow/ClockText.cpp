#include "PlayWindow/ClockText.h"
#include "PlayWindow/PlainText.h"
#include <QDateTime>
#include <algorithm>

namespace KestPlayWindow {

static bool ComesTwice(const QDateTime& time)
{
    const auto distances = {-3600, -1800, 1800, 3600}; // by which clocks are set back; half an hour on Lord Howe Island
    return std::any_of(
        distances.begin(), distances.end(), [&](int distance) { return time.addSecs(distance).time() == time.time(); });
}

QString spanText(int64_t begin, int64_t end, const QString& format)
{
    const QDateTime from = QDateTime::fromSecsSinceEpoch(begin), to = QDateTime::fromSecsSinceEpoch(end);
    const bool isToldAtEnd = ComesTwice(to) && from.offsetFromUtc() == to.offsetFromUtc();
    const auto write = [&](const QDateTime& time, bool withZone) {
        return time.toString(withZone ? format + " t" : format);
    };
    return write(from, ComesTwice(from) && !isToldAtEnd) + " – " + write(to, ComesTwice(to));
}

QString momentText(const QDateTime& time) { return time.toString("MM/dd HH:mm:ss"); }

QString momentText(const std::string& time)
{
    const QDateTime moment = QDateTime::fromString(QString::fromStdString(time), "yyyy-MM-dd HH:mm:ss");
    return moment.isValid() ? momentText(moment) : plainText(time);
}

} // namespace KestPlayWindow
