/*
 * Serves the state and the preset names of a steered camera from the PtzMemory that the Site keeps
 * under the camera's id. PtzState itself holds nothing but that id, so several of them for one
 * camera see the same values. The getters share one lookup, and the setters write through
 * Site::Change.
 */
#include "Site/PtzMemory.h"
#include "Site/JsonNode.h"
#include "Site/Site.h"

namespace site {

template <class Map, class Key>
static typename Map::mapped_type Find(const std::string& cameraID, Map PtzMemory::*map, const Key& key)
{
    // Stays 0 or an empty string when the key is unknown.
    typename Map::mapped_type value{};
    Site::Instance()->Change<PtzMemory>(cameraID, [&](const PtzMemory& memory) {
        const auto found = (memory.*map).find(key);
        if (found != (memory.*map).end()) value = found->second;
    });
    return value;
}

int PtzState::Get(Item item) const { return Find(m_cameraID, &PtzMemory::states, item); }

void PtzState::Set(Item item, int value)
{
    Site::Instance()->Change<PtzMemory>(m_cameraID, [&](PtzMemory& memory) { memory.states[item] = value; });
}

std::string PtzState::GetPresetName(int no) const { return Find(m_cameraID, &PtzMemory::presetNames, no); }

void PtzState::SetPresetName(int no, const std::string& name)
{
    Site::Instance()->Change<PtzMemory>(m_cameraID, [&](PtzMemory& memory) { memory.presetNames[no] = name; });
}

void PtzState::SetCloudPreset(const std::string& name, int no, uint32_t cloudIndex)
{
    Site::Instance()->Change<PtzMemory>(m_cameraID, [&](PtzMemory& memory) {
        // The cloud index is kept by name, so the entry of the old name has to go before the
        // preset is renamed; otherwise the old name would still be found.
        memory.cloudPresets.erase(memory.presetNames[no]);
        memory.presetNames[no] = name;
        if (!name.empty()) memory.cloudPresets[name] = cloudIndex;
    });
}

uint32_t PtzState::GetCloudPresetIndex(const std::string& name) const
{
    return Find(m_cameraID, &PtzMemory::cloudPresets, name);
}

PtzMemory ReadPtzMemory(const JsonNode& node)
{
    PtzMemory memory;
    // The size is taken before the new entry exists, so the first name gets number 1.
    for (const JsonNode& name : node.Items()) memory.presetNames[int(memory.presetNames.size()) + 1] = name.Text();
    return memory;
}

} // namespace site
