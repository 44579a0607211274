#include "controller/Playback/CameraPlaybackDelegate.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/ShowInfo.h"

namespace KestPlayWindow {

void CCameraPlaybackDelegate::HandlePlaybackEvent(const CPlaybackRemoteEvent& event)
{
    const int ended = 6, ruleSearchEnded = 30;
    const bool isRuleSearch = event.GetState() == ruleSearchEnded;
    if (!isRuleSearch && !(event.GetState() == ended && event.IsSecondFlagSet())) return;
    const QString name = QString::fromStdString(event.GetFileRecord().name);
    Messages()->ShowInfoAtRightBottomANDAddEvent(
        name + (isRuleSearch ? " VCA " : " ") + tr("PlaybackCompleted"), KestGUIToolkit::GetParentWindow(this));
}

} // namespace KestPlayWindow
