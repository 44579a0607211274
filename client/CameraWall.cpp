#include "CameraWall.h"
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PublicSignalManager.h"
#include "PlayWindow/ScreenClass.h"
#include "SimulatedSite.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include <QDropEvent>
#include <QHBoxLayout>
#include <QMimeData>
#include <QTimer>
#include <algorithm>
#include <cmath>

using domeview::FisheyeStateInfo;
using KestPlayWindow::CLiveViewEvent;

static const int fittingStream = PreviewController::fittingStream;
static const int usualTurn = 10; // seconds

namespace {

struct SitePlugin : CLiveViewControllerPlugin { // lets the play windows find whatever the site has
    kest7310::IElement* FindElement(const std::string& elementID) override { return groups.FindElement(elementID); }
    hubrix::CGroupManagerDeletage groups;
};

} // namespace

template <class Window> static PaneWindow* Make(CLiveViewControllerPlugin* plugin)
{
    using Live = CLiveViewMenuMgr;
    using Past = KestPlayWindow::PlaybackMenuParam;
    return new Window(
        {Live::StopLiveView, Live::Screenshot, Live::OtherCaptureModes, Live::StartRecording, Live::OpenPTZControl,
            Live::OpenDigitalZoom, Live::SwitchToInstantPlayback, Live::Stream, Live::AudioOn, Live::StartAudio,
            Live::StartIPTwoWayAudio, Live::ChannelVoiceTalk, Live::AutoTracking, Live::FisheyeExpansion,
            Live::ChooseViews, Live::PanoramicView, Live::BallLinkage, Live::LinkToAccessControlPoint, Live::DoorAction,
            Live::OpenLock, Live::Locks, Live::LockOperations, Live::AlarmOutputControl, Live::TemperatureInfo,
            Live::MeasureTemperature, Live::FireSource, Live::ShieldedArea, Live::CancelAlarm, Live::ExhaustGas,
            Live::SmartRule, Live::PauseTurns, Live::PreviousCamera, Live::NextCamera, Live::TurnTime},
        {Past::BackPlay, Past::Play, Past::Pause, Past::Stop, Past::FastForward, Past::SlowForward, Past::SingleFrame,
            Past::SingleFrameReverse, Past::DigitalZoom, Past::TranscodingPlayback, Past::AccuratePositioning,
            Past::Screenshot, Past::OtherCaptureModes, Past::PrintSnapshot, Past::SendCaptureFileEmail,
            Past::CustomCapture, Past::Recording, Past::Download, Past::Sound, Past::SwitchToLiveView,
            Past::PrivacyMask, Past::TagControl, Past::VCASearch, Past::FisheyeExpansion, Past::ChooseViews,
            Past::PanoramicView, Past::TemperatureInformation},
        plugin, nullptr, nullptr, true, 0, false);
}

CameraWall::CameraWall(QWidget* parent) : QWidget(parent), m_plugin(std::make_unique<SitePlugin>())
{
    using Settings = KestPlayWindow::CPublicSignalManager;
    connect(KestGUIToolkit::CObjectSingleton<Settings>::Instance(), &Settings::SignalScaleTypeChanged, this,
        &CameraWall::FollowScale);
    SimulatedSite::ListenToSetting(labelSetting, this, [this] { FollowLabels(); });
}

CameraWall::~CameraWall() { Remove(0); } // while everything that they ask still lives

void CameraWall::SetCount(int count)
{
    for (int place = MakeWindows(count); place < count; ++place) {
        const std::string& camera = m_cameras[size_t(place)];
        const kest7310::IElement* element = m_plugin->FindElement(camera);
        if (element && (count > 1 || element->GetType() != kest7310::AudioElement)) // which a single window can't play
            m_windows[place]->StartPreview(camera, fittingStream, false);
    }
}

static bool IsSound(const PaneWindow* window)
{
    const kest7310::IElement* element = window->GetShownElement();
    return element && element->GetType() == kest7310::AudioElement;
}

int CameraWall::MakeWindows(int count)
{
    const int before = m_windows.size();
    if (count == before) return count;
    int selected = qMax(0, m_windows.indexOf(m_selected));
    if (count == 1 && before && IsSound(m_windows[selected])) // which a single window can't play
        selected = int(std::find_if_not(m_windows.begin(), m_windows.end(), IsSound) - m_windows.begin()) % before;
    if (selected >= count) Exchange(std::exchange(selected, 0), 0); // it stays
    Remove(before == 1 || count == 1 ? 0 : count);                  // a single window is of another kind
    const int stay = m_windows.size();
    while (m_windows.size() < count)
        Add(count == 1 ? Make<CStreamPlayWindowWithTask>(m_plugin.get()) : Make<CStreamPlayWindow>(m_plugin.get()));
    for (PaneWindow* window : m_windows)
        if (auto* many = qobject_cast<CStreamPlayWindow*>(window)) many->SetLayoutWindowCount(count);
    FollowScale();
    FollowLabels();
    Arrange();
    if (!before) ListenToAlarms();
    emit windowsChanged();
    emit m_windows[selected]->SignalPlayWindowSelected();
    m_isChosen = false;
    return stay;
}

