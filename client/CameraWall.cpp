#include "CameraWall.h"
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PublicSignalManager.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "SimulatedSite.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include <QDropEvent>
#include <QHBoxLayout>
#include <QJsonArray>
#include <QJsonObject>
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

static CStreamPlayWindow* MakeWindow(CLiveViewControllerPlugin* plugin, QWidget* parent)
{
    using Live = CLiveViewMenuMgr;
    using Past = KestPlayWindow::PlaybackMenuParam;
    return new CStreamPlayWindow(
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
        plugin, nullptr, parent);
}

CameraWall::CameraWall(QWidget* parent) : QWidget(parent), m_plugin(std::make_unique<SitePlugin>())
{
    using Settings = KestPlayWindow::CPublicSignalManager;
    connect(KestGUIToolkit::CObjectSingleton<Settings>::Instance(), &Settings::SignalScaleTypeChanged, this,
        &CameraWall::FollowScale);
    SimulatedSite::ListenToSetting(labelSetting, this, [this] {
        for (CStreamPlayWindow* window : Windows()) window->ShowTargetLabels(HasLabels());
    });
}

CameraWall::~CameraWall() // while everything that they ask still lives
{
    Stop();
    for (CStreamPlayWindow* window : Windows()) delete window->parentWidget();
}

QVector<CStreamPlayWindow*> CameraWall::Windows() const
{
    QVector<CStreamPlayWindow*> windows;
    std::copy_if(m_windows.begin(), m_windows.end(), std::back_inserter(windows), [](auto* window) { return window; });
    return windows;
}

int CameraWall::FindPlace(int position) const
{
    if (position == 0) return m_first;
    return position <= m_first ? position - 1 : position;
}

QVector<CStreamPlayWindow*> CameraWall::Seen() const
{
    QVector<CStreamPlayWindow*> windows;
    for (int position = 0; position < m_count; ++position) windows += m_windows[size_t(FindPlace(position))];
    return windows;
}

void CameraWall::SetCount(int count)
{
    if (count == m_count) return;
    const auto selected = std::find(m_windows.begin(), m_windows.end(), m_selected);
    m_first = count > 4 ? 0 : int(selected - m_windows.begin());
    m_count = count;
    FollowCount();
}

void CameraWall::FollowCount()
{
    for (int position = 0; position < m_count; ++position) {
        CStreamPlayWindow*& window = m_windows[size_t(FindPlace(position))];
        if (!window) window = Make(FindPlace(position));
    }
    for (CStreamPlayWindow* window : Windows()) {
        window->SetLayoutWindowCount(m_count);
        window->SetDragOut(m_count > 1);
    }
    FollowScale();
    Arrange();
    emit windowsChanged();
    CStreamPlayWindow* selected = Seen().contains(m_selected) ? m_selected : Seen().first();
    const bool isStillChosen = m_isChosen && selected == m_selected;
    emit selected->SignalPlayWindowSelected();
    m_isChosen = isStillChosen;
    if (isVisible()) ShowWaiting();
}

CStreamPlayWindow* CameraWall::Make(int place)
{
    auto* holder = new QWidget(this);
    CStreamPlayWindow* window = MakeWindow(m_plugin.get(), holder); // else the style sheets are applied to it twice
    const int edge = 2 * quorvex::SizeFactor(), margin = window->GetPictureMargin(); // beside a selected picture
    holder->setProperty("bSelected", false);
    auto* layout = new QHBoxLayout(holder);
    layout->setContentsMargins(edge - 1, edge - margin, edge - 1, edge - margin);
    layout->addWidget(window);
    window->SetIndex(place);
    window->SetTakesGroups(true);
    Listen(window);
    return window;
}

