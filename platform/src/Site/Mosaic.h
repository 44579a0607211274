// The zero channel: a recorder's cameras in one picture. A client can have one of them enlarged.
#pragma once
#include "Kest7310/Kest7310.h"
#include <vector>

namespace site {

std::vector<kest7310::ICamera*> FindMosaicCameras(const std::string& deviceID); // at most 16, by their numbers
int CountMosaicColumns(size_t cameras);                                         // of as many rows
// The one that is enlarged, as the device's block 1107 tells of the zero channel; null: all are shown.
kest7310::ICamera* FindEnlargedCamera(const std::string& deviceID, int zeroChannel);

} // namespace site
