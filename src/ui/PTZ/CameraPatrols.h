// The patrols that a camera keeps. Every call waits for the device; what it refuses has no value, or is false, and the
// last error is set.
#pragma once
#include "ui/PTZ/PtzConnection.h"
#include <optional>

namespace KestPlayWindow {

struct CruisePointStruct {
    int preset = 0, speed = 0, dwell = 0; // seconds
    Livecast::FishEyePresetInfo view{};   // of a fisheye camera; none when it is written: that of the preset

    bool operator==(const CruisePointStruct& other) const
    {
        return preset == other.preset && speed == other.speed && dwell == other.dwell;
    }
};
struct CruisePathStruct { // a patrol
    int number = 0;       // from 1
    std::vector<CruisePointStruct> points;
};

class CameraPatrols { // of one kind of cameras
public:
    using Paths = std::optional<std::vector<CruisePathStruct>>;

    virtual ~CameraPatrols() = default;
    virtual Paths ReadAll(const PtzConnection& connection, int count, int mostPoints) const = 0;
    virtual std::optional<CruisePathStruct> Read(const PtzConnection& connection, int number, int mostPoints) const = 0;
    virtual bool Write(const PtzConnection& connection, const CruisePathStruct& path, int mostPoints) const = 0;
    virtual bool Clear(const PtzConnection& connection, int number, int mostPoints) const = 0;

    static bool HasAny(const PtzConnection& connection); // places for them, says the camera's kind
    static const CameraPatrols& Of(bool isFishEye);      // a fisheye's patrols lead through views into its picture
};

} // namespace KestPlayWindow
