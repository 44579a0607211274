/*
 * Opens and closes the unfolded views of a fisheye camera over the live picture and steers them
 * from the PTZ panel. Once a preview plays, Ask learns from the device, in the background, whether
 * unfolding is offered and how the camera hangs; the menu entry then leads to Open, which makes
 * the views and after them the popup for their modes. m_pane.ui.fisheye is the shared sign that
 * views are open, and menu actions, steering and closing go by it. KeepAndClose reads the state of
 * the views before CloseViews takes them down, and hands it to the pane last.
 */
#include "ui/LiveView/PaneFisheye.h"
#include "Device/DeviceBlock.h"
#include "Device/Errors.h"
#include "Featurix/PtzAbility.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/File.h"
#include "KestGUIToolkit/WarningDlg.h"
#include "KestGUIToolkit/Windows.h"
#include "Mediora/PlayOther.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/VideoSheet.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/PaneHover.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QLabel>

using domeview::Domeview;
using domeview::FishEyeModeFrame;
using kest7310::IPTZState;
using KestPlayWindow::CLiveViewEvent;

static const int decodeType = 1024, mountAt = 5; // of a picture that is unfolded while decoded; in the device's block

// The device counts ceiling, floor, wall; the views ceiling, wall, floor.
static int Recount(int mount) { return mount == 0 ? 0 : mount == 1 ? 2 : 1; }

// This may be null, so each use here tests it and falls back to no unfolded decoding or to an
// empty string.
static const kest7310::IVideoSystemConfig* Settings()
{
    return Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance()->GetVideoSystemConfig();
}
static bool IsDecodedUnfolded() { return Settings() && Settings()->IsFisheyeDecodeEnabled(); }

PaneFisheye::PaneFisheye(PlayPane& pane, PaneHover& hover) : PanePart(pane), m_hover(hover)
{
    // Between the panel's start and stop the last command is repeated every 30 ms, about 33 times
    // a second.
    m_repeat.setInterval(30);
    QObject::connect(&m_repeat, &QTimer::timeout, [this] {
        // The view needs no test of its own here: Move starts the timer only with open views, and
        // CloseViews stops it before it clears the pointer.
        if (m_pane.isSteered) m_pane.ui.fisheye->PTZControl(domeview::PTZCtrlCmd::Cmd(m_command), m_speed);
        else m_repeat.stop();
    });
    QObject::connect(pane.ui.preview, &CLiveViewController::SignalUpdateLiveViewState, pane.Frame(),
        [this](const CLiveViewEvent& event) {
            const CLiveViewController& preview = *m_pane.ui.preview;
            // An event that finds the preview not playing closes the views, whatever state the
            // event itself reports.
            if (!preview.IsPlaying()) return KeepAndClose();
            if (event.GetState() != CLiveViewEvent::Playing) return;
            Ask(*preview.GetPreviewCamera());
            // Views that are still open when playing is reported again are led to the port on
            // which the preview plays now.
            if (m_pane.ui.fisheye)
                m_pane.ui.fisheye->refreshLiveview(preview.GetPlayPort(), IsDecodedUnfolded() ? decodeType : -1);
        });
}

void PaneFisheye::SetPTZControlWnd(CPTZControlWnd* panel)
{
    m_repeat.stop();
    m_panel = panel;
    // Replacing the receiver destroys the old one, and Qt then drops its connections, so a former
    // panel can no longer steer this window. With a null panel the new receiver simply stays
    // unconnected.
    m_panelLink = std::make_unique<QObject>();
    if (!panel) return;
    const auto connect = [&](auto signal, auto call) { QObject::connect(panel, signal, m_panelLink.get(), call); };
    connect(&CPTZControlWnd::SignalPTZControlStart, [this](int command, int speed) { Move(command, speed); });
    connect(&CPTZControlWnd::SignalPTZControlStop, [this] { m_repeat.stop(); });
    connect(&CPTZControlWnd::SignalPTZAutoScanClicked, [this](int speed) { Scan(speed); });
}

