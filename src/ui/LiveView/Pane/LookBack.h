// Which span is searched, and from when on it is played, when somebody looks back. Times are seconds since 1970, by the
// recorder's clock.
#pragma once
#include <cstdint>

namespace KestPlayWindow {

struct PlaySpan {
    int64_t begin, end, position;
    int64_t length; // how much was looked back: so much is downloaded
};
struct HostTimes { // as a CLiveViewPlaybackPlugin gives them
    int64_t begin, end, reference;
};

PlaySpan LookBack(int secondsBack, int64_t now);            // the last two hours
PlaySpan LookBack(int secondsBack, const HostTimes& times); // before the reference; begins earlier when it must
PlaySpan SpanUpTo(int64_t reference, int seconds);          // exactly these, from their start
PlaySpan DayFrom(int64_t time);                             // all of its day, from then on

} // namespace KestPlayWindow
