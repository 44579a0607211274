// What recorders have recorded of their cameras, and what they can do with it. All times are those of the recorder's
// clock, which may differ from ours.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace site {

class JsonNode;

struct Transcoding { // a resolution that a recorder can change its records to
    int32_t code = 0;
    std::string name;
    int32_t width = 0, height = 0;
    std::vector<int32_t> bitRates, frameRates; // codes; no bit rates: any can be typed
};
struct Recorder {       // of a device
    int clockAhead = 0; // seconds; negative: behind
    int streams = 32;   // most that it sends at the same time
    int playing = 0;    // streams that are in use
    int64_t sent = 0;   // seconds of records, all in all
    int timeLimit = 0;  // seconds after which it wants a playback to pause; 0: none
    bool tags = true, motionSearch = true, lineCrossingSearch = false, intrusionSearch = false, privacyMask = true;
    bool unmasks = true; // for whoever is logged in
    std::vector<Transcoding> transcodings{{19, "HD720p", 1280, 720, {}, {0, 10, 14}},
        {3, "4CIF", 704, 576, {17, 19, 21}, {0, 10, 14}}, {1, "CIF", 352, 288, {11, 13, 15}, {0, 10, 14}}};
};
Recorder ReadRecorder(const JsonNode& node); // throws std::runtime_error with the place and the reason

struct Recording {
    int64_t begin = 0, end = 0; // seconds since 1970
    int32_t type = 0;           // 0 timed, 1 motion, 2 alarm, 6 manual
};
struct Recordings { // of a camera
    // None: one rule has filled the last seven days, the present moment too.
    std::optional<std::vector<Recording>> list;
    std::array<double, 4> mask{}; // left, top, width, height of what is hidden, as fractions of the picture
};
Recordings ReadRecordings(const JsonNode& node); // throws std::runtime_error with the place and the reason

int64_t CameraTime(const std::string& cameraID); // now, in ms since 1970, by the clock of its recorder
bool IsRecording(const std::string& cameraID);   // at present
std::vector<Recording> FindRecordings(const std::string& cameraID, int64_t begin, int64_t end); // the oldest first
// Of each alarm the recorder keeps a picture, whose name tells when it began.
void KeepAlarmPicture(const std::string& cameraID); // of one that begins now
// Of those that began between these times.
std::vector<std::string> FindAlarmPictures(const std::string& cameraID, int64_t begin, int64_t end);
constexpr char alarmPictureFormat[] = "yyyy-MM-dd HH.mm.ss'.jpg'"; // of the name, local time

} // namespace site
