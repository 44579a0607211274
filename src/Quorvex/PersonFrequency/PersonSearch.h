// What devices know of the persons whom they see seldom (LFPD) or often (HFPD). These functions wait for the device:
// they are for the background and know no widget.
#pragma once
#include "Featurix/PersonSearch.h"
#include <atomic>
#include <chrono>
#include <optional>

namespace quorvex {

using HFPDSearchTaskInfo = Featurix::LFPDSearchTaskResult::Item; // a person
using HFPDRecordDataInfo = Featurix::HFPDSearchFaceResult::Item; // a capture; its time is for people
using LFPDRecordDataInfo = Featurix::LFPDSearchFaceResult::Item; // the same

struct Patience { // with a device that is not ready
    const std::atomic<bool>& isCancelled;
    std::chrono::milliseconds pause = std::chrono::seconds(1); // between two questions
    std::chrono::milliseconds limit = std::chrono::minutes(1);
};

// Nothing: the last error tells why.
std::optional<Featurix::LFPDSearchTaskResult> SearchTask(
    const std::string& deviceID, const Featurix::LFPDSearchTaskDescription& page, const Patience& patience);
std::optional<std::vector<LFPDRecordDataInfo>> SearchRecordData( // of a person that SearchTask has found
    const std::string& deviceID, const Featurix::LFPDDetailDescription& person, const Patience& patience);
std::optional<std::vector<HFPDRecordDataInfo>> SearchRecordData( // of the person in an alarm
    const std::string& deviceID, const std::string& recordDataIndex, const Patience& patience);

} // namespace quorvex
