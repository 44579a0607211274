/*
 * Gathers what a camera can do when it is steered, from the caches first and from the device or
 * its channel otherwise. Ask goes from the panorama to 3D to the PTZ ability, and leaves after the
 * panorama when the device is reached through the cloud. IsFixed leans on the same PTZ cache that
 * Ask fills.
 */
#include "ui/PTZ/PtzAbilities.h"
#include "Device/DeviceKinds.h"
#include "Device/Panorama.h"

using Featurix::PTZAbility;

// Of the device or of its channel. What was not answered is asked again the next time.
static bool Has3D(const PtzConnection& connection)
{
    using Featurix::BasicCapability;
    using Featurix::DynChannelAbility;
    const std::string &serialNo = connection.device.serialNo, &version = connection.device.version;
    const int login = connection.camera.GetUserID(0), channel = connection.camera.GetChannelNo();
    uint32_t error = 0;
    bool has3D = false;
    BasicCapability ofDevice;
    // A cached answer spares the query. A query that fails sets and saves nothing.
    if (!BasicCapability::GetIsSupper3DPTZAbility(has3D, serialNo, version)
        && BasicCapability::GetBasicCapability(ofDevice, error, login)) {
        has3D = ofDevice.support3DPTZ;
        BasicCapability::SaveIsSupper3DPTZAbility(has3D, serialNo, version);
    }
    DynChannelAbility ofChannel;
    // A no from the device is not final: the channel may still say yes, and then the result is
    // true. A yes from the device skips the channel.
    if (!has3D && !DynChannelAbility::GetIsSupper3DPTZAbilityWithChannel(has3D, serialNo, version, channel)
        && DynChannelAbility::GetDynChannelAbility(ofChannel, error, login, channel)) {
        has3D = ofChannel.support3DPTZ;
        DynChannelAbility::SaveIsSupper3DPTZAbilityWithChannel(has3D, serialNo, version, channel);
    }
    return has3D;
}

bool PtzAbilities::IsFixed(const kest7310::ICamera& camera)
{
    const kest7310::CameraDeviceData owner = camera.GetDeviceData();
    if (device::IsAccessOrIntercom(owner.category) || owner.linkType == device::doorGateway) return true;
    if (camera.GetChannelData().channelKind == device::zeroChannel) return true;
    PTZAbility ability;
    // The result is not looked at: with nothing cached, isFixed keeps the value that a new
    // PTZAbility has.
    PTZAbility::GetCachedAbility(ability, owner.serialNo, owner.version, camera.GetChannelNo());
    return ability.isFixed && !device::IsPanorama(camera); // a panorama's view turns
}

PtzAbilities PtzAbilities::Ask(const PtzConnection& connection, bool onlyCache)
{
    PtzAbilities found;
    found.areTold = true;
    const std::string &serialNo = connection.device.serialNo, &version = connection.device.version;
    const int login = connection.camera.GetUserID(0), channel = connection.camera.GetChannelNo();
    found.isPanoramic = device::PanoramaQuestion(connection.camera).Ask();
    if (connection.device.accessMode == device::cloud) return found;
    found.has3D = Has3D(connection);

    if (PTZAbility::GetCachedAbility(found.ptz, serialNo, version, channel)) return found;
    // onlyCache holds back just the PTZ query below; the panorama and 3D have been asked for by
    // now.
    found.areMissing = onlyCache;
    if (onlyCache) return found;
    uint32_t error = 0;
    const uint32_t unknown = 23, noAnswerKnown = 1000; // the device has none of it
    const bool isKnown = PTZAbility::GetPTZAbility(found.ptz, error, login, channel);
    // Errors 23 and 1000 count as answers, so the ability is saved and the next Ask ends at the
    // cache. With error 7, say, nothing is saved, failure becomes {50, 7}, and the next Ask
    // queries again.
    if (isKnown || error == unknown || error == noAnswerKnown)
        PTZAbility::SaveAbility(found.ptz, serialNo, version, channel);
    else found.failure = {50, int(error)};
    return found;
}
