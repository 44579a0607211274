/*
 * Keeps which rows have points and derives each row's buttons from that and from the running row.
 * Patrol numbers begin at 1, so row 0 is patrol 1.
 */
#include "ui/PTZ/PatrolTableModel.h"
#include "KestGUIToolkit/ItemDataRole.h"

namespace KestPlayWindow {

void CPatrolTableModel::ResetPatrols(int count)
{
    m_configured.clear();
    Reset(1, count);
}

void CPatrolTableModel::SetPatrolPaths(const std::vector<CruisePathStruct>& paths)
{
    // The new set replaces the old one whole: a patrol that is absent from paths or has no points
    // counts as not configured.
    m_configured.clear();
    for (const CruisePathStruct& path : paths)
        if (!path.points.empty()) m_configured.insert(path.number - 1);
    RowsChanged();
}

void CPatrolTableModel::SetRowConfigured(int row, bool isConfigured)
{
    if (isConfigured) m_configured.insert(row);
    else m_configured.erase(row);
    RowsChanged();
}

PtzRoundModel::Buttons CPatrolTableModel::ButtonsOf(int row) const
{
    using namespace KestGUIToolkit;
    const bool isRunning = row == m_runningRow;
    // Without points there is nothing to start or delete, so these icons are null; a running row
    // shows its pause icon all the same.
    const char *const start = IsSet(row) ? "Preview" : nullptr, *const clear = IsSet(row) ? "Clear" : nullptr;
    return {{
        {ThirdPixmapRole, ThirdPixmapTipRole, isRunning ? "Pause_nor" : start,
            isRunning ? "StopCallingPatrol" : "CallPatrol"},
        {GroupPixmapRole, GroupPixmapTipRole, "config", "EditPatrolNo"},
        {RightPixmapRole, RightPixmapTipRole, clear, "Delete"},
    }};
}

} // namespace KestPlayWindow
