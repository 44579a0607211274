// Whoever has raised an alarm, as the alarm's picture shows him: recorded pictures of that time show him, too.
#pragma once
#include "Kest7310/Kest7310.h"
#include <QRectF>
#include <memory>
#include <vector>

namespace protocol {
struct IntelAlarmInfoStruct;
struct PicBinary;
}

namespace site {

struct Sighting {
    int64_t time = 0; // ms since 1970, by the recorder's clock
    std::shared_ptr<const protocol::PicBinary> scene;
    QRectF target;      // there, or a part of it such as a face; in fractions
    bool walks = false; // else it rides or drives
};

void AddSightings(const std::string& cameraID, const protocol::IntelAlarmInfoStruct& alarm);  // of now
std::vector<Sighting> FindSightings(const std::string& cameraID, int64_t begin, int64_t end); // the oldest first

} // namespace site
