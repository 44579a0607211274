#pragma once
#include <QString>

namespace KestPlayWindow {

// From when to when, in seconds since 1970, by the local clock: "12:00 – 13:00". When the clocks are set back, an hour
// comes twice, and its times tell their zone: "02:00 CEST – 02:00 CET".
QString SpanText(int64_t begin, int64_t end, const QString& format);

// A moment by the same clock: "12:00", or "02:00 CEST" in that hour.
QString ClockText(int64_t time, const QString& format);
QString ZoneText(int64_t time); // what it adds: "CEST", or nothing

// The same with its day: "2024-03-05 07:08:09", as cameras write it into their pictures.
QString DateText(int64_t time);

} // namespace KestPlayWindow
