/*
 * Makes the elements for analysis tasks and for cameras that play by time only, starting from
 * those of cameras. A task gets a source and a live menu of its own, which are connected to the
 * window, the hover part and the menus part; the other kind shares both with the cameras. Each
 * gets its own playback menu.
 */
#include "ui/LiveView/Pane/PaneTask.h"
#include "controller/LiveView/LiveViewController.h"
#include "controller/LiveView/TaskLiveViewController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneMenus.h"
#include "ui/LiveView/TaskLiveviewMenuMgr.h"
#include "ui/Playback/TaskPlaybackMenuMgr.h"
#include <QLabel>

using KestPlayWindow::CPlaybackMenuManager;

PaneTools PaneTask::MakeTools(PaneKind kind, const PaneTools& ofCameras)
{
    if (kind != PaneKind::Task && kind != PaneKind::ByTime) return {};
    QFrame* window = m_pane.Frame();
    PaneTools tools{ofCameras.source, ofCameras.liveMenu};
    if (kind == PaneKind::Task) {
        const PaneWidgets& ui = m_pane.ui;
        tools.source = new TaskLiveViewController(window, ui.live, ui.preview->GetPlugin());
        tools.liveMenu = new TaskLiveviewMenuMgr(window, m_looksBack);
        m_pane.Hear(*tools.source);
        m_hover.FollowMenu(*tools.liveMenu);
        m_menus.Hear(*tools.liveMenu, *tools.source);
    }
    // Where cameras have no playback menu, these kinds get none either, and the pointer stays
    // null.
    if (!ofCameras.playbackMenu) return tools;
    if (kind == PaneKind::Task) {
        tools.playbackMenu = new TaskPlaybackMenuMgr(window);
    } else {
        tools.playbackMenu = new CPlaybackMenuManager(window);
        tools.playbackMenu->CreateMenu({KestPlayWindow::PlaybackMenuParam::SwitchToLiveView});
    }
    m_hover.FollowMenu(*tools.playbackMenu);
    return tools;
}
