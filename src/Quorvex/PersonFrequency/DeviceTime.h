// The times that devices send, as texts for people.
#pragma once
#include <cstdint>
#include <string>

namespace quorvex {

std::string PackedTimeToText(uint32_t time);  // "2024-03-05 07:08:09"; bits: from the year in the top 6 to the second
std::string FormatLFPDTime(std::string time); // "2024-03-05 07:08:09" from "2024-03-05T07:08:09+08:00"

}
