/*
 * Turns one alarm and the user's switches into cards and the counts that go with them.
 * FindAlarmCards looks up the alarm's kind and has a Collector run the steps its intake asks for.
 * Except for plain captures, the Collector first pairs faces with bodies; the faces left over go
 * into AddCaptures and AddRealSnapCards, the paired ones into AddPerson. The cards point into the
 * alarm's own lists, so these must stay in place as long as the cards are used.
 */
#include "Quorvex/AlarmCards.h"
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "Quorvex/AlarmKinds.h"
#include "Quorvex/FacesOfBodies.h"
#include <algorithm>
#include <unordered_set>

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

using Face = protocol::IntelAlarmFaceInfo;
using Body = protocol::IntelAlarmHumanInfo;

class Collector { // of the cards of one alarm
public:
    Collector(const AlarmPointer& alarm, const AttributeConfigInfo& settings, AlarmKind::Intake intake);

    void AddCaptures();
    void AddComparison(const AlarmKind& kind);
    void AddFaceHumanCard();
    void AddVehicleCard();
    void AddSmartEvent();
    AlarmCards Finish();

private:
    void Add(CardContent content);
    void AddRealSnapCards();
    void AddPerson(const Body& human, int targetType, uint32_t& count);

    const AlarmPointer& m_alarm;
    const AttributeConfigInfo& m_settings;
    // Initialised from m_alarm, so it has to stay declared below it.
    const protocol::IntelAlarmInfoStruct& m_info = m_alarm->alarmInfo;
    FacesOfBodies m_faces;
    std::vector<const Face*> m_alone; // faces without a body
    AlarmCards m_result;
};

Collector::Collector(const AlarmPointer& alarm, const AttributeConfigInfo& settings, AlarmKind::Intake intake)
    : m_alarm(alarm), m_settings(settings)
{
    for (const Face& face : m_info.IntelAlarmFaceInfoList) m_alone.push_back(&face);
    const Face& compared = m_info.FaceContrast.SnapFace;
    // Without listed faces the compared one steps in, so it can still be paired with a body or
    // give a snapshot.
    if (intake == AlarmKind::Comparison && m_alone.empty() && IsPresent(compared.SubPic)) m_alone.push_back(&compared);
    if (intake == AlarmKind::Captures) return;

    std::vector<const Body*> bodies;
    for (const Body& human : m_info.IntelAlarmHumanInfoList) bodies.push_back(&human);
    // Addresses are the keys of m_faces, so AddPerson must be given the same objects, not copies.
    for (const protocol::IntelAlarmNonMotorInfo& rider : m_info.IntelAlarmNonMotorInfoList) bodies.push_back(&rider.x);
    m_faces = FindFacesOfBodies(m_alone, bodies);
    std::unordered_set<const Face*> others;
    for (const auto& [body, face] : m_faces) others.insert(face);
    // With faces A, B and C and B given to a rider, A and C stay, in their order; AddPerson shows
    // B.
    m_alone.erase(std::remove_if(m_alone.begin(), m_alone.end(), [&](const Face* face) { return others.count(face); }),
        m_alone.end());
}

void Collector::Add(CardContent content)
{
    const bool knowsPhones = Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language == host::chinese;
    // A FaceWithBody card carries its body's target type but goes by the face switch.
    content.withAttributes =
        HasAttributes(m_settings, content.kind == CardKind::FaceWithBody ? int(TargetType::Face) : content.targetType);
    content.attributes = m_settings;
    // The lowest bit of AttributeForOther has to be set: 7 passes, 6 does not.
    content.showElectricalInfo = knowsPhones && m_settings.AttrEnable && m_settings.AttributeForOtherEnable
        && (m_settings.AttributeForOther & 1) && !m_info.IntelAlarmMEFInfoList.empty();
    m_result.cards.push_back(std::move(content));
}

void Collector::AddCaptures()
{
    AddRealSnapCards();
    if (!m_settings.ShowFaceSnap) return;
    for (const Face* face : m_alone) Add({CardKind::FaceCapture, m_alarm, face});
}

void Collector::AddRealSnapCards()
{
    if (!m_settings.ShowSnap) return;
    for (const Face* face : m_alone)
        if (!face->IsMatchedFace) Add({CardKind::Snapshot, m_alarm, face});
}

void Collector::AddComparison(const AlarmKind& kind)
{
    const protocol::IntelAlarmFaceContrastInfo& comparison = m_info.FaceContrast;
    AddRealSnapCards();
    const bool isKnown = kind.card == CardKind::Stranger && comparison.ContrastStatus == 1; // after all
    // The null test must come first: kind 100117 has no switch and ends here, with its snapshots
    // already added.
    if (!kind.showCard || !(m_settings.*kind.showCard) || isKnown) return;
    if (kind.card != CardKind::Frequent && !IsPresent(comparison.SnapFace.SubPic)) return;
    Add({kind.card, m_alarm, &comparison.SnapFace});
}

