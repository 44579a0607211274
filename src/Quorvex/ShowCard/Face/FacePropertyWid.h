// The card of a face with its attributes.
#pragma once
#include "Quorvex/ShowCard/Face/FaceCard.h"

class Ui_FacePropertyWid;

namespace quorvex {

class CFacePropertyWid : public FaceCard<Ui_FacePropertyWid> {
    Q_OBJECT

public:
    explicit CFacePropertyWid(QWidget* parent);

private:
    void ShowContent() override;
};

} // namespace quorvex
