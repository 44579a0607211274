// What a device or a camera can do, as it tells it: a text for each record of Featurix, by its name.
#pragma once
#include <map>
#include <string>

namespace site {

class JsonNode;

struct Abilities {
    std::map<std::string, std::string> texts;
};
Abilities ReadAbilities(const JsonNode& node);

} // namespace site
