#include "VehicleBrand/VehicleBrand.h"
#include <algorithm>
#include <cstring>
#include <iterator>

#define VEHICLE(code, text, name) {code, text},
#define UNNAMED(code, text) {code, text},
constexpr VehicleBrandTextEntry VehicleBrandTextTable[] = {
#include "VehicleBrand/VehicleBrandRows.inc"
};
#undef VEHICLE
#undef UNNAMED

#define VEHICLE(code, text, name) {code, name},
#define UNNAMED(code, text)
constexpr VehicleBrandNameEntry VehicleBrandNameTable[] = {
#include "VehicleBrand/VehicleBrandRows.inc"
};
#undef VEHICLE
#undef UNNAMED

namespace {

template <class Entry, size_t count> constexpr bool ascending(const Entry (&table)[count])
{
    for (size_t i = 1; i < count; ++i)
        if (table[i - 1].code >= table[i].code) return false;
    return true;
}
static_assert(ascending(VehicleBrandTextTable) && ascending(VehicleBrandNameTable), "look-ups need ordered tables");

template <class Entry, size_t count> const Entry* find(const Entry (&table)[count], uint32_t code)
{
    const Entry* entry = std::lower_bound(
        std::begin(table), std::end(table), code, [](const Entry& e, uint32_t c) { return e.code < c; });
    return entry != std::end(table) && entry->code == code ? entry : nullptr;
}

} // namespace

int32_t GetVehicleBrandText(uint32_t code, char* text)
{
    const VehicleBrandTextEntry* entry = find(VehicleBrandTextTable, code);
    std::strcpy(text, (entry ? entry : VehicleBrandTextTable)->name); // the first entry is the unknown vehicle
    return 1;
}

bool GetVehicleBrandName(uint32_t brand, uint32_t model, std::string& name)
{
    if (brand > 0xFFFF || model > 0xFF) return false;
    const VehicleBrandNameEntry* entry = find(VehicleBrandNameTable, brand << 16 | model << 8);
    if (!entry) return false;
    name = entry->name;
    return true;
}
