#include "Quorvex/ShowCard/Face/FaceNoPropWid.h"
#include "ui_FaceNoPropWid.h"

namespace quorvex {

CFaceNoPropWid::CFaceNoPropWid(QWidget* parent) : AlarmCard(parent), m_ui(std::make_unique<Ui_FaceNoPropWid>())
{
    m_ui->setupUi(this);
}

CFaceNoPropWid::~CFaceNoPropWid() = default;

void CFaceNoPropWid::ShowContent() {}

} // namespace quorvex
