#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "ui_VehiclePropertyWid.h"
#include <bitset>

namespace quorvex {

CVehiclePropertyWid::CVehiclePropertyWid(QWidget* parent)
    : AlarmCard(parent), m_ui(std::make_unique<Ui_VehiclePropertyWid>())
{
    m_ui->setupUi(this);
}

CVehiclePropertyWid::~CVehiclePropertyWid() = default;

const CVehiclePropertyWid::Layout& CVehiclePropertyWid::FindLayout(bool withAttributes)
{
    static constexpr Layout byIcons[] = {{0, 0.153125}, {1, 0.17395833}, {1, 0.17395833}, {2, 0.2}, {3, 0.153125}};
    static constexpr Layout plain{4, 0.17395833};
    if (!withAttributes) return plain;
    const uint32_t shown = CQuorixSetupWid::GetAttrDisplayConfig(3).AttributeForCar;
    const uint32_t icons = 0x10 | 0x40 | 0x80 | 0x800; // belt, phone, sun visor, pendant
    return byIcons[std::bitset<32>(shown & icons).count()];
}

void CVehiclePropertyWid::ShowContent() {}

} // namespace quorvex