void CameraWall::ListenToAlarms() // once there is a window: any of them keeps the alarms for later ones
{
    SimulatedSite::ListenToAlarms(this, [this](const auto&... alarm) {
        for (PaneWindow* window : m_windows) window->UpdateAlarmState(alarm...);
    });
}

void CameraWall::Add(PaneWindow* window)
{
    const int edge = 2, margin = window->GetPictureMargin(); // of the selected window, beside the picture
    auto* holder = new QWidget(this);
    holder->setProperty("bSelected", false);
    auto* layout = new QHBoxLayout(holder);
    layout->setContentsMargins(edge - 1, edge - margin, edge - 1, edge - margin);
    layout->addWidget(window);
    window->SetIndex(m_windows.size());
    window->SetDragOut(!qobject_cast<CStreamPlayWindowWithTask*>(window));
    window->SetTakesGroups(true);
    m_windows += window;
    Listen(window);
}

void CameraWall::Listen(PaneWindow* window)
{
    connect(window, &PaneWindow::SignalPlayWindowSelected, this, [=] { Select(window); });
    connect(window, &PaneWindow::SignalExchangePlayWindow, this, &CameraWall::Exchange);
    connect(window, &PaneWindow::SignalDropEvent, this, [=](QDropEvent* event) { OnDropped(window, *event); });
    connect(window, &PaneWindow::SignalUpdateLiveViewState, this, &CameraWall::liveViewChanged);
    connect(window, &PaneWindow::SignalLiveViewPlayWindowDoubleClick, this, [=](int x, int y, bool isZeroChannel) {
        if (isZeroChannel) window->ScaleZeroChannel(x, y);
        else Fill(!m_isFilled);
    });
    connect(window, &PaneWindow::signalGetMaximized, this,
        [this](bool* isFullScreen, bool*) { *isFullScreen = m_isFilled; });
    if (auto* many = qobject_cast<CStreamPlayWindow*>(window)) {
        connect(many, &CStreamPlayWindow::signalStreamChangedLiveView, this,
            [=](const std::string& cameraID) { window->StartPreview(cameraID, fittingStream, false); });
        connect(many, &PaneWindow::SignalUpdateLiveViewState, this, [this](const CLiveViewEvent& event) {
            if (event.GetState() == CLiveViewEvent::Playing) FollowLabels();
        });
    }
    connect(window, &PaneWindow::signalSetFisheyeInfo, this, [this](const FisheyeStateInfo& left) {
        m_fisheyes[{left.window, left.cameraID}] = left;
    });
    connect(window, &PaneWindow::signalGetFisheyeInfo, this, [this](FisheyeStateInfo& kept) {
        const auto found = m_fisheyes.find({kept.window, kept.cameraID});
        if (found != m_fisheyes.end()) kept = found->second;
    });
}

void CameraWall::Remove(int first)
{
    for (int place = first; place < m_windows.size(); ++place) {
        const std::string shown = m_windows[place]->GetWantedCamera();
        const kest7310::IElement* element = m_plugin->FindElement(shown);
        const int type = element ? element->GetType() : kest7310::CameraElement;
        const bool isTask = type != kest7310::CameraElement && type != kest7310::AudioElement;
        const bool isElsewhere = m_windows.size() == 1 && std::count(m_cameras.begin(), m_cameras.end(), shown);
        if (!isTask && !isElsewhere) m_cameras[size_t(place)] = shown;
    }
    StopFrom(first);
    if (m_windows.indexOf(m_selected) >= first) m_selected = nullptr;
    while (m_windows.size() > first) delete m_windows.takeLast()->parentWidget();
}

void CameraWall::StopFrom(int first)
{
    const QVector<PaneWindow*> windows = m_windows.mid(first);
    for (PaneWindow* window : windows) window->StopRecord();  // all close their files
    for (PaneWindow* window : windows) window->StopPreview(); // which this waits for
}

void CameraWall::Stop()
{
    StopFrom(0);
    m_cameras.fill({});
    if (m_isFilled) Fill(false); // else it opens again without tree and buttons
}

