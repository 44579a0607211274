#include "Quorvex/AlarmCards.h"
#include "Quorvex/AlarmKinds.h"
#include <algorithm>

namespace quorvex {

bool HasAttributes(const AttributeConfigInfo& settings, int targetType)
{
    switch (targetType) {
    case TargetType::Face: return settings.AttributeForFaceEnable;
    case TargetType::Human: return settings.AttributeForPersonEnable;
    case TargetType::Vehicle: return settings.AttributeForCarEnable;
    default: return settings.AttributeForBikeEnable;
    }
}

namespace {

class Collector { // of the cards of one alarm
public:
    Collector(const AlarmPointer& alarm, const AttributeConfigInfo& settings) : m_alarm(alarm), m_settings(settings) {}

    void AddCaptures();
    void AddComparison(const AlarmKind& kind);
    void AddPeople();
    void AddVehicles();
    void AddSmartEvent();

    AlarmCards result;

private:
    void Add(CardContent content);
    bool AddSnapshots(); // true: the alarm counts as a face
    void AddPerson(const protocol::IntelAlarmHumanInfo& human, int targetType, uint32_t& count);

    const AlarmPointer& m_alarm;
    const AttributeConfigInfo& m_settings;
    const protocol::IntelAlarmInfoStruct& m_info = m_alarm->alarmInfo;
};

void Collector::Add(CardContent content)
{
    content.withAttributes =
        HasAttributes(m_settings, content.kind == CardKind::FaceWithBody ? int(TargetType::Face) : content.targetType);
    content.attributes = m_settings;
    content.showElectricalInfo = m_settings.AttrEnable && m_settings.AttributeForOtherEnable
        && (m_settings.AttributeForOther & 1) && !m_info.IntelAlarmMEFInfoList.empty();
    result.cards.push_back(std::move(content));
}

void Collector::AddCaptures()
{
    if (m_info.IntelAlarmFaceInfoList.empty()) return;
    const bool captured = AddSnapshots();
    if (m_settings.ShowFaceSnap)
        for (const protocol::IntelAlarmFaceInfo& face : m_info.IntelAlarmFaceInfoList)
            Add({CardKind::FaceCapture, m_alarm, &face});
    result.counts.face += captured || m_settings.ShowFaceSnap;
}

bool Collector::AddSnapshots()
{
    if (!m_settings.ShowSnap) return false;
    if (m_info.IntelAlarmFaceInfoList.empty() && IsPresent(m_info.FaceContrast.SnapFace.SubPic))
        Add({CardKind::Snapshot, m_alarm, &m_info.FaceContrast.SnapFace});
    for (const protocol::IntelAlarmFaceInfo& face : m_info.IntelAlarmFaceInfoList) {
        if (face.IsMatchedFace) return false; // it comes with its body
        Add({CardKind::Snapshot, m_alarm, &face});
    }
    return true;
}

void Collector::AddComparison(const AlarmKind& kind)
{
    const protocol::IntelAlarmFaceContrastInfo& comparison = m_info.FaceContrast;
    const bool captured = AddSnapshots();
    const bool isKnown = kind.card == CardKind::Stranger && comparison.ContrastStatus == 1; // after all
    const bool compared = kind.showCard && m_settings.*kind.showCard && !isKnown
        && (kind.card == CardKind::Frequent || IsPresent(comparison.SnapFace.SubPic));
    if (compared) Add({kind.card, m_alarm, &comparison.SnapFace});
    result.counts.face += captured || compared;
}

void Collector::AddPeople()
{
    for (const protocol::IntelAlarmHumanInfo& human : m_info.IntelAlarmHumanInfoList)
        AddPerson(human, TargetType::Human, result.counts.human);
    for (const protocol::IntelAlarmNonMotorInfo& rider : m_info.IntelAlarmNonMotorInfoList)
        AddPerson(rider.x, rider.x.ThreeWheel ? TargetType::Tricycle : TargetType::Cycle, result.counts.nonMotor);
}

void Collector::AddPerson(const protocol::IntelAlarmHumanInfo& human, int targetType, uint32_t& count)
{
    static const protocol::IntelAlarmFaceInfo noFace;
    const auto& faces = m_info.IntelAlarmFaceInfoList;
    const protocol::IntelAlarmFaceInfo* face = faces.empty() ? &noFace : &faces[0];
    const bool withFace = human.MatchFace && m_settings.ShowHumanToFace;
    const bool captured = human.MatchFace && m_settings.ShowSnap;

    if (withFace) Add({CardKind::FaceWithBody, m_alarm, face, &human, nullptr, targetType});
    if (m_settings.ShowHuman) Add({CardKind::Body, m_alarm, nullptr, &human, nullptr, targetType});
    if (captured) Add({CardKind::Snapshot, m_alarm, face, &human});
    result.counts.face += withFace || captured;
    count += withFace || m_settings.ShowHuman;
}

void Collector::AddVehicles()
{
    if (!m_settings.ShowCar) return;
    for (const protocol::IntelAlarmVehicleInfo& vehicle : m_info.IntelAlarmVehicleInfoList) {
        Add({CardKind::Vehicle, m_alarm, nullptr, nullptr, &vehicle, TargetType::Vehicle});
        ++result.counts.vehicle;
    }
}

void Collector::AddSmartEvent()
{
    enum { Person = 1, Vehicle }; // as devices number them
    const int target = m_info.VCASmart.TargetType;
    if (target == Person && m_settings.ShowHuman) {
        Add({CardKind::SmartBody, m_alarm, nullptr, nullptr, nullptr, TargetType::Human});
        ++result.counts.human;
    }
    if (target == Vehicle && m_settings.ShowCar) {
        Add({CardKind::SmartVehicle, m_alarm, nullptr, nullptr, nullptr, TargetType::Vehicle});
        ++result.counts.vehicle;
    }
}

} // namespace

AlarmCards FindAlarmCards(const AlarmPointer& alarm, const AttributeConfigInfo& settings)
{
    Collector collector(alarm, settings);
    const auto isSender = [&](const QuorletCameraInfo& camera) {
        return camera.ChannelGUID == alarm->cameraID || camera.ChannelGUID == everyCamera;
    };
    if (std::none_of(settings.Cameras.begin(), settings.Cameras.end(), isSender)) return {};

    const AlarmKind& kind = *FindAlarmKind(alarm->eventType);
    const protocol::IntelAlarmInfoStruct& info = alarm->alarmInfo;
    const bool hasPeople = !info.IntelAlarmHumanInfoList.empty() || !info.IntelAlarmNonMotorInfoList.empty();
    if (kind.intake == AlarmKind::Captures || (kind.intake == AlarmKind::FaceTarget && !hasPeople))
        collector.AddCaptures();
    if (kind.intake == AlarmKind::Comparison) collector.AddComparison(kind);
    if (kind.intake != AlarmKind::Captures) {
        collector.AddPeople();
        collector.AddVehicles();
    }
    if (kind.intake == AlarmKind::SmartEvent) collector.AddSmartEvent();
    return collector.result;
}

} // namespace quorvex
