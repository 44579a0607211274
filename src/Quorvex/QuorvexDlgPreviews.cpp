// The play windows of the dashboard: which one is selected, and which cameras they show.
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/QuorvexDlg.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui_QuorvexDlg.h"
#include <QAbstractProxyModel>
#include <QApplication>
#include <QDropEvent>
#include <QMimeData>
#include <algorithm>

namespace quorvex {

std::vector<QWidget*> CQuorvexDlg::PreviewHolders() const
{
    return {m_ui->widgetPreview1, m_ui->widgetPreview2, m_ui->widgetPreview3, m_ui->widgetPreview4};
}

void CQuorvexDlg::SelectPlayWindow(int index)
{
    int number = 0;
    for (QWidget* holder : PreviewHolders()) {
        holder->setProperty("bSelected", number++ == index);
        Repolish(holder);
    }
    m_currentWindow = m_playWindows.value(index, m_currentWindow);
    if (const kest7310::ICamera* camera = m_currentWindow->GetPreviewCamera())
        emit signalUpdateGroupSelectState(camera->GetID());
}

void CQuorvexDlg::OnPlayWindowSelected()
{
    const int index = m_playWindows.indexOf(qobject_cast<CStreamPlayWindowWithTask*>(sender()));
    if (index >= 0) SelectPlayWindow(index);
}

void CQuorvexDlg::ShowCamera(CStreamPlayWindowWithTask* window, const std::string& cameraID)
{
    const int fittingStream = PreviewController::fittingStream;
    window->StartPreview(cameraID, fittingStream); // which tells a failure itself
}

void CQuorvexDlg::OnCameraDClicked(void* pCamera)
{
    const auto* camera = dynamic_cast<kest7310::ICamera*>(static_cast<kest7310::IElement*>(pCamera));
    if (!camera) return;
    CStreamPlayWindowWithTask* window = FindRoom(*camera);
    const bool isShown = window->GetPreviewCamera() == camera;
    if (isShown) window->ReturnToLiveView();
    else ShowCamera(window, camera->GetID());
    SelectPlayWindow(m_playWindows.indexOf(window)); // not before: the tree would go to the former camera
    if (!isShown) SelectFreeWindow();
}

void CQuorvexDlg::SelectFreeWindow()
{
    const auto found = std::find_if(m_playWindows.begin(), m_playWindows.end(),
        [](const PaneWindow* window) { return window->isVisible() && window->IsFree(); });
    if (found != m_playWindows.end()) SelectPlayWindow(int(found - m_playWindows.begin()));
}

CStreamPlayWindowWithTask* CQuorvexDlg::FindRoom(const kest7310::ICamera& camera) const
{
    const auto goesOn = [&](const PaneWindow* window) { // with what it does, for it shows this camera
        return window->GetPreviewCamera() == &camera && !(window->IsInstantPlaybacking() && window->IsInUse());
    };
    if (!m_currentWindow->IsInUse() || goesOn(m_currentWindow)) return m_currentWindow;
    const auto findLoss = [&](const PaneWindow* window) {
        if (goesOn(window)) return 0;
        if (window->IsFree()) return 1;
        if (window->IsInUse()) return 5;
        if (window->IsCovered()) return 2;
        return window->IsOccupied() ? 4 : 3;
    };
    CStreamPlayWindowWithTask* best = m_currentWindow;
    for (CStreamPlayWindowWithTask* window : m_playWindows)
        if (window->isVisible() && findLoss(window) < findLoss(best)) best = window;
    return best;
}

void CQuorvexDlg::OnGroupDoubleClicked(const QModelIndex& index)
{
    if (const auto* tree = qobject_cast<const QAbstractProxyModel*>(index.model()))
        OnCameraDClicked(m_cameraTree->GetCameraModel()->FindElementByElementIndex(tree->mapToSource(index)));
}

void CQuorvexDlg::OnPlayWindowDropEvent(QDropEvent* pEvent)
{
    auto* window = qobject_cast<CStreamPlayWindowWithTask*>(sender());
    const std::string camera = pEvent->mimeData()->property("CameraGUID").toString().toStdString();
    const bool aGroup = camera.empty() || pEvent->mimeData()->property("GroupGUID").toString().isEmpty();
    if (!window || aGroup) return;
    const kest7310::ICamera* shown = window->GetPreviewCamera();
    if (shown && shown->GetID() == camera) return;
    ShowCamera(window, camera);
    // Later: the window selects itself after a drop.
    QMetaObject::invokeMethod(this, &CQuorvexDlg::SelectFreeWindow, Qt::QueuedConnection);
}

void CQuorvexDlg::OnCameraRemoved(kest7310::StrGUID idCamera)
{
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->StopCamera(idCamera);
}

void CQuorvexDlg::StopAllPreviews() { PaneWindow::StopAll(m_playWindows); }

std::vector<std::string> CQuorvexDlg::GetPreviewCameras()
{
    std::vector<std::string> cameras;
    for (const CStreamPlayWindowWithTask* window : m_playWindows) cameras.push_back(window->GetWantedCamera());
    StopAllPreviews();
    return cameras;
}

void CQuorvexDlg::RestorePreviewCameras(const std::vector<std::string>& cameras)
{
    for (int i = 0; i < m_playWindows.size() && size_t(i) < cameras.size(); ++i) {
        if (cameras[i].empty()) continue;
        if (IsPlaceShown(i)) ShowCamera(m_playWindows[i], cameras[i]);
        else m_playWindows[i]->Await(cameras[i]);
    }
}

int CQuorvexDlg::GetSelectedPlace() const { return m_playWindows.indexOf(m_currentWindow); }

void CQuorvexDlg::SelectPlace(int place)
{
    if (place >= m_playWindows.size()) return;
    SelectPlayWindow(place);
    ShowPreviewWindows();
}

void CQuorvexDlg::OnVideoSystemConfigChanged(const Param& param)
{
    const int pictureScale = 0;
    if (param.kind == pictureScale) ApplyPictureScale();
}

void CQuorvexDlg::ApplyPictureScale()
{
    const auto* config = m_localData->GetVideoSystemConfig();
    if (!config) return;
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->SetDisplayScale(config->GetPictureScaleMode());
}

void CQuorvexDlg::onUpdateGroupTreeSelectedCamera(std::string idCamera)
{
    const bool isInHand = m_cameraTree->isAncestorOf(QApplication::focusWidget()); // it stays where its user is
    if (!isInHand) m_cameraTree->SelectCamera(idCamera);
}

void CQuorvexDlg::onUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView)
{
    const auto stillShown = [&](const CStreamPlayWindowWithTask* window) {
        const kest7310::ICamera* camera = window == sender() ? nullptr : window->GetPreviewCamera();
        return camera && camera->GetID() == eventLiveView.GetCameraID();
    };
    const bool stopped = eventLiveView.GetState() == KestPlayWindow::CLiveViewEvent::Stopped;
    if (stopped && std::any_of(m_playWindows.begin(), m_playWindows.end(), stillShown)) return;
    m_cameraTree->RefreshCameraPlayState(eventLiveView);
}

} // namespace quorvex
