/*
 * Opens straight views of a fisheye picture over a play window, for the live camera or a
 * recording, and takes them down again. A menu entry reaches Act, and onShowFisheye then finds the
 * picture's source, enables the view on its port, connects it and makes the window for choosing
 * modes. m_pane.ui.fisheye is the mark that views are open, and it is set only once the port is
 * enabled. m_camera and m_port belong to those views and must be set before the panel is told of
 * them. onCloseFisheye reads the layout before CloseViews clears the pointers.
 */
#include "ui/LiveView/Pane/PaneFisheye.h"
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/File.h"
#include "KestGUIToolkit/WarningDlg.h"
#include "KestGUIToolkit/Windows.h"
#include "Mediora/PlayOther.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OneByOne.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/StackLevel.h"
#include "PlayWindow/VideoSheet.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/Pane/PaneBody.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PanePlayback.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/RuleSearchTool.h"

using domeview::Domeview;
using domeview::FishEyeModeFrame;
using KestPlayWindow::CLiveViewEvent;
using KestPlayWindow::PlaybackMenuParam;

static const int decodeType = 1024; // the picture is unfolded while it is decoded

// May be null, so the callers here test it first; without settings the picture counts as not
// unfolded by the decoder.
static const kest7310::IVideoSystemConfig* Settings()
{
    return Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance()->GetVideoSystemConfig();
}
static bool IsDecodedUnfolded() { return Settings() && Settings()->IsFisheyeDecodeEnabled(); }

PaneFisheye::PaneFisheye(PlayPane& pane, PaneBody& body, PaneHover& hover)
    : PanePart(pane), m_body(body), m_hover(hover)
{
    m_repeat.setInterval(30);
    QObject::connect(&m_repeat, &QTimer::timeout, [this] { onFishEyePTZ(); });
    connect(pane.ui.preview, &CLiveViewController::SignalUpdateLiveViewState, this,
        [this](const CLiveViewEvent& event) { FollowPreview(event.GetState()); });
    if (!pane.ui.playbackMenu) return;
    connect(pane.ui.playbackMenu, &KestPlayWindow::CPlaybackMenuManager::SignalPlaybackMenuTriggered, this,
        [this](const PlaybackMenuParam& choice) {
            // The playback menu's choices become entries of the live menu, so Act is the one place
            // that handles both.
            if (choice.action == PlaybackMenuParam::FisheyeExpansion) Act(CLiveViewMenuMgr::FisheyeExpansion, {});
            if (choice.action == PlaybackMenuParam::ChooseViews) Act(CLiveViewMenuMgr::ChooseViews, {});
            // Rules are drawn on the round picture.
            if (m_pane.showsPast && KestPlayWindow::RuleSearchTool::IsRule(choice.action)) onCloseFisheye();
        });
}

// While a recording is shown, the open views belong to it, so the preview's changes must neither
// close nor refresh them. The camera is asked all the same, so that the live entry is up to date
// once the preview is back.
void PaneFisheye::FollowPreview(int state)
{
    const CLiveViewController& preview = *m_pane.ui.preview;
    const kest7310::ICamera* camera = preview.GetPreviewCamera(); // it may be gone already
    if (state == CLiveViewEvent::Playing && camera) Ask(*camera);
    if (m_pane.showsPast) return;
    if (!preview.IsPlaying()) onCloseFisheye();
    else if (state == CLiveViewEvent::Playing) onRefreshFisheye();
}

void PaneFisheye::Ask(const kest7310::ICamera& camera)
{
    KestPlayWindow::InBackground(
        this,
        [login = camera.GetUserID(0), channel = camera.GetChannelNo()] { return device::AskFisheye(login, channel); },
        [this, &camera](const device::FisheyeCamera& answer) {
            // The answer may come when the window already has another camera or none. Only the
            // address is compared here, so a camera that is gone is not read.
            if (m_pane.ui.preview->GetPreviewCamera() != &camera) return;
            m_isOffered = answer.mayUnfold;
            MenuOpens(camera);
            if (!m_mount) m_mount = answer.mount; // else the user may have chosen something else since
        });
}

