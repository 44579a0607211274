/*
 * Starts, stops and questions the one live stream of a preview. StartPreview asks the site, then
 * hands a new Stream the source by value, the delay and a function that passes its notices to the
 * observers. The other methods take a shared copy of the stream under the mutex and use it without
 * the lock, so a stop on another thread can't destroy it under them. CPreviewICamera supplies the
 * source from the camera set by SetParam.
 */
#include "Livecast/Livecast.h"
#include "Livecast/Stream.h"
#include "Site/Site.h"

namespace Livecast {

void InitLivecast(void*, kest7310::ILocalDataManager*) {}

CBasePreview::CBasePreview() = default;
CBasePreview::~CBasePreview() { StopPreview(); }

std::shared_ptr<Stream> CBasePreview::GetStream() const
{
    std::lock_guard lock(m_mutex);
    return m_stream;
}

bool CBasePreview::StartPreview(HWND window, int streamType, int, bool)
{
    StopPreview();
    const Source source = GetSource();
    int delayMs = 0;
    if (!site::Site::Instance()->Apply("StartPreview", source.id, &delayMs)) return false;

    // 100 stands for the main stream: it becomes 12 for a cloud device and 0 otherwise, while
    // another number is kept as given.
    const int automatic = 100, main = source.cloud ? 12 : 0;
    m_lastStreamType = streamType == automatic ? main : streamType;
    const auto tell = [this](const CPreviewObserver::Param& param) {
        Notify([&param](CPreviewObserver& observer) { observer.UpdatePreviewState(param); });
    };
    std::lock_guard lock(m_mutex); // whoever hears the first notice finds the stream
    m_stream = std::make_shared<Stream>(source.id, source.name, m_lastStreamType, window, delayMs, tell);
    return true;
}

void CBasePreview::StopPreview()
{
    const auto stream = GetStream();
    if (!stream) return;
    // Stopped without the lock, so that a notice whose handler asks IsPreview meanwhile isn't held
    // up; afterwards only this stream is cleared, not one started since.
    stream->Stop();
    std::lock_guard lock(m_mutex);
    if (m_stream == stream) m_stream.reset();
}

bool CBasePreview::IsPreview() const { return GetStream() != nullptr; }
int CBasePreview::GetLastStreamTypeOfRealStream() const { return m_lastStreamType; }
void CBasePreview::SetDeviceIsEagle(bool) {}

bool CBasePreview::GetStateFlag() const
{
    const auto stream = GetStream();
    return stream && stream->HasPlayed();
}

bool CBasePreview::GetPictureSize(int& width, int& height) const
{
    const auto stream = GetStream();
    // The size isn't read before the stream knows it; until then width and height stay untouched.
    if (!stream || !stream->IsSizeKnown()) return false;
    width = int(stream->GetInformation().width);
    height = int(stream->GetInformation().height);
    return true;
}

void CBasePreview::RefreshPlay()
{
    if (const auto stream = GetStream()) stream->Refresh();
}

void CBasePreview::Display(bool on)
{
    if (const auto stream = GetStream()) stream->Display(on);
}

std::string CBasePreview::GetPlinqSession() const
{
    const Source source = GetSource();
    return source.cloud && IsPreview() ? "session-" + source.id : std::string();
}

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
