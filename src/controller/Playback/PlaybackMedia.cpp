// What users keep of a playback: pictures and clips.
#include "Device/Panorama.h"
#include "controller/Playback/BaseCameraPlaybackController.h"
#include <QPainter>
#include <QScreen>
#include <QTransform>

namespace KestPlayWindow {

bool CBaseCameraPlaybackController::Take(const PictureTaker& take, const PictureWritten& written)
{
    return m_element && (IsPlaybacking() || HasLastPicture()) && IsAllowed(CheckCapturePermission)
        && KestPlayWindow::TakePicture(
            {MediaOwner(*m_element), {}, kest7310::OperationLogStruct::PlaybackCapture, Window()},
            disk::recordedPicture, tr("CaptureFailed"), take, written);
}

bool CBaseCameraPlaybackController::TakePicture(const PictureWritten& written)
{
    return Take([this](const auto& end) { return m_player.Snapshot(end); }, written);
}

bool CBaseCameraPlaybackController::Capture(const PictureWritten& written) { return TakePicture(FileFirst(written)); }

bool CBaseCameraPlaybackController::CaptureByType(Mediora::SnapshotType type, const PictureWritten& written)
{
    return Take([=](const auto& end) { return m_player.SnapshowByType(type, end); }, FileFirst(written));
}

bool CBaseCameraPlaybackController::StartClips()
{
    return m_element && IsPlaybacking() && !IsClips() && IsAllowed(CheckClipPermission) && m_clips.Start(*m_element);
}

void CBaseCameraPlaybackController::OnDrawDigitalZoom(const QVector<Mediora::Sharp>& vsSharp)
{
    m_overlay.Set(vsSharp);
    m_isDrawn = !vsSharp.isEmpty();
    FollowDrawing();
}

static void DrawStill(long, HDC context, void* still)
{
    context->painter->drawImage(QRect(0, 0, context->width, context->height), *static_cast<const QImage*>(still));
}

void CBaseCameraPlaybackController::HidePictures(bool isHidden)
{
    if (isHidden && m_window) m_still = m_window->screen()->grabWindow(m_window->winId()).toImage();
    m_isStill = isHidden && !m_still.isNull();
    FollowDrawing();
    if (!isHidden) m_still = {}; // the player has let go of it
}

void CBaseCameraPlaybackController::Draw(long port, HDC context, void* self)
{
    auto* const player = static_cast<CBaseCameraPlaybackController*>(self);
    const HostDrawing& host = player->m_hostDrawing;
    if (host.draw) host.draw(port, context, host.user);
    Overlay::Draw(port, context, &player->m_overlay);
}

void CBaseCameraPlaybackController::FollowDrawing()
{
    if (m_isStill) m_player.RegisterDrawFun(DrawStill, &m_still, 0);
    else m_player.RegisterDrawFun(m_isDrawn || m_hostDrawing.draw ? Draw : nullptr, this, m_hostDrawing.type);
}

bool CBaseCameraPlaybackController::AddDisplayWindow(unsigned index, QWidget* window)
{
    if (!window || !IsPlaybacking()) return false;
    if (m_furtherWindows.count(index)) return true;
    if (!m_player.DisplayOnAnotherWindow(index, window->winId(), true)) {
        ShowFailure(nullptr);
        return false;
    }
    m_furtherWindows[index] = window;
    window->setUpdatesEnabled(false); // the player draws there
    return true;
}

void CBaseCameraPlaybackController::RemoveDisplayWindows()
{
    for (const auto& [index, window] : std::exchange(m_furtherWindows, {})) {
        if (IsPlaybacking()) m_player.DisplayOnAnotherWindow(index, 0, false);
        if (window) window->setUpdatesEnabled(true);
    }
}

void CBaseCameraPlaybackController::UpdateEagleEyeState(int state)
{
    if (state != -1) return emit SignalEagleStateChanged(state);
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(m_element);
    if (camera) SetEagleEyePlayBackParam(camera->GetEagleEyePlayBack());
    emit signalEagleStateFromDev(IsEagleEyeOn());
}

bool CBaseCameraPlaybackController::IsEagleEyeOn() const
{
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(m_element);
    return camera && camera->GetEagleEyePlayBack().state;
}

bool CBaseCameraPlaybackController::SetEagleEyePlayBackParam(const kest7310::ICamera::EagleEyePlayBackStruct& view)
{
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(m_element);
    if (!camera || !device::IsPanorama(*camera)) return false;
    m_player.SetEagleEyePlayBackParam(view);
    return true;
}

QMap<int, QPolygon> CBaseCameraPlaybackController::GetRealRects() const
{
    uint32_t width = 0, height = 0;
    m_player.GetPictureSize(width, height);
    QMap<int, QPolygon> outlines;
    for (const MeasuringRule& rule : m_temperatures.GetRules())
        outlines[rule.id] = QTransform::fromScale(width, height).map(rule.places).toPolygon();
    return outlines;
}

void CBaseCameraPlaybackController::SetShowTemperature(bool on)
{
    const int port = GetPort();
    const bool isDone = on
        ? m_player.ReisterPlaybackThermometricDataFun(port, CThermometricData::Receive, &m_temperatures)
            && m_player.OpenShowRegion()
        : m_player.CloseShowRegion() && m_player.ReisterPlaybackThermometricDataFun(port, nullptr, nullptr);
    if (isDone) m_showsTemperatures = on;
    else ShowFailure(nullptr);
    emit SignalPlayStateChanged();
}

} // namespace KestPlayWindow
