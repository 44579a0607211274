/*
 * Lays out a row for each pattern number that the camera's ability allows and picks the icons by
 * what is played or recorded.
 */
#include "ui/PTZ/PatternTableModel.h"
#include "KestGUIToolkit/ItemDataRole.h"

namespace KestPlayWindow {

void CPatternTableModel::ResetPatterns(const Featurix::Pattern& ability)
{
    m_recordingRow = -1;
    // Told 3 to 10 gives 8 rows beginning with number 3. A max below first gives none, and a min
    // of 0 counts as 1.
    const int first = std::max(1, ability.min), most = 255; // whatever a device says
    Reset(first, ability.valid ? std::clamp(ability.max - first + 1, 0, most) : 0);
}

void CPatternTableModel::SetRecordingRow(int row)
{
    // Views are told only if the row really changed.
    if (std::exchange(m_recordingRow, row) != row) RowsChanged();
}

int CPatternTableModel::FindRow(int number) const
{
    // With first 3 and 8 rows, number 5 is row 2, while 0 or 11 gives -1, which matches no row.
    return number >= m_first && number < m_first + m_count ? number - m_first : -1;
}

PtzRoundModel::Buttons CPatternTableModel::ButtonsOf(int row) const
{
    using namespace KestGUIToolkit;
    const bool isRunning = row == m_runningRow, isRecorded = row == m_recordingRow;
    return {{
        {ThirdPixmapRole, ThirdPixmapTipRole,
            isRunning ? (isRecorded ? "Stop_dis" : "Stop_nor") : (isRecorded ? "Preview_dis" : "Preview"),
            isRunning ? "StopCallingPattern" : "CallPattern"},
        {GroupPixmapRole, GroupPixmapTipRole, isRecorded ? "RecordStop_nor" : "Record_nor",
            isRecorded ? "StopRecordingPattern" : "StartRecordingPattern"},
        {RightPixmapRole, RightPixmapTipRole, isRecorded ? "Clear_dis" : "Clear", "ClearPattern"},
    }};
}

} // namespace KestPlayWindow
