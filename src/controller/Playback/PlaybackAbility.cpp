#include "controller/Playback/PlaybackAbility.h"
#include "Featurix/PtzAbility.h"
#include "Fundo/Fundo.h"
#include <algorithm>

namespace KestPlayWindow {

const std::array<CPlaybackAbility::Question, 5> CPlaybackAbility::questions{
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
            known.m_ability.bRecordOptionFlag = records.option;
            known.m_ability.convertResolutions = {records.convertResolutions.begin(), records.convertResolutions.end()};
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
            known.m_ability.fishEyeMount = fisheye.mount.value_or(known.m_ability.fishEyeMount);
        };
    },
    [](int login, int channel) -> Answer {
        Featurix::ChannelInputAbility inputs;
        uint32_t error = 0;
        Featurix::ChannelInputAbility::GetChannelInputAbility(inputs, error, login, channel, {});
        const bool takesPOS = std::count(inputs.kinds.begin(), inputs.kinds.end(), "POS");
        return [=](CPlaybackAbility& known) { known.m_ability.bSupportPOS = takesPOS; };
    },
};

bool CPlaybackAbility::CheckDeviceType(int type)
{
    constexpr std::array listed{2, 18, 61, 66, 67, 87, 88, 93, 94, 118, 119, 171, 172, 2020, 2100, 2102, 2104, 2106,
        2108, 2405, 2406, 2407, 2408, 2501, 2502, 2503, 2504, 2601, 6301, 6302};
    return std::find(listed.begin(), listed.end(), type) != listed.end();
}

CPlaybackAbility::Answer CPlaybackAbility::Ask(const device::PanoramaQuestion& question)
{
    return [isPanorama = question.Ask()](CPlaybackAbility& known) { known.m_ability.bSupportEagleEye = isPanorama; };
}

} // namespace KestPlayWindow
