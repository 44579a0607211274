// The card of a face without attributes.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

class Ui_FaceNoPropWid;

namespace quorvex {

class CFaceNoPropWid : public AlarmCard {
    Q_OBJECT

public:
    explicit CFaceNoPropWid(QWidget* parent);
    ~CFaceNoPropWid() override;

private:
    void ShowContent() override;

    std::unique_ptr<Ui_FaceNoPropWid> m_ui;
};

} // namespace quorvex
