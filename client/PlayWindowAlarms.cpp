#include "PlayWindowAlarms.h"
#include "ui/LiveView/PaneWindow.h"

void PlayWindowAlarms::SetWindows(const QVector<PaneWindow*>& windows)
{
    for (const PaneWindow* window : windows)
        QObject::connect(
            &m_alarms, &Livecast::CameraAlarms::changed, window, &PaneWindow::UpdateAlarmState, Qt::UniqueConnection);
    // Later windows know of them by the earlier ones.
    if (!windows.isEmpty() && !std::exchange(m_areHeard, true)) m_alarms.TellAgain();
}
