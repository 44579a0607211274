#include "controller/LiveView/AlarmAudioDection.h"
#include "Featurix/JsonConfigApp.h"

using Featurix::JsonConfigApp;

bool CAlarmAudioDection::IsAudioDetection(const kest7310::ICamera& camera)
{
    Featurix::CAudioDectionCfg config;
    uint32_t error = 0;
    return JsonConfigApp::GetAudioDectioinCfg(config, error, camera.GetUserID(0), 1) && config.enabled;
}

bool CAlarmAudioDection::StartAudioDection(const kest7310::ICamera& camera, int voiceChannel)
{
    uint32_t error = 0;
    return JsonConfigApp::SetAudioDectioinCfg({}, error, camera.GetUserID(0), voiceChannel, true);
}

bool CAlarmAudioDection::StopAudioDection(const kest7310::ICamera& camera, int voiceChannel)
{
    uint32_t error = 0;
    return JsonConfigApp::SetAudioDectioinCfg({}, error, camera.GetUserID(0), voiceChannel, false);
}

bool CAlarmAudioDection::IsAlarmForAudioDetectionSupported(int login)
{
    Featurix::AlarmForAudioDection ability;
    return Featurix::AlarmForAudioDection::GetAlarmForAudioDection(ability, login, 0, 0) && ability.supported;
}
