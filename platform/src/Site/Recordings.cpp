/*
 * Tells what was recorded of a camera and when alarms were raised, by the clock of its recorder.
 * FindRecordings either takes the list from the site's file or makes up the last seven days in
 * blocks of three hours, seeded by the camera's id; IsRecording and FindAlarmPictures both build
 * on it. Alarms that are raised while the program runs are kept as mere seconds and merged with
 * the alarm recordings when pictures are asked for.
 */
#include "Site/Recordings.h"
#include "Scenery/Random.h"
#include "Site/JsonNode.h"
#include "Site/Site.h"
#include <QDateTime>
#include <QLocale>
#include <algorithm>
#include <set>

namespace site {

Recorder ReadRecorder(const JsonNode& node)
{
    Recorder recorder;
    recorder.clockAhead = node["clockAhead"].Number(0);
    // Here and below, a missing key keeps the default that Recorder itself sets, so that the
    // defaults stand in one place.
    recorder.streams = node["streams"].Number(recorder.streams);
    recorder.timeLimit = node["timeLimit"].Number(0);
    recorder.tags = node["tags"].Flag(recorder.tags);
    recorder.motionSearch = node["motionSearch"].Flag(recorder.motionSearch);
    recorder.lineCrossingSearch = node["lineCrossingSearch"].Flag(recorder.lineCrossingSearch);
    recorder.intrusionSearch = node["intrusionSearch"].Flag(recorder.intrusionSearch);
    recorder.privacyMask = node["privacyMask"].Flag(recorder.privacyMask);
    recorder.unmasks = node["unmasks"].Flag(recorder.unmasks);
    // The resolutions can only be kept or dropped as a whole: a missing key keeps them.
    if (!node["transcoding"].Flag(true)) recorder.transcodings.clear();
    return recorder;
}

Recordings ReadRecordings(const JsonNode& node)
{
    Recordings recordings;
    // An empty list is not the same as none: with the key there, FindRecordings makes nothing up,
    // even if nothing is in the list.
    if (node["list"].IsThere()) recordings.list.emplace();
    for (const JsonNode& item : node["list"].Items())
        recordings.list->push_back({item["begin"].Number(0), item["end"].Number(0), item["type"].Number(0)});
    const std::vector<JsonNode> mask = node["maskPercent"].Items();
    if (!mask.empty() && mask.size() != 4) node["maskPercent"].Fail("not left, top, width and height");
    // From percent to fractions: 25 becomes 0.25. Without a mask all four stay 0.
    for (size_t i = 0; i < mask.size(); ++i) recordings.mask[i] = mask[i].Number(0) / 100.0;
    return recordings;
}

int64_t CameraTime(const std::string& cameraID)
{
    const kest7310::IElement* element = Site::Instance()->FindElement(cameraID);
    // An unknown camera goes by our own clock.
    const int ahead = element ? Site::Instance()->Get<Recorder>(element->GetDeviceID()).clockAhead : 0;
    return QDateTime::currentMSecsSinceEpoch() + ahead * 1000;
}

bool IsRecording(const std::string& cameraID)
{
    const int64_t now = CameraTime(cameraID) / 1000;
    // FindRecordings cuts a running recording off at the present second and drops what ends at or
    // before the beginning asked for. The range therefore has to start a second earlier, or
    // nothing would ever be running.
    return !FindRecordings(cameraID, now - 1, now + 1).empty();
}

// Every three hours: a timed recording, an event, sometimes a gap, and the timed recording again.
static void AddBlock(std::vector<Recording>& recordings, uint seed, int64_t block, bool hasGaps)
{
    constexpr int minute = 60, length = 180 * minute;
    const int number = int(block);
    // Each draw has a number of its own, what, beside the camera's seed and the number of the
    // block. The fraction is cut off, so a range from 0 to 2 gives 0 or 1 as long as Random stays
    // below 1.
    const auto choose = [&](int what, int from, int to) {
        return int64_t(from + (to - from) * scenery::Random(seed, number, what));
    };
    // One entry is drawn, so motion is three times as likely as a manual recording, and an alarm
    // twice as likely.
    const int32_t events[]{1, 1, 1, 2, 2, 6};
    // With Random between 0 and 1 the event ends 160 minutes into the block at the latest, and a
    // gap adds 15 at most. That is 175 of 180 minutes, so the last recording is never empty.
    const int64_t begin = block * length, event = begin + choose(1, 20 * minute, 140 * minute);
    const int64_t eventEnd = event + choose(2, 3 * minute, 20 * minute);
    const int64_t gap = hasGaps && choose(3, 0, 2) ? choose(4, 2 * minute, 15 * minute) : 0;
    recordings.push_back({begin, event, 0});
    recordings.push_back({event, eventEnd, events[choose(5, 0, int(std::size(events)))]});
    recordings.push_back({eventEnd + gap, begin + length, 0});
}

std::vector<Recording> FindRecordings(const std::string& cameraID, int64_t begin, int64_t end)
{
    constexpr int64_t block = 3 * 3600, kept = 7 * 24 * 3600;
    const int64_t now = CameraTime(cameraID) / 1000;
    std::vector<Recording> recordings;
    // A list from the file is returned in its own order, so it has to be written with the oldest
    // first.
    if (const auto list = Site::Instance()->Get<Recordings>(cameraID).list) {
        recordings = *list;
    } else {
        const uint seed = qHash(QByteArray::fromStdString(cameraID));
        // Blocks are counted from 1970, not from the beginning asked for, so overlapping searches
        // see the same ones. Second 25000 lies in block 2, which starts at 21600. The present
        // block and the one before it get no gaps.
        for (int64_t i = std::max(begin, now - kept) / block; i <= std::min(end, now) / block; ++i)
            AddBlock(recordings, seed, i, i < now / block - 1); // whoever looks back for minutes finds them
        // The first block may reach back beyond the seven days that are kept.
        for (Recording& recording : recordings) recording.begin = std::max(recording.begin, now - kept);
    }
    for (Recording& recording : recordings) recording.end = std::min(recording.end, now); // it is still growing
    // The range is open at both ends: a recording that merely touches it is left out, and so is
    // one that would begin in the future.
    const auto isOutside = [&](const Recording& r) { return r.end <= r.begin || r.end <= begin || r.begin >= end; };
    recordings.erase(std::remove_if(recordings.begin(), recordings.end(), isOutside), recordings.end());
    return recordings;
}

struct Alarms { // of a camera, which it has raised since the start: seconds since 1970
    std::set<int64_t> times;
};

void KeepAlarmPicture(const std::string& cameraID)
{
    const int64_t now = CameraTime(cameraID) / 1000;
    // Times are whole seconds in a set, so two alarms within one second share a picture.
    Site::Instance()->Change<Alarms>(cameraID, [=](Alarms& alarms) { alarms.times.insert(now); });
}

std::vector<std::string> FindAlarmPictures(const std::string& cameraID, int64_t begin, int64_t end)
{
    const int32_t alarm = 2;
    std::set<int64_t> times = Site::Instance()->Get<Alarms>(cameraID).times;
    // Recordings that only overlap the range are entered too; the loop below drops those that
    // began before it.
    for (const Recording& recording : FindRecordings(cameraID, begin, end))
        if (recording.type == alarm) times.insert(recording.begin);
    std::vector<std::string> names;
    // An alarm at the very beginning counts, one at the very end does not.
    for (auto time = times.lower_bound(begin); time != times.end() && *time < end; ++time)
        names.push_back(QLocale::c().toString(QDateTime::fromSecsSinceEpoch(*time), alarmPictureFormat).toStdString());
    return names;
}

} // namespace site
