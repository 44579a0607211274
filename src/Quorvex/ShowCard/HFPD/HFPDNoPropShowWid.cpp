#include "Quorvex/ShowCard/HFPD/HFPDNoPropShowWid.h"
#include "ui_HFPDNoPropShowWid.h"

namespace quorvex {

CHFPDNoPropShowWid::CHFPDNoPropShowWid(QWidget* parent) : HFPDCard(parent) {}

} // namespace quorvex
