#pragma once
#include "ui/LiveView/PaneWindow.h"

// A video pane of the dashboard. It also shows analysis tasks, and what the cameras of access devices have recorded.
class CStreamPlayWindowWithTask : public PaneWindow {
    Q_OBJECT

public:
    CStreamPlayWindowWithTask(const LiveActions& liveActions, const PlaybackActions& playbackActions,
        CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
        bool withPlayback = true, int windowType = 0, bool taskLooksBack = true); // type: see CLiveViewMenuMgr
    // Plays what the camera of an access device has recorded. False: refused, which the user was told.
    bool StartAccessDevicePlayback(kest7310::ICamera* camera, const time_t& begin, const time_t& end);

signals:
    void signalPlaybackRecordStateChange(bool bRecord);

private:
    void ClipChanged(bool isRecording) override { emit signalPlaybackRecordStateChange(isRecording); }
};
