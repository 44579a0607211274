/*
 * The three builders have empty bodies: whatever they are given, they read no argument and leave
 * the rows untouched.
 */
#include "Quorvex/Public/SetAttribute.h"

namespace quorvex {

void CSetAttribute::BuildFacePropItems(const protocol::IntelAlarmFaceInfo&, const AttrDisplayConfig&, const Rows&) {}
void CSetAttribute::BuildPersonPropItems(const protocol::IntelAlarmHumanInfo&, const AttrDisplayConfig&, const Rows&) {}
void CSetAttribute::BuildHumanPropItems(const protocol::IntelAlarmHumanInfo&, const AttrDisplayConfig&, const Rows&) {}

} // namespace quorvex
