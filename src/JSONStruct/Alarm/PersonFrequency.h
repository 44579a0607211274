// Low-frequency person detection (LFPD): persons who are seen rarely.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

// time is the device's own text, such as 2024-05-01T10:20:30+08:00.
struct LFPDAlarmInfo : IInboundData {
    std::string time;
    int32_t totalMatches = 0;
    std::string LFPDFacelibDataIndex;
    JSON_NAME("LFPD")
    JSON_RECORD(LFPDAlarmInfo, totalMatches, time, LFPDFacelibDataIndex)
};

} // namespace protocol
