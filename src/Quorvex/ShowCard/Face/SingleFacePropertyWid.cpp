#include "Quorvex/ShowCard/Face/SingleFacePropertyWid.h"
#include "ui_SingleFacePropertyWid.h"

namespace quorvex {

SingleFacePropertyWid::SingleFacePropertyWid(QWidget* parent)
    : AlarmCard(parent), m_ui(std::make_unique<Ui_SingleFacePropertyWid>())
{
    m_ui->setupUi(this);
}

SingleFacePropertyWid::~SingleFacePropertyWid() = default;

void SingleFacePropertyWid::ShowContent() {}

} // namespace quorvex
