// The card of a frequent visitor with attributes of the face.
#pragma once
#include "Quorvex/ShowCard/HFPD/HFPDCard.h"

class Ui_HFPDShowWid;

namespace quorvex {

class CHFPDShowWid : public HFPDCard<Ui_HFPDShowWid> {
    Q_OBJECT

public:
    explicit CHFPDShowWid(QWidget* parent);

private:
    void ShowContent() override;
};

} // namespace quorvex
