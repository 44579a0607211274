#include "Livecast/Livecast.h"
#include "Site/Site.h"

namespace Livecast {

void InitLivecast(void*, kest7310::ILocalDataManager*) {}

bool CBasePreview::StartPreview()
{
    m_running = site::Site::Instance()->Apply("StartPreview", GetElementID());
    return m_running;
}

void CBasePreview::StopPreview() { m_running = false; }
bool CBasePreview::IsPreview() const { return m_running; }

void CPreviewICamera::SetParam(kest7310::ICamera* camera) { m_camera = camera; }
kest7310::ICamera* CPreviewICamera::GetPreviewCamera() const { return m_camera; }
std::string CPreviewICamera::GetElementID() const { return m_camera ? m_camera->GetID() : std::string(); }

} // namespace Livecast
