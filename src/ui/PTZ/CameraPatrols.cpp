/*
 * Reads, writes and clears the patrols kept in a camera, with one implementation for domes and one
 * for fisheye cameras. Neither holds state, so a call gets the connection it works on, and
 * CameraPatrols::Of can share one object of each. Both translate between the caller's patrols,
 * numbered from 1, and what the device takes: whole records of slots for a dome, single points
 * with preset, dwell and speed for a fisheye.
 */
#include "ui/PTZ/CameraPatrols.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include <algorithm>

namespace KestPlayWindow {

namespace {

class DomePatrols : public CameraPatrols {
    // Drops unused slots and closes the gaps: with slots 1 and 3 in use, the path has two points.
    // The limit is held between 0 and the size of the array, so a negative one gives an empty path
    // and a large one doesn't read beyond the record.
    static CruisePathStruct ToPath(int number, const NET_DVR_CRUISEPOINT_V50& record, int mostPoints)
    {
        CruisePathStruct path{number, {}};
        const size_t count = std::min(size_t(std::max(0, mostPoints)), std::size(record.points));
        for (size_t i = 0; i < count; ++i) {
            const CruiseSlot& slot = record.points[i];
            if (slot.presetNo || slot.flag == 1) path.points.push_back({slot.presetNo, slot.speed, slot.dwell, {}});
        }
        return path;
    }

    static Paths ReadList(const PtzConnection& connection, int count, int mostPoints) // in one request
    {
        Featurix::CPTZPatrolListCfg list;
        if (!connection.stream.getCruiseByKorva(list)) return {};
        std::vector<CruisePathStruct> paths;
        // The result has an entry for each number up to count, even where the list is shorter:
        // with count 8 and 3 patrols listed, 4 to 8 are empty.
        for (size_t i = 0; i < size_t(count); ++i) {
            NET_DVR_CRUISEPOINT_V50 record{};
            CruiseSlot* slot = record.points;
            // A slot takes dwell before speed, a CruisePointStruct speed before dwell. Points that
            // don't fit into the record are dropped.
            if (i < list.patrols.size())
                for (const auto& point : list.patrols[i])
                    if (slot != std::end(record.points)) *slot++ = {point.presetNo, point.dwell, point.speed, 0, {}};
            paths.push_back(ToPath(int(i) + 1, record, mostPoints));
        }
        return paths;
    }

    Paths ReadAll(const PtzConnection& connection, int count, int mostPoints) const override
    {
        const int login = connection.camera.GetUserID(0);
        // No request has been made that could have set an error, so it is set here for the caller
        // to show.
        if (login == -1) {
            Fundo::Error::SetLastError(device::notLoggedIn);
            return {};
        }
        Featurix::DeviceCap capability;
        uint32_t error = 0;
        Featurix::DeviceCap::GetDeviceCapability(capability, error, login);
        if (capability.patrolListByKorva) return ReadList(connection, count, mostPoints);
        std::vector<CruisePathStruct> paths;
        // The next number follows from the paths already read. One failed read gives up the whole
        // result, so the caller never gets a shortened list.
        while (int(paths.size()) < count) {
            const auto path = Read(connection, int(paths.size()) + 1, mostPoints);
            if (!path) return {};
            paths.push_back(*path);
        }
        return paths;
    }

    std::optional<CruisePathStruct> Read(const PtzConnection& connection, int number, int mostPoints) const override
    {
        NET_DVR_CRUISEPOINT_V50 record{};
        record.size = sizeof record;
        if (!connection.stream.getCruise(record, number, 1)) return {};
        return ToPath(number, record, mostPoints);
    }

    // The record starts zeroed and is sent whole, so slots after the last point go out empty.
    // Points beyond the array are left out.
    bool Write(const PtzConnection& connection, const CruisePathStruct& path, int) const override
    {
        NET_DVR_CRUISEPOINT_V50 record{};
        record.size = sizeof record;
        CruiseSlot* slot = record.points;
        for (const CruisePointStruct& point : path.points)
            if (slot != std::end(record.points))
                *slot++ = {uint16_t(point.preset), uint16_t(point.dwell), uint8_t(point.speed), 0, {}};
        return connection.stream.setCruise(record, path.number);
    }

    bool Clear(const PtzConnection& connection, int number, int mostPoints) const override
    {
        for (int point = 1; point <= mostPoints; ++point)
            if (!connection.stream.Cruise(PtzCommand::ClearPatrolPoint, uint8_t(number), uint8_t(point), 1, true))
                return false;
        return true;
    }
};

class FishEyePatrols : public CameraPatrols { // the camera counts patrols, points and presets from 0
    using Records = std::vector<Livecast::FishEyeCruisePathInfo>;

