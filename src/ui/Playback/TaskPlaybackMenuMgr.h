#pragma once
#include "ui/Playback/PlaybackMenuManager.h"

class TaskPlaybackMenuMgr : public KestPlayWindow::CPlaybackMenuManager { // of what was recorded of an analysis task
public:
    explicit TaskPlaybackMenuMgr(QWidget* owner);
};
