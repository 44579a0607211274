#include "Quorvex/ShowCard/Object/ObjNoPropWid.h"
#include "PlayWindow/ScreenClass.h"
#include "ui_ObjNoPropWid.h"

namespace quorvex {

CObjNoPropWid::CObjNoPropWid(QWidget* parent) : TargetCard(parent), m_ui(std::make_unique<Ui_ObjNoPropWid>())
{
    m_ui->setupUi(this);
    static constexpr int spacings[] = {1, 2, 4, 4, 4};
    m_ui->verticalLayout->setSpacing(spacings[ScreenClass()]);
    m_ui->widget_attr->m_bShiftPicture = true;
}

CObjNoPropWid::~CObjNoPropWid() = default;

void CObjNoPropWid::ShowContent()
{
    ShowHead({m_ui->m_pLabelImage, m_ui->m_pLabelCamera, m_ui->m_pLabelTime}, 159, width() / 330.0);
}

} // namespace quorvex
