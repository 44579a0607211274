#include "PlinqOpenSDKComm/PlinqOpenSDKComm.h"
#include "Site/LiveStream.h"
#include "Site/Site.h"
#include "Site/Voice.h"

namespace PlinqOpenSDKComm {

static std::string FindCameraID(
    const std::string& session) // previews name their sessions so: "session-" and the camera
{
    return session.substr(session.find('-') + 1);
}

bool CPlinqOpenSDKPreview::StartVoiceTalk(const std::string& session, const std::string& serialNo, int)
{
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(FindCameraID(session));
    if (!camera || camera->GetDeviceData().serialNo != serialNo) return site::Site::Fail({17, 4514});
    const int talk = site::StartTalk("StartVoiceTalk", camera->GetDeviceID(), 1);
    if (talk != -1) m_talks[session] = talk;
    return talk != -1;
}

bool CPlinqOpenSDKPreview::StopVoiceTalk(const std::string& session)
{
    const auto talk = m_talks.find(session);
    if (talk == m_talks.end()) return site::Site::Fail({50, 17});
    if (!site::StopTalk("StopVoiceTalk", talk->second)) return false;
    m_talks.erase(talk);
    site::Site::Instance()->Change<site::LiveStream>(
        FindCameraID(session), [](site::LiveStream& stream) { stream.notices.push_back({22}); });
    return true;
}

} // namespace PlinqOpenSDKComm
