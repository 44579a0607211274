#pragma once
#include <cstdint>
#include <string>

// Stands first in a record that devices send: Parse fills it from the text of a reply and returns whether it is valid.
// What Parse can't read leaves the record empty and not valid.
#define FEATURIX_RECORD(R)                                                                                             \
    bool valid = false;                                                                                                \
    explicit R(const std::string& text = std::string())                                                                \
    {                                                                                                                  \
        if (!text.empty()) Parse(text);                                                                                \
    }                                                                                                                  \
    bool Parse(const std::string& text);
