// What becomes of alarms: cards and what they count for, saved pictures, and the tip for a rare visitor.
#include "KestGUIToolkit/Singletons.h"
#include "PlayWindow/PlainText.h"
#include "Quorvex/AlarmKinds.h"
#include "Quorvex/PersonFrequency/DeviceTime.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportTip.h"
#include "Quorvex/Public/QuorixTitle.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/QuorvexListener.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include <QPushButton>

namespace quorvex {

void CQuorvexDlg::StartAlarmListening() { m_listener->SetAlarmConnected(true); }
void CQuorvexDlg::StopAlarmListening() { m_listener->SetAlarmConnected(false); }

// The tip for a rare visitor is decided before the camera filter; cards, saved pictures and counts
// come after it, so an alarm of a camera that is not shown gives at most the tip. The event type
// must be one that FindAlarmKind knows, as its result is used directly.
void CQuorvexDlg::OnNewAlarmComing(const AlarmPointer& alarm)
{
    const bool ofRareVisitor = FindAlarmKind(alarm->eventType)->group == LFPDAlarms;
    if (ofRareVisitor && m_settings->Current().ShowLowFrequency) ShowRareVisitorTip(alarm); // of any camera
    if (!m_settings->ShowsCamera(alarm->cameraID)) return;

    AlarmCards found = FindAlarmCards(alarm, m_settings->Current());
    auto* saver = KestGUIToolkit::CObjectSingleton<QuorixSavePicMgr>::Instance();
    for (CardContent& card : found.cards) {
        if (saver->IsSaveEnabled())
            for (const SavePicRequest& picture : FindCardKind(card.kind).findSavedPictures(card))
                saver->AddSavePicTask(picture);
        // The pictures have to be asked for above: after the move the card's content can no longer
        // be relied on.
        m_strips.Add(std::move(card));
    }
    m_counts.face += found.counts.face;
    m_counts.human += found.counts.human;
    m_counts.nonMotor += found.counts.nonMotor;
    m_counts.vehicle += found.counts.vehicle;
    UpdateTitleCounts();
}

void CQuorvexDlg::ShowRareVisitorTip(const AlarmPointer& alarm)
{
    // Made with the first such alarm and from then on just hidden, so the Tab order and the
    // connections are set up once.
    if (!m_rareVisitorTip) {
        m_rareVisitorTip = new CLFPDAlarmReportTip(this);
        // last() needs at least one play window. The chain runs from it to the first button, then
        // to the next.
        QWidget* before = m_playWindows.last(); // where Tab comes from: not from the host's own buttons
        for (auto* button : m_rareVisitorTip->findChildren<QPushButton*>()) {
            setTabOrder(before, button);
            before = button;
        }
        connect(m_rareVisitorTip, &CLFPDAlarmReportTip::SignalClosed, m_rareVisitorTip, &QWidget::hide);
        connect(m_rareVisitorTip, &CLFPDAlarmReportTip::SignalShowLFPDAlarm, this, &CQuorvexDlg::OnLFPDAlarmShow);
    }
    // The newest alarm replaces the one before, and OnLFPDAlarmShow opens whichever is kept here.
    m_rareVisitorAlarm = alarm;
    const QString time = KestPlayWindow::PlainText(FormatLFPDTime(alarm->alarmInfo.LFPD.time));
    m_rareVisitorTip->SetTipText(tr("Low-frequencyAlarmReport") + ", " + time); // what it is comes first
    // Placed after the text is set, because the width depends on the size hint.
    PlaceRareVisitorTip();
    m_rareVisitorTip->show();
}

void CQuorvexDlg::ClearAllCards()
{
    m_counts = {};
    m_strips.Clear();
    if (m_rareVisitorTip) m_rareVisitorTip->hide();
    UpdateTitleCounts();
}

void CQuorvexDlg::UpdateTitleCounts()
{
    m_title->SetCounts(m_counts.face, m_counts.human, m_counts.nonMotor, m_counts.vehicle);
}

} // namespace quorvex
