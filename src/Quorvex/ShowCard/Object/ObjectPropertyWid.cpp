#include "Quorvex/ShowCard/Object/ObjectPropertyWid.h"
#include "ui_ObjectPropertyWid.h"

namespace quorvex {

CObjectPropertyWid::CObjectPropertyWid(QWidget* parent)
    : AlarmCard(parent), m_ui(std::make_unique<Ui_ObjectPropertyWid>())
{
    m_ui->setupUi(this);
}

CObjectPropertyWid::~CObjectPropertyWid() = default;

void CObjectPropertyWid::ShowContent() {}

} // namespace quorvex