void PaneFisheye::MenuOpens(const kest7310::ICamera&)
{
    const auto entry = CLiveViewMenuMgr::FisheyeExpansion;
    // An entry the camera cannot use is hidden; one that only the turns forbid for now stays
    // visible but disabled.
    m_pane.ui.liveMenu->SetActionVisible(entry, m_isOffered);
    if (QAction* unfold = m_pane.ui.liveMenu->GetAction(entry)) unfold->setEnabled(!IsCycling());
}

bool PaneFisheye::IsCycling() const
{
    bool areTaken = m_pane.ui.preview->IsCycling();
    m_pane.AskForTurns(areTaken);
    return areTaken;
}

// True means that the entry was dealt with here. ChooseViews is taken even with no views open and
// then does nothing, while Screenshot is refused unless views are open.
bool PaneFisheye::Act(int entry, const EntryDetails&)
{
    const bool isOpen = m_pane.ui.fisheye;
    switch (entry) {
    case CLiveViewMenuMgr::FisheyeExpansion:
        if (isOpen) onCloseFisheye();
        else onShowFisheye();
        return true;
    case CLiveViewMenuMgr::ChooseViews:
        if (isOpen) onFisheyeModeBtnClicked();
        return true;
    case CLiveViewMenuMgr::Screenshot:
        if (isOpen) onFisheyeSnapshot();
        return isOpen;
    default: return false;
    }
}

// A null camera tells that there is nothing to unfold. That is so while cameras take turns, as the
// next one would replace the picture below the views.
PaneFisheye::Source PaneFisheye::FindSource() const
{
    const PaneWidgets& ui = m_pane.ui;
    if (m_pane.showsPast) {
        KestPlayWindow::CInstantPlaybackController& player = ui.playback->GetPlayer();
        if (!player.IsPlaybacking()) return {};
        return {dynamic_cast<kest7310::ICamera*>(player.GetElement()), player.GetPort(), player.GetFishEyeMountType()};
    }
    if (!ui.preview->IsPlaying() || IsCycling()) return {};
    return {ui.preview->GetPreviewCamera(), ui.preview->GetPlayPort(), m_mount.value_or(domeview::MountType::Ceiling)};
}

void PaneFisheye::onShowFisheye()
{
    bool isPossible = true;
    Mediora::PlayOther::isSupportFisheye(isPossible, IsDecodedUnfolded());
    if (!isPossible) return TellMissing();
    const Source source = FindSource();
    if (!source.camera) return;

    const PaneWidgets& ui = m_pane.ui;
    QFrame* window = m_pane.Frame();
    auto* view = new Domeview(source.port, window);
    // Until the port is enabled the view is only a local pointer: on failure it is deleted at once
    // and the pane still counts as having no views.
    if (!view->enableFishEye(source.port)) {
        delete view;
        return KestPlayWindow::TellFailure(window, *source.camera, m_pane.Text("OperationFailed"));
    }
    if (IsDecodedUnfolded()) Domeview::setDecodeTypeFishEye(source.port, decodeType);
    // From here on the pane counts as unfolded. ConnectViews, MakeModes, ShowInPanel and
    // FollowPlayType read this pointer, so it comes before them; MakeModes and ShowInPanel need
    // m_camera as well.
    m_pane.ui.fisheye = view;
    ui.liveMenu->SetFisheyeState(true);
    m_camera = source.camera;
    m_port = source.port;
    view->setCapturePath(Settings() ? Settings()->GetCaptureFolder() : std::string(),
        Fundo::StringUtil::StringReplaceInvalidChar(m_camera->GetParentName() + '_' + m_camera->GetName()));
    view->resize(window->size());
    new KestPlayWindow::StackLevel(view, KestPlayWindow::StackLevel::Views);
    ConnectViews();
    if (m_pane.showsPast) ConnectPlayer();
    if (m_pane.showsPast) ui.playback->EndSearch(); // its rule lies on the round picture
    MakeModes(source.mount);
    view->show();
    window->installEventFilter(view);                // it keeps the window's size
    window->setContextMenuPolicy(Qt::NoContextMenu); // it has a menu of its own
    ui.gestures->SetMode(COnScreenPtzController::NoMode);
    ShowInPanel();
    m_hover.FollowPlayType();
    m_body.Find<PanePlayback>()->GiveUpSearch();
}

