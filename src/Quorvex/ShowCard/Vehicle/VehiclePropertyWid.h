// The card of a motor vehicle.
#pragma once
#include "Quorvex/ShowCard/TargetCard.h"

class Ui_VehiclePropertyWid;

namespace quorvex {

class CNoAttributeWnd;

class CVehiclePropertyWid : public TargetCard {
    Q_OBJECT

public:
    explicit CVehiclePropertyWid(QWidget* parent);
    ~CVehiclePropertyWid() override;

    struct Layout {
        double cardWidth; // of the dashboard's
        const char* name; // of the frame, for the style sheets
    };
    static const Layout& FindLayout(const CardContent& content); // for its attributes

private:
    void ShowContent() override;
    void ShowPlate(const QString& plate, double scale);
    void ShowAttributes();

    std::unique_ptr<Ui_VehiclePropertyWid> m_ui;
    QLabel* m_plate = nullptr;                // made for the first plate
    CNoAttributeWnd* m_placeholder = nullptr; // made for the first vehicle without attributes
};

} // namespace quorvex
