#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"
#include "Quorvex/Public/NoAttributeWnd.h"
#include "Quorvex/Public/ScreenClass.h"
#include "Quorvex/ShowCard/Vehicle/VehicleAttributes.h"
#include "ui_VehiclePropertyWid.h"

namespace quorvex {

CVehiclePropertyWid::CVehiclePropertyWid(QWidget* parent)
    : TargetCard(parent), m_ui(std::make_unique<Ui_VehiclePropertyWid>())
{
    m_ui->setupUi(this);
    static constexpr int spacings[] = {2, 4, 6, 10, 12};
    const int spacing = spacings[ScreenClass()];
    m_ui->gridLayout->setVerticalSpacing(spacing);
    m_ui->gridLayout->setHorizontalSpacing(qMax(4, spacing));
    m_ui->m_pLayoutProperty->setSpacing(qMax(5, spacing));
    if (ScreenClass() == 0) m_ui->verticalLayout_2->setSpacing(2);
    m_ui->m_pLayoutProperty->setAlignment(m_ui->m_pFrameIcon, Qt::AlignLeft | Qt::AlignTop); // texts get the rest
}

CVehiclePropertyWid::~CVehiclePropertyWid() = default;

const CVehiclePropertyWid::Layout& CVehiclePropertyWid::FindLayout(const CardContent& content)
{
    static constexpr Layout byIcons[] = {
        {0.153125, "frameNoIcon"},
        {0.17395833, "frameLessThanThree"},
        {0.17395833, "frameLessThanThree"},
        {0.2, "frameThreeIcon"},
        {0.153125, "frameFourIcon"},
    };
    static constexpr Layout plain{0.17395833, "frameNoProperty"};
    if (!content.withAttributes) return plain;
    return byIcons[FindVehicleIcons(content.attributes.AttributeForCar, nullptr).size()];
}

void CVehiclePropertyWid::ShowContent()
{
    const CardContent& content = GetContent();
    const Layout& layout = FindLayout(content);
    const int cardWidth = qRound(1920 * layout.cardWidth), textWidth = cardWidth - 175;
    const double scale = double(width()) / cardWidth;
    m_ui->frame->setObjectName(layout.name);
    m_ui->m_pLayoutFrame->setStretch(2, textWidth);
    ShowHead({m_ui->m_pLabelImage, m_ui->m_pLabelCamera, m_ui->m_pLabelTime}, textWidth, scale);
    if (content.vehicle && !content.vehicle->Plate.empty())
        ShowPlate(QString::fromStdString(content.vehicle->Plate), scale);

    if (content.withAttributes) return ShowAttributes();
    delete m_ui->m_pFrameIcon;
    delete m_ui->m_pFrameText;
    auto* placeholder = new CNoAttributeWnd(this);
    placeholder->m_bShiftPicture = true;
    m_ui->m_pLayoutProperty->addWidget(placeholder);
}

void CVehiclePropertyWid::ShowPlate(const QString& plate, double scale) // over the picture
{
    auto* label = new KestGUIToolkit::CLabel;
    label->setObjectName(QStringLiteral("m_pLabelPlate"));
    label->setAlignment(Qt::AlignCenter);
    label->setText(plate);
    label->setFixedHeight(height() * 30 / 168);
    auto* place = new QVBoxLayout(m_ui->m_pLabelImage);
    place->setContentsMargins(int(7 * scale), 0, int(7 * scale), int(4 * scale));
    place->addWidget(label, 0, Qt::AlignBottom);
}

// There is room for four, the texts come first. What is not used is deleted: every widget costs time while alarms come
// fast.
void CVehiclePropertyWid::ShowAttributes()
{
    const CardContent& content = GetContent();
    const uint32_t chosen = content.attributes.AttributeForCar;
    const QStringList texts = FindVehicleTexts(chosen, content.vehicle).mid(0, 4);
    std::vector<VehicleIcon> icons = FindVehicleIcons(chosen, content.vehicle);
    icons.resize(std::min(icons.size(), size_t(4 - texts.size())));

    auto text = texts.begin();
    for (CVehiclePropTextWnd* row : {m_ui->widget1, m_ui->widget2, m_ui->widget3, m_ui->widget4}) {
        if (text == texts.end()) {
            delete row;
            continue;
        }
        row->SetValueText(*text++);
        row->setFixedHeight(height() * 20 / 168);
    }
    auto icon = icons.begin();
    for (CQuorixPropItem* item : {m_ui->frame1, m_ui->frame2, m_ui->frame3, m_ui->frame4}) { // column by column
        if (icon == icons.end()) {
            delete item;
            continue;
        }
        item->SetTitleVisible(false);
        item->SetAttribute(icon->text, icon->known);
        item->SetIcon(icon->path, icon->known);
        item->setFixedSize(height() * 44 / 168, height() * 44 / 168);
        ++icon;
    }
    if (icons.empty()) delete m_ui->m_pFrameIcon;
    if (texts.empty()) delete m_ui->m_pFrameText;
}

} // namespace quorvex
