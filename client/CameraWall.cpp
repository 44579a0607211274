/*
 * Lays out the play windows that PageWindows keeps, either as a grid or with the selected one over
 * the whole wall. PageWindows gets its windows from Make and says through its signals when others
 * are seen, upon which Arrange places them. Listen joins each window to the wall: it passes on
 * what changed, answers the window's questions and keeps fisheye states. Only Fill changes
 * m_isFilled, so that layout, flag and signal stay together.
 */
#include "CameraWall.h"
#include "SimulatedSite.h"
#include <cmath>

using domeview::FisheyeStateInfo;
using KestPlayWindow::CLiveViewEvent;

CStreamPlayWindow* CameraWall::Make(CLiveViewControllerPlugin* site)
{
    using Live = CLiveViewMenuMgr;
    using Past = KestPlayWindow::PlaybackMenuParam;
    // The last argument gives each window a plain widget of its own as parent. Arrange moves,
    // shows and hides that parent rather than the play window, and the destructor deletes it.
    auto* window = new CStreamPlayWindow(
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
        site, nullptr, new QWidget(this));
    window->SetTakesGroups(true);
    Listen(window);
    return window;
}

// The first of one or four is whichever the user wants.
static QVector<int> FindSeen(const PageTraits&, int count, int place)
{
    QVector<int> seen;
    // With up to four windows the given place comes first and the others follow from 0: count 4
    // and place 6 give 6, 0, 1, 2. With 9 or 16 the place is ignored.
    if (count <= 4) seen += place;
    for (int next = 0; seen.size() < count; ++next)
        if (!seen.contains(next)) seen += next;
    return seen;
}

static const PageTraits traits{16, false, FindSeen};

CameraWall::CameraWall(QWidget* parent)
    : QWidget(parent), m_page(this, traits, [this](int, auto* site) { return Make(site); })
{
    connect(&m_page, &PageWindows::selected, this, &CameraWall::selected);
    connect(&m_page, &PageWindows::arranged, this, [this] {
        const int count = Seen().size();
        // Windows that are not seen are told as well, so they have the right count when their turn
        // comes.
        for (CStreamPlayWindow* window : Windows()) {
            window->SetLayoutWindowCount(count);
            window->SetDragOut(count > 1);
        }
        Arrange();
        emit windowsChanged();
    });
    connect(&m_page, &PageWindows::dropped, this, [this](auto* window, const auto& cameraID, const auto& groupID) {
        if (!cameraID.empty()) return m_page.ShowIn(window, cameraID);
        // A drop without a camera is taken as a group, whose cameras then take turns in the
        // window.
        std::vector<std::string> cameras;
        for (const kest7310::ICamera* camera : SimulatedSite::FindCameras(groupID)) cameras.push_back(camera->GetID());
        m_page.ShowTurns(window, cameras);
    });
    SimulatedSite::ListenToSetting(labelSetting, this, [this] {
        for (CStreamPlayWindow* window : Windows()) window->ShowTargetLabels(HasLabels());
    });
}

CameraWall::~CameraWall() // while everything that they ask still lives
{
    Stop();
    // Deleting the parent deletes the play window in it. Left to QWidget, this would happen only
    // after m_page and m_fisheyes are destroyed, as members go before the base class.
    for (CStreamPlayWindow* window : Windows()) delete window->parentWidget();
}

void CameraWall::SetCount(int count)
{
    if (count != Seen().size()) m_page.SetCount(count);
}

