// The card of a face without attributes.
#pragma once
#include "Quorvex/ShowCard/Face/FaceCard.h"

class Ui_FaceNoPropWid;

namespace quorvex {

class CFaceNoPropWid : public FaceCard<Ui_FaceNoPropWid> {
    Q_OBJECT

public:
    explicit CFaceNoPropWid(QWidget* parent);
};

} // namespace quorvex
