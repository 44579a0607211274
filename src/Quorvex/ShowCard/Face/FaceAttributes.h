#pragma once
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include "Quorvex/ShowCard/SetAttribute.h"

namespace quorvex {

// Fills the line of attributes on a card, which must have its size.
inline void ShowFaceAttributes(const AlarmCard& card)
{
    const QList<CQuorixPropItem*> items = card.findChildren<CQuorixPropItem*>(); // in the form's order
    for (CQuorixPropItem* item : items) item->setFixedSize(int(card.width() * 0.1157), int(card.height() * 0.25896415));
    const CardContent& content = card.GetContent();
    CSetAttribute::BuildFacePropItems(*content.face, content.attributes, {items.begin(), items.end()});
}

} // namespace quorvex
