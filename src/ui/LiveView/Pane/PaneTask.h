#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

struct CLiveViewControllerPlugin;
class PaneHover;
class PaneMenus;

// Gives the window the menus and the playback window of the kind that is shown: those of analysis tasks take the place
// of the cameras', and the other parts go on with whatever is there.
class PaneTask : public PanePart {
public:
    PaneTask(PlayPane& pane, PaneHover& hover, PaneMenus& menus, CLiveViewControllerPlugin* plugin);

private:
    void KindChosen(PaneKind kind) override;

    struct Tools {
        CLiveViewMenuMgr* liveMenu = nullptr;
        KestPlayWindow::CPlaybackMenuManager* playbackMenu = nullptr;
        KestPlayWindow::CInstantPlaybackDisplayWnd* playback = nullptr; // from its first use on
    };
    Tools Make(PaneKind kind);

    PaneHover& m_hover;
    PaneMenus& m_menus;
    std::map<PaneKind, Tools> m_tools; // of those that were shown
};
