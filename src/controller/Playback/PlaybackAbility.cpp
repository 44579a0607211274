#include "controller/Playback/PlaybackAbility.h"
#include "Featurix/PtzAbility.h"
#include "Fundo/Fundo.h"

namespace KestPlayWindow {

const std::array<CPlaybackAbility::Question, 4> CPlaybackAbility::questions{
    [](int login, int) -> Answer {
        Featurix::BasicCapability device;
        uint32_t error = 0;
        Featurix::BasicCapability::GetBasicCapability(device, error, login);
        return [=](CPlaybackAbility& known) { known.m_ability.bSupportMotionSearch = device.supportMotionSearch; };
    },
    [](int login, int) -> Answer {
        Featurix::RecordAbility records;
        uint32_t error = 0;
        Featurix::RecordAbility::GetRecordAbility(records, error, login);
        return [=](CPlaybackAbility& known) {
            known.m_ability.bSupportTag = records.supportTag;
            known.m_ability.bSupportConvertPlayback = records.supportConvertPlayback;
            known.m_ability.bSupportLineCrossingSearch = records.supportLineCrossingSearch;
            known.m_ability.bSupportIntrusionSearch = records.supportIntrusionSearch;
            known.m_resolutions = {records.convertResolutions.begin(), records.convertResolutions.end()};
        };
    },
    [](int login, int) -> Answer {
        Featurix::PrivacyAbility mask;
        uint32_t error = 0;
        if (!Featurix::PrivacyAbility::GetRecordPrivacyAbility(mask, error, login))
            FUNDO_LOG(Error, "Featurix::PrivacyAbility Failed.");
        return [=](CPlaybackAbility& known) { known.m_ability.bSupportPrivacyMask = mask.supported; };
    },
    [](int login, int channel) -> Answer {
        const device::FisheyeCamera fisheye = device::AskFisheye(login, channel);
        return [=](CPlaybackAbility& known) {
            known.m_ability.bSupportFishEye = fisheye.mayUnfold;
            known.m_mount = fisheye.mount;
        };
    },
};

CPlaybackAbility::Answer CPlaybackAbility::Ask(const device::PanoramaQuestion& question)
{
    return [isPanorama = question.Ask()](CPlaybackAbility& known) { known.m_ability.bSupportEagleEye = isPanorama; };
}

} // namespace KestPlayWindow
