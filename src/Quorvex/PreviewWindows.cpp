/*
 * Steers a fixed set of play windows that are made once, one for each holder, and from then on
 * only shown, hidden, filled and stopped. m_page keeps which of them are seen and which is
 * selected; its signals lead back here, where ShowPlaces brings the holders and the running
 * streams in line with it. Requests from the tree, from drops and from alarms are turned into
 * camera IDs before m_page gets them. Playback takes a longer way: it is asked for first, and the
 * windows that cover the player give way only when its result has come.
 */
#include "Quorvex/PreviewWindows.h"
#include "Device/Errors.h"
#include "Hubrix/Hubrix.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "PlayWindow/Rights.h"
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
#include <QPointer>
#include <QPushButton>
#include <QTimer>
#include <algorithm>

namespace quorvex {

// The numbers follow the order of the holders and begin at 1: with skinVariant 4 the third one
// becomes m_pWidgetPreview3VZ. In an edition other than 0 the holders keep the names they have.
static void NameHolders(const std::vector<QWidget*>& holders)
{
    const auto* host = Fundo::CSingleton<hubrix::CConfigMgr>::Instance();
    if (host->edition != 0) return;
    const char* variant = host->skinVariant == 4 ? "VZ" : "JQ";
    int number = 0;
    for (QWidget* holder : holders) holder->setObjectName(QString("m_pWidgetPreview%1%2").arg(++number).arg(variant));
}

// The first list holds the live actions, the second those of playback; each has an entry that
// leads to the other mode.
static PaneWindow* MakeWindow(CLiveViewControllerPlugin* plugin, QWidget* holder)
{
    using Live = CLiveViewMenuMgr;
    using Past = KestPlayWindow::PlaybackMenuParam;
    return new CStreamPlayWindowWithTask(
        {Live::StopLiveView, Live::Screenshot, Live::StartRecording, Live::OpenPTZControl, Live::OpenDigitalZoom,
            Live::AudioOn, Live::SwitchToInstantPlayback},
        {Past::BackPlay, Past::Play, Past::Pause, Past::Stop, Past::FastForward, Past::SlowForward, Past::SingleFrame,
            Past::SingleFrameReverse, Past::Screenshot, Past::Recording, Past::Download, Past::DigitalZoom, Past::Sound,
            Past::SwitchToLiveView},
        plugin, nullptr, holder, true, 1, false);
}

// The order of the members in the header matters: the plugin takes m_site, and the function that
// makes the windows takes the plugin, so m_page has to stay the last one. It is then also the
// first to be destroyed. That function keeps its own copy of the holders.
PreviewWindows::PreviewWindows(const std::vector<QWidget*>& holders, const CQuorixCameraTreeWidget& tree,
    const AlarmSettings& settings, QWidget* dashboard)
    : QObject(dashboard), m_settings(settings), m_site(*tree.GetCameraModel()),
      m_liveViewPlugin(std::make_unique<CQuorvanLiveViewPlugin>(&m_site)),
      m_page(this, {int(holders.size()), true},
          [=](int place, auto*) { return MakeWindow(m_liveViewPlugin.get(), holders[size_t(place)]); })
{
    NameHolders(holders);
    // This comes before the signals are connected, so ShowPlaces doesn't run for it.
    m_page.SetCount(int(holders.size()));
    FocusSelected();
    connect(&m_page, &PageWindows::arranged, this, &PreviewWindows::ShowPlaces);
    connect(&m_page, &PageWindows::selected, this, [this] {
        ShowPlaces(); // a recording may have ended unseen
        // An empty window has no camera; the groups then keep their state.
        if (const kest7310::ICamera* camera = m_page.Selected()->GetPreviewCamera())
            emit signalUpdateGroupSelectState(camera->GetID());
    });
    connect(&m_page, &PageWindows::dropped, this, &PreviewWindows::OnDropped);
    for (PaneWindow* window : m_page.Windows()) {
        window->GetCloseButton()->setObjectName("m_pStreamPlayWndCloseBtn");
        window->GetCloseButton()->setToolTip(QCoreApplication::translate("quorvex::CQuorvexDlg", "Close"));
        window->SetDragOut(false);
        window->SetSyncBallLinkage(false);
        window->SetGroupWidgets({tree.GetTreeView()});
        connect(window, &PaneWindow::SignalUpdateLiveViewState, this, &PreviewWindows::onUpdateLiveViewState);
    }

    auto* steering = new CPlayWindowsPtzMgr(this);
    steering->SetMakePTZControlWnd([dashboard] {
        const bool useAbilityCache = true;
        auto* panel = new CPTZControlWnd(dashboard, false, false, useAbilityCache);
        panel->hide();
        return panel;
    });
    steering->SetPlayWindowsWithTask(m_page.Windows<CStreamPlayWindowWithTask>());
}

// The windows are stopped in the body, while m_page and the plugin that they use still exist.
PreviewWindows::~PreviewWindows() { StopAllPreviews(); }

void PreviewWindows::ApplySettings()
{
    // Modes 0, 1 and 2 give 1, 2 and 4 windows. Other values go to the nearest of these: 7 gives
    // 4, too.
    const int count = 1 << qBound(0, m_settings.GetConfig().PreviewMode, 2);
    if (count == m_page.Seen().size()) return m_page.SetCount(count); // the screen may be another one
    m_page.SetCount(count, 0);
    m_page.MoveOn();
}

// Goes through all windows, since those that have just left the page must be hidden, too. One that
// is unseen but in use runs on, and is stopped by a later call that finds it idle.
void PreviewWindows::ShowPlaces()
{
    const auto seen = m_page.Seen();
    QVector<PaneWindow*> left;
    for (PaneWindow* window : m_page.Windows()) {
        const bool isSeen = seen.contains(window);
        window->parentWidget()->parentWidget()->setVisible(isSeen); // a talk ends when it is hidden
        if (!isSeen && !window->IsInUse()) left += window;
    }
    PaneWindow::StopAll(left);
}

void PreviewWindows::OnCameraDClicked(void* pCamera)
{
    // The pointer must have been an IElement* when it became void*, or the first cast gives a
    // wrong address. The second one gives null for an element that isn't a camera, such as a
    // group.
    const auto* camera = dynamic_cast<kest7310::ICamera*>(static_cast<kest7310::IElement*>(pCamera));
    if (camera) m_page.Show(camera->GetID());
}

void PreviewWindows::OnGroupDoubleClicked(const QModelIndex& index)
{
    // The view hands over an index of its proxy, but m_site knows only its own, hence the mapping.
    // An invalid index has no model and ends here.
    if (const auto* tree = qobject_cast<const QAbstractProxyModel*>(index.model()))
        OnCameraDClicked(m_site.FindElementByElementIndex(tree->mapToSource(index)));
}

void PreviewWindows::OnDropped(PaneWindow* window, const std::string& cameraID, const std::string& groupID)
{
    const bool isCamera = !cameraID.empty() && !groupID.empty(); // groups don't take turns here
    if (isCamera) m_page.ShowIn(window, cameraID);
}

// The check waits for the next turn of the event loop, and is dropped if this object is destroyed
// before.
void PreviewWindows::OnCameraRemoved(kest7310::StrGUID idCamera)
{
    QTimer::singleShot(0, this, [=] { // when its row has gone: it may stand in another group, too
        if (m_site.FindElementByElementID(idCamera)) return;
        for (PaneWindow* window : m_page.Windows()) window->StopCamera(idCamera);
    });
}

void PreviewWindows::StopAllPreviews() { PaneWindow::StopAll(m_page.Windows()); }

std::vector<std::string> PreviewWindows::GetPreviewCameras() const
{
    const auto seen = m_page.Seen();
    // One entry for each window, seen or not: with two of four seen the list is {a, b, "", ""}.
    // RestorePreviewCameras skips the empty ones.
    std::vector<std::string> cameras(size_t(m_page.Windows().size()));
    std::transform(seen.begin(), seen.end(), cameras.begin(), [](auto* window) { return window->GetWantedCamera(); });
    return cameras;
}

void PreviewWindows::RestorePreviewCameras(const std::vector<std::string>& cameras)
{
    const auto seen = m_page.Seen();
    // Ends with the shorter list: of four saved cameras only the first two are started when two
    // windows are seen.
    for (int i = 0; i < seen.size() && size_t(i) < cameras.size(); ++i)
        if (!cameras[size_t(i)].empty()) seen[i]->StartPreview(cameras[size_t(i)]);
    m_page.MoveOn();
}

void PreviewWindows::FocusSelected() { m_page.Selected()->setFocus(Qt::ActiveWindowFocusReason); }

// A camera may play in several windows, but listeners hear that it stopped only when the last one
// lets go. If it plays in the first and the third and the first stops, nothing is sent; when the
// third stops, too, the event goes out. Other states are passed on at once.
void PreviewWindows::onUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView)
{
    const auto stillShown = [&](const PaneWindow* window) {
        // The window that sends the event is left out, as it may still name the camera that it is
        // stopping. sender() is valid only while a signal calls this slot.
        const kest7310::ICamera* camera = window == sender() ? nullptr : window->GetPreviewCamera();
        return camera && camera->GetID() == eventLiveView.GetCameraID();
    };
    const bool stopped = eventLiveView.GetState() == KestPlayWindow::CLiveViewEvent::Stopped;
    const auto windows = m_page.Windows();
    if (stopped && std::any_of(windows.begin(), windows.end(), stillShown)) return;
    emit SignalUpdateLiveViewState(eventLiveView);
}

