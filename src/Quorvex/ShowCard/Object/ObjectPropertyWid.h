// The card of a person or rider with attributes.
#pragma once
#include "Quorvex/ShowCard/TargetCard.h"

class Ui_ObjectPropertyWid;

namespace quorvex {

class CObjectPropertyWid : public TargetCard {
    Q_OBJECT

public:
    explicit CObjectPropertyWid(QWidget* parent);
    ~CObjectPropertyWid() override;

private:
    void ShowContent() override;

    std::unique_ptr<Ui_ObjectPropertyWid> m_ui;
};

} // namespace quorvex
