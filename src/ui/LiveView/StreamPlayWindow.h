#pragma once
#include "ui/LiveView/PaneWindow.h"

class PaneMarks;
class PaneTargets;

class CStreamPlayWindow : public PaneWindow { // one of many cameras on a page
    Q_OBJECT

public:
    CStreamPlayWindow(const LiveActions& liveActions, const PlaybackActions& playbackActions,
        CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
        bool withPlayback, int windowType, bool);
    bool ShowTargetLabels(bool on); // of people and cars; false: there is no picture for them
    // The marks over the picture: the host may keep them away always, for a while, or until the window moves.
    void SetStateBarAllowed(bool isAllowed);
    void SetStateBarSuppressed(bool isSuppressed);
    void HoldStateBar();

private:
    PaneTargets& m_targets;
    PaneMarks& m_marks;
};
