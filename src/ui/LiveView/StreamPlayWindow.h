#pragma once
#include "ui/LiveView/PaneWindow.h"

class PaneTargets;

class CStreamPlayWindow : public PaneWindow { // one of many cameras or microphones on a page
    Q_OBJECT

public:
    CStreamPlayWindow(const LiveActions& liveActions, const PlaybackActions& playbackActions,
        CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
        bool withPlayback, int windowType, bool);
    bool ShowTargetLabels(bool on); // of people and cars; false: there is no picture for them

    // Of what is shown, live or recorded.
    bool OpenSound();
    void CloseSound();
    bool IsSoundOpen() const;
    bool SetVolume(uint16_t volume);
    uint16_t GetVolume() const;

private:
    PaneTargets& m_targets;
};
