// The texts that devices give for the attributes of persons they see often or seldom, as the codes of alarms.
#pragma once
#include <string_view>

namespace quorvex {

int ParseGender(std::string_view text);
int ParseGlasses(std::string_view text);
int ParseMask(std::string_view text);
int ParseSmile(std::string_view text);
int ParseExpression(std::string_view text);
int ParseAgeGroup(std::string_view text); // 10 for a text that is not known
int ParseBeard(std::string_view text);    // always 0: alarms have no codes for beards

// The key of the text that tells the user of a gender.
inline const char* GetGenderKey(int code) { return code == 1 ? "Male" : code == 2 ? "Female" : "Unknown"; }

} // namespace quorvex
