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
#include <QDropEvent>
#include <QMimeData>
#include <algorithm>
#include <functional>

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

bool CQuorvexDlg::ShowCamera(CStreamPlayWindowWithTask* window, const std::string& cameraID)
{
    const int fittingStream = PreviewController::fittingStream;
    return window->StartPreview(cameraID, fittingStream, false);
}

void CQuorvexDlg::OnCameraDClicked(void* pCamera)
{
    const auto* camera = dynamic_cast<kest7310::ICamera*>(static_cast<kest7310::IElement*>(pCamera));
    if (!camera) return;
    SpareCurrentWindow(camera->GetID());
    if (m_currentWindow->GetPreviewCamera() == camera) return m_currentWindow->ReturnToLiveView(true);
    if (ShowCamera(m_currentWindow, camera->GetID())) SelectFreeWindow(); // else the window tells why
}

bool CQuorvexDlg::SelectWindow(const std::function<bool(const PaneWindow*)>& isRight)
{
    const auto found = std::find_if(m_playWindows.begin(), m_playWindows.end(),
        [&](const PaneWindow* window) { return window->isVisible() && isRight(window); });
    if (found != m_playWindows.end()) SelectPlayWindow(int(found - m_playWindows.begin()));
    return found != m_playWindows.end();
}

void CQuorvexDlg::SelectFreeWindow() { SelectWindow(&PaneWindow::IsFree); }

void CQuorvexDlg::SpareCurrentWindow(const std::string& cameraID)
{
    const auto goesOn = [&](const PaneWindow* window) { // with what it does, for it shows this camera
        const kest7310::ICamera* camera = window->GetPreviewCamera();
        return camera && camera->GetID() == cameraID && !(window->IsInstantPlaybacking() && window->IsInUse());
    };
    if (!m_currentWindow->IsInUse() || goesOn(m_currentWindow) || SelectWindow(goesOn)) return;
    if (SelectWindow(&PaneWindow::IsFree) || SelectWindow(std::not_fn(&PaneWindow::IsOccupied))) return;
    SelectWindow(std::not_fn(&PaneWindow::IsInUse));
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
    if ((!shown || shown->GetID() != camera) && ShowCamera(window, camera)) // the window selects itself after a drop
        QMetaObject::invokeMethod(this, &CQuorvexDlg::SelectFreeWindow, Qt::QueuedConnection);
}

void CQuorvexDlg::OnCameraRemoved(kest7310::StrGUID idCamera)
{
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->StopCamera(idCamera);
}

void CQuorvexDlg::StopAllPreviews()
{
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->StopRecord();  // all close their files
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->StopPreview(); // which this waits for
}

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

void CQuorvexDlg::onUpdateGroupTreeSelectedCamera(std::string idCamera) { m_cameraTree->SelectCamera(idCamera); }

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
