// What there is for each kind of card: the place where it stands, its looks, its window, and its pictures that are
// kept.
#pragma once
#include "Quorvex/ShowCard/SavedPictures.h"

class QWidget;

namespace quorvex {

class AlarmCard;
class DetailWindow;

enum class Strip { Faces, Frequent, Humans, Vehicles, Snapshots, Count };

// Sizes are shares of the screen's.
struct CardForm {
    AlarmCard* (*make)(QWidget* parent, AlarmCard* used); // gives the used one back when it is of the same class
    double height = 0;                                    // 0: as high as the strip
};
struct CardLooks {
    Strip strip;
    double (*findWidth)(const CardContent& card); // null: as wide as the strip
    CardForm withAttributes, plain;
};

struct CardKindRow {
    CardKind kind;
    const CardLooks& looks;
    DetailWindow* (*makeWindow)(QWidget* parent, const CardContent& card); // opened by a click; null: there is none
    CardKind place; // of the window, which takes it from the one that is there: some kinds share that of another
    SavedPictures (*findSavedPictures)(const CardContent& card);
};
const CardKindRow& FindCardKind(CardKind kind);

} // namespace quorvex
