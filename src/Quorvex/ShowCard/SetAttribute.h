// Fills the attribute rows of cards and detail windows: the chosen attributes from the first row on, the rest is
// hidden.
#pragma once
#include "Featurix/PersonSearch.h"
#include "JSONStruct/Alarm/Target.h"
#include <QObject>

struct AttrDisplayConfig;

namespace quorvex {

class CQuorixPropItem;

class CSetAttribute : public QObject {
    Q_OBJECT

public:
    using Rows = std::vector<CQuorixPropItem*>;
    static void BuildFacePropItems(
        const protocol::IntelAlarmFaceInfo& face, const AttrDisplayConfig& config, const Rows& rows);
    static void BuildPersonPropItems(
        const protocol::IntelAlarmHumanInfo& human, const AttrDisplayConfig& config, const Rows& rows);
    static void BuildHumanPropItems( // of riders
        const protocol::IntelAlarmHumanInfo& human, const AttrDisplayConfig& config, const Rows& rows);
    // What a device tells of the first capture of a person; its age group comes first.
    static void BuildFaceTextPropItems(const std::vector<Featurix::HFPDSearchFaceResult::Item>& captures,
        const AttrDisplayConfig& config, const Rows& rows);
};

} // namespace quorvex
