/*
 * Answers the voice talk calls by handing them to the site under their own names.
 * StartGetVoiceTalkStream yields the session number that the other calls take, and Ask looks up
 * the device behind that number before the site is asked. SetVoiceTalkCallBack wraps the caller's
 * function so that the site can pass it the sound.
 */
#include "Livecast/Voice.h"
#include "Site/Site.h"
#include "Site/Voice.h"

namespace Livecast {

static bool Ask(const char* call, long session)
{
    const std::string deviceID = site::FindTalk(int(session));
    return deviceID.empty() ? site::Site::Fail(site::invalidRequest) : site::Site::Instance()->Apply(call, deviceID);
}

bool CEStreamCtrl::InitVoiceTalkServe() { return true; }

long CEStreamCtrl::StartGetVoiceTalkStream(const std::string& deviceID)
{
    return site::StartTalk("StartGetVoiceTalkStream", deviceID, 1);
}

bool CEStreamCtrl::StartVoiceTalk(long session) { return Ask("StartVoiceTalk", session); }
bool CEStreamCtrl::StopVoiceTalk(long session) { return site::StopTalk("StopVoiceTalk", int(session)); }

bool CEStreamCtrl::SetVoiceTalkCallBack(long session, VoiceFun callback, unsigned long user)
{
    if (!Ask("SetVoiceTalkCallBack", session)) return false;
    site::Hear hear;
    if (callback)
        hear = [=](const unsigned char* data, size_t size) {
            // The callback takes writable bytes, so it gets a copy, which lasts only until it
            // returns.
            std::string heard(reinterpret_cast<const char*>(data), size);
            callback(reinterpret_cast<unsigned char*>(heard.data()), size, user);
        };
    site::HearTalk(int(session), hear);
    return true;
}

long CEStreamCtrl::GetVoiceTalkCallBackHandle(long session)
{
    return Ask("GetVoiceTalkCallBackHandle", session) ? session : -1;
}

bool CVoiceCapture::startCaptureVoice(long handle) { return Ask("startCaptureVoice", handle); }

} // namespace Livecast
