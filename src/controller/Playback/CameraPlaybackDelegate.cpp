/*
 * Turns two of the player's notices into a message for the user, and ignores the others.
 */
#include "controller/Playback/CameraPlaybackDelegate.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ShowInfo.h"

namespace KestPlayWindow {

void CCameraPlaybackDelegate::HandlePlaybackEvent(const CPlaybackRemoteEvent& event)
{
    const bool isRuleSearch = event.GetState() == CPlaybackRemoteEvent::RuleSearchEnded;
    // Ended alone is not enough: without the second flag nothing is shown. A rule search that has
    // ended needs no flag.
    const bool isEnd = event.GetState() == CPlaybackRemoteEvent::Ended && event.IsSecondFlagSet();
    if (!isRuleSearch && !isEnd) return;
    const QString name = PlainText(event.GetFileRecord().name);
    Messages()->ShowInfoAtRightBottomANDAddEvent(
        name + (isRuleSearch ? " VCA " : " ") + tr("PlaybackCompleted"), KestGUIToolkit::GetParentWindow(this));
}

} // namespace KestPlayWindow
