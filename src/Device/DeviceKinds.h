// Numbers in the host's records of a device that change what can be done with it.
#pragma once

namespace device {

inline constexpr int cloud = 1, registration = 3;     // access mode, how it is reached; else by the device SDK
inline constexpr int doorGateway = 6, byTimeOnly = 7; // link type: behind such a gateway; plays no records by file
inline constexpr int panoramic = 47;                  // device type

} // namespace device
