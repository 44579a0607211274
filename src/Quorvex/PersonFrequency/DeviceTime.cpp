/*
 * Turns a packed number or a text with a time zone into the same readable form, without converting
 * between zones.
 */
#include "Quorvex/PersonFrequency/DeviceTime.h"
#include <cstdio>

std::string quorvex::PackedTimeToText(uint32_t time)
{
    // Nineteen characters and the closing zero: the year ends at 2063, and no other field exceeds
    // two digits.
    char text[20];
    std::snprintf(text, sizeof text, "%u-%02u-%02u %02u:%02u:%02u", 2000 + (time >> 26), time >> 22 & 15,
        time >> 17 & 31, time >> 12 & 31, time >> 6 & 63, time & 63);
    return text;
}

std::string quorvex::FormatLFPDTime(std::string time)
{
    const size_t day = 10; // "2024-03-05"
    if (time.size() > day && time[day] == 'T') time[day] = ' ';
    // Searches behind the date, whose own hyphens would otherwise end the text.
    return time.substr(0, time.find_first_of("+-Z", day)); // it is the device's own time
}
