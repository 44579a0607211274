// Which alarms the dashboard knows, and what becomes of them.
#pragma once
#include "Quorvex/Setup/SettingsColumns.h"
#include "Quorvex/ShowCard/CardContent.h"

namespace quorvex {

struct AlarmKind {
    enum Intake {
        Captures,   // captured faces, nothing else
        Comparison, // a compared face, which gives the kind's card if showCard is on, and whatever targets come with it
        Target,     // people, riders and vehicles, and the faces beside people
        FaceList,   // the same, and faces without any people
        SmartEvent, // what Target lets in, and the event's own target
    };
    int32_t eventType;
    AlarmGroup group;
    Intake intake;
    CardKind card = CardKind::Match;
    bool AttributeConfigInfo::*showCard = nullptr; // the switch for the card; null: there is no card
};

inline constexpr AlarmKind s_alarmKinds[] = {
    {100101, FaceCaptureAlarms, AlarmKind::Captures},
    {100102, FaceCaptureAlarms, AlarmKind::Captures},
    {100103, FaceContrastAlarms, AlarmKind::Comparison, CardKind::Match, &AttributeConfigInfo::ShowComtractSuc},
    {100114, FaceContrastAlarms, AlarmKind::Comparison, CardKind::Failed, &AttributeConfigInfo::ShowComtractFail},
    {100506, FaceContrastAlarms, AlarmKind::Comparison, CardKind::Stranger, &AttributeConfigInfo::ShowStranger},
    {100510, FaceContrastAlarms, AlarmKind::Comparison, CardKind::Match, &AttributeConfigInfo::ShowFaceMonitor},
    {100112, HFPDAlarms, AlarmKind::Comparison, CardKind::Frequent, &AttributeConfigInfo::ShowFrequency},
    {100117, LFPDAlarms, AlarmKind::Comparison},
    {100104, FaceListAlarms, AlarmKind::FaceList},
    {100509, TargetAlarms, AlarmKind::FaceList},
    {100501, TargetAlarms, AlarmKind::Target},
    {100503, TargetAlarms, AlarmKind::Target},
    {100504, TargetAlarms, AlarmKind::Target},
    {100511, TargetAlarms, AlarmKind::Target},
    {901, TargetAlarms, AlarmKind::SmartEvent},
    {904, TargetAlarms, AlarmKind::SmartEvent},
    {1103, TargetAlarms, AlarmKind::SmartEvent},
    {1104, TargetAlarms, AlarmKind::SmartEvent},
    {100001, TargetAlarms, AlarmKind::SmartEvent},
    {100002, TargetAlarms, AlarmKind::SmartEvent},
    {100003, TargetAlarms, AlarmKind::SmartEvent},
    {100004, TargetAlarms, AlarmKind::SmartEvent},
};

inline const AlarmKind* FindAlarmKind(int32_t eventType) // null when unknown
{
    for (const AlarmKind& kind : s_alarmKinds)
        if (kind.eventType == eventType) return &kind;
    return nullptr;
}

} // namespace quorvex
