#include "Livecast/Livecast.h"
#include "Site/Site.h"

namespace Livecast {

void InitLivecast(void*, kest7310::ILocalDataManager*) {}

struct CBasePreview::Stream {
    bool running = false;
    int type = 0;
};

CBasePreview::CBasePreview() : m_stream(std::make_unique<Stream>()) {}
CBasePreview::~CBasePreview() { StopPreview(); }

bool CBasePreview::StartPreview(HWND, int streamType, int, bool)
{
    m_stream->running = site::Site::Instance()->Apply("StartPreview", GetSource().id);
    m_stream->type = streamType;
    return m_stream->running;
}

void CBasePreview::StopPreview() { m_stream->running = false; }
bool CBasePreview::IsPreview() const { return m_stream->running; }
int CBasePreview::GetLastStreamTypeOfRealStream() const { return m_stream->type; }
void CBasePreview::SetDeviceIsEagle(bool) {}
bool CBasePreview::GetStateFlag() const { return false; }
bool CBasePreview::GetPictureSize(int&, int&) const { return false; }
void CBasePreview::RefreshPlay() {}
void CBasePreview::ClearAllBuffer() {}
void CBasePreview::Display(bool) {}
std::string CBasePreview::GetPlinqSession() const { return {}; }
std::string CBasePreview::GetPlinqStreamGUID() const { return {}; }

void CPreviewICamera::SetParam(kest7310::ICamera* camera) { m_camera = camera; }
kest7310::ICamera* CPreviewICamera::GetPreviewCamera() const { return m_camera; }

bool CPreviewICamera::getCameraDeviceData(
    kest7310::CameraChannelData& channel, kest7310::CameraDeviceData& device) const
{
    if (!m_camera) return false;
    channel = m_camera->GetChannelData();
    device = m_camera->GetDeviceData();
    return true;
}

CBasePreview::Source CPreviewICamera::GetSource() const
{
    if (!m_camera) return {};
    return {m_camera->GetID(), m_camera->GetName(), m_camera->GetDeviceData().accessMode == 1};
}

} // namespace Livecast
