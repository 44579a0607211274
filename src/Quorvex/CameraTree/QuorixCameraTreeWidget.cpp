/*
 * Shows the camera model through a search filter and turns what happens in the tree into signals
 * about cameras. The view's indexes belong to m_filter, so they are mapped to the model before a
 * camera is looked up, and back before a row is selected. Opening and closing only changes what
 * may take the keyboard focus here. Live view events become play marks in the model.
 */
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "ui/LiveView/CameraSearch.h"
#include "ui_QuorixCameraTreeWidget.h"
#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QScrollBar>

using KestPlayWindow::CLiveViewEvent;

namespace quorvex {

CQuorixCameraTreeWidget::CQuorixCameraTreeWidget(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_QuorixCameraTreeWidget>()),
      m_model(new CQuorixCameraModel(this, CQuorixCameraModel::GroupsWithCameras, true)),
      m_filter(new KestGUIToolkit::CSecondarySortFilterModel(this))
{
    m_ui->setupUi(this);
    m_filter->SetSecondaryFilterRole(KestGUIToolkit::SecondaryFilterRole);
    m_filter->SetSecondaryFilterRegExp("0|1"); // offline and online
    // The model gives the whole name under EditRole, but under DisplayRole what PlainText made of
    // it.
    m_filter->setFilterRole(Qt::EditRole);
    m_filter->setSourceModel(m_model);
    m_ui->treeView->setModel(m_filter);
    m_ui->treeView->setHeaderHidden(true);
    m_ui->treeView->expandAll();
    m_ui->pLocationViewWidget->SetView(m_ui->treeView);
    new CameraSearch(m_ui->pLocationViewWidget, m_ui->treeView);

    connect(m_ui->treeView, &QTreeView::doubleClicked, this, &CQuorixCameraTreeWidget::OnCameraItemDClicked);
    connect(
        m_ui->treeView, &CQuorletTreeView::signalStartLiveView, this, &CQuorixCameraTreeWidget::signalStartLiveView);
    connect(
        m_ui->shrinkWid, &CQuorixCameraShrinkWid::SignalShrinkBtnCk, this, &CQuorixCameraTreeWidget::SignalBtnShrink);
    connect(m_model, &CQuorixCameraModel::rowsAboutToBeRemoved, this,
        &CQuorixCameraTreeWidget::OnGroupRowsAboutToBeRemoved);
    // SetOpen uses the search line, so the children have to exist by now.
    SetOpen(false);
    setAcceptDrops(true); // and does nothing with them: they are not for what lies below
}

CQuorixCameraTreeWidget::~CQuorixCameraTreeWidget() = default;

void CQuorixCameraTreeWidget::ApplyScreenObjectNames()
{
    m_ui->treeView->verticalScrollBar()->setObjectName("m_pTreeViewScrollBar");
    m_ui->pLocationViewWidget->setObjectName("m_pLocationViewWidget");
    NameByScreen(m_ui->treeView, "m_pTreeView_VQTRA_");
}

// The tree's focus policy doubles as the record of the open state, which keyPressEvent reads.
void CQuorixCameraTreeWidget::SetOpen(bool isOpen)
{
    auto* line = m_ui->pLocationViewWidget->findChild<QLineEdit*>();
    for (QWidget* widget : std::initializer_list<QWidget*>{line, m_ui->treeView})
        widget->setFocusPolicy(isOpen ? Qt::StrongFocus : Qt::NoFocus);
    if (isOpen) line->setFocus();
}

void CQuorixCameraTreeWidget::keyPressEvent(QKeyEvent* event)
{
    const bool isOpen = m_ui->treeView->focusPolicy() != Qt::NoFocus;
    if (event->key() != Qt::Key_Escape || !isOpen) return QWidget::keyPressEvent(event);
    auto* button = m_ui->shrinkWid->findChild<QPushButton*>();
    button->setFocus(Qt::BacktabFocusReason); // it opens the tree again
    // Ends in SignalBtnShrink, as a mouse click does; the state changes once SetOpen is called.
    button->click();                          // its arrow turns
}

QWidget* CQuorixCameraTreeWidget::GetTreeView() const { return m_ui->treeView; }

void CQuorixCameraTreeWidget::SelectCamera(const std::string& cameraID)
{
    // A camera filtered out by the search gives an invalid index too, and the selection stays.
    const QModelIndex index = m_filter->mapFromSource(m_model->GetElementIndexByElementID(cameraID));
    if (index.isValid()) m_ui->treeView->setCurrentIndex(index);
}

void CQuorixCameraTreeWidget::OnCameraItemDClicked(const QModelIndex& index)
{
    // Turned into an IElement* before it becomes void*, as the receiver casts back to that type
    // and an ICamera* may hold another address.
    kest7310::IElement* camera = m_model->FindCamera(m_filter->mapToSource(index));
    if (camera) emit SignalCameraDClicked(camera);
}

// The rows still exist, so their IDs can be read. A group of three cameras calls this again with 0
// to 2; a row without children with 0 to -1, which ends it.
void CQuorixCameraTreeWidget::OnGroupRowsAboutToBeRemoved(const QModelIndex& miParent, int iFirst, int iLast)
{
    for (int row = iFirst; row <= iLast; ++row) {
        const QModelIndex index = m_model->index(row, 0, miParent);
        const std::string cameraID = m_model->GetCameraIDByIndex(index);
        if (!cameraID.empty()) emit SignalCameraRemoved(cameraID);
        OnGroupRowsAboutToBeRemoved(index, 0, m_model->rowCount(index) - 1); // cameras that go with their group
    }
}

void CQuorixCameraTreeWidget::RefreshCameraPlayState(const CLiveViewEvent& event)
{
    const int32_t type = event.GetState();
    // Other states leave the mark as it is.
    if (type != CLiveViewEvent::Started && type != CLiveViewEvent::Restored && type != CLiveViewEvent::Stopped) return;
    const QModelIndex index = m_model->GetElementIndexByElementID(event.GetCameraID());
    if (index.isValid()) m_model->SetCameraPlayState(index, type != CLiveViewEvent::Stopped);
}

} // namespace quorvex
