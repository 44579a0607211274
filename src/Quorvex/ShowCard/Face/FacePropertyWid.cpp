#include "Quorvex/ShowCard/Face/FacePropertyWid.h"
#include "ui_FacePropertyWid.h"

namespace quorvex {

CFacePropertyWid::CFacePropertyWid(QWidget* parent) : AlarmCard(parent), m_ui(std::make_unique<Ui_FacePropertyWid>())
{
    m_ui->setupUi(this);
}

CFacePropertyWid::~CFacePropertyWid() = default;

void CFacePropertyWid::ShowContent() {}

} // namespace quorvex