static QRect FindPlace(int place, int count, QSize wall) // the first of four is large, and the others stand below it
{
    const int columns = count == 4 ? 3 : qRound(std::sqrt(count)), rows = count == 4 ? 4 : columns;
    QRect cells(place % columns, place / columns, 1, 1);
    if (count == 4) cells = place ? QRect(place - 1, 3, 1, 1) : QRect(0, 0, 3, 3);
    const auto corner = [=](int column, int row) {
        return QPoint(wall.width() * column / columns, wall.height() * row / rows);
    };
    return {corner(cells.left(), cells.top()), corner(cells.right() + 1, cells.bottom() + 1) - QPoint(1, 1)};
}

void CameraWall::Arrange()
{
    for (int place = 0; place < m_windows.size(); ++place) {
        QWidget* holder = m_windows[place]->parentWidget();
        const bool isAlone = m_isFilled && m_windows[place] == m_selected;
        holder->setGeometry(isAlone ? rect() : FindPlace(place, m_windows.size(), size()));
        holder->setVisible(isAlone || !m_isFilled);
    }
}

void CameraWall::Exchange(int from, int to)
{
    std::swap(m_windows[from], m_windows[to]);
    for (const int place : {from, to}) m_windows[place]->SetIndex(place);
    Arrange();
}

void CameraWall::Fill(bool on)
{
    m_isFilled = on;
    Arrange();
    FollowLabels();
    emit filled(on);
}

void CameraWall::Select(PaneWindow* window)
{
    for (PaneWindow* each : {std::exchange(m_selected, window), window}) {
        if (!each) continue;
        each->parentWidget()->setProperty("bSelected", each == window);
        quorvex::Repolish(each->parentWidget());
    }
    m_isChosen = true;
    emit selected();
}

void CameraWall::Show(const std::string& elementID) { ShowIn(m_isChosen ? m_selected : FindFree(), elementID); }

PaneWindow* CameraWall::FindFree() const
{
    const auto free = std::find_if(
        m_windows.begin(), m_windows.end(), [](const PaneWindow* window) { return window->GetWantedCamera().empty(); });
    return free == m_windows.end() ? m_selected : *free;
}

void CameraWall::ShowIn(PaneWindow* window, const std::string& elementID)
{
    const kest7310::IElement* element = m_plugin->FindElement(elementID);
    const int type = element ? element->GetType() : kest7310::CameraElement;
    if (type == kest7310::AudioElement && m_windows.size() == 1) {
        SetCount(4);
        window = FindFree();
    } else if (type != kest7310::AudioElement && type != kest7310::CameraElement) {
        MakeWindows(1);
        window = m_selected;
    }
    const kest7310::IElement* shown = window->GetShownElement();
    if (shown && shown->GetID() == elementID) window->ReturnToLiveView(true);
    else window->StartPreview(elementID, fittingStream, false);
    emit window->SignalPlayWindowSelected(); // the focus stays where it is
    m_isChosen = false;
}

void CameraWall::ShowInTurns(PaneWindow& window, const std::string& groupID)
{
    std::vector<std::string> cameras;
    for (const kest7310::ICamera* camera : SimulatedSite::FindCameras(groupID)) cameras.push_back(camera->GetID());
    const std::vector<int> streams(cameras.size(), fittingStream);
    if (cameras.empty()) return;
    window.StartPreviewInWindow(cameras, streams, usualTurn);
}

void CameraWall::OnDropped(PaneWindow* window, const QDropEvent& event)
{
    const auto read = [&](const char* name) { return event.mimeData()->property(name).toString().toStdString(); };
    // Later: the window selects itself after the drop, and a task takes its place.
    QTimer::singleShot(0, this, [=, cameraID = read("CameraGUID"), groupID = read("GroupGUID")] {
        if (!m_windows.contains(window)) return;
        if (!cameraID.empty()) return ShowIn(window, cameraID);
        ShowInTurns(*window, groupID);
        m_isChosen = false;
    });
}

void CameraWall::FollowScale()
{
    const int mode = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetPictureScaleMode();
    for (PaneWindow* window : m_windows) window->SetDisplayScale(mode);
}

bool CameraWall::HasLabels()
{
    const QVariant setting = SimulatedSite::GetSetting(labelSetting);
    return !setting.isValid() || setting.toBool();
}

void CameraWall::FollowLabels()
{
    const bool haveRoom = m_isFilled || m_windows.size() <= 4; // else little is seen beside them
    for (PaneWindow* window : m_windows)
        if (auto* many = qobject_cast<CStreamPlayWindow*>(window)) many->ShowTargetLabels(haveRoom && HasLabels());
}