void CameraWall::Listen(CStreamPlayWindow* window)
{
    connect(window, &PaneWindow::SignalPlayWindowSelected, this, [=] { Select(window); });
    connect(window, &PaneWindow::SignalExchangePlayWindow, this, &CameraWall::Exchange);
    connect(window, &PaneWindow::SignalDropEvent, this, [=](QDropEvent* event) { OnDropped(window, *event); });
    connect(window, &PaneWindow::SignalUpdateLiveViewState, this, [=](const CLiveViewEvent& event) {
        if (event.GetState() == CLiveViewEvent::Playing) window->ShowTargetLabels(HasLabels());
        emit changed();
        if (event.GetState() == CLiveViewEvent::Started && window == m_selected) emit selected(); // it has its turn
    });
    connect(window, &PaneWindow::SignalUpdatePlaybackSoundState, this, &CameraWall::changed);
    for (const auto seesOther : {&PaneWindow::SignalPlayTypeChanged, &PaneWindow::signalPlaybackResult})
        connect(window, seesOther, this, [=] {
            emit changed();
            if (window == m_selected) emit selected();
        });
    connect(window, &PaneWindow::SignalLiveViewPlayWindowDoubleClick, this, [=](int x, int y, bool isZeroChannel) {
        if (isZeroChannel) window->ScaleZeroChannel(x, y);
        else if (m_isFilled || !window->IsFree()) Fill(!m_isFilled);
    });
    connect(window, &PaneWindow::SignalPlayClosedByBtn, this, [this] {
        if (m_isFilled) Fill(false); // else nothing would be there but an empty window
    });
    connect(window, &PaneWindow::signalGetMaximized, this,
        [this](bool* isFullScreen, bool*) { *isFullScreen = m_isFilled; });
    connect(window, &PaneWindow::signalSetFisheyeInfo, this, [this](const FisheyeStateInfo& left) {
        m_fisheyes[{left.window, left.cameraID}] = left;
    });
    connect(window, &PaneWindow::signalGetFisheyeInfo, this, [this](FisheyeStateInfo& kept) {
        const auto found = m_fisheyes.find({kept.window, kept.cameraID});
        if (found != m_fisheyes.end()) kept = found->second;
    });
}

void CameraWall::Stop()
{
    for (size_t place = 0; place < places; ++place) m_waiting[place] = FindWanted(place);
    PaneWindow::StopAll(Windows());
    if (m_isFilled) Fill(false); // else it opens again without tree and buttons
}

static bool HasTurns(const PaneWindow& window) { return window.GetPreviewCycleQueue().size() > 1; }

static bool StartTurns(
    PaneWindow& window, const std::vector<std::string>& cameras, int seconds, int streamType = fittingStream)
{
    return window.StartTurns(cameras, std::vector<int>(cameras.size(), streamType), seconds);
}

static void Resume(PaneWindow& window, std::vector<std::string> cameras, const QJsonValue& turns)
{
    const int longest = 3600, lastStream = 10; // seconds; the highest number that devices know
    const int stream = turns["stream"].toInt(fittingStream);
    const std::string paused = turns["paused"].toString().toStdString();
    std::rotate(cameras.begin(), std::find(cameras.begin(), cameras.end(), paused), cameras.end());
    const bool isStarted = StartTurns(window, cameras, qBound(1, turns["seconds"].toInt(usualTurn), longest),
        stream >= 0 && stream <= lastStream ? stream : fittingStream);
    if (!isStarted || !turns["paused"].isString()) return;
    if (cameras.front() != paused) window.TemporaryPreview(paused, fittingStream); // it was there for one turn
    window.OnLiveViewActionTriggered(CLiveViewMenuMgr::PauseTurns, 0, 0);
}

void CameraWall::ShowWaiting()
{
    for (int position = 0; position < m_count; ++position) {
        const auto place = size_t(FindPlace(position));
        const QJsonValue waiting = std::exchange(m_waiting[place], {});
        std::vector<std::string> found;
        for (const QJsonValue& each : waiting.isObject() ? waiting["turns"].toArray() : QJsonArray{waiting})
            if (m_plugin->FindElement(each.toString().toStdString())) found.push_back(each.toString().toStdString());
        if (found.size() > 1) Resume(*m_windows[place], found, waiting);
        else if (!found.empty()) m_windows[place]->StartPreview(found.front(), fittingStream);
    }
}

