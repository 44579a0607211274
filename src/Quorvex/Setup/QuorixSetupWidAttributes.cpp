// The tab with the attributes that cards show.
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/FlowLayout.h"
#include "PlayWindow/Hints.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "Quorvex/Setup/TargetType.h"
#include "ui_QuorixSetupWid.h"
#include <algorithm>

namespace quorvex {

namespace {
using Ui = Ui_QuorixSetupWid;

using T = TargetType;

struct Target {
    int type;
    int attributeKind;
    int limit; // of attributes that a card has room for; 0: none
    uint32_t AttrDisplayConfig::*mask;
    bool AttributeConfigInfo::*enable;
    QLabel* Ui::*label;
    const char* title;
    QCheckBox* Ui::*enableSwitch;
    QWidget* Ui::*row;
};
constexpr Target s_targets[] = {
    {T::Face, 1, 6, &AttrDisplayConfig::AttributeForFace, &AttributeConfigInfo::AttributeForFaceEnable, &Ui::labelFace,
        "FeatureInFaceDetection", &Ui::checkBoxFace, &Ui::widgetFace},
    {T::Vehicle, 2, 4, &AttrDisplayConfig::AttributeForCar, &AttributeConfigInfo::AttributeForCarEnable, &Ui::labelCar,
        "FeatureInMotorVehicleDetection", &Ui::checkBoxCar, &Ui::widgetCar},
    {T::Human, 1, 6, &AttrDisplayConfig::AttributeForPerson, &AttributeConfigInfo::AttributeForPersonEnable,
        &Ui::labelHuman, "FeatureInHumanBodyDetection", &Ui::checkBoxHuman, &Ui::widgetHuman},
    {T::Cycle, 1, 6, &AttrDisplayConfig::AttributeForBike, &AttributeConfigInfo::AttributeForBikeEnable,
        &Ui::labelTwoWheel, "FeatureInNonMotorVehicleDetection", &Ui::checkBoxTwoWheel, &Ui::widgetTwoWheel},
    {T::Other, 3, 0, &AttrDisplayConfig::AttributeForOther, &AttributeConfigInfo::AttributeForOtherEnable,
        &Ui::labelOtherProp, "OtherAttributes", &Ui::checkBoxOther, &Ui::widgetOther},
};

struct Attribute { // as they stand in their rows
    int targetType;
    CCheckButtonWithAttr* Ui::*button;
    uint32_t bit;
};
constexpr Attribute s_attributes[] = {
    {T::Face, &Ui::m_pBtnAge_Face, 0x400000},
    {T::Face, &Ui::m_pBtnSex_Face, 0x20},
    {T::Face, &Ui::m_pBtnGlass_Face, 0x4},
    {T::Face, &Ui::m_pBtnMask_Face, 0x4000},
    {T::Face, &Ui::m_pBtnAgeGroup_Face, 0x8},
    {T::Face, &Ui::m_pBtnHat_Face, 0x100},

    {T::Human, &Ui::m_pBtnCoatColor_Human, 0x1},
    {T::Human, &Ui::m_pBtnDownLoadColor_Human, 0x2},
    {T::Human, &Ui::m_pBtnGlass_Human, 0x4},
    {T::Human, &Ui::m_pBtnAgeGroup_Human, 0x8},
    {T::Human, &Ui::m_pBtnHat_Human, 0x100},
    {T::Human, &Ui::m_pBtnSex_Human, 0x20},
    {T::Human, &Ui::m_pBtnBackpack_Human, 0x40},
    {T::Human, &Ui::m_pBtnBag_Human, 0x80},
    {T::Human, &Ui::m_pBtnHair_Human, 0x8000},
    {T::Human, &Ui::m_pBtnBike_Human, 0x10},
    {T::Human, &Ui::m_pBtnMask_Human, 0x4000},

    {T::Vehicle, &Ui::m_pBtnVehicleType, 0x8},
    {T::Vehicle, &Ui::m_pBtnVehicleColor, 0x1},
    {T::Vehicle, &Ui::m_pBtnVehicleLogo, 0x2},
    {T::Vehicle, &Ui::m_pBtnVehiclePlateColor, 0x400000},
    {T::Vehicle, &Ui::m_pBtnVehiclePlateType, 0x800000},
    {T::Vehicle, &Ui::m_pBtnSafe, 0x10},
    {T::Vehicle, &Ui::m_pBtnVehiclePhone, 0x40},
    {T::Vehicle, &Ui::m_pBtnVehicleSun, 0x80},
    {T::Vehicle, &Ui::m_pBtnVehicleDrop, 0x800},
    {T::Vehicle, &Ui::m_pBtnVehListType, 0x1000000},

    {T::Cycle, &Ui::m_pBtnCoatColor_Bike, 0x1},
    {T::Cycle, &Ui::m_pBtnDownLoadColor_Bike, 0x2},
    {T::Cycle, &Ui::m_pBtnGlass_Bike, 0x4},
    {T::Cycle, &Ui::m_pBtnAgeGroup_Bike, 0x8},
    {T::Cycle, &Ui::m_pBtnHat_Bike, 0x100},
    {T::Cycle, &Ui::m_pBtnMask_Bike, 0x4000},
    {T::Cycle, &Ui::m_pBtnBike_Bike, 0x200000},
    {T::Cycle, &Ui::m_pBtnBikeNum_Bike, 0x100000},
    {T::Cycle, &Ui::m_pBtnSex_Bike, 0x20},
    {T::Cycle, &Ui::m_pBtnBag_Bike, 0x80},
    {T::Cycle, &Ui::m_pBtnBackpack_Bike, 0x40},
    {T::Cycle, &Ui::m_pBtnHair_Bike, 0x8000},

    {T::Other, &Ui::m_pBtnTelecomInfo_Human, 0x1},
};

const Target* FindTarget(int type)
{
    const auto found =
        std::find_if(std::begin(s_targets), std::end(s_targets), [type](const Target& t) { return t.type == type; });
    return found == std::end(s_targets) ? nullptr : found;
}
} // namespace

void CQuorixSetupWid::InitAttributeTab()
{
    const bool showOther = Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language == host::chinese;
    for (QWidget* part : std::initializer_list<QWidget*>{m_ui->labelOtherProp, m_ui->checkBoxOther, m_ui->widgetOther})
        part->setVisible(showOther);

    QWidget* last = m_ui->checkBoxShowProp; // for the Tab key
    const auto follow = [&](QWidget* next) {
        setTabOrder(last, next);
        last = next;
    };
    for (const Target& target : s_targets) {
        follow(m_ui.get()->*target.enableSwitch);
        auto* buttons =
            new KestGUIToolkit::QFlowLayout(m_ui.get()->*target.row, 0, 16 * SizeFactor(), 12 * SizeFactor());
        for (const Attribute& attribute : s_attributes) {
            if (attribute.targetType != target.type) continue;
            buttons->addWidget(m_ui.get()->*attribute.button);
            follow(m_ui.get()->*attribute.button);
        }
        connect(m_ui.get()->*target.enableSwitch, &QCheckBox::toggled, this, &CQuorixSetupWid::OnShowSubPropChanged);
    }
    for (const Attribute& attribute : s_attributes)
        connect(m_ui.get()->*attribute.button, &CCheckButtonWithAttr::SignalClicked, this,
            &CQuorixSetupWid::OnAttrBtnSignalClicked);
    connect(m_ui->checkBoxShowProp, &QCheckBox::toggled, this, &CQuorixSetupWid::OnShowPropChanged);

    m_ui->tabWidget->setTabToolTip(1, tr("CapturePropertyParameters"));
}

void CQuorixSetupWid::ShowAttributes(const AttributeConfigInfo& config)
{
    for (const Target& target : s_targets) (m_ui.get()->*target.enableSwitch)->setChecked(config.*target.enable);
    for (const Attribute& attribute : s_attributes) {
        const Target& target = *FindTarget(attribute.targetType);
        const bool checked = config.*target.mask & attribute.bit;
        (m_ui.get()->*attribute.button)->SetAttr({target.type, target.attributeKind, attribute.bit, checked});
    }
    OnShowSubPropChanged();
    UpdateAttributeLabels();
}

void CQuorixSetupWid::ReadAttributes(AttributeConfigInfo& config) const
{
    config.AttrEnable = m_ui->checkBoxShowProp->isChecked();
    for (const Target& target : s_targets) config.*target.enable = (m_ui.get()->*target.enableSwitch)->isChecked();
    for (const Attribute& attribute : s_attributes) {
        uint32_t& mask = config.*FindTarget(attribute.targetType)->mask;
        const bool checked = (m_ui.get()->*attribute.button)->isChecked();
        mask = checked ? mask | attribute.bit : mask & ~attribute.bit;
    }
}

int CQuorixSetupWid::CheckedAttributes(int targetType) const
{
    return int(std::count_if(std::begin(s_attributes), std::end(s_attributes), [&](const Attribute& attribute) {
        return attribute.targetType == targetType && (m_ui.get()->*attribute.button)->isChecked();
    }));
}

void CQuorixSetupWid::OnAttrBtnSignalClicked(CCheckButtonWithAttr::AttrStruct attr)
{
    auto* button = qobject_cast<CCheckButtonWithAttr*>(sender());
    const Target* target = FindTarget(attr.iTargetType);
    if (!button || !target) return;
    if (attr.bChecked && target->limit && CheckedAttributes(target->type) > target->limit) {
        button->SetCheckedState(false);
        return KestPlayWindow::Refuse(button, tr("YouCanOnlySelect%1OfThem").arg(target->limit));
    }
    UpdateAttributeLabels();
}

void CQuorixSetupWid::UpdateAttributeLabels()
{
    for (const Target& target : s_targets) {
        QString title = tr(target.title);
        if (target.limit) title += QString("(%1/%2)").arg(CheckedAttributes(target.type)).arg(target.limit);
        (m_ui.get()->*target.label)->setText(title);
    }
}

void CQuorixSetupWid::OnShowPropChanged()
{
    const bool show = m_ui->checkBoxShowProp->isChecked(); // the other switches change it back
    for (const Target& target : s_targets) (m_ui.get()->*target.enableSwitch)->setChecked(show);
}

void CQuorixSetupWid::OnShowSubPropChanged()
{
    bool any = false;
    for (const Target& target : s_targets) {
        const QCheckBox* enableSwitch = m_ui.get()->*target.enableSwitch;
        (m_ui.get()->*target.row)->setEnabled(enableSwitch->isChecked());
        any = any || (enableSwitch->isChecked() && !enableSwitch->isHidden());
    }
    const QSignalBlocker blocker(m_ui->checkBoxShowProp);
    m_ui->checkBoxShowProp->setChecked(any);
}

} // namespace quorvex
