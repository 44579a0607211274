#pragma once

namespace quorvex {

struct TargetType { // of an alarm, as settings and cards number them
    enum : int { Human = 1, Face, Vehicle, Cycle, Tricycle, Other };
};

} // namespace quorvex
