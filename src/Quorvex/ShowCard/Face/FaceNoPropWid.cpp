#include "Quorvex/ShowCard/Face/FaceNoPropWid.h"
#include "ui_FaceNoPropWid.h"

namespace quorvex {

CFaceNoPropWid::CFaceNoPropWid(QWidget* parent) : FaceCard(parent) {}

} // namespace quorvex
