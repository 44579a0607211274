// Patrols and patterns, also for whoever runs them without the panel's pages.
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/PatrolPage.h"
#include "ui/PTZ/PatternPage.h"
#include "ui/PTZ/PresetPage.h"
#include "ui_PTZControlWnd.h"

using KestPlayWindow::CPTZControl;

// Both pages are made before anything is connected, and m_wait must exist already because it
// receives the patrol page's Asks.
void CPTZControlWnd::ConnectRounds()
{
    m_patrols = std::make_unique<PatrolPage>(*m_ui, m_control);
    m_patterns = std::make_unique<PatternPage>(*m_ui, m_control);
    connect(m_patrols.get(), &PatrolPage::Asks, m_wait.get(), &PanelWait::SetAsking);
    connect(m_patrols.get(), &PatrolPage::SignalRunPratrol, this, &CPTZControlWnd::SignalRunPratrol);
    connect(m_patrols.get(), &PatrolPage::SinalStopPratrol, this, &CPTZControlWnd::SinalStopPratrol);
}

// The number is used for presets and patrols. For a pattern it is ignored: the one chosen on the
// page runs, and without a choice the result is false. Other key codes end in false too.
bool CPTZControlWnd::RunByNumber(int keyCode, int number) // false: there is nothing to run
{
    if (keyCode == GoToPreset) return m_presets->GoTo(number);
    if (keyCode == RunPatrol) {
        m_control.Begin(CPTZControl::Patrol, number);
        return true;
    }
    const int chosen = m_patterns->GetChosen();
    if (!chosen || (keyCode != RunPattern && keyCode != RunPatternInPlace)) return false;
    // A recording blocks RunPattern, and the user is told why; RunPatternInPlace passes this
    // check.
    if (keyCode == RunPattern && m_control.GetRunning(CPTZControl::Recording)) {
        Tell(tr("PleaseStopRecordingPatternBeforeProceeding"));
        return false;
    }
    // True means that the order was given, not that the camera has carried it out.
    m_control.Begin(CPTZControl::Pattern, chosen);
    return true;
}

void CPTZControlWnd::ClearAllPattern() { m_patterns->Delete(0); }

void CPTZControlWnd::GetSelectedFishEyeCruisePath(std::vector<Livecast::FishEyeCruisePoint>& points) const
{
    points = m_patrols->GetFishEyePath();
}

void CPTZControlWnd::PlaySelectedPattern(bool play) { m_patrols->ShowFishEyeRunning(play); }
