// The card of a frequent visitor without attributes.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

class Ui_HFPDNoPropShowWid;

namespace quorvex {

class CHFPDNoPropShowWid : public AlarmCard {
    Q_OBJECT

public:
    explicit CHFPDNoPropShowWid(QWidget* parent);
    ~CHFPDNoPropShowWid() override;

private:
    void ShowContent() override;

    std::unique_ptr<Ui_HFPDNoPropShowWid> m_ui;
};

} // namespace quorvex
