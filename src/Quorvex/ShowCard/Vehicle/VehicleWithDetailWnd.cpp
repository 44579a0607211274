#include "Quorvex/ShowCard/Vehicle/VehicleWithDetailWnd.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "Quorvex/ShowCard/Vehicle/VehicleAttributes.h"
#include "ui_VehicleWithDetailWnd.h"

namespace quorvex {

CVehicleWithDetailWnd::CVehicleWithDetailWnd(QWidget* parent)
    : DetailWindow(parent, 0.47604167, 0.73888886), m_ui(std::make_unique<Ui_VehicleWithDetailWnd>())
{
    m_ui->setupUi(this);
    SetParts({m_ui->m_pVehicleDetailBtnClose, m_ui->gridLayout_2, m_ui->m_pCameraLabel, m_ui->m_pTimeLabel});
    NameByScreen(m_ui->m_pPlateLabel, "m_pPlateLabel");
    m_ui->m_pImageLabel->CutEdges();
    connect(m_ui->btnBasicInfo, &QPushButton::clicked, this,
        [this] { m_ui->stackedWidget->setCurrentWidget(m_ui->pageCarInfo); });
    connect(m_ui->btn4Ginfo, &QPushButton::clicked, this,
        [this] { m_ui->stackedWidget->setCurrentWidget(m_ui->pageMEFInfo); });
}

CVehicleWithDetailWnd::~CVehicleWithDetailWnd() = default;

void CVehicleWithDetailWnd::ShowContent()
{
    const protocol::IntelAlarmVehicleInfo* vehicle = GetContent().vehicle;
    m_ui->m_pCameraLabel->setMaximumWidth(int(0.22727273 * width()));
    protocol::AlarmPictureInfo scene = vehicle ? vehicle->bkPic : GetContent().alarm->alarmInfo.VCASmart.bkPic;
    if (vehicle && !HasTarget(scene)) scene.PictureRectList = vehicle->PlateSubPic.PictureRectList; // frames its plate
    ShowScene(m_ui->m_pImageLabel, scene, vehicle ? vehicle->SubPic : protocol::AlarmPictureInfo());
    OpenByClick(m_ui->m_pImageLabel, scene, "VehicleBackgroundPicture");
    m_ui->m_pPlateLabel->setText(vehicle ? KestPlayWindow::PlainText(vehicle->Plate) : QString());
    m_ui->m_pPlateLabel->setHidden(m_ui->m_pPlateLabel->text().isEmpty());
    FillVehicleAttributes();
    SetElectricalInfo(m_ui->btn4Ginfo, m_ui->m_pTableViewElectrical);
}

void CVehicleWithDetailWnd::FillVehicleAttributes()
{
    const uint32_t chosen = GetContent().withAttributes ? GetContent().attributes.AttributeForCar : 0;
    const std::vector<VehicleIcon> icons = FindVehicleIcons(chosen, GetContent().vehicle);
    const QList<CQuorixPropItem*> items = SizeAttributes();
    for (int i = 0; i < items.size(); ++i) {
        items[i]->SetPictureVisible(i < int(icons.size()));
        if (i >= int(icons.size())) continue;
        items[i]->SetAttribute(icons[i].text, icons[i].known);
        items[i]->SetIcon(icons[i].path, icons[i].known);
    }

    const QStringList texts = FindVehicleTexts(chosen, GetContent().vehicle);
    QLabel* const labels[] = {m_ui->label1, m_ui->label2, m_ui->label3, m_ui->label4};
    for (int i = 0; i < int(std::size(labels)); ++i) {
        NameByScreen(labels[i], QStringLiteral("m_PropLabel%1_VQTRA_").arg(i + 1));
        labels[i]->setText(texts.value(i));
        labels[i]->setHidden(texts.value(i).isEmpty());
    }
}

} // namespace quorvex
