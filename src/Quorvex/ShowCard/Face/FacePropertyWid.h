// The card of a face with its attributes.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

class Ui_FacePropertyWid;

namespace quorvex {

class CFacePropertyWid : public AlarmCard {
    Q_OBJECT

public:
    explicit CFacePropertyWid(QWidget* parent);
    ~CFacePropertyWid() override;

private:
    void ShowContent() override;

    std::unique_ptr<Ui_FacePropertyWid> m_ui;
};

} // namespace quorvex
