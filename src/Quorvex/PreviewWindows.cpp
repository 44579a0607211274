#include "Quorvex/PreviewWindows.h"
#include "Device/Errors.h"
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "Livecast/Livecast.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/QuorvanLiveViewPlugin.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QAbstractProxyModel>
#include <QCoreApplication>
#include <QDropEvent>
#include <QHBoxLayout>
#include <QMimeData>
#include <QPushButton>
#include <algorithm>

namespace quorvex {

static kest7310::IVideoSystemConfig* GetVideoConfig() // may be missing
{
    return hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig();
}

static void NameHolders(const std::vector<QWidget*>& holders)
{
    const auto* host = Fundo::CSingleton<hubrix::CConfigMgr>::Instance();
    if (host->edition != 0) return;
    const char* variant = host->skinVariant == 4 ? "VZ" : "JQ";
    int number = 0;
    for (QWidget* holder : holders) holder->setObjectName(QString("m_pWidgetPreview%1%2").arg(++number).arg(variant));
}

PreviewWindows::PreviewWindows(const std::vector<QWidget*>& holders, const CQuorixCameraTreeWidget& tree,
    const AlarmSettings& settings, QWidget* dashboard)
    : QObject(dashboard), m_settings(settings), m_site(*tree.GetCameraModel()),
      m_liveViewPlugin(std::make_unique<CQuorvanLiveViewPlugin>(&m_site))
{
    NameHolders(holders);
    const QList<CLiveViewMenuMgr::LiveViewActionType> liveActions{CLiveViewMenuMgr::StopLiveView,
        CLiveViewMenuMgr::Screenshot, CLiveViewMenuMgr::StartRecording, CLiveViewMenuMgr::OpenPTZControl,
        CLiveViewMenuMgr::OpenDigitalZoom, CLiveViewMenuMgr::AudioOn, CLiveViewMenuMgr::SwitchToInstantPlayback};
    using Past = KestPlayWindow::PlaybackMenuParam;
    const QList<Past::PlaybackActionType> playbackActions{Past::BackPlay, Past::Play, Past::Pause, Past::Stop,
        Past::FastForward, Past::SlowForward, Past::SingleFrame, Past::SingleFrameReverse, Past::Screenshot,
        Past::Recording, Past::Download, Past::DigitalZoom, Past::Sound, Past::SwitchToLiveView};

    for (QWidget* holder : holders) {
        auto* window =
            new CStreamPlayWindowWithTask(liveActions, playbackActions, m_liveViewPlugin.get(), nullptr, nullptr);
        window->GetCloseButton()->setObjectName("m_pStreamPlayWndCloseBtn");
        window->GetCloseButton()->setToolTip(QCoreApplication::translate("quorvex::CQuorvexDlg", "Close"));
        window->SetDragOut(false);
        window->SetSyncBallLinkage(false);
        window->SetIndex(m_playWindows.size());
        window->SetGroupWidgets({tree.GetTreeView()});
        m_playWindows.append(window);

        (new QHBoxLayout(holder))->addWidget(window);
        using Window = CStreamPlayWindowWithTask;
        connect(window, &Window::SignalPlayWindowSelected, this, &PreviewWindows::OnPlayWindowSelected);
        connect(window, &Window::SignalDropEvent, this, &PreviewWindows::OnPlayWindowDropEvent);
        connect(window, &Window::SignalUpdateLiveViewState, this, &PreviewWindows::onUpdateLiveViewState);
    }
    m_currentWindow = m_playWindows.first();
    m_currentWindow->SetSelected(true);

    auto* steering = new CPlayWindowsPtzMgr(this);
    steering->SetMakePTZControlWnd([dashboard] {
        const bool useAbilityCache = true;
        auto* panel = new CPTZControlWnd(dashboard, false, false, useAbilityCache);
        panel->hide();
        return panel;
    });
    steering->SetPlayWindowsWithTask(m_playWindows);

    if (auto* config = GetVideoConfig()) config->RegisterObserver(this);
    ApplyPictureScale();
}

PreviewWindows::~PreviewWindows()
{
    if (auto* config = GetVideoConfig()) config->UnregisterObserver(this);
    StopAllPreviews();
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->ClearHostPlugins();
}

void PreviewWindows::ApplyScreenClass()
{
    const int frame = 2 * SizeFactor() - 1; // beside the picture; the play window leaves the last pixel
    for (const CStreamPlayWindowWithTask* window : m_playWindows)
        window->parentWidget()->layout()->setContentsMargins(frame, frame, frame, frame);
}

static void ShowCamera(CStreamPlayWindowWithTask* window, const std::string& cameraID)
{
    const int fittingStream = PreviewController::fittingStream;
    window->StartPreview(cameraID, fittingStream); // the window tells a failure itself
}

bool PreviewWindows::IsPlaceShown(int place) const
{
    const int mode = m_settings.GetConfig().PreviewMode, selected = m_playWindows.indexOf(m_currentWindow);
    return mode >= 2 || (mode == 1 ? place / 2 == selected / 2 : place == selected); // two: those of one row
}

void PreviewWindows::ApplySettings()
{
    if (m_settings.GetConfig().PreviewMode < 2) SelectPlayWindow(m_playWindows.first());
    ShowPlaces();
}

void PreviewWindows::ShowPlaces()
{
    QVector<CStreamPlayWindowWithTask*> left;
    for (int place = 0; place < m_playWindows.size(); ++place) {
        CStreamPlayWindowWithTask* window = m_playWindows[place];
        window->parentWidget()->parentWidget()->setVisible(IsPlaceShown(place)); // a talk ends when it is hidden
        if (!IsPlaceShown(place) && !window->IsInUse()) left += window;
    }
    PaneWindow::StopAll(left);
}

void PreviewWindows::SelectPlayWindow(CStreamPlayWindowWithTask* window)
{
    m_currentWindow = window;
    for (const CStreamPlayWindowWithTask* each : m_playWindows) {
        QWidget* holder = each->parentWidget();
        holder->setProperty("bSelected", each == window);
        Repolish(holder);
    }
    if (const kest7310::ICamera* camera = window->GetPreviewCamera())
        emit signalUpdateGroupSelectState(camera->GetID());
}

void PreviewWindows::OnPlayWindowSelected() { SelectPlayWindow(static_cast<CStreamPlayWindowWithTask*>(sender())); }

void PreviewWindows::OnCameraDClicked(void* pCamera)
{
    const auto* camera = dynamic_cast<kest7310::ICamera*>(static_cast<kest7310::IElement*>(pCamera));
    if (!camera) return;
    CStreamPlayWindowWithTask* window = FindRoom(*camera, true);
    const bool isShown = window->GetPreviewCamera() == camera;
    if (isShown) window->ReturnToLiveView();
    else ShowCamera(window, camera->GetID());
    SelectPlayWindow(window); // not before: the tree would go to the former camera
    ShowPlaces();             // it may have been hidden
    if (!isShown) SelectFreeWindow();
}

void PreviewWindows::SelectFreeWindow()
{
    const auto found = std::find_if(m_playWindows.begin(), m_playWindows.end(),
        [](const PaneWindow* window) { return window->isVisible() && window->IsFree(); });
    if (found != m_playWindows.end()) SelectPlayWindow(*found);
}

CStreamPlayWindowWithTask* PreviewWindows::FindRoom(const kest7310::ICamera& camera, bool isPlaceChosen) const
{
    const auto goesOn = [&](const PaneWindow* window) { // with what it does, for it shows this camera
        return window->GetWantedCamera() == camera.GetID() && !(window->IsInstantPlaybacking() && window->IsInUse());
    };
    for (CStreamPlayWindowWithTask* window : m_playWindows) // else its recording would seem to have ended
        if (!window->isVisible() && window->IsInUse() && goesOn(window)) return window;
    const auto findLoss = [&](const PaneWindow* window) { return goesOn(window) ? -1 : window->CountLoss(); };
    CStreamPlayWindowWithTask* best = m_currentWindow;
    for (const bool isSeen : {true, false})
        for (CStreamPlayWindowWithTask* window : m_playWindows) {
            const bool isOffered = window->isVisible() == isSeen && (isSeen || best->IsInUse());
            if (isOffered && findLoss(window) < findLoss(best)) best = window;
        }
    const bool isMeant = isPlaceChosen || findLoss(best) > 0; // the selected one
    return isMeant && !m_currentWindow->IsInUse() ? m_currentWindow : best;
}

void PreviewWindows::OnGroupDoubleClicked(const QModelIndex& index)
{
    if (const auto* tree = qobject_cast<const QAbstractProxyModel*>(index.model()))
        OnCameraDClicked(m_site.FindElementByElementIndex(tree->mapToSource(index)));
}

void PreviewWindows::OnPlayWindowDropEvent(QDropEvent* pEvent)
{
    auto* window = static_cast<CStreamPlayWindowWithTask*>(sender());
    const std::string camera = pEvent->mimeData()->property("CameraGUID").toString().toStdString();
    const bool isCamera = !camera.empty() && !pEvent->mimeData()->property("GroupGUID").toString().isEmpty();
    if (!isCamera) return; // groups don't take turns here
    const kest7310::ICamera* shown = window->GetPreviewCamera();
    if (shown && shown->GetID() == camera) return;
    ShowCamera(window, camera);
    // Later: the window selects itself after a drop.
    QMetaObject::invokeMethod(this, &PreviewWindows::SelectFreeWindow, Qt::QueuedConnection);
}

void PreviewWindows::OnCameraRemoved(kest7310::StrGUID idCamera)
{
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->StopCamera(idCamera);
}

void PreviewWindows::StopAllPreviews() { PaneWindow::StopAll(m_playWindows); }

std::vector<std::string> PreviewWindows::GetPreviewCameras()
{
    std::vector<std::string> cameras;
    for (const CStreamPlayWindowWithTask* window : m_playWindows) cameras.push_back(window->GetWantedCamera());
    StopAllPreviews();
    return cameras;
}

void PreviewWindows::RestorePreviewCameras(const std::vector<std::string>& cameras)
{
    for (int i = 0; i < m_playWindows.size() && size_t(i) < cameras.size(); ++i)
        if (!cameras[i].empty() && IsPlaceShown(i)) ShowCamera(m_playWindows[i], cameras[i]);
}

void PreviewWindows::FocusSelected() { m_currentWindow->setFocus(Qt::ActiveWindowFocusReason); }

void PreviewWindows::OnVideoSystemConfigChanged(const Param& param)
{
    const int pictureScale = 0;
    if (param.kind == pictureScale) ApplyPictureScale();
}

void PreviewWindows::ApplyPictureScale()
{
    const auto* config = GetVideoConfig();
    if (!config) return;
    for (CStreamPlayWindowWithTask* window : m_playWindows) window->SetDisplayScale(config->GetPictureScaleMode());
}

void PreviewWindows::onUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView)
{
    const auto stillShown = [&](const CStreamPlayWindowWithTask* window) {
        const kest7310::ICamera* camera = window == sender() ? nullptr : window->GetPreviewCamera();
        return camera && camera->GetID() == eventLiveView.GetCameraID();
    };
    const bool stopped = eventLiveView.GetState() == KestPlayWindow::CLiveViewEvent::Stopped;
    if (stopped && std::any_of(m_playWindows.begin(), m_playWindows.end(), stillShown)) return;
    emit SignalUpdateLiveViewState(eventLiveView);
}

