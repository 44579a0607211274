#include "Quorvex/ShowCard/HFPD/HFPDNoPropShowWid.h"
#include "ui_HFPDNoPropShowWid.h"

namespace quorvex {

CHFPDNoPropShowWid::CHFPDNoPropShowWid(QWidget* parent)
    : AlarmCard(parent), m_ui(std::make_unique<Ui_HFPDNoPropShowWid>())
{
    m_ui->setupUi(this);
}

CHFPDNoPropShowWid::~CHFPDNoPropShowWid() = default;

void CHFPDNoPropShowWid::ShowContent() {}

} // namespace quorvex
