/*
 * Decides for a widget which picture of a target it gets and whether it shows it whole, cut out or
 * framed.
 */
#include "Quorvex/ShowCard/ShowPictures.h"
#include "Quorvex/Pictures/PictureWidget.h"

namespace quorvex {

void ShowTarget(CPictureWidget* widget, const TargetPicture& target)
{
    const PictureView view = target.isScene ? PictureView::CutOut : PictureView::Whole;
    // Without a picture the widget isn't touched and keeps what it shows.
    if (target.picture) widget->ShowPictureByBuffer(*target.picture, view);
}

void ShowTarget(
    CPictureWidget* widget, const protocol::AlarmPictureInfo& closeUp, const protocol::AlarmPictureInfo& scene)
{
    ShowTarget(widget, FindTargetPicture(closeUp, scene));
}

void ShowFaceAndBody(CPictureWidget* face, CPictureWidget* body, const CardContent& content)
{
    const protocol::IntelAlarmHumanInfo& human = *content.human;
    ShowTarget(body, human.SubPic, human.bkPic);
    // Here the face is cut out of the body's scene, and content.face isn't read.
    if (human.FaceFromSamePic) face->ShowPictureByBuffer(human.bkPic, PictureView::CutOut);
    else ShowTarget(face, content.face->SubPic, content.face->bkPic);
}

void ShowScene(
    CPictureWidget* widget, const protocol::AlarmPictureInfo& scene, const protocol::AlarmPictureInfo& closeUp)
{
    // A frame needs a target; a scene without one is shown plain.
    if (HasData(scene)) widget->ShowPictureByBuffer(scene, HasTarget(scene) ? PictureView::Framed : PictureView::Whole);
    else widget->ShowPictureByBuffer(closeUp);
}

} // namespace quorvex
