/*
 * Turns calls that name a device by its login number into reads and changes of what the site keeps
 * for that device. Ask gives the device's id first, and an empty id makes the call return false;
 * error goes through to Ask, and nothing else here writes it.
 */
#include "Featurix/JsonConfigApp.h"
#include "Featurix/Ask.h"
#include "Site/Outputs.h"
#include "Site/Voice.h"

namespace Featurix {

bool JsonConfigApp::GetAudioDectioinCfg(CAudioDectionCfg& config, uint32_t& error, int userID, int voiceChannel)
{
    const std::string deviceID = Ask("GetAudioDectioinCfg", userID, error);
    if (deviceID.empty()) return false;
    // A channel is enabled if it is in the watched set: with 1 and 3 in it, channel 3 gives true
    // and channel 2 false.
    config.enabled = site::Site::Instance()->Get<site::VoiceStore>(deviceID).watched.count(voiceChannel) > 0;
    return true;
}

bool JsonConfigApp::SetAudioDectioinCfg(const CAudioDectionCfg&, uint32_t& error, int userID, int voiceChannel, bool on)
{
    const std::string deviceID = Ask("SetAudioDectioinCfg", userID, error);
    site::Site::Instance()->Change<site::VoiceStore>(deviceID, [&](site::VoiceStore& store) {
        if (on) store.watched.insert(voiceChannel);
        else store.watched.erase(voiceChannel);
    });
    return !deviceID.empty();
}

// The member pointer picks the flag, so siren and light share one path. Only the exact text
// "start" turns it on; "stop" or an empty text turns it off.
static bool Switch(
    const char* call, int userID, uint32_t& error, const std::string& action, bool site::OutputStore::*isOn)
{
    const std::string deviceID = Ask(call, userID, error);
    site::Site::Instance()->Change<site::OutputStore>(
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

} // namespace Featurix