QJsonValue CameraWall::FindWanted(size_t place) const
{
    const CStreamPlayWindow* window = m_windows[place];
    const std::string shown = window ? window->GetWantedCamera() : std::string();
    if (window && HasTurns(*window)) {
        QJsonArray turns;
        for (const kest7310::ICamera* camera : window->GetPreviewCycleQueue())
            turns << QString::fromStdString(camera->GetID());
        QJsonObject state{{"turns", turns}, {"seconds", window->GetCycleTime()}, {"stream", window->GetCycleStream()}};
        if (window->IsCyclePaused()) state["paused"] = QString::fromStdString(shown);
        return state;
    }
    if (!shown.empty()) return QString::fromStdString(shown);
    return m_waiting[place].isObject() ? m_waiting[place] : m_waiting[place].toString();
}

QJsonObject CameraWall::GetState() const
{
    QJsonArray shown;
    for (size_t place = 0; place < places; ++place) shown << FindWanted(place);
    return {{"windows", m_count}, {"first", m_first}, {"shown", shown}};
}

void CameraWall::Begin(const QJsonObject& state)
{
    const int count = state["windows"].toInt(), first = state["first"].toInt();
    const bool isLarge = count == 1 || count == 4;
    m_count = isLarge || count == 9 || count == 16 ? count : 1;
    m_first = isLarge && first > 0 && first < places ? first : 0;
    for (int place = 0; place < places; ++place) m_waiting[size_t(place)] = state["shown"].toArray()[place];
    FollowCount();
    SimulatedSite::ListenToAlarms(this, [this](const auto&... alarm) { // any window keeps them for later ones
        for (CStreamPlayWindow* window : Windows()) window->UpdateAlarmState(alarm...);
    });
}

static QRect FindArea(int position, int count, QSize wall) // the first of four is large, and the others stand below it
{
    const int columns = count == 4 ? 3 : qRound(std::sqrt(count)), rows = count == 4 ? 4 : columns;
    QRect cells(position % columns, position / columns, 1, 1);
    if (count == 4) cells = position ? QRect(position - 1, 3, 1, 1) : QRect(0, 0, 3, 3);
    const auto corner = [=](int column, int row) {
        return QPoint(wall.width() * column / columns, wall.height() * row / rows);
    };
    return {corner(cells.left(), cells.top()), corner(cells.right() + 1, cells.bottom() + 1) - QPoint(1, 1)};
}

void CameraWall::Arrange()
{
    const auto seen = m_isFilled ? QVector{m_selected} : Seen();
    for (CStreamPlayWindow* window : Windows())
        if (!seen.contains(window)) window->parentWidget()->hide();
    for (int position = 0; position < seen.size(); ++position) {
        seen[position]->parentWidget()->setGeometry(FindArea(position, seen.size(), size()));
        seen[position]->parentWidget()->show();
    }
}

void CameraWall::Exchange(int from, int to)
{
    std::swap(m_windows[size_t(from)], m_windows[size_t(to)]);
    for (const int place : {from, to}) m_windows[size_t(place)]->SetIndex(place);
    Arrange();
}

void CameraWall::Fill(bool on)
{
    m_isFilled = on;
    Arrange();
    emit filled(on);
}

void CameraWall::Select(CStreamPlayWindow* window)
{
    for (CStreamPlayWindow* each : {std::exchange(m_selected, window), window}) {
        if (!each) continue;
        each->parentWidget()->setProperty("bSelected", each == window);
        quorvex::Repolish(each->parentWidget());
    }
    m_isChosen = true;
    emit selected();
}

static bool Shows(const PaneWindow& window, const std::string& elementID)
{
    const kest7310::IElement* shown = window.GetShownElement();
    const bool isForAWhile = !window.GetPreviewCycleQueue().empty(); // it has its turn
    return shown && shown->GetID() == elementID && !isForAWhile;
}

void CameraWall::Show(const std::string& elementID) { ShowIn(FindRoom(elementID), elementID); }

