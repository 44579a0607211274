#pragma once
#include "JSONStruct/Alarm/Target.h"
#include <unordered_map>

namespace quorvex {

// Whose face is whose, among the faces and bodies of one alarm. A body is missing when its device has seen no face on
// it, or when no face is left in its frame.
using FacesOfBodies = std::unordered_map<const protocol::IntelAlarmHumanInfo*, const protocol::IntelAlarmFaceInfo*>;
FacesOfBodies FindFacesOfBodies(const std::vector<const protocol::IntelAlarmFaceInfo*>& faces,
    const std::vector<const protocol::IntelAlarmHumanInfo*>& bodies);

} // namespace quorvex
