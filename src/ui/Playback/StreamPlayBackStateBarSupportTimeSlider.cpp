/*
 * Joins a bar of buttons and a time line to one player. Clicks go to the player, and its signals
 * bring the bar up to date: OnUpdatePlayBtnState sets the buttons, speed and sound,
 * OnUpdateTimeSlider the place, OnPhasePlaybackFile and ShowAll the records. The records of the
 * latest search are kept in m_found, those of searches before it in m_earlier, so that the line
 * can show them together. Without a player the bar still stands, with its play buttons disabled.
 */
#include "ui/Playback/StreamPlayBackStateBarSupportTimeSlider.h"
#include "KestGUIToolkit/Action.h"
#include "PlayWindow/ScreenClass.h"
#include "ui/Playback/BasePlaybackDisplayWnd.h"
#include "ui/Playback/LineClicks.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/ShowFound.h"
#include "ui_PlaybackToolAndTimeSlider.h"

namespace KestPlayWindow {

using Slider = KestGUIToolkit::CMultiTimeSlider;
using Bar = CStreamPlayBackStateBarSupportTimeSlider;
using Player = CInstantPlaybackController;

static const int wholeDay = 9, halfAnHour = 14; // spans of the time line

// The window may be null or have a controller of another kind; m_controller is null then, and
// Drive isn't called.
CStreamPlayBackStateBarSupportTimeSlider::CStreamPlayBackStateBarSupportTimeSlider(
    const CBasePlayDisplayWnd* window, bool, QWidget* parent)
    : QFrame(parent), m_ui(std::make_unique<Ui_CPlaybackToolAndTimeSlider>()),
      m_controller(window ? qobject_cast<CInstantPlaybackController*>(window->GetPlaybackController()) : nullptr)
{
    m_ui->setupUi(this);
    setFixedHeight(60);
    for (const auto& [text, seconds] :
        {std::pair("10s", 10u), {"30s", 30u}, {"60s", 60u}, {"5min", 300u}, {"15min", 900u}})
        m_ui->m_pComboBox->AddItem(text, text, seconds);
    SelectPlaybackTime(30);
    // Hidden until they are wanted: SetPlaybackTimeVisible and SetFullScreenButtonVisible, for
    // example, show theirs, and the search button waits for a playback.
    for (QWidget* unasked : std::initializer_list<QWidget*>{m_ui->m_pComboBox, m_ui->m_pGoToTimeBtn,
             m_ui->m_pOstraSearchBtn, m_ui->m_pPictureZoomBtn, m_ui->m_pSnapshotBtn, m_ui->m_pFullScreenBtn})
        unasked->hide();
    Slider* line = m_ui->m_pMultiTimeSlider;
    line->SetCalendarHide(true);
    line->setZoomBtnVisible(false); // the bar has its own
    line->setFixedHeight(25);

    connect(m_ui->m_pZoonOutBtn, &QPushButton::clicked, line, &Slider::OnSlotZoomIn); // its name is mistaken
    connect(m_ui->m_pZoonInBtn, &QPushButton::clicked, line, &Slider::OnSlotZoomOut); // this one's, too
    connect(m_ui->m_pOstraSearchBtn, &QPushButton::clicked, this, &Bar::SignalClickedOstraSearch);
    connect(m_ui->m_pFullScreenBtn, &QPushButton::clicked, this, &Bar::SignalClickedFullScreen);
    connect(m_ui->m_pComboBox, QOverload<int>::of(&QComboBox::currentIndexChanged), this,
        [this](int index) { emit SignalPlaybackTimeChanged(m_ui->m_pComboBox->itemData(index).toUInt()); });
    connect(line, &Slider::SignalCutTimeChanged, this, &Bar::SignalCutTimeChanged);
    const auto* recorded = qobject_cast<const CBasePlaybackDisplayWnd*>(window);
    // A window of another kind has no menu to give. LineClicks takes null for it, and then doesn't
    // ask for a time.
    if (m_controller) Drive(*m_controller, recorded ? recorded->GetPlayWndMenu() : nullptr);
    // Run once by hand, since without a player no signal would ever disable the buttons.
    OnUpdatePlayBtnState();
}

void CStreamPlayBackStateBarSupportTimeSlider::Drive(Player& player, CPlaybackMenuManager* menu)
{
    const auto onClick = [&player](const QPushButton* button, auto act) {
        // The player is the context of the connection, which ends with it: the lambdas below hold
        // a reference to the player and aren't called after it has gone.
        connect(button, &QPushButton::clicked, &player, act);
    };
    onClick(m_ui->m_pSequenceBtn, [&player] { player.PlayOrPause(false); });
    onClick(m_ui->m_pReverseBtn, [&player] { player.PlayOrPause(true); });
    onClick(m_ui->m_pFrameBtn, [&player] { player.Step(false); });
    onClick(m_ui->m_pRevFrameBtn, [&player] { player.Step(true); });
    onClick(m_ui->m_pStopBtn, &CBaseCameraPlaybackController::StopPlayback); // it keeps the records
    onClick(m_ui->m_pSpeedDownBtn, &Player::Slow);
    onClick(m_ui->m_pSpeedUpBtn, &Player::Fast);
    connect(m_ui->m_pVoiceBtn, &KestGUIToolkit::CVolumeButton::SignalSoundOpened, &player,
        [&player](bool isOpened) { isOpened ? void(player.OpenSound()) : player.CloseSound(); });
    connect(m_ui->m_pVoiceBtn, &KestGUIToolkit::CVolumeButton::SignalVolumeValueChanged, &player, &Player::SetVolume);
    // Belongs to the time line, which is its parent and deletes it.
    new LineClicks(*m_ui->m_pMultiTimeSlider, player, menu);

    connect(&player, &Player::SignalSearchFileSucc, this, &Bar::OnPhasePlaybackFile);
    connect(&player, &Player::SignalMomentsChanged, this, &Bar::ShowAll);
    connect(&player, &Player::SignalUpdateOSDTime, this, &Bar::OnUpdateTimeSlider);
    connect(&player, &Player::SignalPlaybackStopped, this, [this, &player] {
        // A place of -1 is none, and the line stays where it is.
        if (player.GetPlace() != -1) OnUpdateTimeSlider(player.GetPlace()); // it goes on from there
    });
    connect(&player, &Player::SignalPlayStateChanged, this, &Bar::OnUpdatePlayBtnState);
    connect(&player, &Player::SignalPlaybackEvent, this, &Bar::OnUpdatePlayBtnState); // speed and sound
}

CStreamPlayBackStateBarSupportTimeSlider::~CStreamPlayBackStateBarSupportTimeSlider() = default;

void CStreamPlayBackStateBarSupportTimeSlider::SetStartTime(const QDateTime& time)
{
    if (!m_controller) return;
    m_controller->SetPlayTime(time.toSecsSinceEpoch());
    // During a playback the time is kept as well, and OnUpdatePlayBtnState sets it once more when
    // the playback is over. Otherwise there is nothing left to do later, and m_start is emptied.
    m_start = m_controller->IsPlaybacking() ? time : QDateTime();
}

void CStreamPlayBackStateBarSupportTimeSlider::AddCutTime(const QDateTime& begin, const QDateTime& end)
{
    m_ui->m_pMultiTimeSlider->AddCutTime(begin, end);
}
void CStreamPlayBackStateBarSupportTimeSlider::SetPlaybackTimeVisible(bool visible)
{
    m_ui->m_pComboBox->setVisible(visible);
}
void CStreamPlayBackStateBarSupportTimeSlider::SetFullScreenButtonVisible(bool visible)
{
    m_ui->m_pFullScreenBtn->setVisible(visible);
}

void CStreamPlayBackStateBarSupportTimeSlider::SelectPlaybackTime(uint seconds)
{
    // SignalPlaybackTimeChanged is for choices of the user, so a choice made by code is kept
    // quiet. A number that isn't in the list, such as 45, isn't found, and with index -1 nothing
    // is selected.
    const QSignalBlocker blocker(m_ui->m_pComboBox);
    m_ui->m_pComboBox->setCurrentIndex(m_ui->m_pComboBox->findData(seconds));
}

void CStreamPlayBackStateBarSupportTimeSlider::SetSpeedControlsVisible(bool visible)
{
    for (QWidget* control : std::initializer_list<QWidget*>{m_ui->m_pRevFrameBtn, m_ui->m_pFrameBtn,
             m_ui->m_pReverseBtn, m_ui->m_pSpeedDownBtn, m_ui->m_pSpeedLabel, m_ui->m_pSpeedUpBtn})
        control->setVisible(visible);
}

void CStreamPlayBackStateBarSupportTimeSlider::SetOstraSearchVisible(bool visible)
{
    // Only notes the offer. The button itself appears in OnUpdatePlayBtnState, when something is
    // played and the player lets the search be seen.
    m_isSearchOffered = visible;
    QSizePolicy policy = m_ui->m_pOstraSearchBtn->sizePolicy();
    policy.setRetainSizeWhenHidden(visible); // the buttons beside it stay where they are
    m_ui->m_pOstraSearchBtn->setSizePolicy(policy);
}

void CStreamPlayBackStateBarSupportTimeSlider::AddPictureTools(CPlaybackMenuManager& menu)
{
    const auto add = [&menu](QToolButton* button, int entry, int icon, const char* iconOn = nullptr) {
        // An entry that the menu doesn't offer leaves its button unconnected and hidden, as the
        // constructor left it.
        if (auto* action = qobject_cast<KestGUIToolkit::CAction*>(menu.FindEntry(entry)))
            HangOn(button, action, icon, iconOn);
        TakeDoubleClickForOne(button);
    };
    add(m_ui->m_pPictureZoomBtn, PlaybackMenuParam::DigitalZoom, 172, "EZoom_sli");
    add(m_ui->m_pSnapshotBtn, PlaybackMenuParam::Screenshot, 177);
    // This one doesn't hang on its entry, which needs a picture: it also starts the playback, as the time line does.
    QToolButton* goTo = m_ui->m_pGoToTimeBtn;
    const QAction* entry = menu.FindEntry(PlaybackMenuParam::AccuratePositioning);
    goTo->setVisible(entry);
    if (!entry) return;
    goTo->setIcon(FindIcon(154));
    goTo->setToolTip(entry->toolTip());
    // The rectangle of the button on the screen tells the page where to open. With the menu as the
    // context, clicks end with the menu.
    connect(goTo, &QToolButton::clicked, &menu, [=, &menu] { menu.AskForTime({goTo->mapToGlobal({}), goTo->size()}); });
}

void CStreamPlayBackStateBarSupportTimeSlider::ResetBar()
{
    const QPointer<QObject> self = this;
    if (m_controller) m_controller->Clear();
    // Clearing the player may end in the deletion of this bar, so its members are touched only
    // after this question.
    if (!self) return;
    m_found.clear();
    m_earlier.clear();
    m_ui->m_pMultiTimeSlider->ClearTime(0);
    m_ui->m_pMultiTimeSlider->Reset();
}

void CStreamPlayBackStateBarSupportTimeSlider::OnUpdateTimeSlider(time_t tmPlay)
{
    // The line takes the time in 32 bits without a sign, which is enough until 2106.
    m_ui->m_pMultiTimeSlider->SetPlayTime(0, uint32_t(tmPlay), false);
    m_ui->m_pMultiTimeSlider->SetCurrentTime(QDateTime::fromSecsSinceEpoch(tmPlay));
}

void CStreamPlayBackStateBarSupportTimeSlider::ShowAll()
{
    ShowFound(*m_ui->m_pMultiTimeSlider, *m_controller);
    // Has to come after ShowFound, which empties the row first: the other way round the earlier
    // records would be lost.
    m_ui->m_pMultiTimeSlider->AddTime(m_earlier, 0);
}

void CStreamPlayBackStateBarSupportTimeSlider::OnPhasePlaybackFile()
{
    time_t begin = 0, end = 0;
    // A search without a range changes nothing on the line.
    if (!m_controller->GetFileTimeRange(begin, end)) return;
    const auto isFoundAgain = [=](const CParsePlaybackFile::Segment& each) {
        // Overlap with the new range, whose end is outside it. For 1000 to 2000, a segment from
        // 900 to 1001 goes, while one that ends at 1000 or begins at 2000 stays.
        return each.begin.toSecsSinceEpoch() < end && each.end.toSecsSinceEpoch() > begin;
    };
    // The last search joins the earlier ones and the new one takes its place. What lies in the new
    // range is then dropped from the earlier ones, or it would be on the line twice.
    m_earlier += std::exchange(m_found, CParsePlaybackFile::GetSegments(m_controller->GetFiles()));
    m_earlier.erase(std::remove_if(m_earlier.begin(), m_earlier.end(), isFoundAgain), m_earlier.end());
    // Here the line shows one search at a time, so nothing earlier is kept.
    if (m_resetsSpan) m_earlier.clear();
    Slider* line = m_ui->m_pMultiTimeSlider;
    // One second is taken off the end, so that records up to midnight don't count for the next day
    // as well.
    const QPair<QDate, QDate> days(
        QDateTime::fromSecsSinceEpoch(begin).date(), QDateTime::fromSecsSinceEpoch(end - 1).date());
    const bool isSameDay = std::exchange(m_days, days) == days; // then what the user looks at stays
    if (!m_resetsSpan) line->ResetByMode(halfAnHour);
    else if (!isSameDay) line->ResetSpanMode(wholeDay);
    if (m_resetsSpan) line->Reset();
    line->SetTimeRange(days.first, days.second);
    ShowAll();
    line->SetCurrentTime(QDateTime::fromSecsSinceEpoch(m_controller->GetPlace()));
}

void CStreamPlayBackStateBarSupportTimeSlider::OnUpdatePlayBtnState()
{
    using Menu = PlaybackMenuParam;
    const Player* player = m_controller;
    // m_start is emptied before the call: when the player signals a new state from within it, this
    // line finds nothing to do and doesn't start again.
    if (player && !player->IsPlaybacking() && !m_start.isNull()) SetStartTime(std::exchange(m_start, {}));
    // False without a player, which disables the buttons that depend on it.
    const auto can = [player](int control) { return player && player->IsControlEnabled(control); };
    // Some buttons have several tasks, and take whatever is needed for them: steps turn the playback round.
    const bool plays = can(Menu::Stop), isAny = player && !player->GetFiles().empty();
    // One button plays and pauses, so either of the two entries will do, but there must be
    // records.
    const bool canPlay = isAny && (can(Menu::Play) || can(Menu::Pause));
    const bool canReverse = player && player->IsSupportReversePlayback();
    m_ui->m_pSequenceBtn->setEnabled(canPlay);
    m_ui->m_pReverseBtn->setEnabled(canPlay && canReverse);
    m_ui->m_pStopBtn->setEnabled(plays);
    m_ui->m_pGoToTimeBtn->setEnabled(isAny);
    m_ui->m_pFrameBtn->setEnabled(plays);
    m_ui->m_pRevFrameBtn->setEnabled(plays && canReverse);
    m_ui->m_pSpeedDownBtn->setEnabled(can(Menu::SlowForward));
    m_ui->m_pSpeedUpBtn->setEnabled(can(Menu::FastForward));
    // Without a player plays is false, and the pointer isn't followed.
    m_ui->m_pOstraSearchBtn->setVisible(plays && m_isSearchOffered && player->IsControlVisible(Menu::VCASearch));

    // What a click will do: the style sheet knows the names.
    const bool isReverse = player && player->IsReversePlaybacking(), runs = player && player->IsNormalPlaying();
    // At most one of the two buttons offers to pause, the one for the direction that is running.
    // The other offers to play its own way.
    const bool pauses = runs && !isReverse, pausesReverse = runs && isReverse;
    quorvex::Rename(m_ui->m_pSequenceBtn, pauses ? "m_pSequenceBtnPause" : "m_pSequenceBtn");
    quorvex::Rename(m_ui->m_pReverseBtn, pausesReverse ? "m_pReverseBtnPause" : "m_pReverseBtn");
    m_ui->m_pSequenceBtn->setToolTip(pauses ? tr("Pause") : tr("PlayVideo"));
    m_ui->m_pReverseBtn->setToolTip(pausesReverse ? tr("ReversePause?") : tr("BackPlay"));

    const int level = player ? player->GetPlaybackSpeed() : 0;
    // The speed is a power of two: level 3 gives 8x, -2 gives 1/4x, and 0 gives 1x, which is also
    // shown without a player.
    m_ui->m_pSpeedLabel->setText(QString(level < 0 ? "1/%1x" : "%1x").arg(1 << qAbs(level)));

    const bool isHeard = player && player->IsOpenSound();
    // Hidden without a player, whereas the play buttons are only disabled.
    m_ui->m_pVoiceBtn->setVisible(player);
    m_ui->m_pVoiceBtn->setEnabled(can(Menu::Sound));
    isHeard ? m_ui->m_pVoiceBtn->OpenSound() : m_ui->m_pVoiceBtn->CloseSound();
    m_ui->m_pVoiceBtn->setToolTip(isHeard ? tr("Mute") : tr("CancelTheMute"));
    // The volume is read back from the player, so the bar also follows changes that were made
    // elsewhere.
    if (player) m_ui->m_pVoiceBtn->SetVolumeValue(player->GetVolume());
}

} // namespace KestPlayWindow
