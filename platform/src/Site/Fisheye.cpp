/*
 * Builds and reads the block that tells a fisheye camera's mount, one byte at a fixed offset; no
 * block means no fisheye.
 */
#include "Site/Fisheye.h"
#include "Site/Site.h"

namespace site {

constexpr size_t blockSize = 68, mountAt = 5;

std::string FisheyeBlock(Mount mount)
{
    std::string block(blockSize, '\0');
    block[mountAt] = char(mount);
    return block;
}

bool IsFisheye(const std::string& deviceID, int channel)
{
    return !Site::Instance()->Block(deviceID, fisheyeBlock, channel).empty();
}

Mount FindMount(const std::string& deviceID, int channel)
{
    const std::string block = Site::Instance()->Block(deviceID, fisheyeBlock, channel);
    // A block too short for that byte counts as Ceiling.
    return block.size() > mountAt ? Mount(block[mountAt]) : Ceiling;
}

} // namespace site
