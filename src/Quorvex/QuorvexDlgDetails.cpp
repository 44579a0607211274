// A click on a card opens its detail window.
#include "Quorvex/PersonFrequency/HFPDShowDetailWid.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include "Quorvex/ShowCard/Face/CmpFailShowDetailWnd.h"
#include "Quorvex/ShowCard/Face/FaceShowDeatilWid.h"
#include "Quorvex/ShowCard/Face/FaceSnapShowDetailWnd.h"
#include "Quorvex/ShowCard/Object/HumanShowDeatilWid.h"
#include "Quorvex/ShowCard/Vehicle/VehicleWithDetailWnd.h"

namespace quorvex {

template <class Window> static DetailWindow* Make(QWidget* parent, const CardContent&) { return new Window(parent); }
static DetailWindow* MakeForCapture(QWidget* parent, const CardContent& content)
{
    if (content.showElectricalInfo) return new CFaceShowDeatilWid(parent);
    return new CFaceSnapShowDetailWnd(parent);
}

// Comes back when the device has told of the captures; without a window when there is nothing to show.
static DetailWindow* MakeForFrequentVisitor(QWidget* parent, const CardContent& content)
{
    const protocol::IntelAlarmFaceContrastInfo& comparison = content.alarm->alarmInfo.FaceContrast;
    const protocol::IntelAlarmPeopleInfo& person = comparison.IntelAlarmPeopleInfo;
    const QPointer<QWidget> self = parent;
    const Captures captures = FetchCaptures(
        parent, [deviceID = content.alarm->deviceID, index = comparison.RecordDataIndex](const Patience& patience) {
            return SearchRecordData(deviceID, index, patience);
        });
    if (!self || !self->isVisible() || captures.empty()) return nullptr;
    return new CHFPDShowDetailWid(parent, {person.Name, person.Phone, person.Sex, comparison.Occurrences, captures});
}

struct DetailRow { // for which there is one window at a time
    CardKind kinds[2];
    DetailWindow* (*make)(QWidget* parent, const CardContent& content); // null when there is none
};
static constexpr DetailRow s_rows[] = {
    {{CardKind::Match, CardKind::FaceWithBody}, Make<CFaceShowDeatilWid>},
    {{CardKind::Failed, CardKind::Failed}, Make<CCmpFailShowDetailWnd>},
    {{CardKind::Stranger, CardKind::Stranger}, Make<CCmpFailShowDetailWnd>},
    {{CardKind::FaceCapture, CardKind::FaceCapture}, MakeForCapture},
    {{CardKind::Frequent, CardKind::Frequent}, MakeForFrequentVisitor},
    {{CardKind::Body, CardKind::SmartBody}, Make<CHumanShowDeatilWid>},
    {{CardKind::Vehicle, CardKind::SmartVehicle}, Make<CVehicleWithDetailWnd>},
};
static const DetailRow* FindRow(CardKind kind)
{
    for (const DetailRow& row : s_rows)
        if (row.kinds[0] == kind || row.kinds[1] == kind) return &row;
    return nullptr;
}

void CQuorvexDlg::OnCardClicked(const AlarmCard* card)
{
    // Not out of the card's own signal: alarms that arrive while a window opens may push the card out.
    QMetaObject::invokeMethod(
        this, [this, content = card->GetContent()] { ShowDetails(content); }, Qt::QueuedConnection);
}

void CQuorvexDlg::ShowDetails(CardContent content)
{
    const DetailRow* row = FindRow(content.kind);
    if (!row) return;
    // The card tells of the face, the window of the body.
    if (content.kind == CardKind::FaceWithBody) content.withAttributes = HasAttributes(content.targetType);

    DetailWindow* window = row->make(this, content);
    if (!window) return; // the dashboard itself may be gone
    for (DetailWindow* other : DetailWindows())
        if (other != window && FindRow(other->GetContent().kind) == row) delete other;
    window->Open(content, m_screen.size());
}

void CQuorvexDlg::OnLFPDAlarmShow()
{
    const QPointer<CQuorvexDlg> self = this;
    const AlarmPointer alarm = m_rareVisitorAlarm; // another one may come while the user waits
    const auto firstPage = CLFPDAlarmReportWidget::RequestPage(this, alarm, 1);
    if (!self || !isVisible() || !firstPage) return;
    delete findChild<CLFPDAlarmReportWidget*>();
    CardContent content{CardKind::Frequent, alarm, &alarm->alarmInfo.FaceContrast.SnapFace};
    content.attributes = m_config;
    (new CLFPDAlarmReportWidget(this, content, *firstPage, m_screen.size()))->show();
}

QList<DetailWindow*> CQuorvexDlg::DetailWindows() const
{
    return findChildren<DetailWindow*>(QString(), Qt::FindDirectChildrenOnly);
}

} // namespace quorvex
