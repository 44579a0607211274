#include "Featurix/JsonConfigApp.h"
#include "Featurix/Ask.h"
#include "Site/Outputs.h"
#include "Site/Thermometry.h"
#include "Site/Voice.h"
#include <algorithm>

namespace Featurix {

using site::Site;
using site::Thermometry;

bool JsonConfigApp::GetAudioDectioinCfg(CAudioDectionCfg& config, uint32_t& error, int userID, int voiceChannel)
{
    const std::string deviceID = Ask("GetAudioDectioinCfg", userID, error);
    if (deviceID.empty()) return false;
    config.enabled = Site::Instance()->Get<site::VoiceStore>(deviceID).watched.count(voiceChannel) > 0;
    return true;
}

bool JsonConfigApp::SetAudioDectioinCfg(const CAudioDectionCfg&, uint32_t& error, int userID, int voiceChannel, bool on)
{
    const std::string deviceID = Ask("SetAudioDectioinCfg", userID, error);
    Site::Instance()->Change<site::VoiceStore>(deviceID, [&](site::VoiceStore& store) {
        if (on) store.watched.insert(voiceChannel);
        else store.watched.erase(voiceChannel);
    });
    return !deviceID.empty();
}

bool AlarmForAudioDection::GetAlarmForAudioDection(AlarmForAudioDection& ability, int userID, int, int)
{
    uint32_t error = 0;
    const std::string deviceID = Ask("GetAlarmForAudioDection", userID, error);
    ability.valid = !deviceID.empty();
    ability.supported = ability.valid && Site::Instance()->Get<site::VoiceStore>(deviceID).channels > 0;
    return ability.valid;
}

bool NetAppAbility::GetNetAppAbility(NetAppAbility& ability, uint32_t& error, int userID, const std::string&)
{
    ability.supported = ability.enabled = !Ask("GetNetAppAbility", userID, error).empty();
    return ability.supported;
}

static bool Switch(
    const char* call, int userID, uint32_t& error, const std::string& action, bool site::OutputStore::*isOn)
{
    const std::string deviceID = Ask(call, userID, error);
    Site::Instance()->Change<site::OutputStore>(
        deviceID, [&](site::OutputStore& store) { store.*isOn = action == "start"; });
    return !deviceID.empty();
}

bool JsonConfigApp::SetAudioAlarmInfo(const setAudioAlarmConfig& config, uint32_t& error, int userID)
{
    return Switch("SetAudioAlarmInfo", userID, error, config.action, &site::OutputStore::isSirenOn);
}

bool JsonConfigApp::SetLightAlarmConfig(const setLightAlarmConfig& config, uint32_t& error, int userID)
{
    return Switch("SetLightAlarmConfig", userID, error, config.action, &site::OutputStore::isLightOn);
}

static bool AddPoint(const kest7310::ICamera& camera, const ManualClickThermometry& point)
{
    bool isAdded = false;
    Site::Instance()->Change<Thermometry>(camera.GetID(), [&](Thermometry& kept) {
        const auto isUsed = [&kept](int id) {
            return std::any_of(kept.points.begin(), kept.points.end(), [id](auto& p) { return p.id == id; });
        };
        int id = 1;
        while (isUsed(id)) ++id;
        isAdded = kept.points.size() < kept.room;
        if (isAdded) kept.points.push_back({id, point.x, point.y});
    });
    return isAdded || Site::Fail({50, 3006});
}

bool JsonConfigApp::SetMaunalClickThermomtry(
    JsonStatus&, const ManualClickThermometry& point, uint32_t& error, int userID, int channel)
{
    const std::string deviceID = Ask("SetMaunalClickThermomtry", userID, error);
    if (deviceID.empty()) return false;
    const kest7310::ICamera* camera = Site::Instance()->FindCamera(deviceID, channel);
    const bool isThermal = camera && camera->GetAbilityRecord().manualThermometry;
    if (isThermal ? AddPoint(*camera, point) : Site::Fail(site::notSupported)) return true;
    error = uint32_t(Site::LastDeviceError().code);
    return false;
}

bool JsonConfigApp::GetDetectorSilenceCap(DetectorSilenceCap&, uint32_t& error, int userID)
{
    return !Ask("GetDetectorSilenceCap", userID, error).empty();
}

bool JsonConfigApp::SetDetectorSilence(
    JsonStatus&, const DetectorSilence& silence, uint32_t& error, int userID, int, int channel)
{
    const std::string deviceID = Ask("SetDetectorSilence", userID, error);
    if (deviceID.empty()) return false;
    if (silence.command != "clearAlarm") {
        error = 17;
        return Site::Fail(site::invalidRequest);
    }
    for (const site::Group& group : Site::Instance()->Groups())
        for (const kest7310::ICamera* camera : Site::Instance()->Cameras(group.id))
            if (camera->GetDeviceID() == deviceID && (channel == -1 || channel == camera->GetChannelNo()))
                Site::Instance()->Change<Thermometry>(
                    camera->GetID(), [](Thermometry& kept) { kept.isSounding = false; });
    return true;
}

} // namespace Featurix
