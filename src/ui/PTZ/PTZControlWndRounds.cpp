// Patrols and patterns for whoever steers without the panel's pages.
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/PatrolPage.h"
#include "ui/PTZ/PatternPage.h"

using KestPlayWindow::CPTZControl;

bool CPTZControlWnd::RunRound(int keyCode, int number) // false: the code is for something else, or there is none to run
{
    const int patrol = 21, pattern = 22, patternInPlace = 36; // of a recording
    if (keyCode == patrol) m_control.Begin(CPTZControl::Patrol, number);
    if (keyCode == patrol) return true;
    const int chosen = m_patterns->GetChosen();
    if (!chosen || (keyCode != pattern && keyCode != patternInPlace)) return false;
    if (keyCode == pattern && m_control.GetRunning(CPTZControl::Recording)) {
        Tell(tr("PleaseStopRecordingPatternBeforeProceeding"));
        return false;
    }
    m_control.Begin(CPTZControl::Pattern, chosen);
    return true;
}

void CPTZControlWnd::ClearAllPattern() { m_patterns->Delete(0); }

void CPTZControlWnd::GetSelectedFishEyeCruisePath(std::vector<Livecast::FishEyeCruisePoint>& points) const
{
    points = m_patrols->GetFishEyePath();
}

void CPTZControlWnd::PlaySelectedPattern(bool play) { m_patrols->ShowFishEyeRunning(play); }
