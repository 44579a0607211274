/*
 * Turns clicks and drags on a time line into jumps of the player. The event filter notes each
 * press of the mouse and passes it on; the click signal may then start a player that has stopped,
 * until a jump has succeeded.
 */
#include "ui/Playback/LineClicks.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QEvent>

namespace KestPlayWindow {

using Line = KestGUIToolkit::CMultiTimeSlider;

LineClicks::LineClicks(Line& line, CInstantPlaybackController& player, CPlaybackMenuManager* menu)
    : QObject(&line), m_player(player)
{
    line.installEventFilter(this);
    connect(&line, &Line::SignalMouseClick, &player, [this](time_t time) { OnTimeSliderClicked(time); });
    if (menu && menu->GetAction(PlaybackMenuParam::AccuratePositioning))
        connect(&line, &Line::SignalPlayTimeClicked, menu, [=, &line](const QRect& text) {
            menu->AskForTime({line.mapToGlobal(text.topLeft()), text.size()});
        });
}

bool LineClicks::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::MouseButtonPress) m_mayStart = true;
    return false;
}

void LineClicks::OnTimeSliderClicked(time_t time)
{
    const QPointer<QObject> self = this;
    // During playback each time goes to GoTo, otherwise only while m_mayStart is set. This object
    // may be gone after GoTo, so self is asked before the member is written.
    if ((m_player.IsPlaybacking() || m_mayStart) && m_player.GoTo(time) && self) m_mayStart = false;
}

} // namespace KestPlayWindow
