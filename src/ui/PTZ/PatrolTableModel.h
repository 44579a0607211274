#pragma once
#include "ui/PTZ/CameraPatrols.h"
#include "ui/PTZ/PtzRoundModel.h"
#include <set>

namespace KestPlayWindow {

class CPatrolTableModel : public PtzRoundModel { // the patrols of a camera; those without points are faint
    Q_OBJECT

public:
    using PtzRoundModel::PtzRoundModel;
    void ResetPatrols(int count); // none has points
    void SetPatrolPaths(const std::vector<CruisePathStruct>& paths);
    void SetRowConfigured(int row, bool isConfigured);

private:
    const char* Name() const override { return "Patrol"; }
    Buttons ButtonsOf(int row) const override;
    bool IsSet(int row) const override { return m_configured.count(row) > 0; }
    bool IsFaint(int row) const override { return !IsSet(row); }

    std::set<int> m_configured; // rows
};

} // namespace KestPlayWindow
