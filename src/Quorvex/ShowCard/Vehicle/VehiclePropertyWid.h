// The card of a motor vehicle.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

class Ui_VehiclePropertyWid;

namespace quorvex {

class CVehiclePropertyWid : public AlarmCard {
    Q_OBJECT

public:
    explicit CVehiclePropertyWid(QWidget* parent);
    ~CVehiclePropertyWid() override;

    struct Layout {
        int mode;         // 0 texts, 1 two icons and texts, 2 three icons and texts, 3 four icons, 4 no attributes
        double cardWidth; // of the dashboard's
    };
    static const Layout& FindLayout(bool withAttributes); // for the attributes that the user has chosen

private:
    void ShowContent() override;

    std::unique_ptr<Ui_VehiclePropertyWid> m_ui;
};

} // namespace quorvex
