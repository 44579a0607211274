// The card of a frequent visitor with attributes of the face.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

class Ui_HFPDShowWid;

namespace quorvex {

class CHFPDShowWid : public AlarmCard {
    Q_OBJECT

public:
    explicit CHFPDShowWid(QWidget* parent);
    ~CHFPDShowWid() override;

private:
    void ShowContent() override;

    std::unique_ptr<Ui_HFPDShowWid> m_ui;
};

} // namespace quorvex
