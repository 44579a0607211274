// What the host remembers of a camera that it steers.
#pragma once
#include "Kest7310/Kest7310.h"
#include <map>

namespace site {

class JsonNode;

struct PtzMemory {
    std::map<kest7310::IPTZState::Item, int> states;
    std::map<int, std::string> presetNames;
    std::map<std::string, uint32_t> cloudPresets; // by name
};

class PtzState final : public kest7310::IPTZState { // any thread
public:
    explicit PtzState(const std::string& cameraID) : m_cameraID(cameraID) {}
    int Get(Item item) const override;
    void Set(Item item, int value) override;
    std::string GetPresetName(int no) const override;
    void SetPresetName(int no, const std::string& name) override;
    void SetCloudPreset(const std::string& name, int no, uint32_t cloudIndex) override;
    uint32_t GetCloudPresetIndex(const std::string& name) const override;

private:
    const std::string m_cameraID;
};

PtzMemory ReadPtzMemory(const JsonNode& node); // names of the presets from 1 on

} // namespace site
