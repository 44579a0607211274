// Questions and orders of several headers, under one name: each header has the records of its own.
#pragma once
#include <cstdint>

namespace Featurix {

struct NetworkCap; // StreamKeyCheck.h
struct CheckInfoCfg;
struct ResponseStatus;
struct ManualPersonTrackCap; // PtzAbility.h
struct LockPTZ;

struct ConfigCapXML { // every call waits for the device; false: error is the device SDK's, and both last errors are set
    static bool GetCheckInfoCfg(NetworkCap& ability, uint32_t& error, int userID);
    static bool SetCheckInfoCfg(
        const CheckInfoCfg& info, ResponseStatus&, uint32_t& error, int userID); // 1111: wrong key

    static bool getManualPersonTrackCap(ManualPersonTrackCap& capability, uint32_t& error, int userID);
    static bool SetManualRangingXML(bool on, uint32_t& error, int userID, int channel);
    static bool GetLockPTZXML(LockPTZ& lock, uint32_t& error, int userID, int channel);
};

} // namespace Featurix
