#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "Panelstore/Panelstore.h"
#include <QLabel>
#include <QMouseEvent>
#include <QPushButton>
#include <QVBoxLayout>

using KestPlayWindow::CLiveViewEvent;

CStreamPlayWindowWithTask::CStreamPlayWindowWithTask(const QList<CLiveViewMenuMgr::LiveViewActionType>&,
    const QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType>&, CLiveViewControllerPlugin* liveViewPlugin,
    CLiveViewPlaybackPlugin*, QWidget* parent, bool, int, bool)
    : QFrame(parent), m_plugin(liveViewPlugin), m_live(new QLabel(this)), m_close(new QPushButton(this))
{
    setFocusPolicy(Qt::StrongFocus);
    m_live->setObjectName("m_pLiveViewWindow");
    m_live->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    m_close->hide();
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(1, 1, 1, 1);
    layout->addWidget(m_live);
}

CStreamPlayWindowWithTask::~CStreamPlayWindowWithTask() = default;

void CStreamPlayWindowWithTask::SetSelected(bool selected)
{
    if (!selected) return;
    setFocus();
    emit SignalPlayWindowSelected();
}

bool CStreamPlayWindowWithTask::StartPreview(const std::string& cameraID, int, bool)
{
    StopPreview();
    const int liveView = 1;
    auto* rights = KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::Instance();
    auto* camera = m_plugin ? dynamic_cast<kest7310::ICamera*>(m_plugin->FindElement(cameraID)) : nullptr;
    if (!camera || !rights->verityResPermission(2, liveView, cameraID, this, Panelstore::ShowMessage)) return false;

    m_preview.SetParam(camera);
    if (!m_preview.StartPreview(m_live->winId(), 0, 0, false)) return false;
    emit SignalUpdateLiveViewState({CLiveViewEvent::Started, cameraID});
    return true;
}

void CStreamPlayWindowWithTask::StopPreview()
{
    const kest7310::ICamera* camera = GetPreviewCamera();
    if (!camera) return;
    m_preview.StopPreview();
    emit SignalUpdateLiveViewState({CLiveViewEvent::Stopped, camera->GetID()});
}

kest7310::ICamera* CStreamPlayWindowWithTask::GetPreviewCamera() const
{
    return m_preview.IsPreview() ? m_preview.GetPreviewCamera() : nullptr;
}

void CStreamPlayWindowWithTask::mousePressEvent(QMouseEvent* event)
{
    SetSelected(true);
    event->accept();
}
