// Alarms become cards: which ones, in which strips, and what is counted.
#include "KestGUIToolkit/Singletons.h"
#include "Quorvex/AlarmKinds.h"
#include "Quorvex/PersonFrequency/DeviceTime.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportTip.h"
#include "Quorvex/Public/QuorixTitle.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/QuorvexListener.h"
#include "Quorvex/ShowCard/Face/FaceNoPropWid.h"
#include "Quorvex/ShowCard/Face/FacePropertyWid.h"
#include "Quorvex/ShowCard/Face/SingleFacePropertyWid.h"
#include "Quorvex/ShowCard/HFPD/HFPDNoPropShowWid.h"
#include "Quorvex/ShowCard/HFPD/HFPDShowWid.h"
#include "Quorvex/ShowCard/Object/ObjNoPropWid.h"
#include "Quorvex/ShowCard/Object/ObjectPropertyWid.h"
#include "Quorvex/ShowCard/SavedPictures.h"
#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"
#include "ui_QuorvexDlg.h"
#include <algorithm>

namespace quorvex {

template <class Card> static AlarmCard* Make(QWidget* parent) { return new Card(parent); }

struct CQuorvexDlg::CardClass {
    CardKind lastKind; // the first one is behind that of the row before
    CardStrip CQuorvexDlg::*strip;
    AlarmCard* (*withAttributes)(QWidget* parent);
    AlarmCard* (*plain)(QWidget* parent);
    double width;               // of the dashboard's; 0: as wide as the face column
    double height, plainHeight; // of the screen's; 0: as high as a bottom row
};
const CQuorvexDlg::CardClass CQuorvexDlg::s_cardClasses[] = {
    {CardKind::FaceCapture, &CQuorvexDlg::m_faces, Make<CFacePropertyWid>, Make<CFaceNoPropWid>, 0, 0.2324074,
        0.16666667},
    {CardKind::Frequent, &CQuorvexDlg::m_frequent, Make<CHFPDShowWid>, Make<CHFPDNoPropShowWid>, 0, 0.2324074,
        0.14814815},
    {CardKind::SmartBody, &CQuorvexDlg::m_humans, Make<CObjectPropertyWid>, Make<CObjNoPropWid>, 0.171875, 0, 0},
    {CardKind::SmartVehicle, &CQuorvexDlg::m_vehicles, Make<CVehiclePropertyWid>, Make<CVehiclePropertyWid>, 0, 0, 0},
    {CardKind::Snapshot, &CQuorvexDlg::m_captures, Make<SingleFacePropertyWid>, Make<SingleFacePropertyWid>, 0.09375, 0,
        0},
};

const CQuorvexDlg::CardClass& CQuorvexDlg::FindCardClass(CardKind kind)
{
    return *std::find_if(std::begin(s_cardClasses), std::end(s_cardClasses),
        [kind](const CardClass& row) { return kind <= row.lastKind; });
}

void CQuorvexDlg::StartAlarmListening() { m_listener->SetAlarmConnected(true); }
void CQuorvexDlg::StopAlarmListening() { m_listener->SetAlarmConnected(false); }

// ---- which cards an alarm gives

void CQuorvexDlg::OnNewAlarmComing(const AlarmPointer& alarm)
{
    const AlarmKind& kind = *FindAlarmKind(alarm->eventType);
    if (kind.group == AlarmKind::LFPD && m_config.ShowLowFrequency) ShowRareVisitorTip(alarm); // of any camera
    const auto isSender = [&](const QuorletCameraInfo& camera) { return camera.ChannelGUID == alarm->cameraID; };
    if (std::none_of(m_config.Cameras.begin(), m_config.Cameras.end(), isSender)) return;

    const protocol::IntelAlarmInfoStruct& info = alarm->alarmInfo;
    const bool hasTargets = !info.IntelAlarmHumanInfoList.empty() || !info.IntelAlarmNonMotorInfoList.empty();
    if (kind.intake == AlarmKind::Captures || (kind.intake == AlarmKind::FaceTarget && !hasTargets)) AddCaptures(alarm);
    if (kind.intake == AlarmKind::Comparison) AddFaceContrastCard(alarm, kind);
    if (kind.intake != AlarmKind::Captures) {
        AddFaceHumanCard(alarm);
        AddVehicleCard(alarm);
    }
    if (kind.intake == AlarmKind::SmartEvent) AddSmartCard(alarm);
    UpdateTitleCounts();
}

void CQuorvexDlg::ShowRareVisitorTip(const AlarmPointer& alarm)
{
    if (!m_rareVisitorTip) {
        m_rareVisitorTip = new CLFPDAlarmReportTip(this);
        connect(m_rareVisitorTip, &CLFPDAlarmReportTip::SignalClosed, m_rareVisitorTip, &QWidget::hide);
        connect(m_rareVisitorTip, &CLFPDAlarmReportTip::SignalShowLFPDAlarm, this, &CQuorvexDlg::OnLFPDAlarmShow,
            Qt::QueuedConnection); // it waits for the device
    }
    m_rareVisitorAlarm = alarm;
    m_rareVisitorTip->SetTipText(
        QString::fromStdString(FormatLFPDTime(alarm->alarmInfo.LFPD.time)) + tr("Low-frequencyAlarmReport"));
    PlaceRareVisitorTip();
    m_rareVisitorTip->show();
}

void CQuorvexDlg::AddCaptures(const AlarmPointer& alarm)
{
    if (alarm->alarmInfo.IntelAlarmFaceInfoList.empty()) return;
    const bool captured = AddRealSnapCards(alarm);
    if (m_config.ShowFaceSnap) AddFaceSnapCard(alarm);
    m_counts.face += captured || m_config.ShowFaceSnap;
}

bool CQuorvexDlg::AddRealSnapCards(const AlarmPointer& alarm)
{
    if (!m_config.ShowSnap) return false;
    const protocol::IntelAlarmInfoStruct& info = alarm->alarmInfo;
    if (info.IntelAlarmFaceInfoList.empty() && IsPresent(info.FaceContrast.SnapFace.SubPic))
        AddCard({CardKind::Snapshot, alarm, &info.FaceContrast.SnapFace});
    for (const protocol::IntelAlarmFaceInfo& face : info.IntelAlarmFaceInfoList) {
        if (face.IsMatchedFace) return false; // it comes with its body
        AddCard({CardKind::Snapshot, alarm, &face});
    }
    return true;
}

void CQuorvexDlg::AddFaceSnapCard(const AlarmPointer& alarm)
{
    for (const protocol::IntelAlarmFaceInfo& face : alarm->alarmInfo.IntelAlarmFaceInfoList)
        AddCard({CardKind::FaceCapture, alarm, &face});
}

void CQuorvexDlg::AddFaceContrastCard(const AlarmPointer& alarm, const AlarmKind& kind)
{
    const protocol::IntelAlarmFaceContrastInfo& comparison = alarm->alarmInfo.FaceContrast;
    const bool captured = AddRealSnapCards(alarm);
    const bool isKnown = kind.card == CardKind::Stranger && comparison.ContrastStatus == 1; // after all
    const bool compared = kind.showCard && m_config.*kind.showCard && !isKnown
        && (kind.card == CardKind::Frequent || IsPresent(comparison.SnapFace.SubPic));
    if (compared) AddCard({kind.card, alarm, &comparison.SnapFace});
    m_counts.face += captured || compared;
}

void CQuorvexDlg::AddFaceHumanCard(const AlarmPointer& alarm)
{
    const protocol::IntelAlarmInfoStruct& info = alarm->alarmInfo;
    for (const protocol::IntelAlarmHumanInfo& human : info.IntelAlarmHumanInfoList)
        AddTargetCards(alarm, human, TargetType::Human, m_counts.human);
    for (const protocol::IntelAlarmNonMotorInfo& rider : info.IntelAlarmNonMotorInfoList)
        AddTargetCards(
            alarm, rider.x, rider.x.ThreeWheel ? TargetType::Tricycle : TargetType::Cycle, m_counts.nonMotor);
}

void CQuorvexDlg::AddTargetCards(
    const AlarmPointer& alarm, const protocol::IntelAlarmHumanInfo& human, int targetType, uint32_t& count)
{
    static const protocol::IntelAlarmFaceInfo noFace;
    const auto& faces = alarm->alarmInfo.IntelAlarmFaceInfoList;
    const protocol::IntelAlarmFaceInfo* face = faces.empty() ? &noFace : &faces[0];
    const bool withFace = human.MatchFace && m_config.ShowHumanToFace;
    const bool captured = human.MatchFace && m_config.ShowSnap;

    if (withFace) AddCard({CardKind::FaceWithBody, alarm, face, &human, nullptr, targetType});
    if (m_config.ShowHuman) AddCard({CardKind::Body, alarm, nullptr, &human, nullptr, targetType});
    if (captured) AddCard({CardKind::Snapshot, alarm, face, &human});
    m_counts.face += withFace || captured;
    count += withFace || m_config.ShowHuman;
}

void CQuorvexDlg::AddVehicleCard(const AlarmPointer& alarm)
{
    if (!m_config.ShowCar) return;
    for (const protocol::IntelAlarmVehicleInfo& vehicle : alarm->alarmInfo.IntelAlarmVehicleInfoList) {
        AddCard({CardKind::Vehicle, alarm, nullptr, nullptr, &vehicle, TargetType::Vehicle});
        ++m_counts.vehicle;
    }
}

void CQuorvexDlg::AddSmartCard(const AlarmPointer& alarm)
{
    const int target = alarm->alarmInfo.VCASmart.TargetType;
    if (target == 1 && m_config.ShowHuman) {
        AddCard({CardKind::SmartBody, alarm, nullptr, nullptr, nullptr, TargetType::Human});
        ++m_counts.human;
    }
    if (target == 2 && m_config.ShowCar) {
        AddCard({CardKind::SmartVehicle, alarm, nullptr, nullptr, nullptr, TargetType::Vehicle});
        ++m_counts.vehicle;
    }
}

// ---- the cards and their strips

void CQuorvexDlg::AddCard(CardContent content)
{
    content.withAttributes =
        HasAttributes(content.kind == CardKind::FaceWithBody ? int(TargetType::Face) : content.targetType);
    content.showElectricalInfo = m_config.AttrEnable && m_config.AttributeForOtherEnable
        && (m_config.AttributeForOther & 1) && !content.alarm->alarmInfo.IntelAlarmMEFInfoList.empty();
    content.attributes = m_config;
    auto* saver = KestGUIToolkit::CObjectSingleton<QuorixSavePicMgr>::Instance();
    if (saver->IsSaveEnabled())
        for (const SavePicRequest& picture : FindSavedPictures(content)) saver->AddSavePicTask(picture);
    (this->*FindCardClass(content.kind).strip).Wait(std::move(content));
    if (!m_cardTimer.isActive()) m_cardTimer.start(0);
}

bool CQuorvexDlg::HasAttributes(int targetType) const
{
    switch (targetType) {
    case TargetType::Face: return m_config.AttributeForFaceEnable;
    case TargetType::Human: return m_config.AttributeForPersonEnable;
    case TargetType::Vehicle: return m_config.AttributeForCarEnable;
    default: return m_config.AttributeForBikeEnable;
    }
}

// Makes one card at a time, for the strips in turn, and leaves room for the user between them.
void CQuorvexDlg::MakeNextCard()
{
    const std::array<CardStrip*, 5> strips = Strips();
    CardStrip* strip = nullptr;
    for (size_t i = 0; i < strips.size() && (!strip || strip->waiting.empty()); ++i)
        strip = strips[++m_turn % strips.size()];
    if (strip->waiting.empty()) return;

    const CardContent content = std::move(strip->waiting.front());
    strip->waiting.pop_front();
    const CardClass& cardClass = FindCardClass(content.kind);
    // Not in the dialog first: beside the video, which is a native window, it would become one, too, and slow to move.
    AlarmCard* card = (content.withAttributes ? cardClass.withAttributes : cardClass.plain)(strip->area->widget());
    card->setFixedSize(FindCardSize(cardClass, content));
    card->Fill(content);
    connect(card, &AlarmCard::SignalClicked, this, [this, card] { OnCardClicked(card); });
    strip->Add(card);
    m_cardTimer.start(10);
}

QSize CQuorvexDlg::FindCardSize(const CardClass& cardClass, const CardContent& content) const
{
    const double height = content.withAttributes ? cardClass.height : cardClass.plainHeight;
    const double width = cardClass.strip == &CQuorvexDlg::m_vehicles
        ? CVehiclePropertyWid::FindLayout(content).cardWidth
        : cardClass.width;
    return {width > 0 ? int(width * this->width()) : m_faces.area->width() - 10,
        height > 0 ? int(height * m_screen.height()) : int(0.15925926 * m_screen.height() - 10)};
}

std::array<CardStrip*, 5> CQuorvexDlg::Strips() { return {&m_faces, &m_frequent, &m_humans, &m_vehicles, &m_captures}; }

void CQuorvexDlg::ClearAllCards()
{
    m_counts = {};
    for (CardStrip* strip : Strips()) strip->Clear();
    UpdateTitleCounts();
}

void CQuorvexDlg::UpdateTitleCounts()
{
    m_title->SetCounts(m_counts.face, m_counts.human, m_counts.nonMotor, m_counts.vehicle);
}

} // namespace quorvex
