/*
 * Keeps the presets and patrols of a fisheye camera in the site's memory and not in the stream.
 * Every method here goes through Ask, which refuses a missing camera and otherwise hands the site
 * a small change or reading of FisheyeMemory, so streams with the same camera ID work on the same
 * data.
 */
#include "Livecast/PtzStream.h"
#include "Site/Site.h"
#include <map>

namespace Livecast {

struct FisheyeMemory { // of one camera, by number
    std::map<uint32_t, FishEyePresetInfo> presets;
    std::map<int, std::map<int, FishEyeCruisePoint>> patrols;
};

// Obey may hold references to the caller's arguments, so it has to run before this returns.
static bool Ask(kest7310::ICamera* camera, const char* call, const std::function<void(FisheyeMemory&)>& obey)
{
    if (!camera) return site::Site::Fail(site::noConnection);
    return site::Site::Instance()->Apply(call, camera->GetID(), [&] {
        site::Site::Instance()->Change<FisheyeMemory>(camera->GetID(), obey);
        return true;
    });
}

bool CFishEyePTZCtrlStream::GetAllPresets(std::vector<FishEyePresetInfo>& presets, bool)
{
    return Ask(m_camera, "GetAllPresets", [&](FisheyeMemory& memory) {
        // Cleared only once the call is obeyed; a refused one leaves the caller's list alone.
        presets.clear();
        for (const auto& preset : memory.presets) presets.push_back(preset.second);
    });
}

bool CFishEyePTZCtrlStream::AddPreset(const FishEyePresetInfo& preset)
{
    return Ask(m_camera, "AddPreset", [&](FisheyeMemory& memory) { memory.presets[preset.index] = preset; });
}

bool CFishEyePTZCtrlStream::RemovePreset(const FishEyePresetInfo& preset)
{
    return Ask(m_camera, "RemovePreset", [&](FisheyeMemory& memory) { memory.presets.erase(preset.index); });
}

bool CFishEyePTZCtrlStream::GetAllCruisePaths(std::vector<FishEyeCruisePathInfo>& paths, bool)
{
    return Ask(m_camera, "GetAllCruisePaths", [&](FisheyeMemory& memory) {
        paths.clear();
        // Maps are sorted, so paths and points come by number, not in the order they were added. A
        // patrol that has lost its points is still listed.
        for (const auto& [number, points] : memory.patrols) {
            paths.push_back({uint32_t(number), {}});
            for (const auto& point : points) paths.back().points.push_back(point.second);
        }
    });
}

bool CFishEyePTZCtrlStream::AddPresetToCruise(int patrol, int point, const FishEyePresetInfo& preset, bool)
{
    return Ask(m_camera, "AddPresetToCruise", [&](FisheyeMemory& memory) {
        // Replaces the whole point: dwell and speed have to be set after this, not before.
        memory.patrols[patrol][point] = {preset, 0, 0, {}};
    });
}

bool CFishEyePTZCtrlStream::RemovePresetFromCurisePt(int patrol, int point, bool)
{
    return Ask(
        m_camera, "RemovePresetFromCurisePt", [=](FisheyeMemory& memory) { memory.patrols[patrol].erase(point); });
}

bool CFishEyePTZCtrlStream::SetCruisePtDwell(int patrol, int point, uint8_t dwell, bool)
{
    // A patrol or point that doesn't exist yet is created here, with a default preset.
    return Ask(
        m_camera, "SetCruisePtDwell", [=](FisheyeMemory& memory) { memory.patrols[patrol][point].dwell = dwell; });
}

bool CFishEyePTZCtrlStream::SetCruisePtSpeed(int patrol, int point, uint8_t speed, bool)
{
    return Ask(
        m_camera, "SetCruisePtSpeed", [=](FisheyeMemory& memory) { memory.patrols[patrol][point].speed = speed; });
}

} // namespace Livecast
