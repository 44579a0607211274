// The windows that a click on a card or on the tip for a rare visitor opens.
#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/ShowCard/DetailWindow.h"

namespace quorvex {

void CQuorvexDlg::ShowDetails(CardContent card)
{
    const CardKindRow& kind = FindCardKind(card.kind);
    if (!kind.makeWindow) return;
    // The card tells of the face, the window of the body.
    if (card.kind == CardKind::FaceWithBody)
        card.withAttributes = HasAttributes(m_settings->Current(), card.targetType);

    DetailWindow* window = kind.makeWindow(this, card);
    if (!window) return; // the dashboard itself may be gone
    for (DetailWindow* other : DetailWindows()) {
        if (other == window || FindCardKind(other->GetContent().kind).window != kind.window) continue;
        window->move(other->pos()); // where the user may have put it
        delete other;
    }
    window->Open(card, m_screen.size());
}

void CQuorvexDlg::OnLFPDAlarmShow()
{
    const QPointer<CQuorvexDlg> self = this;
    const AlarmPointer alarm = m_rareVisitorAlarm; // another one may come while the user waits
    const auto firstPage = CLFPDAlarmReportWidget::RequestPage(this, alarm, 1);
    if (!self || !isVisible() || !firstPage) return;
    delete findChild<CLFPDAlarmReportWidget*>();
    CardContent content{CardKind::Frequent, alarm, &alarm->alarmInfo.FaceContrast.SnapFace};
    content.attributes = m_settings->Current();
    (new CLFPDAlarmReportWidget(this, content, *firstPage, m_screen.size()))->show();
}

QList<DetailWindow*> CQuorvexDlg::DetailWindows() const
{
    return findChildren<DetailWindow*>(QString(), Qt::FindDirectChildrenOnly);
}

} // namespace quorvex
