#include "Quorvex/ShowCard/Object/ObjNoPropWid.h"
#include "ui_ObjNoPropWid.h"

namespace quorvex {

CObjNoPropWid::CObjNoPropWid(QWidget* parent) : AlarmCard(parent), m_ui(std::make_unique<Ui_ObjNoPropWid>())
{
    m_ui->setupUi(this);
}

CObjNoPropWid::~CObjNoPropWid() = default;

void CObjNoPropWid::ShowContent() {}

} // namespace quorvex
