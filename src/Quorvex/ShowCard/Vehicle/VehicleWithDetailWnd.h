#pragma once
#include "Quorvex/ShowCard/DetailWindow.h"

class Ui_VehicleWithDetailWnd;

namespace quorvex {

class CVehicleWithDetailWnd : public DetailWindow {
    Q_OBJECT

public:
    explicit CVehicleWithDetailWnd(QWidget* parent);
    ~CVehicleWithDetailWnd() override;

protected:
    void ShowContent() override;

private:
    void FillVehicleAttributes();

    std::unique_ptr<Ui_VehicleWithDetailWnd> m_ui;
};

} // namespace quorvex
