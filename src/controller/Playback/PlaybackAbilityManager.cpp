#include "controller/Playback/PlaybackAbilityManager.h"

template <> KestPlayWindow::CPlaybackAbilityManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CPlaybackAbilityManager>::Instance()
{
    static KestPlayWindow::CPlaybackAbilityManager instance;
    return &instance;
}
