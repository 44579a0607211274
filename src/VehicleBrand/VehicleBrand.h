// The vehicle catalogue: the names of brands, models and model years by their codes. All texts are GBK.
#pragma once
#include <cstdint>
#include <string>

// The whole catalogue, by ascending codes. The texts lie in the entries themselves: pointers would have to be relocated
// each time the library is loaded.
struct VehicleBrandTextEntry {
    uint32_t code;
    char name[64];
};
struct VehicleBrandNameEntry {
    uint32_t code;
    char name[52];
};
extern const VehicleBrandTextEntry VehicleBrandTextTable[8227];
extern const VehicleBrandNameEntry VehicleBrandNameTable[8177]; // a few codes have no name

// Writes the text of a code (brand << 16 | model << 8 | model year) to a buffer of at least 256 bytes. A code that the
// catalogue lacks gets its word for "unknown". The answer is always 1.
int32_t GetVehicleBrandText(uint32_t code, char* text);

// Gives the name of a model, or with model 0 that of the brand. Without one it answers false and leaves name as it is.
bool GetVehicleBrandName(uint32_t brand, uint32_t model, std::string& name);
