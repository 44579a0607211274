#pragma once
#include "Livecast/StreamControls.h"
#include "Mediora/Mediora.h"
#include "Site/HostDisk.h"
#include <QImage>
#include <optional>

namespace Livecast {

using PictureType = std::optional<Mediora::SnapshotType>; // none: the one that the user has chosen

// In a new file, named by the time, in ms since 1970. Its path; empty: there is no file, and the last error is set.
std::string SaveSnapshot(const QImage& picture, const std::string& name, int64_t time,
    const std::string& folder = site::GetCaptureFolder(), PictureType type = {});

struct Shot { // what is seen at a moment
    std::string name;
    int64_t time;                  // in ms since 1970
    std::function<QImage()> paint; // on any thread
    PictureType type = {};
};
// Painted and written in the background, after the delay.
void TakeSnapshot(const Shot& shot, int delayMs, const StreamControls::Written& written);

} // namespace Livecast
