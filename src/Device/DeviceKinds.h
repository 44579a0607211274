// Numbers by which the host tells what something is, where that changes what can be done.
#pragma once

namespace device {

inline constexpr int cloud = 1, registration = 3;     // access modes: how it is reached; any other: by the device SDK
inline constexpr int doorGateway = 6, byTimeOnly = 7; // link types: its doors are behind a gateway; plays no files
inline constexpr int onlyForwards = 2;                // reverse mode: plays neither backwards nor beside others
inline constexpr int panoramic = 47;                  // device type
constexpr bool IsDoorStation(int deviceType) { return deviceType == 603 || deviceType == 605; }
constexpr bool IsAccessOrIntercom(int category) // or of no known kind
{
    return category == -1 || (category >= 14 && category <= 16) || category == 19 || category == 102 || category == 109;
}
constexpr bool IsRecorder(int modelCode) { return modelCode >= 1 && modelCode <= 150; }
constexpr bool IsSingleCamera(int modelCode) { return modelCode >= 151 && modelCode <= 199; }

// Kinds of channels. A zero channel shows all cameras of a recorder in one picture.
inline constexpr int ownCamera = 0, networkCamera = 1, zeroChannel = 2, unrecorded = 4;
inline constexpr int cloudStorage = 8; // kind of storage: nothing is recorded by hand or played slowly

} // namespace device

namespace host { // its settings

inline constexpr int chinese = 1; // language
constexpr bool IsWrittenLeftwards(int language) { return language == 13 || language == 34; }
inline constexpr int avi = 1; // format of records and downloads; any other is MP4

} // namespace host
