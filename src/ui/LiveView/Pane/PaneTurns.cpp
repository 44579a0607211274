#include "ui/LiveView/Pane/PaneTurns.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneMenus.h"

PaneTurns::PaneTurns(PlayPane& pane, PaneHover& hover, PaneMenus& menus) : PanePart(pane)
{
    QObject::connect(pane.ui.preview, &CLiveViewController::SignalUpdateCycleState, pane.Frame(), [&, this] {
        menus.UpdateEntries();
        Show(); // the first camera may have no picture yet
        hover.FollowPlayType();
    });
}

void PaneTurns::Show()
{
    const CLiveViewController& turns = *m_pane.ui.preview;
    m_pane.ui.liveMenu->SetTurns(turns.IsCycling(), turns.IsCyclePaused(), turns.GetCycleTime());
}

bool PaneTurns::Act(int entry, int seconds, unsigned)
{
    using Menu = CLiveViewMenuMgr;
    CLiveViewController& turns = *m_pane.ui.preview;
    if (entry == Menu::PauseTurns) turns.PauseOrResumeCycle();
    else if (entry == Menu::PreviousCamera) turns.PrevCycle();
    else if (entry == Menu::NextCamera) turns.NextCycle();
    else if (entry == Menu::TurnTime) SetSeconds(seconds);
    else return false;
    return true;
}

void PaneTurns::SetSeconds(int seconds)
{
    m_pane.ui.preview->SetCycleTime(seconds);
    Show();
}
