/*
 * Decides whether a camera is a panorama from the host's data, then from a cached ability, and
 * only in Ask from the device itself. The constructor copies all that is needed, so the camera
 * isn't used later.
 */
#include "Device/Panorama.h"
#include "Device/DeviceKinds.h"
#include "Featurix/PtzAbility.h"
#include <algorithm>

namespace device {

using Featurix::ChannelInfoAbility;

PanoramaQuestion::PanoramaQuestion(const kest7310::ICamera& camera)
    : m_login(camera.GetUserID(0)), m_channel(camera.GetChannelNo())
{
    const kest7310::CameraDeviceData device = camera.GetDeviceData();
    const kest7310::CameraAbilityRecord ability = camera.GetAbilityRecord();
    const std::vector<std::string>& domes = ability.eagleEyeChannels;
    const std::string channel = std::to_string(m_channel);
    m_isDome = std::find(domes.begin(), domes.end(), channel) != domes.end();
    // Being listed as a dome wins over the device type, so a dome of a panoramic device stays
    // ordinary.
    m_isPanorama = !m_isDome && (device.deviceType == panoramic || ability.eagleEye);
    m_serialNo = device.serialNo;
    // Channel 2 of version "V5" is kept under "V5/2", so channels of one device don't share an
    // answer.
    m_version = device.version + '/' + channel; // the cache knows no channels
}

bool PanoramaQuestion::IsKnown() const
{
    ChannelInfoAbility ability;
    return m_isPanorama
        || (!m_isDome && ChannelInfoAbility::GetCachedAbility(ability, m_serialNo, m_version) && ability.eagleEye);
}

bool PanoramaQuestion::Ask() const
{
    ChannelInfoAbility ability;
    if (m_isDome || m_isPanorama || ChannelInfoAbility::GetCachedAbility(ability, m_serialNo, m_version))
        return IsKnown();
    uint32_t error = 0;
    // Only a successful answer is saved; after a failure the next call asks again.
    if (ChannelInfoAbility::GetChannelInfoAbility(ability, error, m_login, m_channel, {}))
        ChannelInfoAbility::SaveAbility(ability, m_serialNo, m_version);
    return ability.eagleEye;
}

} // namespace device