CStreamPlayWindow* CameraWall::FindRoom(const std::string& elementID)
{
    const bool isMeant = m_isChosen && !m_selected->IsInUse() && !HasTurns(*m_selected);
    if (Shows(*m_selected, elementID) || isMeant || m_isFilled) return m_selected;
    const auto isThere = [&](const PaneWindow* window) {
        return window && Shows(*window, elementID) && !window->IsInstantPlaybacking();
    };
    const auto findLoss = [&](const PaneWindow* window) { return isThere(window) ? -1 : window->CountLoss(); };
    CStreamPlayWindow* best = m_selected;
    for (CStreamPlayWindow* window : Seen())
        if (findLoss(window) < findLoss(best)) best = window;
    if (isThere(best) || m_count > 4) return best;

    const auto findPlace = [](auto isGood) {
        int place = 0;
        while (place < places && !isGood(size_t(place))) ++place;
        return place;
    };
    // It is recorded unseen, or plays there while this picture is needed; else that goes on unseen for a free place.
    int place =
        findPlace([&](size_t at) { return isThere(m_windows[at]) && (m_windows[at]->IsInUse() || best->IsInUse()); });
    const QJsonValue nothing = QString();
    if (place == places && best->IsInUse()) place = findPlace([&](size_t at) { return FindWanted(at) == nothing; });
    if (place == places) return best;
    m_first = place;
    FollowCount();
    return m_windows[size_t(place)];
}

void CameraWall::ShowIn(CStreamPlayWindow* window, const std::string& elementID, bool isDropped)
{
    if (Shows(*window, elementID)) window->ReturnToLiveView();
    else if (!ShowAmongTurns(*window, elementID, isDropped)) window->StartPreview(elementID, fittingStream);
    emit window->SignalPlayWindowSelected(); // the focus stays where it is
    m_isChosen = false;
}

// False: there are no turns, or it can have none.
bool CameraWall::ShowAmongTurns(CStreamPlayWindow& window, const std::string& elementID, bool stays)
{
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(m_plugin->FindElement(elementID));
    if (!camera || !HasTurns(window)) return false;
    const bool isDone = stays
        ? window.InsertCycleCamera(elementID, window.GetCycleStream()) || window.IsCameraInCycle(elementID)
        : window.TemporaryPreview(elementID, fittingStream);
    if (isDone && !stays) window.ReturnToLiveView(); // it may have been there already
    const QString text = stays ? tr("%1 takes turns here, too") : tr("%1 is shown for one turn");
    if (isDone) KestPlayWindow::ShowInfo(&window, text.arg(KestPlayWindow::PlainText(camera->GetName())));
    return true;
}

void CameraWall::ShowPast(kest7310::ICamera& camera, time_t time)
{
    CStreamPlayWindow* window = FindRoom(camera.GetID());
    window->StartPlaybackFrom(&camera, QDateTime::fromSecsSinceEpoch(time));
    emit window->SignalPlayWindowSelected();
}

void CameraWall::ShowInTurns(CStreamPlayWindow& window, const std::string& groupID)
{
    std::vector<std::string> cameras;
    for (const kest7310::ICamera* camera : SimulatedSite::FindCameras(groupID)) cameras.push_back(camera->GetID());
    if (cameras.empty() || !StartTurns(window, cameras, usualTurn) || cameras.size() == 1) return;
    const auto turns = window.GetPreviewCycleQueue(); // of those that the user may see
    const auto seen = std::count_if(turns.begin(), turns.end(), [](const auto* camera) { return camera->IsOnline(); });
    const QString all = QString::number(cameras.size());
    KestPlayWindow::ShowInfo(&window,
        tr("%1 cameras take turns here, each for %2 seconds\nTo end it, close the picture")
            .arg(size_t(seen) == cameras.size() ? all : tr("%1 of %2").arg(seen).arg(all))
            .arg(usualTurn));
}

void CameraWall::OnDropped(CStreamPlayWindow* window, const QDropEvent& event)
{
    const auto read = [&](const char* name) { return event.mimeData()->property(name).toString().toStdString(); };
    // Later: the window selects itself after the drop.
    QTimer::singleShot(0, this, [=, cameraID = read("CameraGUID"), groupID = read("GroupGUID")] {
        if (!cameraID.empty()) return ShowIn(window, cameraID, true);
        ShowInTurns(*window, groupID);
        m_isChosen = false;
    });
}

void CameraWall::FollowScale()
{
    const int mode = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetPictureScaleMode();
    for (CStreamPlayWindow* window : Windows()) window->SetDisplayScale(mode);
}

bool CameraWall::HasLabels()
{
    const QVariant setting = SimulatedSite::GetSetting(labelSetting);
    return !setting.isValid() || setting.toBool();
}
