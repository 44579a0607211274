#include "controller/LiveView/CameraVoiceTalk/VoiceIntercom.h"
#include "Device/DeviceBlock.h"
#include "Device/DeviceKinds.h"
#include "Featurix/JsonConfigApp.h"
#include "Fundo/Fundo.h"
#include "Livecast/Voice.h"
#include "PlinqOpenSDKComm/PlinqOpenSDKComm.h"
#include "QXNetSDK/QXNetSDK.h"
#include <QDeadlineTimer>
#include <QThread>
#include <atomic>

namespace KestPlayWindow {

namespace {

template <class Order> bool Insist(const Order& order) // while the device refuses, for a few seconds
{
    for (const QDeadlineTimer patience(5000); !order(); QThread::msleep(100))
        if (patience.hasExpired()) return false;
    return true;
}

class DetectionPause { // of the device's ear for unusual sounds
public:
    explicit DetectionPause(const VoicePlace& place) : m_place(place)
    {
        Featurix::CAudioDectionCfg config;
        uint32_t error = 0;
        m_wasOn = place.pausesDetection
            && Featurix::JsonConfigApp::GetAudioDectioinCfg(config, error, place.userID, place.voiceChannel)
            && config.enabled;
        if (m_wasOn) Switch(false);
    }
    ~DetectionPause()
    {
        const auto error = Fundo::Error::GetLastError();      // of the talk
        if (m_wasOn) Insist([this] { return Switch(true); }); // it would stay deaf
        Fundo::Error::SetLastError(error);
    }
    DetectionPause(const DetectionPause&) = delete;

private:
    bool Switch(bool on) const
    {
        uint32_t error = 0;
        if (Featurix::JsonConfigApp::SetAudioDectioinCfg({}, error, m_place.userID, m_place.voiceChannel, on))
            return true;
        FUNDO_LOG(Error, "SetAudioDectionCfg, error %u", error);
        return false;
    }

    const VoicePlace& m_place;
    bool m_wasOn = false;
};

class SdkIntercom : public VoiceIntercom {
public:
    bool Open(const VoicePlace& place)
    {
        const DetectionPause pause(place);
        const SdkDataFun unheard = [](uint32_t, const void*, uint32_t, void*) {}; // the SDK plays what it hears
        m_handle = NET_DVR_StartVoiceCom_V30(place.userID, uint32_t(place.voiceChannel), 1, unheard, nullptr);
        if (m_handle != -1) return true;
        device::ReportFailure("NET_DVR_StartVoiceCom_V30");
        return false;
    }
    bool Stop() override { return NET_DVR_StopVoiceCom(m_handle); }

private:
    int m_handle = -1;
};

class CloudIntercom : public VoiceIntercom {
public:
    bool Open(const VoicePlace& place)
    {
        m_session = place.cloudSession;
        return m_cloud.StartVoiceTalk(m_session, place.serialNo, place.channelNo);
    }
    bool Stop() override { return m_cloud.StopVoiceTalk(m_session); }

private:
    PlinqOpenSDKComm::CPlinqOpenSDKPreview m_cloud;
    std::string m_session;
};

class RegisteredIntercom : public VoiceIntercom {
public:
    bool Open(const VoicePlace& place)
    {
        if (startVoiceTalk(place.deviceID)) return true;
        const auto error = Fundo::Error::GetLastError();
        FUNDO_LOG(Error, "The talk by registration has failed, [%d]-[%d].", error.module, error.code);
        if (m_session != -1) StopVoice();
        Fundo::Error::SetLastError(error);
        return false;
    }
    bool Stop() override
    {
        m_microphone.stopCaptureVoice(); // first: the device may take its time
        if (!m_control.StopVoiceTalk(m_session)) return false;
        if (s_newest == this) Loudspeaker().stopPlayVoice(); // else it plays for a later talk
        return true;
    }

private:
    static Livecast::CVoicePlay& Loudspeaker() // one for all talks: the device's last words may come late
    {
        static Livecast::CVoicePlay loudspeaker;
        return loudspeaker;
    }
    static int VoiceDataPlayBack(unsigned char* data, unsigned long length, unsigned long)
    {
        return Loudspeaker().processVoiceData(data, length);
    }
    bool startVoiceTalk(const std::string& deviceID)
    {
        s_newest = this;
        Loudspeaker().initPlayHandle();
        if (!m_control.InitVoiceTalkServe()) return false;
        m_session = m_control.StartGetVoiceTalkStream(deviceID);
        if (m_session == -1 || !m_control.StartVoiceTalk(m_session)) return false;
        QThread::msleep(500); // until its stream runs
        if (!m_control.SetVoiceTalkCallBack(m_session, VoiceDataPlayBack, 0)) return false;
        const long handle = m_control.GetVoiceTalkCallBackHandle(m_session);
        if (handle == -1) return false;
        if (!m_microphone.startCaptureVoice(handle))
            FUNDO_LOG(Error, "There is no microphone: the talk is only heard."); // better than no talk
        return true;
    }

    static inline std::atomic<const RegisteredIntercom*> s_newest{}; // the loudspeaker is its
    Livecast::CEStreamCtrl m_control;
    Livecast::CVoiceCapture m_microphone;
    long m_session = -1;
};

template <class Intercom> std::unique_ptr<VoiceIntercom> Try(const VoicePlace& place)
{
    auto intercom = std::make_unique<Intercom>();
    if (!intercom->Open(place)) return nullptr;
    return intercom;
}

} // namespace

bool VoiceIntercom::StopVoice()
{
    if (Insist([this] { return Stop(); })) return true;
    FUNDO_LOG(Error, "A device doesn't end its talk, [%d].", Fundo::Error::GetLastError().code);
    return false;
}

std::unique_ptr<VoiceIntercom> VoiceIntercom::StartVoice(const VoicePlace& place)
{
    if (place.accessMode == device::cloud) return Try<CloudIntercom>(place);
    if (place.accessMode == device::registration) return Try<RegisteredIntercom>(place);
    return Try<SdkIntercom>(place);
}

} // namespace KestPlayWindow
