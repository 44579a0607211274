#pragma once

namespace hubstore {
struct IntelAlarmEventInfo;
}

namespace site {

// Whoever was entered in a face library is known from then on, and to all devices: a stranger's alarm, or one of a
// single face, becomes a match, other comparisons tell the person.
void Recognise(hubstore::IntelAlarmEventInfo& event);

} // namespace site
