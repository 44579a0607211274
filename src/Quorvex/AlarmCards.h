// Which cards an alarm gives, and what it counts for.
#pragma once
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include "Quorvex/ShowCard/CardContent.h"

namespace quorvex {

struct TargetCounts { // as the title tells them
    uint32_t face = 0, human = 0, nonMotor = 0, vehicle = 0;
};

struct AlarmCards {
    std::vector<CardContent> cards; // the oldest first
    TargetCounts counts;
};
AlarmCards FindAlarmCards(const AlarmPointer& alarm, const AttributeConfigInfo& settings); // of a known kind

bool HasAttributes(const AttributeConfigInfo& settings, int targetType); // its cards and windows

} // namespace quorvex
