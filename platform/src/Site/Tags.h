// The tags that a recorder keeps for a camera: names for moments in its recordings.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace site {

class JsonNode;

struct Tag {
    int id = 0;       // never used again
    int64_t time = 0; // seconds since 1970
    std::string name;
};
struct Tags {
    std::vector<Tag> tags; // by time
    int lastID = 0;

    const Tag& Add(int64_t time, const std::string& name); // without a name it gets one
};
Tags ReadTags(const JsonNode& list); // throws std::runtime_error with the place and the reason

} // namespace site
