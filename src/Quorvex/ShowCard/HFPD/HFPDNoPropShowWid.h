// The card of a frequent visitor without attributes.
#pragma once
#include "Quorvex/ShowCard/HFPD/HFPDCard.h"

class Ui_HFPDNoPropShowWid;

namespace quorvex {

class CHFPDNoPropShowWid : public HFPDCard<Ui_HFPDNoPropShowWid> {
    Q_OBJECT

public:
    explicit CHFPDNoPropShowWid(QWidget* parent);
};

} // namespace quorvex
