// Keeps the settings in a small database in the user's data folder.
#pragma once

struct AttributeConfigInfo;

namespace quorvex {

inline constexpr char kQuorletComponentName[] = "QuorletDetection"; // the database's file, without an ending

// Callable from any thread. False: nothing was read or written, and what was stored before is whole. That is also the
// answer when the database is locked for over a second, damaged, or laid out in another way.
struct AlarmSettingsStore {
    static bool IsAttributeEmpty();                      // readable, and no settings were saved yet
    static bool Load(AttributeConfigInfo& config);       // when none were saved yet, only the cameras change
    static bool Save(const AttributeConfigInfo& config); // the first settings
    static bool SaveAll(const AttributeConfigInfo& config);
};

} // namespace quorvex