void CameraWall::Listen(CStreamPlayWindow* window)
{
    connect(window, &PaneWindow::SignalUpdateLiveViewState, this, [=](const CLiveViewEvent& event) {
        if (event.GetState() == CLiveViewEvent::Playing) window->ShowTargetLabels(HasLabels());
        emit changed();
        if (event.GetState() == CLiveViewEvent::Started && window == Selected()) emit selected(); // it has its turn
    });
    connect(window, &PaneWindow::SignalUpdatePlaybackSoundState, this, &CameraWall::changed);
    for (const auto seesOther : {&PaneWindow::SignalPlayTypeChanged, &PaneWindow::signalPlaybackResult})
        connect(window, seesOther, this, [=] {
            emit changed();
            if (window == Selected()) emit selected();
        });
    connect(window, &PaneWindow::SignalLiveViewPlayWindowDoubleClick, this, [=](int x, int y, bool isZeroChannel) {
        // A double click on a zero channel stays within the window. Otherwise it fills the wall or
        // undoes that; a free window can't fill the wall, but a filled wall can be left from any
        // window. Fill takes the selected window, not the one clicked.
        if (isZeroChannel) window->ScaleZeroChannel(x, y);
        else if (m_isFilled || !window->IsFree()) Fill(!m_isFilled);
    });
    connect(window, &PaneWindow::SignalPlayClosedByBtn, this, [this] {
        if (m_isFilled) Fill(false); // else nothing would be there but an empty window
    });
    // The answer is written through the pointer while the signal is being emitted, so this must
    // stay a direct connection.
    connect(window, &PaneWindow::signalGetMaximized, this,
        [this](bool* isFullScreen, bool*) { *isFullScreen = m_isFilled; });
    connect(window, &PaneWindow::signalSetFisheyeInfo, this, [this](const FisheyeStateInfo& left) {
        m_fisheyes[{left.window, left.cameraID}] = left;
    });
    connect(window, &PaneWindow::signalGetFisheyeInfo, this, [this](FisheyeStateInfo& kept) {
        const auto found = m_fisheyes.find({kept.window, kept.cameraID});
        // If this place has no state for this camera, the sender's own values stay as they are.
        if (found != m_fisheyes.end()) kept = found->second;
    });
}

void CameraWall::Stop()
{
    m_page.Stop();
    if (m_isFilled) Fill(false); // else it opens again without tree and buttons
}

void CameraWall::Begin(const QJsonObject& state)
{
    const int count = state["windows"].toInt();
    m_page.SetState(state);
    // An empty state gives a count of 0, which is not in the list and so becomes 1, and a first
    // place of 0. A first place out of range is moved to the nearest valid one.
    m_page.SetCount(
        QVector{1, 4, 9, 16}.contains(count) ? count : 1, qBound(0, state["first"].toInt(), traits.places - 1));
    SimulatedSite::ListenToAlarms(this, [this](const auto&... alarm) { // any window keeps them for later ones
        for (CStreamPlayWindow* window : Windows()) window->UpdateAlarmState(alarm...);
    });
}

static QRect FindArea(int position, int count, QSize wall) // the first of four is large, and the others stand below it
{
    // Nine windows make 3 columns and 3 rows, so position 5 is column 2, row 1. Four windows use 3
    // columns and 4 rows: the first covers 3 by 3 cells, the others one cell each in the last row.
    const int columns = count == 4 ? 3 : qRound(std::sqrt(count)), rows = count == 4 ? 4 : columns;
    QRect cells(position % columns, position / columns, 1, 1);
    if (count == 4) cells = position ? QRect(position - 1, 3, 1, 1) : QRect(0, 0, 3, 3);
    // It multiplies before it divides, so neighbours share an edge and no pixels are left over: a
    // wall 1000 wide has its edges at 0, 333, 666 and 1000.
    const auto corner = [=](int column, int row) {
        return QPoint(wall.width() * column / columns, wall.height() * row / rows);
    };
    // QRect counts its bottom right point as inside, hence one pixel less than the corner of the
    // next cell.
    return {corner(cells.left(), cells.top()), corner(cells.right() + 1, cells.bottom() + 1) - QPoint(1, 1)};
}

void CameraWall::Arrange()
{
    // A filled wall is laid out as a count of one, for which FindArea returns the whole wall.
    const auto seen = m_isFilled ? QVector{Selected()} : Seen();
    for (CStreamPlayWindow* window : Windows())
        if (!seen.contains(window)) window->parentWidget()->hide();
    for (int position = 0; position < seen.size(); ++position) {
        seen[position]->parentWidget()->setGeometry(FindArea(position, seen.size(), size()));
        seen[position]->parentWidget()->show();
    }
}

void CameraWall::Fill(bool on)
{
    // Arrange reads the flag, so it is set first; listeners hear of it when the layout is done.
    m_isFilled = on;
    Arrange();
    emit filled(on);
}

void CameraWall::ShowPast(kest7310::ICamera& camera, time_t time)
{
    PaneWindow* window = m_page.FindRoom(camera.GetID(), PageWindows::For::Past);
    window->StartPlaybackFrom(&camera, QDateTime::fromSecsSinceEpoch(time));
    m_page.Select(window);
}

bool CameraWall::HasLabels()
{
    const QVariant setting = SimulatedSite::GetSetting(labelSetting);
    // Labels are shown until the user has chosen otherwise.
    return !setting.isValid() || setting.toBool();
}