void Collector::AddFaceHumanCard()
{
    for (const Body& human : m_info.IntelAlarmHumanInfoList) AddPerson(human, TargetType::Human, m_result.counts.human);
    for (const protocol::IntelAlarmNonMotorInfo& rider : m_info.IntelAlarmNonMotorInfoList)
        AddPerson(rider.x, rider.x.ThreeWheel ? TargetType::Tricycle : TargetType::Cycle, m_result.counts.nonMotor);
}

// Up to three cards, but at most one more in each count. With a matched face and all three
// switches on, face and count both rise by 1; with ShowSnap alone there is one card and only face
// rises.
void Collector::AddPerson(const Body& human, int targetType, uint32_t& count)
{
    static const Face noFace;
    const auto found = m_faces.find(&human);
    // MatchFace can be set though no face was paired; the empty one keeps the card's face
    // non-null, which Finish looks for.
    const Face* face = found == m_faces.end() ? &noFace : found->second;
    const bool withFace = human.MatchFace && m_settings.ShowHumanToFace;
    const bool captured = human.MatchFace && m_settings.ShowSnap;

    if (withFace) Add({CardKind::FaceWithBody, m_alarm, face, &human, nullptr, targetType});
    if (m_settings.ShowHuman) Add({CardKind::Body, m_alarm, nullptr, &human, nullptr, targetType});
    if (captured) Add({CardKind::Snapshot, m_alarm, face, &human});
    m_result.counts.face += withFace || captured;
    count += withFace || m_settings.ShowHuman;
}

void Collector::AddVehicleCard()
{
    if (!m_settings.ShowCar) return;
    for (const protocol::IntelAlarmVehicleInfo& vehicle : m_info.IntelAlarmVehicleInfoList) {
        Add({CardKind::Vehicle, m_alarm, nullptr, nullptr, &vehicle, TargetType::Vehicle});
        ++m_result.counts.vehicle;
    }
}

// Counted on top of the listed targets. The cards carry no body or vehicle, only the target type.
void Collector::AddSmartEvent()
{
    enum { Person = 1, Vehicle }; // as devices number them
    const int target = m_info.VCASmart.TargetType;
    if (target == Person && m_settings.ShowHuman) {
        Add({CardKind::SmartBody, m_alarm, nullptr, nullptr, nullptr, TargetType::Human});
        ++m_result.counts.human;
    }
    if (target == Vehicle && m_settings.ShowCar) {
        Add({CardKind::SmartVehicle, m_alarm, nullptr, nullptr, nullptr, TargetType::Vehicle});
        ++m_result.counts.vehicle;
    }
}

AlarmCards Collector::Finish()
{
    const std::vector<CardContent>& cards = m_result.cards;
    const bool showsFace = std::any_of(cards.begin(), cards.end(), [](const CardContent& card) { return card.face; });
    // Faces without a body are not counted when added: three of them give a count of 1, or add
    // nothing once a body's face has counted.
    if (showsFace && !m_result.counts.face) m_result.counts.face = 1; // however many there are without a body
    return std::move(m_result);
}

} // namespace

AlarmCards FindAlarmCards(const AlarmPointer& alarm, const AttributeConfigInfo& settings)
{
    // Dereferenced at once, so the caller must have ruled out event types that s_alarmKinds lacks.
    const AlarmKind& kind = *FindAlarmKind(alarm->eventType);
    const protocol::IntelAlarmInfoStruct& info = alarm->alarmInfo;
    const bool hasPeople = !info.IntelAlarmHumanInfoList.empty() || !info.IntelAlarmNonMotorInfoList.empty();
    Collector collector(alarm, settings, kind.intake);
    // Target and SmartEvent alarms skip the captures when there are no people: one lone face gives
    // nothing under 100501, but can give cards under 100104.
    if (kind.intake == AlarmKind::Comparison) collector.AddComparison(kind);
    else if (hasPeople || kind.intake == AlarmKind::Captures || kind.intake == AlarmKind::FaceList)
        collector.AddCaptures();
    if (kind.intake != AlarmKind::Captures) {
        collector.AddFaceHumanCard();
        collector.AddVehicleCard();
    }
    if (kind.intake == AlarmKind::SmartEvent) collector.AddSmartEvent();
    return collector.Finish();
}

} // namespace quorvex
