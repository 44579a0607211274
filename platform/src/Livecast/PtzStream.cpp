/*
 * Translates the calls of a camera's control stream into actions on a Dome. Ask names the order
 * with its arguments and hands over a function, which does the work on the dome and tells whether
 * it succeeded. No state is kept here: views, presets, patrols, patterns and what is running
 * belong to the dome. Positions are converted on the way, from 255ths, thousandths or tenths,
 * depending on the call. Some of the later calls also report failures as codes, which Error
 * fetches after the order.
 */
#include "Livecast/PtzStream.h"
#include "Site/Dome.h"
#include "Site/Site.h"
#include <algorithm>
#include <cmath>
#include <cstring>

namespace Livecast {

using site::Dome;
using site::DomeOrder;

// Without a camera the order fails with noConnection and obey isn't called. Many callers let obey
// write to their variables by reference, so it must have run before this returns.
static bool Ask(kest7310::ICamera* camera, const DomeOrder& order, const std::function<bool(Dome&)>& obey)
{
    return camera ? site::AskDome(order, camera->GetID(), obey) : site::Site::Fail(site::noConnection);
}

bool CPTZCtrlStream::Control(uint32_t command, bool stop, int speed)
{
    return Ask(m_camera, {stop ? "ControlStop" : "Control", command, speed},
        [=](Dome& dome) { return dome.Steer(command, stop, speed); });
}

bool CPTZCtrlStream::Control(const std::string& cloudSession, uint32_t command, bool stop, int speed)
{
    const kest7310::ICamera* camera = m_camera;
    // Without a camera this is false too, so the cloud call fails with notSupported where the
    // plain one says noConnection.
    const bool isCloud = camera && camera->GetDeviceData().accessMode == 1;
    return isCloud && !cloudSession.empty() ? Control(command, stop, speed) : site::Site::Fail(site::notSupported);
}

bool CPTZCtrlStream::Control(const tagKB3DPTZCONTROL* frame, bool stop)
{
    const NET_DVR_POINT_FRAME same{frame->startX, frame->startY, frame->endX, frame->endY, 0};
    // Zooming in is done in one order, so there is nothing to stop, and stopping always succeeds.
    return stop || SelZoomIn(&same);
}

bool CPTZCtrlStream::SelZoomIn(const NET_DVR_POINT_FRAME* frame)
{
    return Ask(m_camera, {"SelZoomIn"}, [&](Dome& dome) {
        // Positions in the frame are 255ths: 51 becomes .2 of the present view.
        const auto part = [](int32_t place) { return place / 255.; };
        return dome.Fill(
            dome.Look().view, part(frame->startX), part(frame->startY), part(frame->endX), part(frame->endY));
    });
}

bool CPTZCtrlStream::ManualTrack(float x1, float y1, float x2, float y2, int kind)
{
    std::string other; // dome, which turns to what this camera sees
    site::View seen;
    // Kind 0 makes this dome itself follow. Otherwise this first order only learns the other
    // dome's name and the view that the fractions refer to, and fails if there is none to turn.
    // The other dome gets its order once this one is over, not from within it.
    const bool isDone = Ask(m_camera, {"ManualTrack", 0, kind}, [&](Dome& dome) {
        if (!kind) return dome.Follow(x1, y1, x2, y2);
        other = dome.turns;
        seen = dome.Look().view;
        return !other.empty();
    });
    if (!isDone || !kind) return isDone;
    return site::AskDome({"ManualTrack", 0, kind}, other, [&](Dome& dome) { return dome.Fill(seen, x1, y1, x2, y2); });
}

bool CPTZCtrlStream::RegionalExposure(int x1, int y1, int x2, int y2)
{
    return Ask(m_camera, {"RegionalExposure"}, [=](Dome& dome) {
        // From thousandths: 250 becomes .25.
        dome.Expose(x1 / 1000., y1 / 1000., x2 / 1000., y2 / 1000.);
        return true;
    });
}

static bool Focus(kest7310::ICamera* camera, const char* call)
{
    return Ask(camera, {call}, [](Dome& dome) {
        dome.Focus();
        return true;
    });
}
bool CPTZCtrlStream::RegionalFocus(int, int, int, int) { return Focus(m_camera, "RegionalFocus"); }
bool CPTZCtrlStream::FocusOnePush() { return Focus(m_camera, "FocusOnePush"); }

static bool DoPreset(Dome& dome, uint32_t command, uint32_t number)
{
    switch (command) {
    // Replaces only the view, so an existing preset keeps its name.
    case PtzCommand::SetPreset: dome.presets[number].view = dome.Look().view; return true;
    case PtzCommand::ClearPreset: dome.presets.erase(number); return true; // also when another client has done so
    case PtzCommand::CallPreset: return dome.GoTo(number);
    default: return false;
    }
}

bool CPTZCtrlStream::Preset(uint32_t command, uint32_t presetNo)
{
    return Ask(m_camera, {"Preset", command, int(presetNo)}, [=](Dome& dome) {
        // Calling this number opens the menu; setting or clearing it is treated as with any other
        // preset.
        const bool isMenu = presetNo == PtzCommand::menuPreset && command == PtzCommand::CallPreset;
        return isMenu ? dome.Steer(PtzCommand::Menu, false, 1) : DoPreset(dome, command, presetNo);
    });
}

bool CPTZCtrlStream::PresetPlinq(uint32_t command, uint32_t& cloudIndex)
{
    return Ask(m_camera, {"PresetPlinq", command, int(cloudIndex)}, [&](Dome& dome) {
        const uint32_t first = 1001; // the cloud counts for itself
        // Only setting picks a number and hands it back; the other commands use the one given. It
        // is one above the highest, but at least 1001: presets 1 and 2 lead to 1001, presets 1 and
        // 1004 to 1005.
        if (command == PtzCommand::SetPreset)
            cloudIndex = dome.presets.empty() ? first : std::max(first, dome.presets.rbegin()->first + 1);
        return DoPreset(dome, command, cloudIndex);
    });
}

static std::array<uint16_t, 3> Round(const site::View& view) // as the records tell it
{
    // Tenths, rounded: 12.34 becomes 123. SetPresetName compares with the same rounding, so what
    // it accepts as unchanged depends on this.
    return {uint16_t(std::lround(view.pan * 10)), uint16_t(std::lround(view.tilt * 10)),
        uint16_t(std::lround(view.zoom * 10))};
}

bool CPTZCtrlStream::GetPresetName(NET_DVR_PRESET_NAME* presets, int count, bool)
{
    return Ask(m_camera, {"GetPresetName", 0, count}, [=](Dome& dome) {
        for (int i = 0; i < count; ++i) {
            // Clears the whole record first, so numbers without a preset go out with an empty name
            // and zeros, and a name shorter than the field ends with a zero byte.
            NET_DVR_PRESET_NAME& record = presets[i] = {};
            record.size = sizeof record;
            record.presetNo = uint16_t(i + 1);
            const auto preset = dome.presets.find(record.presetNo);
            if (preset == dome.presets.end()) continue;
            const std::string& name = preset->second.name;
            std::memcpy(record.name, name.data(), std::min(name.size(), sizeof record.name));
            const auto [pan, tilt, zoom] = Round(preset->second.view);
            record.pan = pan, record.tilt = tilt, record.zoom = zoom;
        }
        return true;
    });
}

bool CPTZCtrlStream::SetPresetName(const NET_DVR_PRESET_NAME* presets, int count)
{
    return Ask(m_camera, {"SetPresetName", 0, presets->presetNo}, [=](Dome& dome) {
        for (int i = 0; i < count; ++i) {
            const NET_DVR_PRESET_NAME& record = presets[i];
            Dome::Preset& preset = dome.presets[record.presetNo];
            preset.name.assign(record.name, std::find(record.name, std::end(record.name), '\0'));
            const std::array<uint16_t, 3> sent{record.pan, record.tilt, record.zoom};
            // All zeros stand for the view the dome has now. Values equal to what GetPresetName
            // told leave the view alone, so that renaming doesn't round it: a pan of 12.34 goes
            // out as 123 and stays 12.34 when 123 comes back, while 130 makes it 13.
            if (sent == std::array<uint16_t, 3>{}) preset.view = dome.Look().view;
            else if (sent != Round(preset.view))
                preset.view = {{record.pan / 10., record.tilt / 10.}, record.zoom / 10.};
        }
        return true;
    });
}

bool CPTZCtrlStream::Cruise(uint32_t command, uint8_t patrol, uint8_t point, uint16_t, bool)
{
    return Ask(m_camera, {"Cruise", command, patrol}, [=](Dome& dome) {
        auto& points = dome.patrols[patrol];
        switch (command) {
        case PtzCommand::ClearPatrolPoint:
            if (point >= 1 && point <= points.size()) points[point - 1] = {}; // the others keep their numbers
            return true;
        case PtzCommand::RunPatrol: return dome.Patrol(patrol);
        case PtzCommand::StopPatrol: dome.StopRound("Patrol " + std::to_string(patrol)); return true;
        default: return false;
        }
    });
}

bool CPTZCtrlStream::getCruise(NET_DVR_CRUISEPOINT_V50& patrol, long patrolNo, int)
{
    return Ask(m_camera, {"getCruise", 0, int(patrolNo)}, [&](Dome& dome) {
        patrol = {};
        patrol.size = sizeof patrol;
        const auto& points = dome.patrols[int(patrolNo)];
        const size_t count = std::min(points.size(), std::size(patrol.points)); // the record has no room for more
        // The slots after these stay zero, and setCruise leaves such slots out.
        for (size_t i = 0; i < count; ++i)
            patrol.points[i] = {uint16_t(points[i].preset), uint16_t(points[i].dwell), uint8_t(points[i].speed), 0, {}};
        return true;
    });
}

bool CPTZCtrlStream::setCruise(const NET_DVR_CRUISEPOINT_V50& patrol, int patrolNo)
{
    return Ask(m_camera, {"setCruise", 0, patrolNo}, [&](Dome& dome) {
        auto& points = dome.patrols[patrolNo];
        points.clear();
        // Empty slots are dropped and the later ones move up: presets 5, 0, 7 make two points.
        // Clearing a point in Cruise keeps its slot instead.
        for (const CruiseSlot& slot : patrol.points)
            if (slot.presetNo) points.push_back({slot.presetNo, slot.dwell, slot.speed});
        return true;
    });
}

bool CPTZCtrlStream::getCruiseByKorva(Featurix::CPTZPatrolListCfg& patrols)
{
    return Ask(m_camera, {"getCruiseByKorva"}, [&](Dome& dome) {
        patrols.patrols.clear();
        for (const auto& [number, points] : dome.patrols) {
            if (number < 1) continue;
            // The place in the list is the number less one, so gaps become empty lists: patrols 1
            // and 3 give three, the second empty. This needs the numbers in rising order, as a
            // smaller size would cut off lists already filled.
            patrols.patrols.resize(size_t(number));
            for (const Dome::PatrolPoint& point : points)
                patrols.patrols.back().push_back({uint16_t(point.preset), uint16_t(point.dwell), uint8_t(point.speed)});
        }
        return true;
    });
}

bool TrackEx(kest7310::ICamera* camera, uint32_t command, int pattern)
{
    return Ask(camera, {"TrackEx", command, pattern}, [=](Dome& dome) {
        switch (command) {
        case PtzCommand::RecordPattern: dome.Record(pattern); return true;
        // Recording 0 ends it, whatever pattern was passed.
        case PtzCommand::EndPatternRecord: dome.Record(0); return true;
        case PtzCommand::RunPattern: return dome.Pattern(pattern);
        case PtzCommand::StopPattern: dome.StopRound("Pattern"); return true;
        case PtzCommand::DeletePattern: dome.patterns.erase(pattern); return true;
        case PtzCommand::DeleteAllPatterns: dome.patterns.clear(); return true;
        default: return false;
        }
    });
}
// The namespace is needed: inside the class the bare name finds this method and not the function
// above.
bool CPTZCtrlStream::TrackEx(uint32_t command, int pattern) { return Livecast::TrackEx(m_camera, command, pattern); }

bool CPTZCtrlStream::ResetLens()
{
    return Ask(m_camera, {"ResetLens"}, [](Dome& dome) {
        dome.ResetLens();
        return true;
    });
}

bool CPTZCtrlStream::OneTouchCurise(bool on)
{
    return Ask(m_camera, {"OneTouchCurise", 0, on}, [on](Dome& dome) {
        if (on) return dome.PatrolPresets("One-touch patrol");
        dome.StopRound("One-touch patrol");
        return true;
    });
}

bool CPTZCtrlStream::OneTouchLightHouse(bool on, int seconds)
{
    return Ask(m_camera, {"OneTouchLightHouse", 0, seconds}, [=](Dome& dome) {
        dome.Park(on ? seconds : 0);
        return true;
    });
}

static bool Knows(kest7310::ICamera* camera, const char* call)
{
    // Supported is what AskDome lets through: the function does nothing, so only a refused order
    // or a missing camera gives false.
    return Ask(camera, {call}, [](Dome&) { return true; });
}
bool CPTZCtrlStream::IsSupportRegionalExposure() { return Knows(m_camera, "IsSupportRegionalExposure"); }
bool CPTZCtrlStream::IsSupportRegionalFocus() { return Knows(m_camera, "IsSupportRegionalFocus"); }
bool CPTZCtrlStream::SupportSynchronizeFOV() { return Knows(m_camera, "SupportSynchronizeFOV"); }

// What is only on or off, under the name that the picture shows.
static bool Switch(kest7310::ICamera* camera, const char* call, const char* name, bool on)
{
    return Ask(camera, {call, 0, on}, [=](Dome& dome) {
        dome.Switch(name, on);
        return true;
    });
}
static int IsOn(kest7310::ICamera* camera, const char* call, const char* name) // -1 unknown
{
    bool isOn = false;
    const bool isKnown = Ask(camera, {call}, [&](Dome& dome) {
        // The name is the key here, so it must be spelled as in the matching Switch call.
        isOn = dome.running.count(name) > 0;
        return true;
    });
    return isKnown ? isOn : -1;
}
// Reads the last device error, so it has to be called before another order can replace it.
static uint32_t Error(bool isDone) { return isDone ? 0 : uint32_t(site::Site::LastDeviceError().code); }

bool CPTZCtrlStream::SetSynchronizeFOV(bool on)
{
    return Switch(m_camera, "SetSynchronizeFOV", "Same field of view", on);
}
bool CPTZCtrlStream::SetManualFaceSnap(bool on) { return Switch(m_camera, "SetManualFaceSnap", "Face capture", on); }
bool CPTZCtrlStream::GetManualFaceSnap(bool& on)
{
    // Unknown gives off and false, so the caller must look at the result before using on.
    const int state = IsOn(m_camera, "GetManualFaceSnap", "Face capture");
    on = state == 1;
    return state >= 0;
}
static const char* const linkage = "Dome waits for clicks";
bool CPTZCtrlStream::SetLinkageStatus(bool on)
{
    return Ask(m_camera, {"SetLinkageStatus", 0, on}, [=](Dome& dome) {
        // Only a dome that turns another can wait for clicks; for others nothing is switched and
        // the order fails.
        if (!dome.turns.empty()) dome.Switch(linkage, on);
        return !dome.turns.empty();
    });
}
int CPTZCtrlStream::GetLinkageStatus()
{
    int state = -1;
    Ask(m_camera, {"GetLinkageStatus"}, [&](Dome& dome) {
        // Stays -1 if the order doesn't get through or the dome turns no other.
        if (!dome.turns.empty()) state = dome.running.count(linkage) > 0;
        return state >= 0;
    });
    return state;
}

int CPTZCtrlStream::GetManualDeicingStatus(uint32_t& error)
{
    const int state = IsOn(m_camera, "GetManualDeicingStatus", "Lens heater");
    error = Error(state >= 0);
    return state;
}
int CPTZCtrlStream::GetManualPTDeicingStatus(uint32_t& error)
{
    const int state = IsOn(m_camera, "GetManualPTDeicingStatus", "Pan-tilt heater");
    error = Error(state >= 0);
    return state;
}
int CPTZCtrlStream::SetManualDeicingStatus(bool on)
{
    const uint32_t error = Error(Switch(m_camera, "SetManualDeicingStatus", "Lens heater", on));
    // 0 is done. The codes 3001 and 3003 go through as they are, any other failure becomes -1.
    return !error || error == 3001 || error == 3003 ? int(error) : -1;
}
bool CPTZCtrlStream::SetManualPTDeicingStatus(uint32_t& error, bool on)
{
    error = Error(Switch(m_camera, "SetManualPTDeicingStatus", "Pan-tilt heater", on));
    return !error;
}

int CPTZCtrlStream::GetAutomaticCruiseState(uint32_t& error)
{
    int state = -1;
    error = Error(Ask(m_camera, {"GetAutomaticCruiseState"}, [&](Dome& dome) {
        state = dome.GetLockTime() > 0;
        return true;
    }));
    return state;
}

bool CPTZCtrlStream::SetAutomaticCruise(uint32_t& error, int& lockTime)
{
    const bool isDone = Ask(m_camera, {"SetAutomaticCruise"}, [&](Dome& dome) {
        lockTime = dome.GetLockTime();
        // Starts the round only when the lock time is 0. Otherwise it stops the round and still
        // reports success, so lockTime tells the caller which of the two was done.
        if (!lockTime) return dome.PatrolPresets("Automatic cruise");
        dome.StopRound("Automatic cruise");
        return true;
    });
    error = Error(isDone);
    return isDone;
}

} // namespace Livecast
