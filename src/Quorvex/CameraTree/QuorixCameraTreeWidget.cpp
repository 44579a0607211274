#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "ui_QuorixCameraTreeWidget.h"
#include <QScrollBar>

using KestPlayWindow::CLiveViewEvent;

namespace quorvex {

CQuorixCameraTreeWidget::CQuorixCameraTreeWidget(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_QuorixCameraTreeWidget>()), m_model(new CQuorixCameraModel(this))
{
    m_ui->setupUi(this);
    m_ui->treeView->setModel(m_model);
    m_ui->treeView->setHeaderHidden(true);
    connect(
        m_ui->shrinkWid, &CQuorixCameraShrinkWid::SignalShrinkBtnCk, this, &CQuorixCameraTreeWidget::SignalBtnShrink);
}

CQuorixCameraTreeWidget::~CQuorixCameraTreeWidget() = default;

void CQuorixCameraTreeWidget::ApplyScreenObjectNames()
{
    m_ui->treeView->verticalScrollBar()->setObjectName("m_pTreeViewScrollBar");
    m_ui->pLocationViewWidget->setObjectName("m_pLocationViewWidget");
    NameByScreen(m_ui->treeView, "m_pTreeView_VQTRA_");
}

QTreeView* CQuorixCameraTreeWidget::GetTreeView() const { return m_ui->treeView; }

void CQuorixCameraTreeWidget::SelectCamera(const std::string& cameraID)
{
    const QModelIndex index = m_model->GetElementIndexByElementID(cameraID);
    if (index.isValid()) m_ui->treeView->setCurrentIndex(index);
}

void CQuorixCameraTreeWidget::RefreshCameraPlayState(const CLiveViewEvent& event)
{
    const int32_t type = event.GetState();
    if (type != CLiveViewEvent::Started && type != CLiveViewEvent::Restored && type != CLiveViewEvent::Stopped) return;
    const QModelIndex index = m_model->GetElementIndexByElementID(event.GetCameraID());
    if (index.isValid()) m_model->SetCameraPlayState(index, type != CLiveViewEvent::Stopped);
}

} // namespace quorvex
