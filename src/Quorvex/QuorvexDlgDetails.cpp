// The windows that a click on a card or on the tip for a rare visitor opens.
#include "Device/Errors.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui_QuorvexDlg.h"

namespace quorvex {

// The card comes as a copy, so the change below reaches the window but not the caller's card. A
// kind without makeWindow has no details, and the call does nothing.
void CQuorvexDlg::ShowDetails(CardContent card)
{
    const CardKindRow& kind = FindCardKind(card.kind);
    if (!kind.makeWindow) return;
    // The card tells of the face, the window of the body.
    if (card.kind == CardKind::FaceWithBody)
        card.withAttributes = HasAttributes(m_settings->Current(), card.targetType);

    // Kinds are compared by the function that makes their window: two kinds that share one also
    // share a single place, and the older window goes.
    for (DetailWindow* open : findChildren<DetailWindow*>(QString(), Qt::FindDirectChildrenOnly))
        if (FindCardKind(open->GetContent().kind).makeWindow == kind.makeWindow) delete open;
    DetailWindow* window = kind.makeWindow(this, card);
    KeepFacesFree(window);
    connect(window, &DetailWindow::CameraClicked, this, &CQuorvexDlg::ShowMoment);
    window->Open(card, m_screen.size());
}

void CQuorvexDlg::OnLFPDAlarmShow()
{
    CardContent content{CardKind::Frequent, m_rareVisitorAlarm};
    content.attributes = m_settings->Current();
    // Leaves one such window at a time; deleting the null of an empty search does nothing.
    delete findChild<CLFPDAlarmReportWidget*>();
    auto* window = new CLFPDAlarmReportWidget(this, content, m_screen.size());
    KeepFacesFree(window);
    connect(window, &CLFPDAlarmReportWidget::CameraClicked, this, &CQuorvexDlg::ShowMoment);
    window->show();
}

void CQuorvexDlg::KeepFacesFree(SizedWindow* window) const
{
    if (m_ui->frame->isVisible()) window->KeepFree({m_ui->frame->mapToGlobal({}), m_ui->frame->size()});
}

static kest7310::ICamera* FindCamera(const CQuorixCameraModel& site, const Moment& moment)
{
    // The first match wins. A moment with a camera ID is matched by that alone; device and channel
    // count when the ID is empty.
    for (kest7310::IElement* element : site.GetAllElements()) {
        auto* camera = dynamic_cast<kest7310::ICamera*>(element);
        if (!camera) continue;
        const bool isChannel = camera->GetDeviceID() == moment.deviceID && camera->GetChannelNo() == moment.channel;
        if (moment.cameraID.empty() ? isChannel : camera->GetID() == moment.cameraID) return camera;
    }
    return nullptr;
}

static void CloseAbove(const QWidget* picture, SizedWindow* window)
{
    // For a top-level window geometry() is in screen coordinates, so the picture is mapped to them
    // too.
    if (window->geometry().intersects({picture->mapToGlobal({}), picture->size()})) window->close();
}

static void CloseWithResult(PaneWindow* player, SizedWindow* window) // it stays if there is nothing to see
{
    const auto signal = &PaneWindow::signalPlaybackResult;
    QObject::disconnect(player, signal, window, nullptr); // another moment was wanted before
    // Serves one result and then disconnects itself. With the window as context Qt also drops the
    // connection when the window is deleted, so the lambda cannot meet a dead one.
    QObject::connect(player, signal, window, [=](bool isStarted) {
        QObject::disconnect(player, signal, window, nullptr);
        if (isStarted || player->WaitsForUser()) CloseAbove(player, window);
    });
}

void CQuorvexDlg::ShowMoment(Moment moment, bool isPast)
{
    kest7310::ICamera* camera = FindCamera(*m_cameraTree->GetCameraModel(), moment);
    if (!camera) return KestPlayWindow::TellFailure(this, {}, {}, device::noCamera);

    CStreamPlayWindowWithTask* player = FindRoom(*camera);
    if (player->GetPreviewCamera() != camera) ShowCamera(player, camera->GetID());
    SelectPlayWindow(m_playWindows.indexOf(player));
    // For a past moment the windows stay until the player reports. Their connections are made
    // before the playback is started below, so that even an immediate result is caught.
    const bool isToBeSeen = !isPast || player->WaitsForUser(); // at once
    for (SizedWindow* window : findChildren<SizedWindow*>())
        if (isToBeSeen) CloseAbove(player, window);
        else CloseWithResult(player, window);
    if (!isPast) return player->ReturnToLiveView();
    const int before = 10, after = 20; // seconds
    // A moment at 12:00:00 is passed on as 30 seconds and 12:00:20, a stretch that begins at
    // 11:59:50.
    player->StartInstantPlaybackAt(camera, before + after, moment.time.addSecs(after));
}

QList<SizedWindow*> CQuorvexDlg::OpenWindows() const
{
    return findChildren<SizedWindow*>(QString(), Qt::FindDirectChildrenOnly);
}

} // namespace quorvex
