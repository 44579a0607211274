#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class PaneBody;
class PaneHover;
class PaneMenus;

// The buttons of cameras that take turns: who is next, and when. Nobody is, while the user is busy with the picture.
class PaneTurns : public PanePart {
public:
    PaneTurns(PlayPane& pane, const PaneBody& body, PaneHover& hover, PaneMenus& menus);

private:
    bool Act(int entry, const EntryDetails& details) override;
    void MenuOpens(const kest7310::ICamera&) override { Show(); }
    void SetSeconds(int seconds); // for each camera
    void GoOn();
    unsigned FindUses() const; // for which a turn waits
    void FollowUses();
    void Show();

    const PaneBody& m_body;
    unsigned m_uses = Unused; // as the pause button shows them
};
