// Keeps the settings in a small database in the user's data folder.
#pragma once
#include <vector>

struct AttributeConfigInfo;
struct QuorletCameraInfo;

namespace quorvex {

inline constexpr char kQuorletComponentName[] = "QuorletDetection"; // the database's file, without an ending

struct StoreResult {
    enum Obstacle {
        None,
        Locked, // by another program
        Damaged,
        Newer, // laid out in another way; further columns do no harm
        DriveFull,
        NoAccess,
        IsFolder, // where their file should be
    } obstacle;
    explicit operator bool() const { return obstacle == None; } // else nothing was read or written
};

// Callable from any thread. What was stored stays whole when saving fails. Saving puts a damaged file aside, under
// another name, and begins a new one. The site's first cameras are stored beside the choice of all, which earlier
// versions don't know.
struct AlarmSettingsStore {
    using Cameras = std::vector<QuorletCameraInfo>;
    // These wait for another program so briefly that nobody notices.
    static StoreResult Load(AttributeConfigInfo& config); // unchanged when none were saved yet
    static StoreResult SaveAll(const AttributeConfigInfo& config, const Cameras& site = {});

    // Changes only those of the stored settings that differ between before and config; config gets the result. Waits
    // for another program for a second.
    static StoreResult SaveChanges(
        const AttributeConfigInfo& before, AttributeConfigInfo& config, const Cameras& site = {});

    static bool IsAttributeEmpty(); // no settings were saved yet; false also when nobody can tell
    static bool ClearAttribute();   // the settings but for the cameras
    static bool ClearCameras();
};

} // namespace quorvex
