/*
 * Builds a video pane with fixed traits, adds the part that shows analysis tasks, and hands a
 * request for an access device's recordings straight to the pane's playback part.
 */
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui/LiveView/Pane/PanePlayback.h"
#include "ui/LiveView/Pane/PaneTask.h"

static const PaneTraits taskTraits{"CStreamPlayWindowWithTaskDragFrom", 1, 100, false, false};

CStreamPlayWindowWithTask::CStreamPlayWindowWithTask(const LiveActions& liveActions,
    const PlaybackActions& playbackActions, CLiveViewControllerPlugin* liveViewPlugin,
    CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent, bool withPlayback, int windowType, bool taskLooksBack)
    : PaneWindow(taskTraits, liveActions, playbackActions, liveViewPlugin, playbackPlugin, parent, withPlayback)
{
    ui.liveMenu->SetWindowType(windowType);
    // The task part works with the window's own hover and menu objects, so both must exist by now.
    m_body.Add<PaneTask>(*m_hover, *m_menus, taskLooksBack);
}

bool CStreamPlayWindowWithTask::StartAccessDevicePlayback(
    kest7310::ICamera* camera, const time_t& begin, const time_t& end)
{
    return m_playback->PlayByTime(camera, begin, end);
}
