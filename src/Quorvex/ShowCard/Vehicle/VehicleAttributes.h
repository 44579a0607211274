// What cards and detail windows tell of a motor vehicle: those attributes that the user has chosen.
#pragma once
#include "JSONStruct/Alarm/Target.h"
#include <QStringList>

namespace quorvex {

struct VehicleIcon {
    QString path, text;
    bool known;
};

// Chosen: the mask of the settings. Without a vehicle, as in smart events, everything is unknown.
QStringList FindVehicleTexts(uint32_t chosen, const protocol::IntelAlarmVehicleInfo* vehicle); // "Color: Red"
std::vector<VehicleIcon> FindVehicleIcons(uint32_t chosen, const protocol::IntelAlarmVehicleInfo* vehicle);

} // namespace quorvex
