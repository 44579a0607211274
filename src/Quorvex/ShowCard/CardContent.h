// What a card shows, and what its detail window needs: a part of an alarm.
#pragma once
#include "Hubstore/AlarmEvent.h"
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include "Quorvex/Setup/TargetType.h"
#include <QDateTime>
#include <QLocale>
#include <cmath>

namespace quorvex {

using AlarmPointer = std::shared_ptr<const hubstore::IntelAlarmEventInfo>; // one for all cards of the alarm

enum class CardKind {
    Match, // of a captured face with a face library
    Failed,
    Stranger,
    FaceWithBody,
    FaceCapture,
    Frequent, // visitor
    Body,     // of a person or a rider
    SmartBody,
    Vehicle,
    SmartVehicle,
    Snapshot, // of a face, without attributes
    Count
};

struct CardContent {
    CardKind kind = CardKind::FaceCapture;
    AlarmPointer alarm;
    // In the alarm; null when the kind has none.
    const protocol::IntelAlarmFaceInfo* face = nullptr;
    const protocol::IntelAlarmHumanInfo* human = nullptr;
    const protocol::IntelAlarmVehicleInfo* vehicle = nullptr;
    int targetType = TargetType::Face;
    bool withAttributes = true;
    AttrDisplayConfig attributes = {}; // the user's choice
    bool showElectricalInfo = false;   // of phones that were caught near the target
};

inline bool IsComparison(CardKind kind)
{
    return kind == CardKind::Match || kind == CardKind::Failed || kind == CardKind::Stranger;
}

inline bool IsPresent(const protocol::AlarmPictureInfo& picture)
{
    return !picture.guid.empty() || !picture.url.empty();
}

inline bool HasData(const protocol::AlarmPictureInfo& picture)
{
    return picture.picBinary && !picture.picBinary->data.empty();
}
inline bool HasTarget(const protocol::AlarmPictureInfo& scene) // and tells where
{
    return !scene.PictureRectList.empty() && !scene.PictureRectList[0].IsEmpty();
}

struct TargetPicture {
    const protocol::AlarmPictureInfo* picture = nullptr; // null: there is none
    bool isScene = false;                                // the target is in its first rectangle
};
inline TargetPicture FindTargetPicture(
    const protocol::AlarmPictureInfo& closeUp, const protocol::AlarmPictureInfo& scene)
{
    if (IsPresent(closeUp)) return {&closeUp, false};
    if (IsPresent(scene)) return {&scene, true};
    return {};
}

inline TargetPicture FindSnapshotPicture(const CardContent& card) // of the body when nobody knows which face is its own
{
    const protocol::IntelAlarmHumanInfo* human = card.human;
    const TargetPicture face = FindTargetPicture(card.face->SubPic, card.face->bkPic);
    const bool isOfBody = human && (human->FaceFromSamePic || !face.picture);
    return isOfBody ? FindTargetPicture(human->SubPic, human->bkPic) : face;
}

inline QString TimeText(const AlarmPointer& alarm) // "12/28 19:49:45"
{
    return QLocale::c().toString(QDateTime::fromSecsSinceEpoch(uint32_t(alarm->alarmTime)), "MM/dd HH:mm:ss");
}

inline QString SimilarityText(const protocol::IntelAlarmFaceContrastInfo& comparison) // "88%"
{
    return QString::number(std::trunc(comparison.Similarity * 100 + 0.5), 'f', 0) + '%';
}

} // namespace quorvex
