#pragma once
#include "Device/FisheyeDevice.h"
#include "Device/Panorama.h"
#include "Featurix/RecordAbility.h"
#include <QVector>
#include <array>
#include <functional>

namespace KestPlayWindow {

struct PlaybackAbilityInfo { // what can be done with the records of a camera
    bool bSupportReversePlayback = false, bSupportTag = false, bSupportMotionSearch = false,
         bSupportConvertPlayback = false, bSupportLineCrossingSearch = false, bSupportIntrusionSearch = false;
    bool bSupportPrivacyMask = false; // what the camera hides can be shown
    bool bSupportEagleEye = false;    // panoramic view
    bool bSupportFishEye = false;     // the camera's round picture can be unfolded
    // Only hosts ask for these: the type is one of CheckDeviceType, the recorder has set an option, a cash desk is
    // connected.
    bool bDeviceTypeListed = false, bRecordOptionFlag = false, bSupportPOS = false;
    domeview::MountType::Type fishEyeMount = domeview::MountType::Ceiling; // how a fisheye camera hangs
    // Sizes that records can be transcoded to.
    QVector<Featurix::VideoResolutionEntryOfPlayConvert> convertResolutions{};
};

class CPlaybackAbility {
public:
    PlaybackAbilityInfo GetAbilityInfo() const { return m_ability; }
    void SetAbilityInfo(const PlaybackAbilityInfo& ability) { m_ability = ability; }
    const QVector<Featurix::VideoResolutionEntryOfPlayConvert>& GetConvertResolutions() const
    {
        return m_ability.convertResolutions;
    }
    bool IsSupportReversePlayback() const { return m_ability.bSupportReversePlayback; }
    bool IsSupportTag() const { return m_ability.bSupportTag; }
    bool IsSupportConvertPlayback() const { return m_ability.bSupportConvertPlayback; }
    bool IsSupportMotionSearch() const { return m_ability.bSupportMotionSearch; }
    bool IsSupportLineCrossingSearch() const { return m_ability.bSupportLineCrossingSearch; }
    bool IsSupportIntrusionSearch() const { return m_ability.bSupportIntrusionSearch; }
    bool IsSupportRuleSearch() const
    {
        return IsSupportMotionSearch() || IsSupportLineCrossingSearch() || IsSupportIntrusionSearch();
    }
    bool IsSupportPrivacyMask() const { return m_ability.bSupportPrivacyMask; }
    bool IsSupportFishEye() const { return m_ability.bSupportFishEye; }
    domeview::MountType::Type GetFishEyeMountType() const { return m_ability.fishEyeMount; }
    void SetFishEyeMountType(domeview::MountType::Type mount) { m_ability.fishEyeMount = mount; }
    bool IsCloudDevice() const { return m_isCloud; } // true: reached through the cloud
    void SetCloudDevice(bool isCloud) { m_isCloud = isCloud; }
    static bool CheckDeviceType(int type); // true for some kinds of devices, for the host's own use
    bool IsDeviceTypeListed() const { return m_ability.bDeviceTypeListed; }
    bool IsRecordOptionFlag() const { return m_ability.bRecordOptionFlag; }
    bool IsDeviceTypeListedOrRecordOption() const { return IsDeviceTypeListed() || IsRecordOptionFlag(); }
    bool IsSupportPOS() const { return m_ability.bSupportPOS; }

protected:
    // Each question waits for the device. Its answer changes what is known.
    using Answer = std::function<void(CPlaybackAbility&)>;
    using Question = Answer (*)(int login, int channel);
    static const std::array<Question, 5> questions;
    static Answer Ask(const device::PanoramaQuestion& question);

    PlaybackAbilityInfo m_ability;
    bool m_isCloud = false;
};

} // namespace KestPlayWindow
