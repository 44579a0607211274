/*
 * Keeps tags sorted by time while their numbers follow the order of adding; those from JSON are
 * dated in minutes before the moment of loading.
 */
#include "Site/Tags.h"
#include "Site/JsonNode.h"
#include <algorithm>
#include <ctime>

namespace site {

const Tag& Tags::Add(int64_t time, const std::string& name)
{
    // Behind any of the same time, so equals stay in order of adding.
    const auto later =
        std::upper_bound(tags.begin(), tags.end(), time, [](int64_t t, const Tag& tag) { return t < tag.time; });
    ++lastID;
    return *tags.insert(later, {lastID, time, name.empty() ? "Tag " + std::to_string(lastID) : name});
}

Tags ReadTags(const JsonNode& list)
{
    Tags tags;
    for (const JsonNode& item : list.Items())
        tags.Add(std::time(nullptr) - 60L * item["minutesAgo"].Number(0), item["name"].Identifier());
    return tags;
}

} // namespace site
