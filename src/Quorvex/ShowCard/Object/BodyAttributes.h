#pragma once
#include "Quorvex/ShowCard/CardContent.h"
#include "Quorvex/ShowCard/SetAttribute.h"

namespace quorvex {

// Fills the rows with the attributes of a person or a rider.
inline void ShowBodyAttributes(const CardContent& content, const CSetAttribute::Rows& rows)
{
    static const protocol::IntelAlarmHumanInfo unknown; // smart events tell nothing of their target
    const auto build = content.targetType == TargetType::Human ? CSetAttribute::BuildPersonPropItems
                                                               : CSetAttribute::BuildHumanPropItems;
    build(content.human ? *content.human : unknown, content.attributes, rows);
}

} // namespace quorvex
