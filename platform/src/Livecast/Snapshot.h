#pragma once
#include "Livecast/StreamControls.h"
#include "Site/HostDisk.h"
#include <QImage>

namespace Livecast {

// In a new file of the format that the user has chosen, named by the time, in ms since 1970. Its path; empty: there is
// no file, and the last error is set.
std::string SaveSnapshot(
    const QImage& picture, const std::string& name, int64_t time, const std::string& folder = site::GetCaptureFolder());

struct Shot { // what is seen at a moment
    std::string name;
    int64_t time;                  // in ms since 1970
    std::function<QImage()> paint; // on any thread
};
// Painted and written in the background, after the delay.
void TakeSnapshot(const Shot& shot, int delayMs, const StreamControls::Written& written);

} // namespace Livecast
