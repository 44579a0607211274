#include "Quorvex/ShowCard/ShowPictures.h"
#include "Quorvex/Pictures/PictureWidget.h"

namespace quorvex {

void ShowTarget(
    CPictureWidget* widget, const protocol::AlarmPictureInfo& closeUp, const protocol::AlarmPictureInfo& scene)
{
    const TargetPicture target = FindTargetPicture(closeUp, scene);
    if (target.picture) widget->ShowPictureByBuffer(*target.picture, target.isScene, false);
}

void ShowFaceAndBody(CPictureWidget* face, CPictureWidget* body, const CardContent& content)
{
    const protocol::IntelAlarmHumanInfo& human = *content.human;
    ShowTarget(body, human.SubPic, human.bkPic);
    if (human.FaceFromSamePic) face->ShowPictureByBuffer(human.bkPic, true, false);
    else ShowTarget(face, content.face->SubPic, content.face->bkPic);
}

void ShowScene(
    CPictureWidget* widget, const protocol::AlarmPictureInfo& scene, const protocol::AlarmPictureInfo& closeUp)
{
    if (HasData(scene)) widget->ShowPictureByBuffer(scene, false, HasTarget(scene));
    else widget->ShowPictureByBuffer(closeUp, false, false);
}

} // namespace quorvex
