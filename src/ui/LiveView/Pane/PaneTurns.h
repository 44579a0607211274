#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class PaneHover;
class PaneMenus;

class PaneTurns : public PanePart { // the buttons of cameras that take turns: who is next, and when
public:
    PaneTurns(PlayPane& pane, PaneHover& hover, PaneMenus& menus);

private:
    bool Act(int entry, int seconds, unsigned) override;
    void MenuOpens(const kest7310::ICamera&) override { Show(); }
    void SetSeconds(int seconds); // for each camera
    void Show();
};