// The work in the background gets copies of login and channel, not the camera itself. The second
// function takes the answer and brings the menu up to date.
void PaneFisheye::Ask(const kest7310::ICamera& camera)
{
    KestPlayWindow::InBackground(
        m_pane.Frame(),
        [login = camera.GetUserID(0), channel = camera.GetChannelNo()] {
            Featurix::FishEyeAbility ability;
            uint32_t error = 0;
            const bool isKnown = Featurix::FishEyeAbility::GetFishEyeAbility(ability, error, login, channel, {});
            // If the ability cannot be read, unfolding is still offered, unless the error says
            // that the device does not support it.
            const bool isOffered = isKnown ? ability.supported : int(error) != device::notSupported.code;
            const std::string block =
                ability.supported ? device::ReadBlock(login, channel, device::fisheyeBlock) : std::string();
            // A 1 in the block, the floor to the device, becomes 2 for the views. Without a block
            // the result is 0, the ceiling.
            return std::pair(isOffered, block.empty() ? 0 : Recount(block[mountAt]));
        },
        [this, &camera](const std::pair<bool, int>& answer) {
            // Another camera may have taken over while the device was asked, and this answer must
            // not be applied to it.
            if (m_pane.ui.preview->GetPreviewCamera() != &camera) return;
            m_isOffered = answer.first;
            // A new object is made instead of changing the old one, because a write that still
            // runs may hold the old one and must keep its own value.
            m_device = std::make_shared<Device>();
            m_device->mount = Mount(answer.second);
            MenuOpens(camera);
        });
}

// Ask calls this too, so the entry follows the answer without waiting for the menu to open again.
// A camera that cannot be unfolded hides the entry, while cameras that take turns only disable it.
void PaneFisheye::MenuOpens(const kest7310::ICamera&)
{
    const auto entry = CLiveViewMenuMgr::FisheyeExpansion;
    m_pane.ui.liveMenu->SetActionVisible(entry, m_isOffered);
    if (QAction* unfold = m_pane.ui.liveMenu->GetAction(entry)) unfold->setEnabled(!IsCycling());
}

bool PaneFisheye::IsCycling() const
{
    // The preview's own answer goes in first, and the host can change it through AskForTurns.
    bool areTaken = m_pane.ui.preview->IsCycling();
    m_pane.AskForTurns(areTaken);
    return areTaken;
}

// True means that the entry is dealt with. ChooseViews is taken even while no views are open, and
// then does nothing, but Screenshot is left to others in that case.
bool PaneFisheye::Act(int entry, int, unsigned)
{
    const bool isOpen = m_pane.ui.fisheye;
    if (entry == CLiveViewMenuMgr::FisheyeExpansion) {
        if (isOpen) KeepAndClose();
        else Open();
    } else if (entry == CLiveViewMenuMgr::ChooseViews) {
        if (isOpen) ChooseMode();
    } else if (entry == CLiveViewMenuMgr::Screenshot && isOpen) {
        // Of several files only the last path is handed back. The test for an empty list is needed
        // because last() must not be called on one.
        m_pane.ui.preview->CaptureViews([this] {
            const QVector<QString> files = m_pane.ui.fisheye->snapshot(); // one of each view
            return files.isEmpty() ? std::string() : files.last().toStdString();
        });
    } else {
        return false;
    }
    return true;
}

void PaneFisheye::Open()
{
    const PaneWidgets& ui = m_pane.ui;
    bool isPossible = true;
    Mediora::PlayOther::isSupportFisheye(isPossible, IsDecodedUnfolded());
    if (!isPossible) return TellMissing();
    if (IsCycling() || !ui.preview->IsPlaying()) return;

    QFrame* window = m_pane.Frame();
    const int port = ui.preview->GetPlayPort();
    kest7310::ICamera& camera = *ui.preview->GetPreviewCamera();
    auto* view = new Domeview(port, window);
    // Nothing else knows the view yet, so it can be deleted at once when the port cannot be
    // unfolded.
    if (!view->enableFishEye(port)) {
        delete view;
        return KestPlayWindow::Messages()->ShowLastErrorInfo(Panelstore::CErrorInfoMgr::GetErrorInfo(),
            QString::fromStdString(camera.GetName()), m_pane.Text("OperationFailed"), window);
    }
    if (IsDecodedUnfolded()) Domeview::setDecodeTypeFishEye(port, decodeType);
    // From here on the views count as open. Both members must be set before the calls below:
    // ConnectViews and MakeModes read the view, NameViews and ShowInPanel the camera.
    m_pane.ui.fisheye = view;
    m_camera = &camera;
    view->setCapturePath(Settings() ? Settings()->GetCaptureFolder() : std::string(),
        Fundo::StringUtil::StringReplaceInvalidChar(camera.GetParentName() + '_' + camera.GetName()));
    view->resize(window->size());
    // The order matters: the view goes to the bottom first and the live picture then below it, so
    // the views end up directly above the picture. The other way round the picture would hide
    // them.
    view->lower(); // everything but the live picture lies over it
    ui.live->lower();
    ConnectViews();
    MakeModes();
    view->show();
    // CloseViews takes back this filter and the menu policy below.
    window->installEventFilter(view);                // it keeps the window's size
    window->setContextMenuPolicy(Qt::NoContextMenu); // it has a menu of its own
    ui.gestures->SetMode(COnScreenPtzController::NoMode);
    ShowInPanel();
}

