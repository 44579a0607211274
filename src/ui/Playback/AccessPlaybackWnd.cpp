#include "ui/Playback/AccessPlaybackWnd.h"
#include "Device/Errors.h"
#include "PlayWindow/ShowInfo.h"

namespace KestPlayWindow {

static const int patienceMs = 10'000, endMs = 2000; // until the next picture comes, and after the last one

AccessPlaybackWnd::AccessPlaybackWnd(CPlaybackMenuManager* menu, QWidget* parent)
    : CInstantPlaybackDisplayWnd(menu, parent)
{
    m_progress.setInterval(100);
    connect(&m_progress, &QTimer::timeout, this, &AccessPlaybackWnd::Follow);
}

bool AccessPlaybackWnd::StartPlayback(kest7310::IElement* element, time_t, time_t end, time_t play)
{
    m_name = element->GetName();
    m_seen = -1;
    m_end = end;
    m_sinceSeen.start();
    m_progress.start();
    if (m_access.StartPlaybackByTime(dynamic_cast<const kest7310::ICamera*>(element), play, end, winId())) return true;
    TellFailure();
    return false;
}

void AccessPlaybackWnd::StopPlayback()
{
    m_progress.stop();
    m_access.StopPlayback();
}

void AccessPlaybackWnd::Follow()
{
    const int64_t time = m_access.GetPlayOSDTime();
    const int64_t before = std::exchange(m_seen, time);
    if (time != before) {
        m_sinceSeen.start();
        if (before == -1) emit SignalPlaybackStarted();
        return;
    }
    const bool isOver = time >= m_end - 1; // less may have been recorded, or more pictures come
    if (m_sinceSeen.elapsed() < (isOver ? endMs : patienceMs)) return;
    if (time == -1) {
        Fundo::Error::SetLastError(device::noAnswer);
        return TellFailure();
    }
    StopPlayback();
    emit SignalAutoStopPlay();
}

void AccessPlaybackWnd::TellFailure()
{
    KestPlayWindow::TellFailure(this, m_name, CBaseCameraPlaybackController::tr("PlaybackFailed"));
    StopPlayback();
    emit SignalStartPlaybackFailed();
}

} // namespace KestPlayWindow
