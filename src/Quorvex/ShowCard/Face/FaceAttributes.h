#pragma once
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include "Quorvex/ShowCard/SetAttribute.h"

namespace quorvex {

// Fills the line of attributes on a card.
inline void ShowFaceAttributes(const AlarmCard& card)
{
    const QList<CQuorixPropItem*> items = card.findChildren<CQuorixPropItem*>(); // in the form's order
    const QSize size(int(card.GetSize().width() * 0.1157), int(card.GetSize().height() * 0.25896415));
    for (CQuorixPropItem* item : items) item->setFixedSize(size);
    const CardContent& content = card.GetContent();
    CSetAttribute::BuildFacePropItems(*content.face, content.attributes, {items.begin(), items.end()});
}

} // namespace quorvex
