/*
 * Fills a vehicle's card with picture, plate and up to four attributes. ShowContent first picks a
 * layout by the number of chosen icons, derives the text width and the scale from it, and hands
 * these on to the head and the plate. The attributes come last. The label of the plate and the
 * placeholder are made when first needed and are then just shown or hidden, so the same card can
 * take new content.
 */
#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Public/NoAttributeWnd.h"
#include "Quorvex/ShowCard/Vehicle/VehicleAttributes.h"
#include "ui_VehiclePropertyWid.h"

namespace quorvex {

CVehiclePropertyWid::CVehiclePropertyWid(QWidget* parent)
    : TargetCard(parent), m_ui(std::make_unique<Ui_VehiclePropertyWid>())
{
    m_ui->setupUi(this);
    static constexpr int spacings[] = {2, 4, 6, 10, 12};
    // The screen class is an index here and must lie between 0 and 4.
    const int spacing = spacings[ScreenClass()];
    m_ui->gridLayout->setVerticalSpacing(spacing);
    m_ui->gridLayout->setHorizontalSpacing(qMax(4, spacing));
    m_ui->m_pLayoutProperty->setSpacing(qMax(5, spacing));
    if (ScreenClass() == 0) m_ui->verticalLayout_2->setSpacing(2);
    m_ui->m_pLayoutProperty->setAlignment(m_ui->m_pFrameIcon, Qt::AlignLeft | Qt::AlignTop); // texts get the rest
    for (CQuorixPropItem* item : {m_ui->frame1, m_ui->frame2, m_ui->frame3, m_ui->frame4}) {
        QSizePolicy policy = item->sizePolicy();
        policy.setRetainSizeWhenHidden(false); // here the others get its room
        item->setSizePolicy(policy);
    }
}

CVehiclePropertyWid::~CVehiclePropertyWid() = default;

const CVehiclePropertyWid::Layout& CVehiclePropertyWid::FindLayout(const CardContent& content)
{
    // The index is the number of chosen icons, 0 to 4. A fifth icon attribute in
    // VehicleAttributes.cpp would need a further entry here.
    static constexpr Layout byIcons[] = {
        {0.153125, "frameNoIcon"},
        {0.17395833, "frameLessThanThree"},
        {0.17395833, "frameLessThanThree"},
        {0.2, "frameThreeIcon"},
        {0.153125, "frameFourIcon"},
    };
    static constexpr Layout plain{0.17395833, "frameNoProperty"};
    if (!content.withAttributes) return plain;
    // The vehicle isn't needed, as just the number of icons counts.
    return byIcons[FindVehicleIcons(content.attributes.AttributeForCar, nullptr).size()];
}

void CVehiclePropertyWid::ShowContent()
{
    const CardContent& content = GetContent();
    const Layout& layout = FindLayout(content);
    // Widths are shares of 1920 pixels: 0.2 gives a card of 384 and a text of 209. Rounding
    // matters, since 0.17395833 comes to slightly less than 334 and would be cut to 333.
    const int cardWidth = qRound(1920 * layout.cardWidth), textWidth = cardWidth - 175;
    // A card drawn for 384 pixels that is 192 wide has a scale of 0.5.
    const double scale = double(width()) / cardWidth;
    Rename(m_ui->frame, layout.name);
    m_ui->m_pLayoutFrame->setStretch(2, textWidth);
    ShowHead({m_ui->m_pLabelImage, m_ui->m_pLabelCamera, m_ui->m_pLabelTime}, textWidth, scale);
    ShowPlate(content.vehicle ? KestPlayWindow::PlainText(content.vehicle->Plate) : QString(), scale);
    ShowAttributes();
}

void CVehiclePropertyWid::ShowPlate(const QString& plate, double scale) // over the picture
{
    // Cards that never get a plate never make the label. Placed in a layout on the picture, it
    // becomes the picture's child and is deleted with it.
    if (!m_plate && !plate.isEmpty()) {
        m_plate = new KestGUIToolkit::CLabel;
        m_plate->setObjectName(QStringLiteral("m_pLabelPlate"));
        m_plate->setAlignment(Qt::AlignCenter);
        // Multiplied before dividing, because 30 / 168 alone is 0 in whole numbers. A height of 84
        // gives 15.
        m_plate->setFixedHeight(height() * 30 / 168);
        auto* place = new QVBoxLayout(m_ui->m_pLabelImage);
        place->setContentsMargins(int(7 * scale), 0, int(7 * scale), int(4 * scale));
        place->addWidget(m_plate, 0, Qt::AlignBottom);
    }
    if (!m_plate) return;
    m_plate->setText(plate);
    // An existing label is hidden for a vehicle without a plate, or the earlier plate would stay
    // over the new picture.
    m_plate->setVisible(!plate.isEmpty());
}

void CVehiclePropertyWid::ShowAttributes() // there is room for four, the texts come first
{
    const CardContent& content = GetContent();
    // Without attributes the mask is 0, so both lists are empty and the rows and frames below are
    // hidden.
    const uint32_t chosen = content.withAttributes ? content.attributes.AttributeForCar : 0;
    const QStringList texts = FindVehicleTexts(chosen, content.vehicle).mid(0, 4);
    std::vector<VehicleIcon> icons = FindVehicleIcons(chosen, content.vehicle);
    // Icons get the places that the texts leave: three texts allow one icon, four allow none. The
    // minimum makes sure that the list is never lengthened with empty icons.
    icons.resize(std::min(icons.size(), size_t(4 - texts.size())));

    auto text = texts.begin();
    for (CVehiclePropTextWnd* row : {m_ui->widget1, m_ui->widget2, m_ui->widget3, m_ui->widget4}) {
        // Rows beyond the last text are hidden, as they may still show an earlier vehicle.
        row->setVisible(text != texts.end());
        if (text == texts.end()) continue;
        row->SetValueText(*text++);
        row->setFixedHeight(height() * 20 / 168);
    }
    auto icon = icons.begin();
    for (CQuorixPropItem* item : {m_ui->frame1, m_ui->frame2, m_ui->frame3, m_ui->frame4}) { // column by column
        item->setVisible(icon != icons.end());
        if (icon == icons.end()) continue;
        item->SetTitleVisible(false);
        item->SetAttribute(icon->text, icon->known);
        item->SetIcon(icon->path, icon->known);
        item->setFixedSize(height() * 44 / 168, height() * 44 / 168);
        ++icon;
    }
    m_ui->m_pFrameIcon->setVisible(!icons.empty());
    m_ui->m_pFrameText->setVisible(!texts.empty());

    // Made at most once, or each further content without attributes would add another one to the
    // layout.
    if (!m_placeholder && !content.withAttributes) {
        m_placeholder = new CNoAttributeWnd(this);
        m_placeholder->m_bShiftPicture = true;
        m_ui->m_pLayoutProperty->addWidget(m_placeholder);
    }
    if (m_placeholder) m_placeholder->setVisible(!content.withAttributes);
}

} // namespace quorvex
