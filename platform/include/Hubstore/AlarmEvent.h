// An alarm as the host raises it, with all that its device tells.
#pragma once
#include "JSONStruct/Alarm/IntelAlarm.h"

namespace hubstore {

struct IntelAlarmEventInfo { // one alarm, copied by value
    std::string deviceID, cameraID;
    int32_t eventType = 0;
    int64_t alarmTime = 0; // seconds since 1970
    std::string cameraName;
    protocol::IntelAlarmInfoStruct alarmInfo;
    protocol::TARNAlarmInfo platformInfo;
};
struct IAlarmEvent { // what signalAlarmEventInfo points to
    virtual ~IAlarmEvent() = default;
    virtual IntelAlarmEventInfo GetAlarmEventInfo() const = 0;
};

} // namespace hubstore
