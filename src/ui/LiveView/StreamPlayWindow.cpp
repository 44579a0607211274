/*
 * Assembles the live view window from parts: the base class brings the menus, the hover part and
 * the body, to which the constructor adds targets, marks, audio and task. The public methods hold
 * no state of their own and pass each request to the part concerned.
 */
#include "ui/LiveView/StreamPlayWindow.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/Pane/PaneAudio.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneMarks.h"
#include "ui/LiveView/Pane/PaneTargets.h"
#include "ui/LiveView/Pane/PaneTask.h"

static const PaneTraits traits{"CStreamPlayWindowDragFrom", 0, 500, true, true};

CStreamPlayWindow::CStreamPlayWindow(const LiveActions& liveActions, const PlaybackActions& playbackActions,
    CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
    bool withPlayback, int windowType, bool)
    : PaneWindow(::traits, liveActions, playbackActions, liveViewPlugin, playbackPlugin, parent, withPlayback),
      m_targets(m_body.Add<PaneTargets>()), m_marks(m_body.Add<PaneMarks>(*m_hover))
{
    ui.liveMenu->SetWindowType(windowType);
    m_body.Add<PaneAudio>(*m_hover, *m_menus);
    m_body.Add<PaneTask>(*m_hover, *m_menus);
}

bool CStreamPlayWindow::ShowTargetLabels(bool on) { return m_targets.ShowLabels(on); }
// A layout of 9 windows still lets the tool bar dock, one of 10 doesn't.
void CStreamPlayWindow::SetLayoutWindowCount(int count) { m_hover->LetToolBarDock(count <= 9); }
void CStreamPlayWindow::SetTitleButtonAllowed(bool isAllowed) { ui.title->SetStreamInfoVisible(isAllowed); }
// The state bar is kept away for separate reasons, so allowing it here doesn't lift a suppression.
// HoldStateBar can only set its reason, not take it back.
void CStreamPlayWindow::SetStateBarAllowed(bool isAllowed) { m_marks.KeepAway(PaneMarks::Forbidden, !isAllowed); }
void CStreamPlayWindow::SetStateBarSuppressed(bool isOn) { m_marks.KeepAway(PaneMarks::Suppressed, isOn); }
void CStreamPlayWindow::HoldStateBar() { m_marks.KeepAway(PaneMarks::Held, true); }
