#include "Quorvex/ShowCard/HFPD/HFPDShowWid.h"
#include "ui_HFPDShowWid.h"

namespace quorvex {

CHFPDShowWid::CHFPDShowWid(QWidget* parent) : AlarmCard(parent), m_ui(std::make_unique<Ui_HFPDShowWid>())
{
    m_ui->setupUi(this);
}

CHFPDShowWid::~CHFPDShowWid() = default;

void CHFPDShowWid::ShowContent() {}

} // namespace quorvex
