#include "Quorvex/ShowCard/Object/ObjectPropertyWid.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/ShowCard/Object/BodyAttributes.h"
#include "ui_ObjectPropertyWid.h"

namespace quorvex {

CObjectPropertyWid::CObjectPropertyWid(QWidget* parent)
    : TargetCard(parent), m_ui(std::make_unique<Ui_ObjectPropertyWid>())
{
    m_ui->setupUi(this);
    static constexpr int spacings[] = {2, 2, 4, 6, 10};
    m_ui->gridLayout->setVerticalSpacing(spacings[ScreenClass()]);
    if (ScreenClass() > 0) return;
    m_ui->gridLayout->setContentsMargins(0, 2, 0, 0);
    m_ui->verticalLayout->setSpacing(2);
}

CObjectPropertyWid::~CObjectPropertyWid() = default;

void CObjectPropertyWid::ShowContent()
{
    const double scale = width() / 330.0;
    ShowHead({m_ui->m_pLabelImage, m_ui->m_pLabelCamera, m_ui->m_pLabelTime}, 159, scale);

    const CSetAttribute::Rows rows = {
        m_ui->widget, m_ui->widget_2, m_ui->widget_3, m_ui->widget_4, m_ui->widget_5, m_ui->widget_6};
    for (CQuorixPropItem* row : rows) {
        row->SetTitleVisible(false);
        row->setFixedSize(int(42 * scale), int(42 * scale));
    }
    ShowBodyAttributes(GetContent(), rows);
}

} // namespace quorvex
