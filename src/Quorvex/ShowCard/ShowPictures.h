// Which of an alarm's pictures cards and windows show of a target.
#pragma once
#include "Quorvex/ShowCard/CardContent.h"

namespace quorvex {

class CPictureWidget;

void ShowTarget(CPictureWidget* widget, const TargetPicture& target);
void ShowTarget( // the close-up, or the target cut out of the scene
    CPictureWidget* widget, const protocol::AlarmPictureInfo& closeUp, const protocol::AlarmPictureInfo& scene);
void ShowFaceAndBody(CPictureWidget* face, CPictureWidget* body, const CardContent& content);
// The whole scene with the target in a frame; the close-up when there is no scene.
void ShowScene(CPictureWidget* widget, const protocol::AlarmPictureInfo& scene,
    const protocol::AlarmPictureInfo& closeUp = protocol::AlarmPictureInfo());

} // namespace quorvex
