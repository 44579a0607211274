#include "VideoWindow.h"
#include "DownloadsPage.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/File.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "Panelstore/LogicModel.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/PublicSignalManager.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "RecordingsPage.h"
#include "Site/Site.h"
#include "ToolBarSettings.h"
#include "TurnControls.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/CameraSearch.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui_VideoWindow.h"
#include <QDropEvent>
#include <QLineEdit>
#include <QMimeData>
#include <QScreen>
#include <set>

using KestPlayWindow::CLiveViewEvent;

namespace {

struct SitePlugin : CLiveViewControllerPlugin { // lets the play windows find whatever the site has
    kest7310::IElement* FindElement(const std::string& elementID) override { return groups.FindElement(elementID); }
    hubrix::CGroupManagerDeletage groups;
};

} // namespace

VideoWindow::VideoWindow()
    : m_ui(std::make_unique<Ui_VideoWindow>()), m_found(new KestGUIToolkit::CSecondarySortFilterModel(this)),
      m_plugin(std::make_unique<SitePlugin>())
{
    const auto* host = KestPlayWindow::InitPlayWindowHost(
        std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    setWindowFlag(Qt::FramelessWindowHint);
    setAttribute(Qt::WA_StyledBackground);
    m_ui->setupUi(this);
    for (QWidget* unused : std::initializer_list<QWidget*>{m_ui->pane2, m_ui->pane3, m_ui->pane4}) unused->hide();
    m_ui->layoutGrid->setRowStretch(1, 0);
    new ToolBarSettings(m_ui->btnSetup);
    connect(m_ui->btnMin, &QPushButton::clicked, this, &QWidget::showMinimized);
    connect(m_ui->m_pBtnClose, &QPushButton::clicked, this, &QWidget::close);
    ShowTree();
    CreatePlayWindow();
    m_recordings = std::make_unique<RecordingsPage>(*m_ui);
    new DownloadsPage(*m_ui, this);
    for (const auto& [button, page] : {std::pair(m_ui->btnLive, m_ui->pageLive),
             std::pair(m_ui->btnRecordings, m_ui->pageRecordings), std::pair(m_ui->btnDownloads, m_ui->pageDownloads)})
        connect(
            button, &QPushButton::clicked, m_ui->pages, [this, page = page] { m_ui->pages->setCurrentWidget(page); });
    connect(m_ui->pages, &QStackedWidget::currentChanged, this, &VideoWindow::FollowPage);
    FollowPage();
    CreatePtzPanel();
    connect(host, &KestPlayWindow::CPublicSignalManager::SignalScaleTypeChanged, this, &VideoWindow::FollowSettings);
    FollowSettings();

    const int width = screen()->size().width();
    if (width <= 1366) m_ui->frameTree->setFixedWidth(208);
    quorvex::SetScreenClass(width);
    const QString sizes = quorvex::ScreenSizes();
    setProperty("screen", sizes);
    setStyleSheet(KestGUIToolkit::CFile::ReadAll(
                      {"Quorvex.qss", "Screen" + sizes + ".qss"}, ":/Quorvex/Qss/QuorixDetectionAlarm/")
        + KestPlayWindow::VideoSheet());
}

VideoWindow::~VideoWindow() { delete m_playWindow; } // while everything that it asks still lives

void VideoWindow::ShowTree()
{
    Panelstore::LogicNodeParam param;
    for (const int shown : {1, 2, 4}) param.options[size_t(shown)] = true; // cameras, microphones and analysis tasks
    m_cameras = new Panelstore::CLogicModel(param, nullptr, this, {});
    const auto markGroups = [this] {
        for (int group = 0; group < m_cameras->rowCount(); ++group)
            m_cameras->setData(m_cameras->index(group, 0), QIcon(":/Quorvex/Look/folder.svg"), Qt::DecorationRole);
    };
    markGroups();
    connect(m_cameras, &QAbstractItemModel::rowsInserted, this, markGroups);
    connect(m_cameras, &QAbstractItemModel::rowsRemoved, this, [this] {
        std::set<std::string> shown{m_playWindow->GetWantedCamera()};
        for (const kest7310::ICamera* camera : m_playWindow->GetPreviewCycleQueue()) shown.insert(camera->GetID());
        for (const std::string& camera : shown)
            if (!camera.empty() && !m_cameras->GetElementIndexByElementID(camera).isValid())
                m_playWindow->StopCamera(camera);
    });
    m_found->SetSecondaryFilterRole(KestGUIToolkit::NodeTypeRole);
    m_found->setSourceModel(m_cameras);
    m_ui->cameraTree->setModel(m_found);
    m_ui->cameraTree->setDragEnabled(true);
    m_ui->cameraTree->expandAll();
    m_ui->cameraSearch->SetView(m_ui->cameraTree);
    new CameraSearch(m_ui->cameraSearch, m_ui->cameraTree);
    connect(m_ui->cameraTree, &QTreeView::doubleClicked, this, [this](const QModelIndex& row) {
        const QString elementID = row.data(KestGUIToolkit::ElementIDRole).toString();
        if (!elementID.isEmpty() && m_ui->pageLive->isVisible()) ShowCamera(elementID.toStdString());
    });
}

void VideoWindow::CreatePlayWindow()
{
    const QList<CLiveViewMenuMgr::LiveViewActionType> entries{CLiveViewMenuMgr::StopLiveView,
        CLiveViewMenuMgr::Screenshot, CLiveViewMenuMgr::OtherCaptureModes, CLiveViewMenuMgr::StartRecording,
        CLiveViewMenuMgr::OpenPTZControl, CLiveViewMenuMgr::OpenDigitalZoom, CLiveViewMenuMgr::SwitchToInstantPlayback,
        CLiveViewMenuMgr::Stream, CLiveViewMenuMgr::AudioOn, CLiveViewMenuMgr::StartAudio,
        CLiveViewMenuMgr::StartIPTwoWayAudio, CLiveViewMenuMgr::ChannelVoiceTalk, CLiveViewMenuMgr::AutoTracking,
        CLiveViewMenuMgr::FisheyeExpansion, CLiveViewMenuMgr::ChooseViews, CLiveViewMenuMgr::PanoramicView,
        CLiveViewMenuMgr::BallLinkage, CLiveViewMenuMgr::LinkToAccessControlPoint, CLiveViewMenuMgr::DoorAction,
        CLiveViewMenuMgr::OpenLock, CLiveViewMenuMgr::Locks, CLiveViewMenuMgr::LockOperations,
        CLiveViewMenuMgr::AlarmOutputControl, CLiveViewMenuMgr::TemperatureInfo, CLiveViewMenuMgr::MeasureTemperature,
        CLiveViewMenuMgr::FireSource, CLiveViewMenuMgr::ShieldedArea, CLiveViewMenuMgr::CancelAlarm};
    using Past = KestPlayWindow::PlaybackMenuParam;
    const QList<Past::PlaybackActionType> pastEntries{Past::BackPlay, Past::Play, Past::Pause, Past::Stop,
        Past::FastForward, Past::SlowForward, Past::SingleFrame, Past::SingleFrameReverse, Past::DigitalZoom,
        Past::TranscodingPlayback, Past::AccuratePositioning, Past::Screenshot, Past::OtherCaptureModes,
        Past::PrintSnapshot, Past::SendCaptureFileEmail, Past::CustomCapture, Past::Recording, Past::Download,
        Past::Sound, Past::SwitchToLiveView, Past::PrivacyMask, Past::TagControl, Past::VCASearch,
        Past::FisheyeExpansion, Past::ChooseViews, Past::PanoramicView, Past::TemperatureInformation};
    m_playWindow =
        new CStreamPlayWindowWithTask(entries, pastEntries, m_plugin.get(), nullptr, nullptr, true, 0, false);
    m_playWindow->index = 0;
    m_playWindow->dragOut = false;
    m_playWindow->takesGroups = true;
    new TurnControls(*m_playWindow);
    m_playWindow->SetGroupWidgets({m_ui->cameraTree});
    auto* layout = new QHBoxLayout(m_ui->pane1);
    layout->setContentsMargins(1, 1, 1, 1); // the frame of the selected window shows beside the picture
    layout->addWidget(m_playWindow);
    connect(m_playWindow, &CStreamPlayWindowWithTask::SignalDropEvent, this, &VideoWindow::OnDropped);
    connect(m_playWindow, &CStreamPlayWindowWithTask::SignalLiveViewPlayWindowDoubleClick, this,
        [this](int x, int y, bool isZeroChannel) {
            if (isZeroChannel) m_playWindow->ScaleZeroChannel(x, y);
            else FillWithPicture(!m_ui->frameHead->isHidden());
        });
    connect(m_playWindow, &CStreamPlayWindowWithTask::signalGetMaximized, this,
        [this](bool* isFullScreen, bool*) { *isFullScreen = m_ui->frameHead->isHidden(); });
    connect(m_playWindow, &CStreamPlayWindowWithTask::signalSetFisheyeInfo, this,
        [this](const domeview::FisheyeStateInfo& left) {
            m_fisheyes[{left.window, left.cameraID}] = left;
        });
    connect(
        m_playWindow, &CStreamPlayWindowWithTask::signalGetFisheyeInfo, this, [this](domeview::FisheyeStateInfo& kept) {
            const auto found = m_fisheyes.find({kept.window, kept.cameraID});
            if (found != m_fisheyes.end()) kept = found->second;
        });
    connect(m_playWindow, &CStreamPlayWindowWithTask::SignalUpdateLiveViewState, this, &VideoWindow::MarkCamera);
}

void VideoWindow::CreatePtzPanel()
{
    m_ptzPanel = new CPTZControlWnd(m_ui->framePtz, false, false, false);
    m_ptzPanel->SetPanelOpen(true);
    m_ptzPanel->installEventFilter(this);
    m_ui->layoutPtz->addWidget(m_ptzPanel);
    auto* steering = new CPlayWindowsPtzMgr(this);
    connect(steering, &CPlayWindowsPtzMgr::SignalFollowed, this, &VideoWindow::ShowSteered);
    steering->SetPTZControlWnd(m_ptzPanel);
    steering->SetPlayWindowsWithTask({m_playWindow});
}

void VideoWindow::FillWithPicture(bool on)
{
    for (QWidget* other : {m_ui->frameHead, m_ui->frameTree, m_ui->framePtz}) other->setVisible(!on);
}

void VideoWindow::FollowPage()
{
    QWidget* page = m_ui->pages->currentWidget();
    const bool hasTree = page != m_ui->pageDownloads;
    const bool isFocusSeen =
        m_ui->frameHead->isAncestorOf(focusWidget()) || (hasTree && m_ui->frameTree->isAncestorOf(focusWidget()));
    if (!isFocusSeen) (page == m_ui->pageLive ? m_playWindow : page)->setFocus(); // not whatever comes first there
    m_ui->frameTree->setVisible(hasTree);
    const bool isRecorded = page == m_ui->pageRecordings; // of microphones nothing else is
    m_found->SetSecondaryFilterRegExp(isRecorded ? ".*" : QString("(?!%1).*").arg(KestGUIToolkit::MicrophoneNode));
}

void VideoWindow::FollowSettings()
{
    m_playWindow->SetDisplayScale(hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetPictureScaleMode());
}

void VideoWindow::Open()
{
    setWindowState(Qt::WindowNoState); // a window that was once minimised would open minimised again
    setGeometry(screen()->geometry());
    showFullScreen();
    activateWindow();
    m_playWindow->SetSelected(true);
    m_ui->cameraSearch->findChild<QLineEdit*>()->setFocus();
}

void VideoWindow::ShowCamera(const std::string& elementID)
{
    const int fittingStream = 100;
    const bool isShown = m_playWindow->ui.source->GetElement() && m_playWindow->GetWantedCamera() == elementID;
    if (!isShown) m_playWindow->StartPreview(elementID, fittingStream, false);
    else m_playWindow->ReturnToLiveView(true);
    m_ui->cameraTree->setCurrentIndex(m_found->mapFromSource(m_cameras->GetElementIndexByElementID(elementID)));
}

void VideoWindow::OnDropped(QDropEvent* event)
{
    const QString cameraID = event->mimeData()->property("CameraGUID").toString();
    if (!cameraID.isEmpty()) ShowCamera(cameraID.toStdString());
    else ShowInTurns(event->mimeData()->property("GroupGUID").toString());
}

void VideoWindow::ShowInTurns(const QString& groupID)
{
    const int fittingStream = 100;
    std::vector<std::string> cameras;
    for (const kest7310::ICamera* camera : site::Site::Instance()->Cameras(groupID.toStdString()))
        cameras.push_back(camera->GetID());
    const std::vector<int> streams(cameras.size(), fittingStream);
    if (!cameras.empty()) m_playWindow->StartPreviewInWindow(cameras, streams, TurnControls::usualSeconds);
}

void VideoWindow::MarkCamera(const CLiveViewEvent& event)
{
    const bool begins = event.GetState() == CLiveViewEvent::Started;
    if (!begins && event.GetState() != CLiveViewEvent::Stopped) return;
    const QModelIndex row = m_cameras->GetElementIndexByElementID(event.GetCameraID());
    const bool isTask = row.data(KestGUIToolkit::NodeTypeRole) == KestGUIToolkit::TaskNode;
    const QIcon playing(QString(":/publicIcon/Images/public/PublicIcon/%1Playing.svg").arg(isTask ? "Task" : "Camera"));
    if (row.isValid()) m_cameras->setData(row, begins ? QVariant(playing) : QVariant(), Qt::DecorationRole);
}

void VideoWindow::ShowSteered(const kest7310::ICamera* camera, bool isAllowed)
{
    const QString name = camera ? QString::fromStdString(camera->GetName()) : QString();
    m_ui->labelSteered->setText(!camera ? tr("No camera to steer")
            : isAllowed                 ? name
                                        : tr("No right to steer ") + name);
}

bool VideoWindow::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::EnabledChange) m_ui->labelSteered->setEnabled(m_ptzPanel->isEnabled());
    return false;
}

void VideoWindow::closeEvent(QCloseEvent*) { m_playWindow->StopPreview(); }

void VideoWindow::keyPressEvent(QKeyEvent* event) // of whoever had no use for it
{
    if (event->key() == Qt::Key_Escape && m_ui->frameHead->isHidden()) return FillWithPicture(false);
    const bool isSeen = m_playWindow->hasFocus() && !m_playWindow->IsInstantPlaybacking();
    if (!isSeen || !m_ptzPanel->TakeArrowKey(*event)) QWidget::keyPressEvent(event);
}

void VideoWindow::keyReleaseEvent(QKeyEvent* event)
{
    if (!m_playWindow->hasFocus() || !m_ptzPanel->TakeArrowKey(*event)) QWidget::keyReleaseEvent(event);
}
