// How fisheye cameras hang. Their devices keep it in the block that unfolds the picture; other cameras have none.
#pragma once
#include <cstdint>
#include <string>

namespace site {

enum Mount : uint8_t { Ceiling = 0, Floor = 1, Wall = 2 };
constexpr uint32_t fisheyeBlock = 3211;

std::string FisheyeBlock(Mount mount);
bool IsFisheye(const std::string& deviceID, int channel);
Mount FindMount(const std::string& deviceID, int channel);

} // namespace site
