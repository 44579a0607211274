// Whom the picture of an alarm or a visit shows: recorded pictures of that time show him, too.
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

class Camera;
class Topics;
struct Visit;

struct Sighting {
    int64_t time = 0; // ms since 1970, by the recorder's clock
    std::shared_ptr<const protocol::PicBinary> scene;
    QRectF target;              // there, or a part of it such as a face; in fractions
    bool walks = false;         // else it rides or drives
    std::string sceneName = {}; // of a picture that the devices have, in place of the scene
};

void AddSightings(const std::string& cameraID, const protocol::IntelAlarmInfoStruct& alarm);  // of now
void AddSightings(const Camera& camera, const std::vector<Visit>& visits, Topics& topics);    // those that it saw
std::vector<Sighting> FindSightings(const std::string& cameraID, int64_t begin, int64_t end); // the oldest first

} // namespace site