void PaneFisheye::TellMissing()
{
    const bool isChinese = Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language == host::chinese;
    // The page stands both in the link and as its text, and is escaped so that a character such as
    // an ampersand or a quote cannot break the markup.
    const QString page =
        QString::fromStdString(Settings() ? Settings()->GetGraphicsRuntimePage(isChinese) : std::string())
            .toHtmlEscaped();
    const QString link = QString("<p><a href=\"%1\">%1</a></p>").arg(page);
    KestGUIToolkit::CWarningDlg::SkipWebMessageInfo({},
        m_pane.Text("IfFisheyeExpansionFailsGoTo%1ToDownloadTheConfigurationDirectX").arg(link), m_pane.Frame(), {});
}

void PaneFisheye::ConnectViews()
{
    Domeview* const view = m_pane.ui.fisheye;
    // Later: whoever hears of it may close the window, and the view still works with the click.
    const auto later = [=](auto signal, auto call) {
        // A queued call may arrive after these views were closed or others opened; comparing with
        // the captured pointer drops it.
        const auto callIfOpen = [=] {
            if (m_pane.ui.fisheye == view) call();
        };
        connect(view, signal, this, callIfOpen, Qt::QueuedConnection);
    };
    later(&Domeview::signalMousePress, [this] { m_hover.Select(); });
    later(&Domeview::signalFullScreen, [this] { m_pane.DoubleClicked({}, false); });
    later(&Domeview::signalSnapshot, [this] { onFisheyeSnapshot(); });
    later(&Domeview::signalCloseFisheye, [this] { onCloseFisheye(); });
    connect(view, &Domeview::signalSelWndChange, this, [this] { ShowInPanel(); });
    // Called directly, not later: the answer goes through pointers that need only be valid while
    // the signal is being sent.
    connect(view, &Domeview::signalGetMaximized, this,
        [this](bool* isFullScreen, bool* isOnePicture) { m_pane.AskForSize(isFullScreen, isOnePicture); });
}

void PaneFisheye::ConnectPlayer() // until the views close
{
    using Player = KestPlayWindow::CBaseCameraPlaybackController;
    const Player* player = &m_pane.ui.playback->GetPlayer();
    QObject::connect(player, &Player::signalCloseFisheye, m_pane.ui.fisheye, [this] { onCloseFisheye(); });
    QObject::connect(player, &Player::signalRefreshFisheye, m_pane.ui.fisheye, [this] { onRefreshFisheye(); });
}

void PaneFisheye::MakeModes(Mount mount)
{
    const PaneWidgets& ui = m_pane.ui;
    QFrame* const window = m_pane.Frame();
    QVector<QWidget*> windows;
    ui.fisheye->getAllWnd(windows);
    const QString layouts = KestGUIToolkit::GetTargetPathFile("WidgetLayout/WidgetLayout.xml");
    auto* modes = m_pane.ui.views = new FishEyeModeFrame(layouts, ui.fisheye, windows, window);
    modes->setWindowFlags(Qt::Popup);
    modes->setAttribute(Qt::WA_NoMouseReplay); // its button closes it, too
    modes->setStyleSheet(KestPlayWindow::VideoSheet());
    modes->installEventFilter(window);
    QObject::connect(ui.fisheye, &Domeview::signalNormal, modes, &FishEyeModeFrame::onNormal);
    QObject::connect(ui.fisheye, &Domeview::signalMaximized, modes, &FishEyeModeFrame::onMaximized);
    QObject::connect(modes, &FishEyeModeFrame::signalMountChanged, ui.fisheye, &Domeview::onMountTypeChanged);
    connect(
        modes, &FishEyeModeFrame::signalMountChanged, this, [this](Mount chosen) { onDeviceMountTypeChanged(chosen); });
    QObject::connect(modes, &FishEyeModeFrame::signalExpandModeTriggered, modes, &QWidget::hide);

    // Start values, with the window and camera ID that onCloseFisheye also hands to KeepFisheye.
    // AskForFisheye may change the rest before the modes take it over.
    domeview::FisheyeStateInfo state;
    state.window = m_pane.index;
    state.cameraID = m_camera->GetID();
    state.mountType = mount;
    m_pane.AskForFisheye(state);
    modes->setFisheyeState(state);
}