// A camera ID, if there is one, decides alone; device and channel count only without it. The first
// match is taken, and null means that the site has none.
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
    // Both rectangles are in screen coordinates, which for geometry() holds only as long as the
    // window is a top-level one. Only the overlap is tested, not which of them lies in front.
    return window->geometry().intersects({picture->mapToGlobal({}), picture->size()});
}

// It comes back with the live picture, or when nobody gives the key that the past needs: it may have more to play.
static void MakeWay(PaneWindow* player, SizedWindow* window)
{
    window->hide();
    // Remembers the camera for which the window gave way. Back in live view, the window returns if
    // the player wants that camera or none, and closes if another one has taken its place.
    auto comeBack = [=, camera = player->GetWantedCamera()](bool isPast) mutable {
        if (isPast) return void(camera = player->GetWantedCamera()); // an empty window has one now
        // Drops both connections below, so the window's fate is decided once.
        player->disconnect(window);
        const std::string now = player->GetWantedCamera();
        if (now.empty() || now == camera) window->show();
        else window->close();
    };
    // A failed result counts as the end only if the player has no past element and isn't waiting
    // for a key; otherwise the window stays hidden.
    auto giveUp = [=](bool isPast) mutable { comeBack(isPast || player->GetPastElement() || player->AsksForPast()); };
    const auto later = Qt::QueuedConnection; // another camera may be on its way
    QObject::connect(player, &PaneWindow::SignalPlayTypeChanged, window, comeBack, later);
    QObject::connect(player, &PaneWindow::signalPlaybackResult, window, giveUp, later);
}

