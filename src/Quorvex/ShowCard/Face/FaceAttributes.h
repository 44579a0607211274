#pragma once
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "Quorvex/ShowCard/SetAttribute.h"

namespace quorvex {

// Fills the line of attributes on a card, which must have its size.
inline void ShowFaceAttributes(const QWidget& card, const protocol::IntelAlarmFaceInfo& face)
{
    const QList<CQuorixPropItem*> items = card.findChildren<CQuorixPropItem*>(); // in the form's order
    for (CQuorixPropItem* item : items) item->setFixedSize(int(card.width() * 0.1157), int(card.height() * 0.25896415));
    CSetAttribute::BuildFacePropItems(
        face, CQuorixSetupWid::GetAttrDisplayConfig(TargetType::Face), {items.begin(), items.end()});
}

} // namespace quorvex
