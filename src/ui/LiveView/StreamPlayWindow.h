#pragma once
#include "ui/LiveView/PaneWindow.h"

class CStreamPlayWindow : public PaneWindow { // one of many cameras on a page
    Q_OBJECT

public:
    CStreamPlayWindow(const LiveActions& liveActions, const PlaybackActions& playbackActions,
        CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
        bool withPlayback, int windowType, bool);
};
