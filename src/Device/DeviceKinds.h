// Numbers in the host's records of a device that change what can be done with it.
#pragma once

namespace device {

inline constexpr int cloud = 1, registration = 3;     // access modes: how it is reached; any other: by the device SDK
inline constexpr int doorGateway = 6, byTimeOnly = 7; // link types: its doors are behind a gateway; plays no files
inline constexpr int panoramic = 47;                  // device type

} // namespace device