void PaneFisheye::onRefreshFisheye() // its pictures come anew
{
    if (!m_pane.ui.fisheye) return;
    // A restarted player may have another port, and CloseViews must disable the current one.
    m_port = FindSource().port;
    m_pane.ui.fisheye->refreshLiveview(m_port, IsDecodedUnfolded() ? decodeType : -1);
}

void PaneFisheye::onFisheyeModeBtnClicked()
{
    FishEyeModeFrame& modes = *m_pane.ui.views;
    const QWidget* bar = m_pane.ui.bar;
    const int height = 404 * quorvex::SizeFactor();
    modes.setFixedHeight(height);
    QRect place(m_pane.Frame()->mapToGlobal({1, m_pane.Frame()->height()}), modes.size());
    if (bar && bar->isVisible()) place.moveTopLeft(bar->mapToGlobal({0, 0}));
    // The popup stands above its anchor, which is the tool bar's corner if that is visible, else
    // the window's lower left. With the anchor at y 900 and a height of 404, the bottom goes to
    // 899 and the top to 496.
    place.moveBottom(place.top() - 1);
    modes.move(KestGUIToolkit::GetAvailableGeometry(place, m_pane.Frame()).topLeft());
    modes.show();
}

void PaneFisheye::onDeviceMountTypeChanged(Mount mount)
{
    if (m_pane.showsPast) return; // the records were made as it hung then
    m_mount = mount;
    KestPlayWindow::InBackground(this,
        KestPlayWindow::OneByOne(m_camera->GetID(),
            [mount, login = m_camera->GetUserID(0), channel = m_camera->GetChannelNo()] {
                return device::SetMount(login, channel, mount);
            }),
        [this, camera = m_camera](bool isDone) {
            if (!isDone) KestPlayWindow::TellFailure(m_pane.Frame(), *camera, m_pane.Text("OperationFailed"));
        });
}

void PaneFisheye::onFisheyeSnapshot()
{
    if (m_pane.showsPast) return void(m_pane.ui.playback->GetPlayer().Capture()); // of all views together
    m_pane.ui.preview->CaptureViews([this](const auto& end) {
        // With four files the fourth one's name is handed on; an empty list ends the capture with
        // an empty name.
        return m_pane.ui.fisheye->snapshot([end](const QVector<QString>& files) { // one of each view
            end(files.isEmpty() ? std::string() : files.last().toStdString());
        });
    });
}

// Emptying m_mount matters for the next camera: Ask takes the device's answer only while it is
// empty.
void PaneFisheye::PreviewStops()
{
    onCloseFisheye();
    m_isOffered = false;
    m_mount.reset();
}

void PaneFisheye::PreviewEnded(const kest7310::ICamera*)
{
    if (!m_pane.showsPast) PreviewStops(); // what is recorded goes on
}

void PaneFisheye::onCloseFisheye()
{
    if (!m_pane.ui.fisheye) return;
    domeview::FisheyeStateInfo state;
    // The layout must be read before CloseViews, which clears ui.views. FollowPlayType comes after
    // it, so that the tool bar sees that no view is open.
    m_pane.ui.views->getFisheyeState(state);
    state.window = m_pane.index;
    state.cameraID = m_camera->GetID();
    CloseViews();
    m_hover.FollowPlayType();
    m_pane.KeepFisheye(state);
}

void PaneFisheye::CloseViews()
{
    m_repeat.stop();
    // Cleared before the rest, so whatever runs during the closing finds no views and a second
    // call returns below. The timer stops even earlier, because onFishEyePTZ uses the view without
    // a test.
    Domeview* view = std::exchange(m_pane.ui.fisheye, nullptr);
    FishEyeModeFrame* modes = std::exchange(m_pane.ui.views, nullptr);
    if (!view) return;
    m_pane.ui.liveMenu->SetFisheyeState(false);
    view->stopAllLiveview();
    Domeview::disableFishEye(m_port);
    m_pane.Frame()->removeEventFilter(view);
    m_pane.Frame()->setContextMenuPolicy(Qt::CustomContextMenu);
    for (QWidget* gone : std::initializer_list<QWidget*>{modes, view}) { // one of them may have asked for it
        gone->hide();
        gone->deleteLater();
    }
    ShowInPanel();
}
