#pragma once
#include "Featurix/PtzAbility.h"
#include "ui/PTZ/PtzRoundModel.h"
#include <QSet>

namespace KestPlayWindow {

class CPatternTableModel : public PtzRoundModel { // the movements that a camera can record and repeat
    Q_OBJECT

public:
    using PtzRoundModel::PtzRoundModel;
    void ResetPatterns(const Featurix::Pattern& ability);
    void SetRecordingRow(int row);            // -1: none
    void SetEmptyRows(const QSet<int>& rows); // that are known to be: cameras seldom tell
    int FindRow(int number) const;            // -1: there is none

private:
    const char* Name() const override { return "Pattern"; }
    Buttons ButtonsOf(int row) const override;
    bool IsSet(int row) const override { return row == m_recordingRow; }
    bool IsFaint(int row) const override { return m_emptyRows.contains(row); }

    int m_recordingRow = -1;
    QSet<int> m_emptyRows;
};

} // namespace KestPlayWindow
