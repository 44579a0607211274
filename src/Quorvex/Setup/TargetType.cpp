#include "Quorvex/Setup/TargetType.h"
#include "Quorvex/SavePicToLocal/SetupText.h"

QString quorvex::GetTargetTypeName(int targetType)
{
    const auto name = [targetType] {
        switch (targetType) {
        case TargetType::Human: return "Human";
        case TargetType::Face: return "Face";
        case TargetType::Vehicle: return "MotorVehicle";
        case TargetType::Cycle:
        case TargetType::Tricycle: return "Non-motorVehicle";
        default: return "Unknown";
        }
    };
    return SetupText(name());
}
