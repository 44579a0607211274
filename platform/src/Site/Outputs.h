// What a device switches: the alarm outputs that are wired to it, and the siren and the light that it has itself.
#pragma once
#include <string>
#include <vector>

namespace site {

class JsonNode;

struct Output {
    std::string id, name; // several may have one name
    bool isOn = false;
    bool isRemoved = false; // it can still be asked for, but neither read nor switched
};
struct OutputStore {
    std::vector<Output> outputs;
    bool isSirenOn = false, isLightOn = false;

    Output* Find(const std::string& id); // null when unknown
};
OutputStore ReadOutputStore(const JsonNode& node); // throws std::runtime_error with the place and the reason

void AddOutput(const std::string& deviceID, const Output& output); // both are told by Site::changed
void RemoveOutput(const std::string& deviceID, const std::string& outputID);

} // namespace site
