/*
 * Shows the state of the cycle on the buttons for turns and holds the next turn while the user is
 * busy. The callback given to KeepTurnWhile decides by FindUses whether to wait, and refreshes the
 * buttons on the way if the reasons have changed. m_uses holds the reasons last shown, and Act
 * goes by it, so a click does what the button says.
 */
#include "ui/LiveView/Pane/PaneTurns.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PaneBody.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneMenus.h"

PaneTurns::PaneTurns(PlayPane& pane, const PaneBody& body, PaneHover& hover, PaneMenus& menus)
    : PanePart(pane), m_body(body)
{
    pane.ui.preview->KeepTurnWhile([this] {
        FollowUses();
        return FindUses() != Unused;
    });
    connect(pane.ui.preview, &CLiveViewController::SignalUpdateCycleState, this, [&, this] {
        menus.UpdateEntries();
        FollowUses();
        Show(); // the first camera may have no picture yet
        hover.FollowPlayType();
    });
}

unsigned PaneTurns::FindUses() const { return m_pane.ui.preview->IsAlone() ? Unused : m_body.GetUses(); }

void PaneTurns::FollowUses()
{
    // Choosing still holds the turn in the callback; it is only left out of what is shown.
    // Choosing with Zoomed, 36, becomes 4.
    const unsigned shown = FindUses() & ~Choosing; // else the button would be another one before the menu has closed
    if (std::exchange(m_uses, shown) != shown) Show();
}

void PaneTurns::Show()
{
    static constexpr struct {
        Use use;
        const char* text;
    } reasons[] = {{Recording, "Waits while you record. Go on"}, {Talking, "Waits while you talk. Go on"},
        {Zoomed, "Waits while you look closer. Go on"}, {LookingBack, "Waits while you look back. Go on"},
        {Typing, "Waits while you type. Go on"}, {Measuring, "Waits while you measure. Go on"},
        {Steering, "Waits while you steer. Go on"}};
    const CLiveViewController& turns = *m_pane.ui.preview;
    // The order of the table decides: with Recording and Zoomed, 5, the text is the one for
    // recording.
    const auto* reason = std::find_if(
        std::begin(reasons), std::end(reasons), [this](const auto& each) { return (m_uses & each.use) != 0; });
    const QString text = reason == std::end(reasons) ? QString() : CLiveViewMenuMgr::tr(reason->text);
    m_pane.ui.liveMenu->SetTurns(turns.IsCycling(), turns.IsCyclePaused() || m_uses, turns.GetCycleTime(), text);
}

bool PaneTurns::Act(int entry, const EntryDetails& details)
{
    using Menu = CLiveViewMenuMgr;
    CLiveViewController& turns = *m_pane.ui.preview;
    if (entry == Menu::PauseTurns && m_uses) GoOn();
    else if (entry == Menu::PauseTurns) turns.PauseOrResumeCycle();
    else if (entry == Menu::PreviousCamera) turns.PrevCycle();
    else if (entry == Menu::NextCamera) turns.NextCycle();
    else if (entry == Menu::TurnTime) SetSeconds(details.seconds);
    else return false;
    return true;
}

void PaneTurns::GoOn() // whatever the turn waits for ends with the picture
{
    CLiveViewController& turns = *m_pane.ui.preview;
    // Each step may close the window and this part with it, so the window is checked before the
    // next one.
    const QPointer<QFrame> window = m_pane.Frame();
    if (turns.IsCyclePaused()) turns.PauseOrResumeCycle();
    if (window) turns.NextCycle();
    if (window) FollowUses();
}

void PaneTurns::SetSeconds(int seconds)
{
    m_pane.ui.preview->SetCycleTime(seconds);
    Show();
}
