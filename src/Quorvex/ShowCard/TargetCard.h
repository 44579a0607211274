// Base of the cards of people, riders and vehicles: the target's picture, and beside it the camera, the time and the
// attributes.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

namespace quorvex {

class TargetCard : public AlarmCard {
    Q_OBJECT

protected:
    using AlarmCard::AlarmCard;

    struct Head { // parts of the form
        CPictureWidget* picture;
        QLabel *camera, *time;
    };
    // Sizes are drawn for a dashboard that is 1920 pixels wide; scale: what one of these pixels measures here.
    void ShowHead(const Head& head, int textWidth, double scale);
};

} // namespace quorvex