void PreviewWindows::ShowMoment(Moment moment, bool isPast)
{
    kest7310::ICamera* camera = FindCamera(m_site, moment);
    auto* dashboard = static_cast<QWidget*>(parent());
    if (!camera) return KestPlayWindow::TellFailure(dashboard, {}, {}, device::noCamera);
    using For = PageWindows::For;
    if (isPast) return PlayMoment(m_page.FindRoom(camera->GetID(), For::Past), camera, moment.time);
    if (!KestPlayWindow::HasRight(camera->GetID(), KestPlayWindow::Right::LiveView, dashboard)) return;
    PaneWindow* player = m_page.FindRoom(camera->GetID(), For::Alarm);
    // The camera is placed first, so that the overlap below is tested with the player where it
    // will be seen. Live view closes what covers it, while playback only hides it for a time.
    m_page.ShowIn(player, camera->GetID());
    for (SizedWindow* window : parent()->findChildren<SizedWindow*>())
        if (IsAbove(window, player)) window->close();
}

void PreviewWindows::PlayMoment(PaneWindow* player, kest7310::ICamera* camera, const QDateTime& time)
{
    // A player that is hidden isn't selected yet: if the playback fails, the page stays as it was.
    if (player->isVisible()) m_page.Select(player);
    const auto result = &PaneWindow::signalPlaybackResult;
    disconnect(player, result, this, nullptr); // another moment takes the place of the one that is sought
    QList<QPointer<SizedWindow>> open;         // those that are opened meanwhile are being read
    for (SizedWindow* window : parent()->findChildren<SizedWindow*>()) open += window;
    // Connected before the start, so that a result that comes at once isn't missed. The windows
    // are held by QPointer because the user may close some of them until then.
    connect(player, result, this, [=](bool isStarted) {
        disconnect(player, result, this, nullptr);
        if (!isStarted && !player->AsksForPast()) return; // all that is seen stays
        if (!player->isVisible()) m_page.Select(player);  // else it was, and another one may be meant by now
        for (SizedWindow* window : open)
            if (window && IsAbove(window, player)) MakeWay(player, window);
    });
    const int before = 10, after = 20; // seconds
    // The span is given by its length and its end: for 12:00:00 it is 30 seconds up to 12:00:20,
    // so it begins at 11:59:50.
    player->StartInstantPlaybackAt(camera, before + after, time.addSecs(after));
    m_page.MoveOn();
}

} // namespace quorvex
