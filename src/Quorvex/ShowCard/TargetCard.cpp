/*
 * Lays out the upper part that these cards share, scaled to the card's real size, and picks the
 * target's picture.
 */
#include "Quorvex/ShowCard/TargetCard.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/ShowCard/ShowPictures.h"

namespace quorvex {

void TargetCard::ShowHead(const Head& head, int textWidth, double scale)
{
    NameByScreen(head.camera, QStringLiteral("m_pLabelCamera"));
    NameByScreen(head.time, QStringLiteral("m_pLabelTime"));
    head.camera->setFixedWidth(int(textWidth * scale));
    head.time->setMaximumWidth(int(textWidth * scale));
    ShowCameraAndTime(head.camera, head.time);

    // At a scale of 0.5 this makes 70 pixels.
    head.picture->setFixedWidth(int(140 * scale));
    const CardContent& content = GetContent();
    // People go before vehicles. A card with neither shows the picture of its smart event, which
    // the code below cuts out or leaves whole.
    if (content.human) return ShowTarget(head.picture, content.human->SubPic, content.human->bkPic);
    if (content.vehicle) return ShowTarget(head.picture, content.vehicle->SubPic, content.vehicle->bkPic);
    const bool crop = content.withAttributes || content.kind == CardKind::SmartVehicle;
    head.picture->ShowPictureByBuffer(
        content.alarm->alarmInfo.VCASmart.bkPic, crop ? PictureView::CutOut : PictureView::Whole);
}

} // namespace quorvex
