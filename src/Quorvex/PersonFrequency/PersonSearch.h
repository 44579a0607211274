// What devices know of the persons whom they see seldom (LFPD) or often (HFPD). These functions wait for the device:
// they are for the background and know no widget.
#pragma once
#include "Device/DeviceQuestion.h"
#include "Featurix/PersonSearch.h"

namespace quorvex {

using HFPDSearchTaskInfo = Featurix::LFPDSearchTaskResult::Item; // a person
using HFPDRecordDataInfo = Featurix::HFPDSearchFaceResult::Item; // a capture; its time is for people, its channel
                                                                 // -1 when the camera is gone

// Nothing: the last error tells why.
std::optional<Featurix::LFPDSearchTaskResult> SearchTask(
    const std::string& deviceID, const Featurix::LFPDSearchTaskDescription& page);
bool IsFinished(const Featurix::LFPDSearchTaskResult& page); // else the device still searches, and is to be asked again

// Complete only with a progress of 100: until then the device gathers them, and is to be asked again.
using Captures = Featurix::HFPDSearchFaceResult;
std::optional<Captures> SearchRecordData( // of a person that SearchTask has found
    const std::string& deviceID, const Featurix::LFPDDetailDescription& person);
std::optional<Captures> SearchRecordData( // of the person in an alarm
    const std::string& deviceID, const std::string& recordDataIndex);

} // namespace quorvex