void PaneFisheye::TellMissing()
{
    const int chinese = 1;
    const bool isChinese = Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language == chinese;
    // The address is put into the markup twice, as target and as text, so it is escaped: a quote
    // in it would otherwise end the attribute.
    const QString page =
        QString::fromStdString(Settings() ? Settings()->GetGraphicsRuntimePage(isChinese) : std::string())
            .toHtmlEscaped();
    const QString link = QString("<p><a href=\"%1\" style=\"color:#0000ff\">%1</a></p>").arg(page);
    KestGUIToolkit::CWarningDlg::SkipWebMessageInfo({},
        m_pane.Text("IfFisheyeExpansionFailsGoTo%1ToDownloadTheConfigurationDirectX").arg(link), m_pane.Frame(), {});
}

void PaneFisheye::ConnectViews()
{
    Domeview* const view = m_pane.ui.fisheye;
    QFrame* const window = m_pane.Frame();
    // Later: whoever hears of it may close the window, and the view still works with the click.
    const auto later = [=](auto signal, auto call) {
        QObject::connect(
            view, signal, window,
            [=] {
                // The views may have been closed or replaced while the call was queued. The old
                // pointer is only compared, not followed.
                if (m_pane.ui.fisheye == view) call();
            },
            Qt::QueuedConnection);
    };
    later(&Domeview::signalMousePress, [this] { m_hover.Select(); });
    later(&Domeview::signalFullScreen, [this] { m_pane.DoubleClicked({}, false); });
    later(&Domeview::signalSnapshot, [this] { Act(CLiveViewMenuMgr::Screenshot, 0, 0); });
    later(&Domeview::signalCloseFisheye, [this] { KeepAndClose(); });
    QObject::connect(view, &Domeview::signalSelWndChange, window, [this] { ShowInPanel(); });
    // This one must not be queued: the answer goes back through the two pointers, which have to be
    // filled before the signal returns.
    QObject::connect(view, &Domeview::signalGetMaximized, window,
        [this](bool* isFullScreen, bool* isOnePicture) { m_pane.AskForSize(isFullScreen, isOnePicture); });
}

void PaneFisheye::MakeModes()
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
    // A new mount goes two ways, to the views, which change at once, and through WriteMount to the
    // device.
    QObject::connect(modes, &FishEyeModeFrame::signalMountChanged, ui.fisheye, &Domeview::onMountTypeChanged);
    QObject::connect(modes, &FishEyeModeFrame::signalMountChanged, window, [this](Mount mount) { WriteMount(mount); });
    QObject::connect(modes, &FishEyeModeFrame::signalExpandModeTriggered, modes, &QWidget::hide);

    domeview::FisheyeStateInfo state = NameViews();
    // The device's mount is filled in before the host is asked, so a state that the host has kept
    // has the last word.
    if (m_device) state.mountType = m_device->mount;
    m_pane.AskForFisheye(state);
    modes->setFisheyeState(state);
}

domeview::FisheyeStateInfo PaneFisheye::NameViews() const
{
    domeview::FisheyeStateInfo state;
    state.window = m_pane.index;
    // The ID comes from m_camera and not from the preview, which may already have another camera
    // or none when the views close.
    state.cameraID = m_camera->GetID();
    return state;
}

void PaneFisheye::ChooseMode()
{
    FishEyeModeFrame& modes = *m_pane.ui.views;
    const QWidget* bar = m_pane.ui.bar;
    const QWidget* below = bar && bar->isVisible() ? bar : m_pane.Frame();
    const int height = 404;
    modes.setFixedHeight(height);
    // The style sheet must be applied before the size is asked for, or the hint would be that of
    // an unstyled frame.
    modes.ensurePolished();
    QRect place(below->mapToGlobal({0, 0}), modes.sizeHint().expandedTo(modes.minimumSize()));
    // The popup ends one pixel above the bar, or above the window if no bar is visible. With the
    // bar's top at 600 and a height of 404 it reaches from 196 to 599, before GetAvailableGeometry
    // adjusts the place.
    place.moveBottom(place.top() - 1);
    modes.move(KestGUIToolkit::GetAvailableGeometry(place, m_pane.Frame()).topLeft());
    modes.show();
}

