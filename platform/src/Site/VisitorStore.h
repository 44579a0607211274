// Whom the cameras of a device have seen, and when.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <string>
#include <vector>

namespace site {

class JsonNode;
struct Content;

inline constexpr int FirstSdkChannel = 33; // the device SDK counts the channels from here on, the HTTP API from 1

struct Visit {                     // as the device tells it
    std::string channel;           // a number of the SDK
    std::string time, face, scene; // the last two are names of pictures; empty: none
    protocol::PictureRect rect;    // of the face in the scene
};
struct Visitor {
    std::string id, name, sex, phone, picture;
    std::string age, glasses, mask; // as they are seen
    std::vector<Visit> visits;      // the latest first
};

struct VisitorStore {
    static constexpr size_t limit = 100; // of the visits that the device remembers of a person

    std::vector<Visitor> people;
    size_t seldom = 3; // visits, or less: who comes so seldom is found by the search for rare visitors

    int questions = 1; // until the visits of a person are gathered; 0: they never are
    int asked = 0;     // so far
};

// Fills the stores of all devices from the file that makes the site's visitors: each device knows those whom its
// cameras can have seen. Throws std::runtime_error with the place and the reason.
void AddVisitors(const JsonNode& root, Content& content);

} // namespace site
