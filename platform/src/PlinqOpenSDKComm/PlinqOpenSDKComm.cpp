#include "PlinqOpenSDKComm/PlinqOpenSDKComm.h"
#include "Site/LiveStream.h"
#include "Site/Site.h"
#include "Site/Voice.h"

namespace PlinqOpenSDKComm {

// Previews name their sessions "session-" and the camera.
static std::string FindCameraID(const std::string& session) { return session.substr(session.find('-') + 1); }

bool CPlinqOpenSDKPreview::StartVoiceTalk(const std::string& session, const std::string& serialNo, int)
{
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(FindCameraID(session));
    if (!camera || camera->GetDeviceData().serialNo != serialNo) return site::Site::Fail(site::elementGone);
    const int talk = site::StartTalk("StartVoiceTalk", camera->GetDeviceID(), 1);
    if (talk == -1) return false;
    std::lock_guard lock(m_mutex);
    m_talks[session] = talk;
    return true;
}

int CPlinqOpenSDKPreview::FindTalk(const std::string& session) const
{
    std::lock_guard lock(m_mutex);
    const auto talk = m_talks.find(session);
    return talk == m_talks.end() ? -1 : talk->second;
}

bool CPlinqOpenSDKPreview::StopVoiceTalk(const std::string& session)
{
    const int talk = FindTalk(session);
    if (talk == -1) return site::Site::Fail(site::invalidRequest);
    if (!site::StopTalk("StopVoiceTalk", talk)) return false;
    {
        std::lock_guard lock(m_mutex);
        m_talks.erase(session);
    }
    site::Site::Instance()->Change<site::LiveStream>(
        FindCameraID(session), [](site::LiveStream& stream) { stream.notices.push_back({22}); });
    return true;
}

} // namespace PlinqOpenSDKComm
