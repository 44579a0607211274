#include "Quorvex/AlarmCards.h"
#include "Quorvex/AlarmKinds.h"
#include <QRectF>
#include <algorithm>
#include <map>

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

bool Holds(const Body& body, const Face& face) // true: the middle of the face lies in the body's frame
{
    const protocol::AlarmPictureInfo &scene = body.bkPic, &other = face.bkPic;
    if (!IsPresent(scene) || scene.guid != other.guid || scene.url != other.url) return false;
    if (!HasTarget(scene) || !HasTarget(other)) return false;
    const auto frame = [](const protocol::PictureRect& place) {
        return QRectF(place.x, place.y, place.width, place.height);
    };
    return frame(scene.PictureRectList[0]).contains(frame(other.PictureRectList[0]).center());
}

class Collector { // of the cards of one alarm
public:
    Collector(const AlarmPointer& alarm, const AttributeConfigInfo& settings) : m_alarm(alarm), m_settings(settings) {}

    void FindFacesOfBodies(); // comes first; without it all faces count as alone
    void AddCaptures();
    void AddComparison(const AlarmKind& kind);
    void AddPeople();
    void AddVehicles();
    void AddSmartEvent();

    AlarmCards result;

private:
    void Add(CardContent content);
    std::vector<const Face*> FindFacesAlone() const;
    bool AddSnapshots(); // true: the alarm counts as a face
    void AddPerson(const Body& human, int targetType, uint32_t& count);

    const AlarmPointer& m_alarm;
    const AttributeConfigInfo& m_settings;
    const protocol::IntelAlarmInfoStruct& m_info = m_alarm->alarmInfo;
    std::map<const Body*, const Face*> m_faces; // those that surely belong to a body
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

void Collector::FindFacesOfBodies()
{
    std::vector<const Body*> bodies;
    const auto add = [&](const Body& body) {
        if (body.MatchFace) bodies.push_back(&body);
    };
    for (const Body& human : m_info.IntelAlarmHumanInfoList) add(human);
    for (const protocol::IntelAlarmNonMotorInfo& rider : m_info.IntelAlarmNonMotorInfoList) add(rider.x);

    const std::vector<Face>& faces = m_info.IntelAlarmFaceInfoList;
    const bool isOnePerson = bodies.size() == 1 && faces.size() == 1;
    std::vector<std::pair<const Body*, const Face*>> pairs;
    std::map<const void*, int> choices; // for each body and each face
    for (const Body* body : bodies)
        for (const Face& face : faces) {
            if (!isOnePerson && !Holds(*body, face)) continue;
            pairs.emplace_back(body, &face);
            ++choices[body];
            ++choices[&face];
        }
    for (const auto& [body, face] : pairs)
        if (choices[body] == 1 && choices[face] == 1) m_faces[body] = face;
}

std::vector<const Face*> Collector::FindFacesAlone() const
{
    std::vector<const Face*> alone;
    for (const Face& face : m_info.IntelAlarmFaceInfoList) {
        const auto isIts = [&face](const auto& pair) { return pair.second == &face; };
        if (std::none_of(m_faces.begin(), m_faces.end(), isIts)) alone.push_back(&face);
    }
    return alone;
}

void Collector::AddCaptures()
{
    const std::vector<const Face*> faces = FindFacesAlone();
    if (faces.empty()) return;
    const bool captured = AddSnapshots();
    if (m_settings.ShowFaceSnap)
        for (const Face* face : faces) Add({CardKind::FaceCapture, m_alarm, face});
    result.counts.face += captured || m_settings.ShowFaceSnap;
}

bool Collector::AddSnapshots()
{
    if (!m_settings.ShowSnap) return false;
    const std::vector<const Face*> faces = FindFacesAlone(); // the others come with their bodies
    for (const Face* face : faces) Add({CardKind::Snapshot, m_alarm, face});
    if (!m_info.IntelAlarmFaceInfoList.empty()) return !faces.empty();
    if (IsPresent(m_info.FaceContrast.SnapFace.SubPic))
        Add({CardKind::Snapshot, m_alarm, &m_info.FaceContrast.SnapFace});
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
    for (const Body& human : m_info.IntelAlarmHumanInfoList) AddPerson(human, TargetType::Human, result.counts.human);
    for (const protocol::IntelAlarmNonMotorInfo& rider : m_info.IntelAlarmNonMotorInfoList)
        AddPerson(rider.x, rider.x.ThreeWheel ? TargetType::Tricycle : TargetType::Cycle, result.counts.nonMotor);
}

void Collector::AddPerson(const Body& human, int targetType, uint32_t& count)
{
    static const Face noFace;
    const auto found = m_faces.find(&human);
    const Face* face = found == m_faces.end() ? &noFace : found->second;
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
    if (kind.intake != AlarmKind::Captures) collector.FindFacesOfBodies();
    if (kind.intake == AlarmKind::Comparison) collector.AddComparison(kind);
    else collector.AddCaptures();
    if (kind.intake != AlarmKind::Captures) {
        collector.AddPeople();
        collector.AddVehicles();
    }
    if (kind.intake == AlarmKind::SmartEvent) collector.AddSmartEvent();
    return collector.result;
}

} // namespace quorvex
