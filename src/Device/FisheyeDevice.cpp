/*
 * Finds out whether a fisheye picture can be unfolded and how the camera hangs, first by its
 * ability, then by a byte of its block.
 */
#include "Device/FisheyeDevice.h"
#include "Device/DeviceBlock.h"
#include "Device/Errors.h"
#include "Featurix/PtzAbility.h"

namespace device {

using domeview::MountType;

static const size_t mountAt = 5; // in the block: 0 ceiling, 1 floor, 2 wall

FisheyeCamera AskFisheye(int userID, int channel)
{
    Featurix::FishEyeAbility ability;
    uint32_t error = 0;
    // Only the error notSupported rules unfolding out. After any other failure, such as no answer,
    // it stays allowed, with the mount unknown.
    if (!Featurix::FishEyeAbility::GetFishEyeAbility(ability, error, userID, channel, {}))
        return {int(error) != notSupported.code};
    const std::string block = ability.supported ? ReadBlock(userID, channel, fisheyeBlock) : std::string();
    if (block.empty()) return {ability.supported};
    // Any value but 1 and 2 is taken for a ceiling.
    const int mount = block[mountAt];
    return {ability.supported, mount == 1 ? MountType::Floor : mount == 2 ? MountType::Wall : MountType::Ceiling};
}

bool SetMount(int userID, int channel, MountType::Type mount)
{
    return ChangeBlock(userID, channel, fisheyeBlock, [mount](std::string& bytes) {
        bytes[mountAt] = mount == MountType::Ceiling ? 0 : mount == MountType::Wall ? 2 : 1;
    });
}

} // namespace device
