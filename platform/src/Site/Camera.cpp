/*
 * Answers questions about one camera and keeps what is set for it. Some values come from m_device
 * and m_channel, others from the Site's stores, kept there by device ID or by channel ID, and a
 * few live in the camera itself. IsStreamKeyCorrect, SetSmartRule and SetDoorRecord ask
 * Site::Apply first and go no further if it refuses. m_keyMutex is held just for m_streamKey.
 */
#include "Site/LiveStream.h"
#include "Site/Dome.h"
#include "Site/Doors.h"
#include "Site/HttpAccess.h"
#include "Site/Tree.h"
#include "Site/Voice.h"

namespace site {

// Only login 0 has a user ID, and only while the camera is online; anything else gets -1.
kest7310::UserID Camera::GetUserID(int login) const { return login == 0 && IsOnline() ? m_device->userID.load() : -1; }

CameraChannelRecord Camera::GetChannelRecord() const
{
    CameraChannelRecord record = ElementOf::GetChannelRecord();
    record.smartRuleState = m_smartRule;
    return record;
}

kest7310::CameraChannelData Camera::GetChannelData() const
{
    kest7310::CameraChannelData data;
    data.channelKind = m_channel.kind;
    data.sdkChannel = m_channel.no;
    data.options.voiceTalk = Site::Instance()->Get<VoiceStore>(m_device->data.id).channels > 0;
    // Locked only after the question to the Site, so that m_keyMutex isn't held during that call.
    std::lock_guard lock(m_keyMutex);
    data.streamKey = m_streamKey;
    return data;
}

kest7310::CameraDeviceData Camera::GetDeviceData() const
{
    kest7310::CameraDeviceData data;
    data.deviceID = m_device->data.id;
    data.category = kest7310::Device::DeviceCategory(m_device->data.category);
    data.reverseMode = m_device->data.reverseMode;
    data.deviceType = m_device->data.type;
    data.linkType = m_device->data.linkType;
    data.address = m_device->data.address;
    data.serialNo = m_device->data.serialNo;
    data.version = m_device->data.version;
    data.accessMode = m_device->data.accessMode;
    data.userName = Site::Instance()->Get<HttpAccess>(data.deviceID).user;
    const VoiceStore voice = Site::Instance()->Get<VoiceStore>(data.deviceID);
    data.ipChannelStart = voice.firstCamera;
    data.ipVoiceStart = voice.firstCameraVoice;
    data.voiceChannelCount = voice.channels;
    std::lock_guard lock(m_keyMutex);
    data.streamKey = m_streamKey;
    return data;
}

kest7310::CameraStreamRecord Camera::GetStreamRecord() const
{
    kest7310::CameraStreamRecord record;
    record.currentType = m_currentStream;
    record.selectedType = m_selectedStream;
    record.automatic = m_isAutoStream;
    return record;
}

// Keeps any key and returns true; IsStreamKeyCorrect doesn't look at this one.
bool Camera::SetStreamKey(const std::string& key, bool)
{
    std::lock_guard lock(m_keyMutex);
    m_streamKey = key;
    return true;
}

// False has two meanings here: the call was refused, or the key differs from the one that
// LiveStream holds for the device.
bool Camera::IsStreamKeyCorrect(const std::string& key) const
{
    return Site::Instance()->Apply("IsStreamKeyCorrect", m_channel.id)
        && Site::Instance()->Get<LiveStream>(m_channel.deviceID).key == key;
}

bool Camera::SetSmartRule(bool on)
{
    if (!Site::Instance()->Apply("SetSmartRule", m_channel.id)) return false;
    // Changes only after the call went through, so a refusal leaves the old state for
    // GetChannelRecord.
    m_smartRule = on;
    return true;
}

CameraPlaybackRecord Camera::GetPlaybackRecord() const
{
    CameraPlaybackRecord record;
    record.kind = m_channel.playbackKind;
    return record;
}

kest7310::CameraAbilityRecord Camera::GetAbilityRecord() const
{
    const auto can = [this](const char* feature) { return m_channel.features.count(feature) > 0; };
    std::vector<std::string> domes; // one camera is enough: each is only asked for its own channel
    if (FindLook(m_channel.id)) domes = {std::to_string(m_channel.no)};
    // Goes by position, so the order must match the fields of CameraAbilityRecord.
    return {can("thermal"), can("cancelAlarm"), can("eagleEye"), can("alarmAudio"), can("alarmLight"), domes};
}

CameraDoorRecord Camera::GetDoorRecord() const { return Site::Instance()->Get<CameraDoorRecord>(m_channel.id); }

bool Camera::SetDoorRecord(const CameraDoorRecord& door)
{
    Site* const site = Site::Instance();
    int delay = 0; // nobody waits: the client's own data hold the link
    if (!site->Apply("SetDoorRecord", m_channel.id, &delay)) return false;
    // FillLink works on a copy: if it fails, the stored link stays as it was.
    CameraDoorRecord link = door;
    if (!FillLink(link, FindDoors(), site->Groups())) return Site::Fail(elementGone);
    site->Change<CameraDoorRecord>(m_channel.id, [&](CameraDoorRecord& stored) { stored = link; });
    return true;
}

Camera::EagleEyePlayBackStruct Camera::GetEagleEyePlayBack() const
{
    return Site::Instance()->Get<EagleEyePlayBackStruct>(m_channel.id);
}

// Doesn't ask Site::Apply, so no refusal is possible; the view is kept by channel.
void Camera::SetEagleEyePlayBack(const EagleEyePlayBackStruct& view)
{
    Site::Instance()->Change<EagleEyePlayBackStruct>(m_channel.id, [&view](auto& kept) { kept = view; });
}

} // namespace site
