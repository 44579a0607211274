// The card of a person or rider without attributes.
#pragma once
#include "Quorvex/ShowCard/TargetCard.h"

class Ui_ObjNoPropWid;

namespace quorvex {

class CObjNoPropWid : public TargetCard {
    Q_OBJECT

public:
    explicit CObjNoPropWid(QWidget* parent);
    ~CObjNoPropWid() override;

private:
    void ShowContent() override;

    std::unique_ptr<Ui_ObjNoPropWid> m_ui;
};

} // namespace quorvex
