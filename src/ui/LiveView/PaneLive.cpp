#include "ui/LiveView/PaneLive.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/PaneHover.h"
#include <QEvent>
#include <QLabel>

using KestPlayWindow::CLiveViewEvent;

bool PaneLive::Event(QEvent* event)
{
    const bool showsPicture = !m_pane.ui.live->updatesEnabled();
    if (event->type() == QEvent::Paint && showsPicture) m_pane.ui.preview->RefreshPlay();
    return false;
}

bool PaneLive::StartPreview(const std::string& cameraID, int streamType)
{
    const int liveView = 1;
    auto* rights = KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::Instance();
    StopPreview();
    if (!rights->verityResPermission(2, liveView, cameraID, m_pane.Frame(), Panelstore::ShowMessage)) return false;
    return m_pane.ui.preview->StartLiveView(cameraID, streamType, false);
}

void PaneLive::StopPreview() { m_pane.ui.preview->StopLiveView(); }

void PaneLive::StopByUser()
{
    StopPreview();
    const QPointer<QFrame> window = m_pane.Frame();
    m_hover.Select();
    if (window) m_pane.ClosedByUser();
}

void PaneLive::OnUpdate(const CLiveViewEvent& event)
{
    const PaneWidgets& ui = m_pane.ui;
    const kest7310::ICamera* camera = ui.preview->GetPreviewCamera();
    switch (event.GetState()) {
    case CLiveViewEvent::Started:
    case CLiveViewEvent::Stopped:
        if (event.GetState() == CLiveViewEvent::Stopped && camera) break; // the next one runs already
        ui.title->ClearText();
        if (camera) ui.title->SetTitleText(QString::fromStdString(camera->GetName()));
        m_hover.ShowHoverControls();
        m_hover.UpdateDisplayRect();
        [[fallthrough]];
    case CLiveViewEvent::Lost:
    case CLiveViewEvent::ConnectFailed: ui.live->setUpdatesEnabled(true); break; // an old picture must not look live
    case CLiveViewEvent::Playing: ui.live->setUpdatesEnabled(false); break;      // the preview draws there
    case CLiveViewEvent::PictureSizeKnown: m_hover.UpdateDisplayRect(); break;
    case CLiveViewEvent::StreamInfoChanged:
        ui.title->SetStreamInfo(event.GetValueBlock(), true, ui.preview->GetLastStreamType());
        break;
    }
    m_pane.LiveViewChanged(event);
}

void PaneLive::ShowTipText(const QString& text) { KestPlayWindow::showInfo(m_pane.Frame(), text); }
