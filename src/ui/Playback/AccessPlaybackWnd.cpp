#include "ui/Playback/AccessPlaybackWnd.h"
#include "Device/Errors.h"
#include "PlayWindow/ShowInfo.h"

namespace KestPlayWindow {

AccessPlaybackWnd::AccessPlaybackWnd(CPlaybackMenuManager* menu, QWidget* parent)
    : CInstantPlaybackDisplayWnd(menu, parent)
{
    m_progress.setInterval(100);
    connect(&m_progress, &QTimer::timeout, this, &AccessPlaybackWnd::Follow);
}

bool AccessPlaybackWnd::StartPlayback(kest7310::IElement* element, time_t, time_t end, time_t play)
{
    m_name = element->GetName();
    m_sinceStart.start();
    m_progress.start();
    if (m_access.StartPlaybackByTime(dynamic_cast<const kest7310::ICamera*>(element), play, end, winId())) return true;
    if (GetPlayer().GetsRoom(Fundo::Error::GetLastError())) return true; // it starts again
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
    const int patienceMs = 10'000;
    if (IsPlaying()) {
        m_progress.stop();
        emit SignalPlaybackStarted();
    } else if (m_sinceStart.elapsed() > patienceMs) {
        Fundo::Error::SetLastError(device::noAnswer);
        TellFailure();
    }
}

void AccessPlaybackWnd::TellFailure()
{
    KestPlayWindow::TellFailure(this, m_name, CBaseCameraPlaybackController::tr("PlaybackFailed"));
    StopPlayback();
    emit SignalStartPlaybackFailed();
}

} // namespace KestPlayWindow
