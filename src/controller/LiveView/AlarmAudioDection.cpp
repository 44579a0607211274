#include "controller/LiveView/AlarmAudioDection.h"
#include "Featurix/JsonConfigApp.h"
#include "Fundo/Fundo.h"
#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"

using Featurix::JsonConfigApp;

bool CAlarmAudioDection::IsAudioDetection(const kest7310::ICamera& camera)
{
    Featurix::CAudioDectionCfg config;
    uint32_t error = 0;
    if (JsonConfigApp::GetAudioDectioinCfg(config, error, camera.GetUserID(0), 1)) return config.enabled;
    FUNDO_LOG(Error, "GetAudioDectionCfg, error %u", error);
    return false;
}

static bool SwitchDetection(const kest7310::ICamera& camera, int voiceChannel, bool on)
{
    uint32_t error = 0;
    if (JsonConfigApp::SetAudioDectioinCfg({}, error, camera.GetUserID(0), voiceChannel, on)) return true;
    FUNDO_LOG(Error, "SetAudioDectionCfg, error %u", error);
    return false;
}

bool CAlarmAudioDection::StartAudioDection(const kest7310::ICamera& camera, int voiceChannel)
{
    return SwitchDetection(camera, voiceChannel, true);
}

bool CAlarmAudioDection::StopAudioDection(const kest7310::ICamera& camera, int voiceChannel)
{
    return SwitchDetection(camera, voiceChannel, false);
}

void CAlarmAudioDection::StartTalk(const kest7310::ICamera& camera, QWidget* parent, bool toDevice)
{
    using Talks = CCameraVoiceTalkController;
    const Talks::Kind kind = toDevice ? Talks::ToDevice : Talks::ToCamera;
    KestGUIToolkit::CObjectSingleton<Talks>::Instance()->StartVoiceTalk(Talks::Describe(camera, kind, 1, {}, parent));
}

bool CAlarmAudioDection::IsAlarmForAudioDetectionSupported(int login)
{
    Featurix::AlarmForAudioDection ability;
    return Featurix::AlarmForAudioDection::GetAlarmForAudioDection(ability, login, 0, 0) && ability.supported;
}
