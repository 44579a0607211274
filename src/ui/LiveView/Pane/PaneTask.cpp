#include "ui/LiveView/Pane/PaneTask.h"
#include "controller/LiveView/LiveViewController.h"
#include "controller/LiveView/TaskLiveViewController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneMenus.h"
#include "ui/LiveView/TaskLiveviewMenuMgr.h"
#include "ui/Playback/TaskPlaybackMenuMgr.h"
#include <QLabel>

using KestPlayWindow::CPlaybackMenuManager;

PaneTask::PaneTask(PlayPane& pane, PaneHover& hover, PaneMenus& menus, CLiveViewControllerPlugin* plugin)
    : PanePart(pane), m_hover(hover), m_menus(menus)
{
    pane.ui.otherPreview = new TaskLiveViewController(pane.Frame(), pane.ui.live, plugin);
}

void PaneTask::KindChosen(PaneKind kind)
{
    if (kind == m_pane.kind || kind == PaneKind::Sound) return; // nobody is heard here
    PaneWidgets& ui = m_pane.ui;
    m_tools[m_pane.kind] = {ui.liveMenu, ui.playbackMenu, ui.playback};
    if (!m_tools.count(kind)) m_tools[kind] = Make(kind);
    const Tools& tools = m_tools[kind];
    ui.liveMenu = tools.liveMenu;
    ui.playbackMenu = tools.playbackMenu;
    ui.playback = tools.playback;
    ui.source = kind == PaneKind::Task ? ui.otherPreview : ui.preview;
    m_pane.kind = kind;
    m_hover.RemakeToolBar();
}

PaneTask::Tools PaneTask::Make(PaneKind kind)
{
    QFrame* window = m_pane.Frame();
    Tools tools;
    if (kind == PaneKind::Task) {
        tools.liveMenu = new TaskLiveviewMenuMgr(window);
        m_hover.FollowMenu(*tools.liveMenu);
        m_menus.Hear(*tools.liveMenu);
    } else {
        tools.liveMenu = m_tools[PaneKind::Camera].liveMenu;
    }
    if (!m_tools[PaneKind::Camera].playbackMenu) return tools; // nothing is played here
    if (kind == PaneKind::Task) {
        tools.playbackMenu = new TaskPlaybackMenuMgr(window);
    } else {
        tools.playbackMenu = new CPlaybackMenuManager(window);
        tools.playbackMenu->CreateMenu({KestPlayWindow::PlaybackMenuParam::SwitchToLiveView});
    }
    m_hover.FollowMenu(*tools.playbackMenu);
    return tools;
}
