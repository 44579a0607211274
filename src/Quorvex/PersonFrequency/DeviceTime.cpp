#include "Quorvex/PersonFrequency/DeviceTime.h"
#include <cstdio>

std::string quorvex::PackedTimeToText(uint32_t time)
{
    char text[20];
    std::snprintf(text, sizeof text, "%u-%02u-%02u %02u:%02u:%02u", 2000 + (time >> 26), time >> 22 & 15,
        time >> 17 & 31, time >> 12 & 31, time >> 6 & 63, time & 63);
    return text;
}

std::string quorvex::FormatLFPDTime(std::string time)
{
    if (const size_t t = time.find('T'); t != std::string::npos) time[t] = ' ';
    if (const size_t z = time.find('Z'); z != std::string::npos) time.erase(z, 1);
    return time.substr(0, time.find('+'));
}
