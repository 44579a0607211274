#include "Quorvex/ShowCard/Face/FacePropertyWid.h"
#include "Quorvex/ShowCard/Face/FaceAttributes.h"
#include "ui_FacePropertyWid.h"

namespace quorvex {

CFacePropertyWid::CFacePropertyWid(QWidget* parent) : FaceCard(parent) {}

void CFacePropertyWid::ShowContent()
{
    ShowFaceAttributes(*this);
    FaceCard::ShowContent();
}

} // namespace quorvex
