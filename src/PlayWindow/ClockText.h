#pragma once
#include <QString>

namespace KestPlayWindow {

// From when to when, in seconds since 1970, by the local clock: "12:00 – 13:00". When the clocks are set back, an hour
// comes twice, and its times tell their zone: "02:00 CEST – 02:00 CET".
QString spanText(int64_t begin, int64_t end, const QString& format);

} // namespace KestPlayWindow