static kest7310::ICamera* FindCamera(const CQuorixCameraModel& site, const Moment& moment)
{
    for (kest7310::IElement* element : site.GetAllElements()) {
        auto* camera = dynamic_cast<kest7310::ICamera*>(element);
        if (!camera) continue;
        const bool isChannel = camera->GetDeviceID() == moment.deviceID && camera->GetChannelNo() == moment.channel;
        if (moment.cameraID.empty() ? isChannel : camera->GetID() == moment.cameraID) return camera;
    }
    return nullptr;
}

static bool IsAbove(const SizedWindow* window, const QWidget* picture)
{
    return window->geometry().intersects({picture->mapToGlobal({}), picture->size()});
}

// It comes back with the live picture: it may have more to play.
static void MakeWay(PaneWindow* player, SizedWindow* window)
{
    window->hide();
    const auto change = &PaneWindow::SignalPlayTypeChanged;
    const auto comeBack = [=, camera = player->GetWantedCamera()](bool isPast) {
        if (isPast) return;
        QObject::disconnect(player, change, window, nullptr);
        if (player->GetWantedCamera() == camera) window->show();
        else window->close();
    };
    QObject::connect(player, change, window, comeBack, Qt::QueuedConnection); // another camera may be on its way
}

void PreviewWindows::ShowMoment(Moment moment, bool isPast)
{
    kest7310::ICamera* camera = FindCamera(m_site, moment);
    if (!camera) return KestPlayWindow::TellFailure(static_cast<QWidget*>(parent()), {}, {}, device::noCamera);
    CStreamPlayWindowWithTask* player = FindRoom(*camera, false);
    if (isPast) return PlayMoment(player, camera, moment.time);
    if (player->GetPreviewCamera() != camera) ShowCamera(player, camera->GetID());
    SelectPlayWindow(player);
    ShowPlaces();
    for (SizedWindow* window : parent()->findChildren<SizedWindow*>())
        if (IsAbove(window, player)) window->close();
    player->ReturnToLiveView();
}

void PreviewWindows::PlayMoment(CStreamPlayWindowWithTask* player, kest7310::ICamera* camera, const QDateTime& time)
{
    if (player->isVisible()) SelectPlayWindow(player);
    const auto result = &PaneWindow::signalPlaybackResult;
    disconnect(player, result, this, nullptr); // another moment takes the place of the one that is sought
    connect(player, result, this, [=, wasCovered = player->WaitsForUser()](bool isStarted) {
        disconnect(player, result, this, nullptr);
        const bool asksForKey = !wasCovered && player->WaitsForUser();
        if (!isStarted && !asksForKey) return; // all that is seen stays
        SelectPlayWindow(player);
        ShowPlaces();
        for (SizedWindow* window : parent()->findChildren<SizedWindow*>())
            if (IsAbove(window, player)) MakeWay(player, window);
    });
    const int before = 10, after = 20; // seconds
    player->StartInstantPlaybackAt(camera, before + after, time.addSecs(after));
}

} // namespace quorvex