    // Patrol 1 is the record with index 0. Without a record the path is empty, and the first point
    // with no dwell or no speed ends it: dwells of 5, 5, 0, 5 give two points.
    static CruisePathStruct Find(const Records& records, int number)
    {
        CruisePathStruct path{number, {}};
        for (const Livecast::FishEyeCruisePathInfo& record : records) {
            if (record.index != uint32_t(number - 1)) continue;
            for (const Livecast::FishEyeCruisePoint& point : record.points) {
                if (!point.dwell || !point.speed) break; // it ends here
                path.points.push_back({int(point.preset.index) + 1, point.speed, point.dwell, point.preset});
            }
            break;
        }
        return path;
    }

    Paths ReadAll(const PtzConnection& connection, int count, int) const override
    {
        Records records;
        if (!connection.fisheye.GetAllCruisePaths(records, true)) return {};
        std::vector<CruisePathStruct> paths;
        for (int i = 1; i <= count; ++i) paths.push_back(Find(records, i));
        return paths;
    }

    std::optional<CruisePathStruct> Read(const PtzConnection& connection, int number, int) const override
    {
        Records records;
        if (!connection.fisheye.GetAllCruisePaths(records, true)) return {};
        return Find(records, number);
    }

    // Presets and former points are read before anything is removed, since the views of the former
    // points can't be had from the patrol afterwards. A failure after the clearing leaves the
    // patrol empty or partly written.
    bool Write(const PtzConnection& connection, const CruisePathStruct& path, int mostPoints) const override
    {
        std::vector<Livecast::FishEyePresetInfo> presets; // a point has the view of its own
        Records before;
        if (!connection.fisheye.GetAllPresets(presets, true) || !connection.fisheye.GetAllCruisePaths(before, true))
            return false;
        const std::vector<CruisePointStruct> former = Find(before, path.number).points;
        for (const CruisePointStruct& point : former) presets.push_back(point.view); // it stays without its preset
        const int cleared = ClearPoints(connection, path.number, mostPoints);
        if (cleared < mostPoints) // some refuse it where there is no point
            FUNDO_LOG(Error, "RemovePresetFromCurisePt failed. iCuriseNo[%d] iCurisePtNo", path.number);
        // With 4 former points, 3 removals are too few; 4 are enough, even if the fifth was
        // refused.
        if (cleared < int(former.size())) return false; // the others would follow the new ones
        const int patrol = path.number - 1;
        int next = 0;
        for (const CruisePointStruct& point : path.points) {
            const Livecast::FishEyePresetInfo& own = point.view;
            // A view that comes with the point goes to the front, so the search finds it before
            // the camera's preset of the same index. Without zoom there is no such view, and the
            // camera's presets are searched first, then the former points.
            if (own.zoom) presets.insert(presets.begin(), {uint32_t(point.preset - 1), own.pan, own.tilt, own.zoom, 0});
            const auto preset = std::find_if(presets.begin(), presets.end(),
                [&](const Livecast::FishEyePresetInfo& each) { return int(each.index) == point.preset - 1; });
            // The place isn't used up, so the patrol has no gap: if the second of three presets is
            // missing, the third is written as point 1, counted from 0.
            if (preset == presets.end()) continue; // cleared meanwhile
            const bool isWritten = connection.fisheye.AddPresetToCruise(patrol, next, *preset, true)
                && connection.fisheye.SetCruisePtDwell(patrol, next, uint8_t(point.dwell), true)
                && connection.fisheye.SetCruisePtSpeed(patrol, next, uint8_t(point.speed), true);
            if (!isWritten) return false;
            ++next;
        }
        return true;
    }

    bool Clear(const PtzConnection& connection, int number, int mostPoints) const override
    {
        return ClearPoints(connection, number, mostPoints) == mostPoints;
    }

    // Goes upwards from point 0, so a result of 3 means that points 0 to 2 were removed and point
    // 3 was refused or is beyond the limit.
    static int ClearPoints(const PtzConnection& connection, int number, int mostPoints) // how many, until a refusal
    {
        int point = 0;
        while (point < mostPoints && connection.fisheye.RemovePresetFromCurisePt(number - 1, point, true)) ++point;
        return point;
    }
};

} // namespace

bool CameraPatrols::HasAny(const PtzConnection& connection)
{
    return connection.device.accessMode != device::cloud
        && connection.camera.GetChannelData().channelKind != device::unrecorded;
}

// Both objects are created at the first call and last until the program ends, so the reference may
// be kept.
const CameraPatrols& CameraPatrols::Of(bool isFishEye)
{
    static const DomePatrols dome;
    static const FishEyePatrols fishEye;
    if (isFishEye) return fishEye;
    return dome;
}

} // namespace KestPlayWindow
