#pragma once
#include <QString>

namespace quorvex {

struct TargetType { // of an alarm, as settings and cards number them
    enum : int { Human = 1, Face, Vehicle, Cycle, Tricycle, Other };
};
QString GetTargetTypeName(int targetType);

} // namespace quorvex
