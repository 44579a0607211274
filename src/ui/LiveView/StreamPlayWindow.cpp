#include "ui/LiveView/StreamPlayWindow.h"
#include "ui/LiveView/PaneMarks.h"
#include "ui/LiveView/PaneTargets.h"

static const PaneTraits traits{"CStreamPlayWindowDragFrom", 0, 500, true, true};

CStreamPlayWindow::CStreamPlayWindow(const LiveActions& liveActions, const PlaybackActions& playbackActions,
    CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
    bool withPlayback, int, bool)
    : PaneWindow(::traits, liveActions, playbackActions, liveViewPlugin, playbackPlugin, parent, withPlayback),
      m_targets(m_body.Add<PaneTargets>()), m_marks(m_body.Add<PaneMarks>(*m_hover))
{
}

bool CStreamPlayWindow::ShowTargetLabels(bool on) { return m_targets.ShowLabels(on); }
void CStreamPlayWindow::SetStateBarAllowed(bool isAllowed) { m_marks.KeepAway(PaneMarks::Forbidden, !isAllowed); }
void CStreamPlayWindow::SetStateBarSuppressed(bool isOn) { m_marks.KeepAway(PaneMarks::Suppressed, isOn); }
void CStreamPlayWindow::HoldStateBar() { m_marks.KeepAway(PaneMarks::Held, true); }
