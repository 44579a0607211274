// Which alarms the dashboard knows, and what becomes of them.
#pragma once
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include "Quorvex/ShowCard/CardContent.h"

namespace quorvex {

struct AlarmKind {
    enum Group { FaceContrast, HFPD, FaceCapture, Targets, FaceList, LFPD, GroupCount }; // let through together
    enum Intake {
        Captures,   // of faces, nothing else
        Comparison, // of a face: the card below when its setting is on, and whatever targets come with it
        Target,     // people, riders and vehicles, and faces that belong to none of them
        SmartEvent, // what Target lets in, and the event's own target
    };
    int32_t eventType;
    Group group;
    Intake intake;
    CardKind card = CardKind::Match;
    bool AttributeConfigInfo::*showCard = nullptr; // null: none
};

inline constexpr AlarmKind s_alarmKinds[] = {
    {100101, AlarmKind::FaceCapture, AlarmKind::Captures},
    {100102, AlarmKind::FaceCapture, AlarmKind::Captures},
    {100103, AlarmKind::FaceContrast, AlarmKind::Comparison, CardKind::Match, &AttributeConfigInfo::ShowComtractSuc},
    {100114, AlarmKind::FaceContrast, AlarmKind::Comparison, CardKind::Failed, &AttributeConfigInfo::ShowComtractFail},
    {100506, AlarmKind::FaceContrast, AlarmKind::Comparison, CardKind::Stranger, &AttributeConfigInfo::ShowStranger},
    {100510, AlarmKind::FaceContrast, AlarmKind::Comparison, CardKind::Match, &AttributeConfigInfo::ShowFaceMonitor},
    {100112, AlarmKind::HFPD, AlarmKind::Comparison, CardKind::Frequent, &AttributeConfigInfo::ShowFrequency},
    {100117, AlarmKind::LFPD, AlarmKind::Comparison},
    {100104, AlarmKind::FaceList, AlarmKind::Target},
    {100509, AlarmKind::Targets, AlarmKind::Target},
    {100501, AlarmKind::Targets, AlarmKind::Target},
    {100503, AlarmKind::Targets, AlarmKind::Target},
    {100504, AlarmKind::Targets, AlarmKind::Target},
    {100511, AlarmKind::Targets, AlarmKind::Target},
    {901, AlarmKind::Targets, AlarmKind::SmartEvent},
    {904, AlarmKind::Targets, AlarmKind::SmartEvent},
    {1103, AlarmKind::Targets, AlarmKind::SmartEvent},
    {1104, AlarmKind::Targets, AlarmKind::SmartEvent},
    {100001, AlarmKind::Targets, AlarmKind::SmartEvent},
    {100002, AlarmKind::Targets, AlarmKind::SmartEvent},
    {100003, AlarmKind::Targets, AlarmKind::SmartEvent},
    {100004, AlarmKind::Targets, AlarmKind::SmartEvent},
};

inline const AlarmKind* FindAlarmKind(int32_t eventType) // null when unknown
{
    for (const AlarmKind& kind : s_alarmKinds)
        if (kind.eventType == eventType) return &kind;
    return nullptr;
}

} // namespace quorvex