void PaneFisheye::WriteMount(Mount mount)
{
    // The mount can be changed before the device has answered Ask, or after an answer was dropped,
    // so there may be no object yet.
    if (!m_device) m_device = std::make_shared<Device>();
    m_device->mount = mount;
    // The task shares ownership of the Device, so it can finish even after PreviewStops has let go
    // of it.
    KestPlayWindow::InBackground(
        [device = m_device, login = m_camera->GetUserID(0), channel = m_camera->GetChannelNo()] {
            std::lock_guard order(device->order); // whoever comes last writes the last choice
            // Recount serves both directions, as swapping twice gives the first value again: 1
            // becomes 2, and 2 becomes 1. The mount is read only here, under the lock, so of two
            // quick changes both tasks may write the later one.
            device::ChangeBlock(login, channel, device::fisheyeBlock,
                [&](std::string& bytes) { bytes[mountAt] = char(Recount(device->mount)); });
        });
}

void PaneFisheye::PreviewStops()
{
    KeepAndClose();
    m_isOffered = false;
    m_device.reset();
}

void PaneFisheye::KeepAndClose()
{
    if (!m_pane.ui.fisheye) return;
    domeview::FisheyeStateInfo state = NameViews();
    // The mode frame must be asked now, because CloseViews clears its pointer and lets it be
    // deleted.
    m_pane.ui.views->getFisheyeState(state);
    CloseViews();
    m_pane.KeepFisheye(state);
}

void PaneFisheye::CloseViews()
{
    // The timer stops first, since its call follows the pointer that is cleared next. Both
    // pointers are emptied before anything is taken down, so a call that comes back here meanwhile
    // finds no view and returns.
    m_repeat.stop();
    Domeview* view = std::exchange(m_pane.ui.fisheye, nullptr);
    FishEyeModeFrame* modes = std::exchange(m_pane.ui.views, nullptr);
    if (!view) return;
    view->stopAllLiveview();
    Domeview::disableFishEye(m_pane.ui.preview->GetPlayPort());
    m_pane.Frame()->removeEventFilter(view);
    m_pane.Frame()->setContextMenuPolicy(Qt::CustomContextMenu);
    for (QWidget* gone : std::initializer_list<QWidget*>{modes, view}) { // it may be from one of them that they close
        // The deletion waits for the event loop, so hiding is what makes them vanish at once.
        gone->hide();
        gone->deleteLater();
    }
    // The pointer is null by now, so this tells the panel that no views are left and clears the
    // scan state of the camera.
    ShowInPanel();
}

// The first step is made at once and the timer adds the rest. Another command while one runs
// replaces it and starts the interval anew.
void PaneFisheye::Move(int command, int speed)
{
    if (!m_pane.ui.fisheye || !m_pane.isSteered) return;
    m_command = command;
    m_speed = speed;
    m_pane.ui.fisheye->PTZControl(domeview::PTZCtrlCmd::Cmd(command), speed);
    m_repeat.start();
    ShowInPanel();
}

void PaneFisheye::Scan(int speed)
{
    Domeview* view = m_pane.ui.fisheye;
    if (!view || !m_pane.isSteered) return;
    // The same click starts and stops: while the chosen view scans it gets speed 0, otherwise the
    // speed from the panel.
    view->PTZAutoScan(view->isAutoScan() ? 0 : speed);
    ShowInPanel();
}

void PaneFisheye::ShowInPanel() // that it turns views, and whether the chosen one looks around
{
    const Domeview* view = m_pane.ui.fisheye;
    if (m_panel && m_pane.isSteered) m_panel->UpdatePatternTab(view);
    const bool isScanning = view && view->isAutoScan();
    // The state is set only when it differs. m_camera is not null here, because each way to this
    // method leads through views that Open has made.
    if (m_camera->GetPTZState()->Get(IPTZState::AutoScan) != isScanning)
        PtzBinding::SetState(*m_camera, IPTZState::AutoScan, isScanning);
}
