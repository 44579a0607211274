// The windows that a click on a card or on the tip for a rare visitor opens.
#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "Quorvex/QuorvanLiveViewPlugin.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui_QuorvexDlg.h"
#include <algorithm>

namespace quorvex {

void CQuorvexDlg::ShowDetails(CardContent card)
{
    const CardKindRow& kind = FindCardKind(card.kind);
    if (!kind.makeWindow) return;
    // The card tells of the face, the window of the body.
    if (card.kind == CardKind::FaceWithBody)
        card.withAttributes = HasAttributes(m_settings->Current(), card.targetType);

    DetailWindow* window = kind.makeWindow(this, card);
    MakeRoomFor(window);
    connect(window, &DetailWindow::CameraClicked, this, [=](bool isPast) {
        SpareCurrentWindow(card.alarm->cameraID);
        const QRect picture(m_currentWindow->mapToGlobal({}), m_currentWindow->size());
        if (window->geometry().intersects(picture)) window->close(); // else nothing would seem to happen
        ShowAlarmCamera(card, isPast);
    });
    window->Open(card, m_screen.size());
}

void CQuorvexDlg::ShowAlarmCamera(const CardContent& card, bool isPast)
{
    const hubstore::IntelAlarmEventInfo& alarm = *card.alarm;
    CStreamPlayWindowWithTask* window = m_currentWindow;
    const kest7310::ICamera* shown = window->GetPreviewCamera();
    if (!shown || shown->GetID() != alarm.cameraID) ShowCamera(window, alarm.cameraID);
    if (!isPast) return window->ReturnToLiveView(true);
    const int before = 10, after = 20; // seconds
    if (auto* camera = dynamic_cast<kest7310::ICamera*>(m_liveViewPlugin->FindElement(alarm.cameraID)))
        window->StartInstantPlaybackAt(camera, before + after, QDateTime::fromSecsSinceEpoch(alarm.alarmTime + after));
}

void CQuorvexDlg::OnLFPDAlarmShow()
{
    CardContent content{CardKind::Frequent, m_rareVisitorAlarm};
    content.attributes = m_settings->Current();
    auto* window = new CLFPDAlarmReportWidget(this, content, m_screen.size());
    MakeRoomFor(window);
    window->show();
}

void CQuorvexDlg::MakeRoomFor(SizedWindow* next)
{
    if (m_ui->frame->isVisible()) next->KeepFree({m_ui->frame->mapToGlobal({}), m_ui->frame->size()});
    QList<SizedWindow*> others = OpenWindows();
    others.removeOne(next);
    const auto last = std::find_if(others.rbegin(), others.rend(),
        [](const SizedWindow* window) { return window->isVisible() && window->WasMoved(); });
    if (last != others.rend()) others.removeOne(*last);
    qDeleteAll(others);
}

QList<SizedWindow*> CQuorvexDlg::OpenWindows() const
{
    return findChildren<SizedWindow*>(QString(), Qt::FindDirectChildrenOnly);
}

} // namespace quorvex
