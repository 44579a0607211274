#include "Quorvex/QuorvexDlg.h"
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "Livecast/Livecast.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/Pictures/PictureLoader.h"
#include "Quorvex/Public/NoDataPanel.h"
#include "Quorvex/Public/QuorixTitle.h"
#include "Quorvex/Public/SizedWindow.h"
#include "Quorvex/QuorvanLiveViewPlugin.h"
#include "Quorvex/QuorvexListener.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui_QuorvexDlg.h"
#include <QApplication>
#include <QDropEvent>
#include <QPushButton>

using KestGUIToolkit::CObjectSingleton;

namespace quorvex {

static int s_dashboards = 0;

CQuorvexDlg::CQuorvexDlg(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_QuorvexDlg>()), m_strips(this),
      m_groupManager(std::make_shared<hubrix::CGroupManagerDeletage>()),
      m_localData(std::make_shared<hubstore::CLocalDataManagerDelegate>())
{
    ++s_dashboards;
    m_ui->setupUi(this);
    NamePreviewHolders();

    m_cameraTree = new CQuorixCameraTreeWidget(nullptr);
    m_settings = new AlarmSettings(*m_cameraTree->GetCameraModel(), this);
    m_title = new CQuorixTitle(this);
    CreateStrips();

    m_liveViewPlugin = std::make_unique<CQuorvanLiveViewPlugin>(m_cameraTree->GetCameraModel());
    StartHostServices();
    CreatePlayWindows();
    m_cameraTree->setParent(this); // now: Tab leads to it from the play windows
    auto* steering = new CPlayWindowsPtzMgr(this);
    steering->SetMakePTZControlWnd([this] {
        const bool useAbilityCache = true;
        auto* panel = new CPTZControlWnd(this, false, false, useAbilityCache);
        panel->hide();
        return panel;
    });
    steering->SetPlayWindowsWithTask(m_playWindows);

    m_listener = new CQuorvexListener(this);
    ConnectParts();
    if (auto* config = m_localData->GetVideoSystemConfig()) config->RegisterObserver(this);
    ApplyPictureScale();

    m_ui->btnSetup->setToolTip(tr("Configure"));
    m_ui->btnMin->setToolTip(tr("Minimize"));
    m_ui->m_pDlgBtnClose->setToolTip(tr("Close"));
    for (QPushButton* button : {m_ui->btnSetup, m_ui->btnMin, m_ui->m_pDlgBtnClose})
        button->hide(); // the host has its own
}

CQuorvexDlg::~CQuorvexDlg()
{
    qDeleteAll(OpenWindows());
    if (auto* config = m_localData->GetVideoSystemConfig()) config->UnregisterObserver(this);
    StopAllPreviews();
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->ClearHostPlugins();
    if (--s_dashboards > 0) return; // the others go on with their pictures
    CObjectSingleton<PictureLoader>::DestroyInstance();
}

void CQuorvexDlg::NamePreviewHolders()
{
    const auto* host = Fundo::CSingleton<hubrix::CConfigMgr>::Instance();
    if (host->edition != 0) return;
    const char* variant = host->skinVariant == 4 ? "VZ" : "JQ";
    int number = 0;
    for (QWidget* holder : PreviewHolders())
        holder->setObjectName(QString("m_pWidgetPreview%1%2").arg(++number).arg(variant));
}

void CQuorvexDlg::CreateStrips()
{
    const auto column = [&](Strip strip, QScrollArea* area) {
        m_strips[strip].Create(area, QBoxLayout::BottomToTop, new CNoDataColPanel(area), m_ui->frame);
    };
    const auto row = [&](Strip strip, QScrollArea* area) {
        m_strips[strip].Create(area, QBoxLayout::RightToLeft, new CNoDataRowPanel(area), area->parentWidget());
    };
    column(Strip::Faces, m_ui->m_pFaceContrastScrollArea);
    column(Strip::Frequent, m_ui->m_pHFPDScrollArea);
    row(Strip::Humans, m_ui->m_pScrollAreaHumanBody);
    row(Strip::Snapshots, m_ui->m_pScrollAreaRealSnap);
    row(Strip::Vehicles, m_ui->m_pScrollAreaVehicle);
}

void CQuorvexDlg::StartHostServices()
{
    KestPlayWindow::InitPlayWindowHost(m_groupManager, m_localData);
    Livecast::InitLivecast(nullptr, m_localData.get());
    CObjectSingleton<Panelstore::CPermissionManager>::CreateInstance();
}

void CQuorvexDlg::CreatePlayWindows()
{
    const QList<CLiveViewMenuMgr::LiveViewActionType> liveActions{CLiveViewMenuMgr::StopLiveView,
        CLiveViewMenuMgr::Screenshot, CLiveViewMenuMgr::StartRecording, CLiveViewMenuMgr::OpenPTZControl,
        CLiveViewMenuMgr::OpenDigitalZoom, CLiveViewMenuMgr::AudioOn, CLiveViewMenuMgr::SwitchToInstantPlayback};
    using Past = KestPlayWindow::PlaybackMenuParam;
    const QList<Past::PlaybackActionType> playbackActions{Past::BackPlay, Past::Play, Past::Pause, Past::Stop,
        Past::FastForward, Past::SlowForward, Past::SingleFrame, Past::SingleFrameReverse, Past::Screenshot,
        Past::Recording, Past::Download, Past::DigitalZoom, Past::Sound, Past::SwitchToLiveView};

    for (QWidget* holder : PreviewHolders()) {
        auto* window =
            new CStreamPlayWindowWithTask(liveActions, playbackActions, m_liveViewPlugin.get(), nullptr, nullptr);
        window->GetCloseButton()->setObjectName("m_pStreamPlayWndCloseBtn");
        window->GetCloseButton()->setToolTip(tr("Close"));
        window->SetDragOut(false);
        window->SetSyncBallLinkage(false);
        window->SetIndex(m_playWindows.size());
        window->SetGroupWidgets({m_cameraTree->GetTreeView()});
        m_playWindows.append(window);

        (new QHBoxLayout(holder))->addWidget(window);
        connect(window, &CStreamPlayWindowWithTask::SignalPlayWindowSelected, this, &CQuorvexDlg::OnPlayWindowSelected);
        connect(window, &CStreamPlayWindowWithTask::SignalDropEvent, this, &CQuorvexDlg::OnPlayWindowDropEvent);
        connect(
            window, &CStreamPlayWindowWithTask::SignalUpdateLiveViewState, this, &CQuorvexDlg::onUpdateLiveViewState);
    }
    m_currentWindow = m_playWindows.first();
    m_currentWindow->SetSelected(true);
}

void CQuorvexDlg::ConnectParts()
{
    connect(m_cameraTree, &CQuorixCameraTreeWidget::SignalBtnShrink, this, &CQuorvexDlg::OnBtnShrinkCamera);
    connect(m_cameraTree, &CQuorixCameraTreeWidget::SignalCameraDClicked, this, &CQuorvexDlg::OnCameraDClicked);
    connect(m_cameraTree, &CQuorixCameraTreeWidget::signalStartLiveView, this, &CQuorvexDlg::OnGroupDoubleClicked);
    connect(m_cameraTree, &CQuorixCameraTreeWidget::SignalCameraRemoved, this, &CQuorvexDlg::OnCameraRemoved);
    connect(m_settings, &AlarmSettings::Changed, this, &CQuorvexDlg::OnSetupSaved);
    connect(m_ui->btnSetup, &QPushButton::clicked, this, &CQuorvexDlg::OnBtnSetUp);
    connect(m_ui->btnMin, &QPushButton::clicked, this, &CQuorvexDlg::OnBtnMinWnd);
    connect(m_ui->m_pDlgBtnClose, &QPushButton::clicked, this, &CQuorvexDlg::OnBtnCloseWnd);
    for (QPushButton* tab : {m_ui->btnF, m_ui->btnH})
        tab->setFocusPolicy(Qt::TabFocus);                                     // a click shows what it has done
    for (QWidget* decoration : {m_ui->HighL, m_ui->HighR}) decoration->hide(); // one sign for both, which stays
    connect(m_ui->btnF, &QPushButton::clicked, this, &CQuorvexDlg::OnClickedBtnF);
    connect(m_ui->btnH, &QPushButton::clicked, this, &CQuorvexDlg::OnClickedBtnH);
    connect(m_listener, &CQuorvexListener::signalNewAlarmComing, this, &CQuorvexDlg::OnNewAlarmComing);
    connect(&m_strips, &CardStrips::CardClicked, this, &CQuorvexDlg::ShowDetails);
    connect(this, &CQuorvexDlg::SignalResizeEvent, this, &CQuorvexDlg::OnThisResized);
    connect(this, &CQuorvexDlg::signalUpdateGroupSelectState, this, &CQuorvexDlg::onUpdateGroupTreeSelectedCamera);
    for (CResizeWidget* content : {m_ui->m_pFaceContrastScrollContentR, m_ui->m_pHFPDscrollContentR,
             m_ui->ScrollAreaHumanBody, m_ui->ScrollAreaRealSnap, m_ui->ScrollAreaVehicle})
        connect(content, &CResizeWidget::SignalResizeEvent, this, &CQuorvexDlg::OnBottomContentResized);
}

void CQuorvexDlg::OnBtnSetUp()
{
    delete m_setup; // with whatever was not saved
    m_setup = new CQuorixSetupWid(this, *m_settings);
    m_setup->setAttribute(Qt::WA_DeleteOnClose);
    m_setup->ApplyScreenSize();
    m_setup->show();
}

void CQuorvexDlg::OnBtnCloseWnd()
{
    delete m_setup;
    qDeleteAll(OpenWindows());
    StopAlarmListening();
    StopAllPreviews();
    ClearAllCards();
    close();
}

void CQuorvexDlg::OnBtnMinWnd() { showMinimized(); }

void CQuorvexDlg::FocusSelected() { m_currentWindow->setFocus(Qt::ActiveWindowFocusReason); }

bool CQuorvexDlg::focusNextPrevChild(bool next)
{
    const QWidget* focus = QApplication::focusWidget();
    const bool hasGone = isVisible() && isAncestorOf(focus) && !focus->isVisible();
    if (hasGone) FocusSelected(); // not whoever comes next
    return hasGone || QWidget::focusNextPrevChild(next);
}

void CQuorvexDlg::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    emit SignalResizeEvent();
}

} // namespace quorvex
