/*
 * Switches the lower bar of a play window between live buttons and those for recordings with their
 * time line. SetPlayType makes the recorded half at its first use, and ShowParts then decides what
 * is visible and reports the height. Layout events that follow lead to ShowPicture, which cuts the
 * bar down to its buttons. The playback controller's signals fill the time line and move it along.
 */
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/PublicSignalManager.h"
#include "PlayWindow/VideoSheet.h"
#include "ui/LiveView/LiveViewMenuMgr.h"
#include "ui/LiveView/StreamPlayToolBar.h"
#include "ui/Playback/LineClicks.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/ShowFound.h"
#include <QEvent>
#include <QVBoxLayout>

namespace KestPlayWindow {

using Bar = CStreamPlayStateBarSupportTimeSlider;
using Slider = KestGUIToolkit::CMultiTimeSlider;
using Player = CInstantPlaybackController;

static const int oneHour = 13; // span of the time line

CStreamPlayStateBarSupportTimeSlider::CStreamPlayStateBarSupportTimeSlider(
    CLiveViewMenuMgr* liveMenu, CPlaybackMenuManager* playbackMenu, QWidget* parent, bool hasTimeLine)
    : QFrame(parent), m_playbackMenu(playbackMenu), m_hasTimeLine(hasTimeLine), m_layout(new QVBoxLayout(this))
{
    setStyleSheet(VideoSheet());
    m_layout->setContentsMargins(0, 0, 0, 0);
    m_layout->setSpacing(0);
    m_tools[LiveView] = MakeToolBar(CStreamPlayToolBar::Live, liveMenu);
    connect(KestGUIToolkit::CObjectSingleton<CPublicSignalManager>::Instance(),
        &CPublicSignalManager::SignalEnablePlayWindowToolBarChanged, this, &Bar::ShowParts);
    hide();
}

CStreamPlayToolBar* CStreamPlayStateBarSupportTimeSlider::MakeToolBar(int picture, CBasePlayWndMenu* menu)
{
    auto* tools = new CStreamPlayToolBar(CStreamPlayToolBar::Picture(picture), menu, this);
    tools->setFixedHeight(24);
    tools->ensurePolished(); // on large screens the sheet has another height
    m_layout->addWidget(tools);
    connect(tools, &CStreamPlayToolBar::SignalToolButtonPressed, this, &Bar::SignalToolButtonPressed);
    connect(tools, &CStreamPlayToolBar::signalHideToolBarAndTopWidget, this, &Bar::SignalHideToolBarAndTopWidget);
    return tools;
}

// Runs once, from SetPlayType, so the slots that use m_timeLine are connected only when it exists.
// The line goes to index 0 to stand above both tool bars.
void CStreamPlayStateBarSupportTimeSlider::MakeTimeLine(Player& player)
{
    m_timeLine = new Slider(this, true);
    m_timeLine->SetShowSimplifyMode();
    m_timeLine->SetSpanType(oneHour);
    m_timeLine->setFixedHeight(m_timeLine->GetHintHeight());
    m_timeLine->ensurePolished(); // as the tools
    m_timeLine->CloseSynTime();
    m_timeLine->installEventFilter(this);
    m_layout->insertWidget(0, m_timeLine);
    new LineClicks(*m_timeLine, player, m_playbackMenu);
    connect(&player, &Player::SignalUpdateOSDTime, this, &Bar::OnUpdateTimeSlider);
    // The next playback may be far from this one on the line, so its first time centres the line
    // again.
    connect(&player, &Player::SignalPlaybackStopped, this, [this] { m_isCentred = false; });
    connect(&player, &Player::SignalSearchFileSucc, this, &Bar::OnPhasePlaybackFile);
    connect(&player, &Player::SignalMomentsChanged, m_timeLine, [&] { ShowFound(*m_timeLine, player); });
    // The search may have succeeded before the connections above were made, so its result is
    // fetched here as well.
    OnPhasePlaybackFile();
}

void CStreamPlayStateBarSupportTimeSlider::SetPlayType(int playType)
{
    if (m_isFrozen) return;
    const bool isUnfolded = playType == Fisheye;
    // Only a step into or out of Fisheye changes the buttons of the live tool bar: from 2 to 0
    // they are replaced, from 0 to 1 they stay. SetPicture leaves no buttons, hence the
    // configuration right after it.
    if ((std::exchange(m_playType, playType) == Fisheye) != isUnfolded) {
        m_tools[0]->SetPicture(isUnfolded ? CStreamPlayToolBar::Unfolded : CStreamPlayToolBar::Live);
        m_tools[0]->SetToolbarConfig(m_config);
    }
    if (playType == InstantPlayback && !m_tools[InstantPlayback]) {
        m_tools[InstantPlayback] = MakeToolBar(CStreamPlayToolBar::Recorded, m_playbackMenu);
        m_tools[InstantPlayback]->SetToolbarConfig(m_config);
        if (m_hasTimeLine) MakeTimeLine(*m_playbackMenu->GetPlaybackController());
    }
    ShowParts();
}

void CStreamPlayStateBarSupportTimeSlider::SetHasPicture(bool hasPicture)
{
    if (std::exchange(m_hasPicture, hasPicture) != hasPicture) ShowParts();
}

void CStreamPlayStateBarSupportTimeSlider::ShowParts()
{
    const auto* settings = Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetVideoSystemConfig();
    const bool hasTools = settings && settings->IsPlayWindowToolBarEnabled();
    CStreamPlayToolBar &live = *m_tools[LiveView], *recorded = m_tools[InstantPlayback];
    // This comes before IsEmpty is asked, since its answer depends on whether the tools are on.
    // With the tools switched off, the live bar still stays for buttons on its left side.
    live.ShowTools(hasTools && m_hasPicture);
    live.setVisible(m_playType != InstantPlayback && (hasTools || !live.IsEmpty()));
    if (recorded) recorded->setVisible(m_playType == InstantPlayback && hasTools);
    if (m_timeLine) m_timeLine->setVisible(m_playType == InstantPlayback);
    emit SignalChangedToolBarHeight(sizeHint().height());
}

void CStreamPlayStateBarSupportTimeSlider::ShowPicture()
{
    const CStreamPlayToolBar& tools = *m_tools[ToolsOf(m_playType)];
    const bool hasLine = m_timeLine && !m_timeLine->isHidden();
    // An empty region takes the mask away, so with the time line the whole bar is visible.
    // FindUsed answers in coordinates of the tool bar, which are moved to those of this widget.
    setMask(hasLine ? QRegion() : tools.FindUsed().translated(tools.pos()));
}

void CStreamPlayStateBarSupportTimeSlider::SetToolbarConfig(const kest7310::ToolbarStruct& config)
{
    m_config = config;
    for (CStreamPlayToolBar* tools : m_tools)
        if (tools) tools->SetToolbarConfig(config);
}

// Only plain live view can be empty; the other two types count as filled whatever their buttons
// are.
bool CStreamPlayStateBarSupportTimeSlider::IsEmpty() const { return m_playType == LiveView && m_tools[0]->IsEmpty(); }
bool CStreamPlayStateBarSupportTimeSlider::IsMouseEnterExtend() const
{
    return m_tools[ToolsOf(m_playType)]->IsMouseEnterExtend();
}
bool CStreamPlayStateBarSupportTimeSlider::IsExtended() const { return m_tools[ToolsOf(m_playType)]->IsExtended(); }

void CStreamPlayStateBarSupportTimeSlider::OnPhasePlaybackFile()
{
    const Player& player = *m_playbackMenu->GetPlaybackController();
    time_t begin = 0, end = 0;
    // Cleared first, so that nothing of an earlier search remains when there is no time range.
    m_timeLine->ClearTime(0);
    if (!player.GetFileTimeRange(begin, end)) return;
    m_timeLine->Reset();
    // The end is taken as exclusive: a recording that ends at midnight as 2 March begins ends at
    // 23:59:59 on 1 March, and the line doesn't get an empty day.
    m_timeLine->SetTimeRange(
        QDateTime::fromSecsSinceEpoch(begin).date(), QDateTime::fromSecsSinceEpoch(end - 1).date());
    m_timeLine->SetSpanType(oneHour);
    ShowFound(*m_timeLine, player);
    m_isCentred = false;
    if (player.GetPlace() != -1) OnUpdateTimeSlider(player.GetPlace()); // it may have ended before somebody looks
}

void CStreamPlayStateBarSupportTimeSlider::OnUpdateTimeSlider(time_t tmPlay)
{
    // The last argument is true for the first time after a reset of m_isCentred and false for
    // later ones, so the line isn't centred again at each update.
    m_timeLine->SetPlayTime(0, uint32_t(tmPlay), !std::exchange(m_isCentred, true));
}

bool CStreamPlayStateBarSupportTimeSlider::event(QEvent* event)
{
    const bool isDone = QFrame::event(event);
    const auto type = event->type();
    // After each of these the buttons may stand elsewhere or be shown differently, so the mask is
    // taken anew.
    if (type == QEvent::Resize || type == QEvent::Show || type == QEvent::LayoutRequest) ShowPicture();
    return isDone;
}

bool CStreamPlayStateBarSupportTimeSlider::eventFilter(QObject*, QEvent* event)
{
    // A receiver of the signal may delete the bar, and the time line with it. The local pointer is
    // null then, and returning true keeps the event from going on to the deleted line.
    const QPointer<QObject> self = this;
    if (event->type() == QEvent::MouseButtonPress) emit SignalToolButtonPressed();
    return !self;
}

} // namespace KestPlayWindow
