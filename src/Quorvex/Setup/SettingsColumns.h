// How the settings are stored: the columns of the table "Attribute" behind its first one, in their order. Stored
// tables keep theirs: a new column goes to the end. Whoever walks over all settings walks here.
#pragma once
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include <algorithm>
#include <variant>

namespace quorvex {

enum AlarmGroup { // alarms that a switch lets through together; each kind of AlarmKinds.h is in one group
    FaceContrastAlarms = 1,
    HFPDAlarms = 2,
    FaceCaptureAlarms = 4,
    TargetAlarms = 8,
    FaceListAlarms = 16,
    LFPDAlarms = 32,
    AllAlarms = 63,
};

struct SettingsColumn {
    const char* name;
    std::variant<bool AttributeConfigInfo::*, int32_t AttributeConfigInfo::*, uint32_t AttributeConfigInfo::*,
        QString AttributeConfigInfo::*>
        member;
    int alarms = 0;               // of a switch: the AlarmGroups that it lets through
    bool needsFaceColumn = false; // of a switch: its cards stand in the column of faces
};

inline constexpr SettingsColumn settingsColumns[] = {
    {"PreviewMode", &AttributeConfigInfo::PreviewMode},
    {"ShowHuman", &AttributeConfigInfo::ShowHuman, TargetAlarms | FaceListAlarms},
    {"ShowCar", &AttributeConfigInfo::ShowCar, TargetAlarms | FaceListAlarms},
    {"ShowSnap", &AttributeConfigInfo::ShowSnap, AllAlarms},
    {"ShowComtractSuc", &AttributeConfigInfo::ShowComtractSuc, FaceContrastAlarms, true},
    {"ShowComtractFail", &AttributeConfigInfo::ShowComtractFail, FaceContrastAlarms, true},
    {"ShowStranger", &AttributeConfigInfo::ShowStranger, FaceContrastAlarms, true},
    {"ShowHumanToFace", &AttributeConfigInfo::ShowHumanToFace, FaceContrastAlarms | TargetAlarms | FaceListAlarms,
        true},
    {"ShowFrequency", &AttributeConfigInfo::ShowFrequency, HFPDAlarms},
    {"ShowFaceSnap", &AttributeConfigInfo::ShowFaceSnap, FaceCaptureAlarms | TargetAlarms | FaceListAlarms, true},
    {"SavePicEnable", &AttributeConfigInfo::SavePicEnable},
    {"SavePicPath", &AttributeConfigInfo::SavePicPath},
    {"AttrEnable", &AttributeConfigInfo::AttrEnable},
    {"AttributeForFaceEnable", &AttributeConfigInfo::AttributeForFaceEnable},
    {"AttributeForFace", &AttributeConfigInfo::AttributeForFace},
    {"AttributeForPersonEnable", &AttributeConfigInfo::AttributeForPersonEnable},
    {"AttributeForPerson", &AttributeConfigInfo::AttributeForPerson},
    {"AttributeForCarEnable", &AttributeConfigInfo::AttributeForCarEnable},
    {"AttributeForCar", &AttributeConfigInfo::AttributeForCar},
    {"AttributeForBikeEnable", &AttributeConfigInfo::AttributeForBikeEnable},
    {"AttributeForBike", &AttributeConfigInfo::AttributeForBike},
    {"ShowLowFrequency", &AttributeConfigInfo::ShowLowFrequency, LFPDAlarms},
    {"ShowFaceMonitor", &AttributeConfigInfo::ShowFaceMonitor, FaceContrastAlarms, true},
    {"AttributeForOtherEnable", &AttributeConfigInfo::AttributeForOtherEnable},
    {"AttributeForOther", &AttributeConfigInfo::AttributeForOther},
};

template <class Visit> void ForEachSetting(const Visit& visit) // with a pointer to the member
{
    for (const SettingsColumn& column : settingsColumns) std::visit(visit, column.member);
    visit(&AttributeConfigInfo::Cameras);
}

// Is a switch on whose column passes the test?
template <class Test> bool IsAnySwitchOn(const AttributeConfigInfo& settings, const Test& test)
{
    return std::any_of(std::begin(settingsColumns), std::end(settingsColumns), [&](const SettingsColumn& column) {
        const auto* isOn = std::get_if<bool AttributeConfigInfo::*>(&column.member);
        return isOn && settings.**isOn && test(column);
    });
}

inline bool IsSame(const AttributeConfigInfo& a, const AttributeConfigInfo& b)
{
    bool isSame = true;
    ForEachSetting([&](auto member) { isSame = isSame && a.*member == b.*member; });
    return isSame;
}

inline void CopyChanges(
    const AttributeConfigInfo& before, const AttributeConfigInfo& after, AttributeConfigInfo& target)
{
    ForEachSetting([&](auto member) {
        if (before.*member != after.*member) target.*member = after.*member;
    });
}

} // namespace quorvex
