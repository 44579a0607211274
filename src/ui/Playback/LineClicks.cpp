#include "ui/Playback/LineClicks.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "controller/Playback/InstantPlaybackController.h"
#include <QEvent>

namespace KestPlayWindow {

LineClicks::LineClicks(KestGUIToolkit::CMultiTimeSlider& line, CInstantPlaybackController& player)
    : QObject(&line), m_player(player)
{
    line.installEventFilter(this);
    connect(&line, &KestGUIToolkit::CMultiTimeSlider::SignalMouseClick, &player, [this](time_t time) { GoTo(time); });
}

bool LineClicks::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::MouseButtonPress) m_mayStart = true;
    return false;
}

void LineClicks::GoTo(time_t time)
{
    const QPointer<QObject> self = this;
    if ((m_player.IsPlaybacking() || m_mayStart) && m_player.GoTo(time) && self) m_mayStart = false;
}

} // namespace KestPlayWindow
