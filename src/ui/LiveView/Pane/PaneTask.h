#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class PaneHover;
class PaneMenus;

class PaneTask : public PanePart { // analysis tasks, and the past of cameras that play by time only
public:
    // LooksBack: the menu of tasks offers it.
    PaneTask(PlayPane& pane, PaneHover& hover, PaneMenus& menus, bool looksBack = true)
        : PanePart(pane), m_hover(hover), m_menus(menus), m_looksBack(looksBack)
    {
    }

private:
    PaneTools MakeTools(PaneKind kind, const PaneTools& ofCameras) override;

    PaneHover& m_hover;
    PaneMenus& m_menus;
    const bool m_looksBack;
};
