#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class PaneHover;
class PaneMenus;

class PaneTask : public PanePart { // analysis tasks, and the past of cameras that play by time only
public:
    PaneTask(PlayPane& pane, PaneHover& hover, PaneMenus& menus) : PanePart(pane), m_hover(hover), m_menus(menus) {}

private:
    PaneTools MakeTools(PaneKind kind, const PaneTools& ofCameras) override;

    PaneHover& m_hover;
    PaneMenus& m_menus;
};
