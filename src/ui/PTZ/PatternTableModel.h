#pragma once
#include "Featurix/PtzAbility.h"
#include "ui/PTZ/PtzRoundModel.h"

namespace KestPlayWindow {

class CPatternTableModel : public PtzRoundModel { // the movements that a camera can record and repeat
    Q_OBJECT

public:
    using PtzRoundModel::PtzRoundModel;
    void ResetPatterns(const Featurix::Pattern& ability);
    void SetRecordingRow(int row); // -1: none
    int FindRow(int number) const; // -1: there is none

private:
    const char* Name() const override { return "Pattern"; }
    Buttons ButtonsOf(int row) const override;
    bool IsSet(int row) const override { return row == m_recordingRow; }

    int m_recordingRow = -1;
};

} // namespace KestPlayWindow
