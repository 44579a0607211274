#pragma once
#include "ui/LiveView/PaneWindow.h"

class PaneTargets;

class CStreamPlayWindow : public PaneWindow { // one of many cameras on a page
    Q_OBJECT

public:
    CStreamPlayWindow(const LiveActions& liveActions, const PlaybackActions& playbackActions,
        CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
        bool withPlayback, int windowType, bool);
    void SetLayoutWindowCount(int count); // on the page: beside many, the tool bar has no room below the picture
    bool ShowTargetLabels(bool on);       // of people and cars; false: there is no picture for them

private:
    PaneTargets& m_targets;
};
