/*
 * Collects who or what could be seen at a camera and when, for later searches by time. Alarms add
 * their targets with the present time of the recorder's clock, while visits are put in at their
 * own time. FindSightings searches the list by halves, so whoever adds to it has to keep it sorted
 * by time.
 */
#include "Site/Sightings.h"
#include "JSONStruct/Alarm/IntelAlarm.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include "Site/Tree.h"
#include <QDateTime>
#include <algorithm>

namespace site {

struct Sightings { // of a camera
    std::vector<Sighting> list;
};

static std::vector<Sighting> ListTargets(const protocol::IntelAlarmInfoStruct& alarm, int64_t time)
{
    std::vector<Sighting> targets;
    const auto add = [&](const protocol::AlarmPictureInfo& scene, bool walks) {
        // A target without an area or without the bytes of its scene cannot be shown, so it is
        // skipped.
        if (scene.PictureRectList.empty() || scene.picBinary->data.empty()) return;
        const protocol::PictureRect& area = scene.PictureRectList[0];
        const Sighting target{time, scene.picBinary, {area.x, area.y, area.width, area.height}, walks};
        // Targets whose areas overlap count as one and the first one added stays, so the order of
        // the calls below decides: faces come before bodies.
        const auto isSame = [&](const Sighting& other) { return other.target.intersects(target.target); };
        if (std::none_of(targets.begin(), targets.end(), isSame)) targets.push_back(target); // a face and its body
    };
    add(alarm.FaceContrast.SnapFace.bkPic, true);
    add(alarm.FaceContrast.SnapHuman.bkPic, true);
    add(alarm.VCASmart.bkPic, alarm.VCASmart.TargetType == 1);
    for (const auto& face : alarm.IntelAlarmFaceInfoList) add(face.bkPic, true);
    for (const auto& human : alarm.IntelAlarmHumanInfoList) add(human.bkPic, true);
    for (const auto& rider : alarm.IntelAlarmNonMotorInfoList) add(rider.x.bkPic, false);
    for (const auto& vehicle : alarm.IntelAlarmVehicleInfoList) add(vehicle.bkPic, false);
    return targets;
}

void AddSightings(const std::string& cameraID, const protocol::IntelAlarmInfoStruct& alarm)
{
    const size_t most = 2000;
    // Taken before the change begins, because CameraTime asks the Site itself, and
    // Site::FindElement locks its mutex.
    const std::vector<Sighting> targets = ListTargets(alarm, CameraTime(cameraID));
    Site::Instance()->Change<Sightings>(cameraID, [&](Sightings& known) {
        // Drops the oldest 1000 at once, so that the list is not shifted at every alarm: with 2001
        // entries, 1001 remain before the new ones are added.
        if (known.list.size() > most) known.list.erase(known.list.begin(), known.list.begin() + most / 2);
        known.list.insert(known.list.end(), targets.begin(), targets.end());
    });
}

void AddSightings(const Camera& camera, const std::vector<Visit>& visits, Topics& topics)
{
    // Visits name the channel as text and as the SDK counts it: channel 3 is FirstSdkChannel + 2.
    const std::string channel = std::to_string(FirstSdkChannel + camera.GetChannelNo() - 1);
    for (const Visit& visit : visits) {
        if (visit.channel != channel) continue;
        const int64_t time = QDateTime::fromString(QString::fromStdString(visit.time), Qt::ISODate).toMSecsSinceEpoch();
        const QRectF face(visit.rect.x, visit.rect.y, visit.rect.width, visit.rect.height);
        // Works on the topics that it is given, not through the Site.
        std::vector<Sighting>& list = topics.Get<Sightings>(camera.GetID()).list;
        const auto isLater = [](int64_t moment, const Sighting& sighting) { return moment < sighting.time; };
        // Goes behind those of the same time, which keeps the list sorted even if the visits are
        // not. The scene stays null and the visit's scene name takes its place.
        list.insert(std::upper_bound(list.begin(), list.end(), time, isLater), {time, {}, face, true, visit.scene});
    }
}

std::vector<Sighting> FindSightings(const std::string& cameraID, int64_t begin, int64_t end)
{
    std::vector<Sighting> found;
    Site::Instance()->Change<Sightings>(cameraID, [&](const Sightings& known) {
        const auto isBefore = [](const Sighting& sighting, int64_t time) { return sighting.time < time; };
        const auto first = std::lower_bound(known.list.begin(), known.list.end(), begin, isBefore);
        // Takes in a sighting at the beginning but not one at the end, so ranges that follow one
        // another share none.
        found.assign(first, std::lower_bound(first, known.list.end(), end, isBefore));
    });
    return found;
}

} // namespace site
