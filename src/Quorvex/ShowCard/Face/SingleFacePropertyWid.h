// The small card of a captured face.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

class Ui_SingleFacePropertyWid;

namespace quorvex {

class SingleFacePropertyWid : public AlarmCard {
    Q_OBJECT

public:
    explicit SingleFacePropertyWid(QWidget* parent);
    ~SingleFacePropertyWid() override;

private:
    void ShowContent() override;

    std::unique_ptr<Ui_SingleFacePropertyWid> m_ui;
};

} // namespace quorvex
