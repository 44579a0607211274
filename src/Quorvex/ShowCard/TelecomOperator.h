#pragma once

namespace quorvex {

// Key of the text for the carrier of a phone that was caught near a target; null when its code is unknown.
const char* GetTelecomOperatorType(int bandIdx);

} // namespace quorvex
