// How the settings are stored: the columns of the table "Attribute" behind its first one, in their order. Stored
// tables keep theirs: a new column goes to the end. Whoever walks over all settings walks here.
#pragma once
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include <variant>

namespace quorvex {

struct SettingsColumn {
    const char* name;
    std::variant<bool AttributeConfigInfo::*, int32_t AttributeConfigInfo::*, uint32_t AttributeConfigInfo::*,
        QString AttributeConfigInfo::*>
        member;
};

inline constexpr SettingsColumn settingsColumns[] = {
    {"PreviewMode", &AttributeConfigInfo::PreviewMode},
    {"ShowHuman", &AttributeConfigInfo::ShowHuman},
    {"ShowCar", &AttributeConfigInfo::ShowCar},
    {"ShowSnap", &AttributeConfigInfo::ShowSnap},
    {"ShowComtractSuc", &AttributeConfigInfo::ShowComtractSuc},
    {"ShowComtractFail", &AttributeConfigInfo::ShowComtractFail},
    {"ShowStranger", &AttributeConfigInfo::ShowStranger},
    {"ShowHumanToFace", &AttributeConfigInfo::ShowHumanToFace},
    {"ShowFrequency", &AttributeConfigInfo::ShowFrequency},
    {"ShowFaceSnap", &AttributeConfigInfo::ShowFaceSnap},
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
    {"ShowLowFrequency", &AttributeConfigInfo::ShowLowFrequency},
    {"ShowFaceMonitor", &AttributeConfigInfo::ShowFaceMonitor},
    {"AttributeForOtherEnable", &AttributeConfigInfo::AttributeForOtherEnable},
    {"AttributeForOther", &AttributeConfigInfo::AttributeForOther},
};

template <class Visit> void ForEachSetting(const Visit& visit) // with a pointer to the member
{
    for (const SettingsColumn& column : settingsColumns) std::visit(visit, column.member);
    visit(&AttributeConfigInfo::Cameras);
}

inline void CopyChanges(
    const AttributeConfigInfo& before, const AttributeConfigInfo& after, AttributeConfigInfo& target)
{
    ForEachSetting([&](auto member) {
        if (before.*member != after.*member) target.*member = after.*member;
    });
}

} // namespace quorvex
