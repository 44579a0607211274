/*
 * Plays recordings in the place of the live picture, and goes back to it afterwards. A start makes
 * a Past, held in m_sought while its player searches; once it plays, ShowSought moves it to
 * m_shown, so that what was seen before stays until then. Two players take turns for this,
 * ui.playback being the shown one. What is heard for a single recording is bound to its Past and
 * ends with it. Calls that reach the host may close the window, so a QPointer to the frame is
 * checked before going on.
 */
#include "ui/LiveView/Pane/PanePlayback.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/RecorderClocks.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/StackLevel.h"
#include "controller/LiveView/LiveViewController.h"
#include "controller/Playback/TaskPlaybackController.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/Pane/PaneCover.h"
#include "ui/LiveView/Pane/PaneFisheye.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneLive.h"
#include "ui/LiveView/Pane/PaneMedia.h"
#include "ui/LiveView/StreamPlayStateBar.h"
#include "ui/Playback/AccessPlaybackWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QKeyEvent>
#include <QLabel>
#include <QTimer>
#include <cstring>

using namespace KestPlayWindow;
using Player = CInstantPlaybackDisplayWnd;

bool PanePlayback::Event(QEvent* event)
{
    const bool isEscape =
        event->type() == QEvent::KeyPress && static_cast<const QKeyEvent*>(event)->key() == Qt::Key_Escape;
    // The key counts as used only if it ended a gesture; else others may have it.
    return isEscape && m_pane.showsPast && m_pane.ui.playback->EndGesture();
}

bool PanePlayback::Act(int entry, const EntryDetails& details)
{
    if (entry != CLiveViewMenuMgr::SwitchToInstantPlayback) return false;
    // Without a positive number of seconds nothing starts, but the entry still counts as handled.
    if (details.seconds > 0) StartInstantPlayback(m_pane.ui.source->GetElement(), details.seconds);
    return true;
}

PanePlayback::Past::Past(kest7310::IElement* ofElement, const PlaySpan& ofSpan, Player* by)
    : element(ofElement), span(ofSpan), seen(ofSpan.position, ofSpan.length), player(by)
{
    // The key at the time of the start, for onPlaybckInputStreamKey to see whether the camera has
    // got another one since. For other elements it stays empty.
    if (const auto* camera = dynamic_cast<const kest7310::ICamera*>(element)) key = camera->GetChannelData().streamKey;
}

unsigned PanePlayback::GetUses() const
{
    const bool isClipping = m_pane.ui.playback && m_pane.ui.playback->GetPlayer().IsClips();
    // The uses are bits: a pane can look back and record a clip at once.
    return (isClipping ? Recording : Unused) | (m_sought || m_shown ? LookingBack : Unused);
}

void PanePlayback::StartInstantPlayback(kest7310::IElement* element, int secondsBack)
{
    // The span is handed over as a function, because finding it may wait for the recorder's clock,
    // and Play has to check the right first.
    Play(element, [=] { return FindSpan(*element, secondsBack); });
}

void PanePlayback::StartInstantPlaybackAt(kest7310::ICamera* camera, int secondsBack, int64_t reference)
{
    Play(camera, [=] { return SpanUpTo(reference, secondsBack); });
}

void PanePlayback::StartPlaybackFrom(kest7310::ICamera* camera, int64_t time)
{
    Play(camera, [=] { return DayFrom(time); });
}

bool PanePlayback::PlayByTime(kest7310::ICamera* camera, time_t begin, time_t end)
{
    // The span is known, so nothing is searched for: from 1000 to 1600 it plays from 1000 on, with
    // a length of 600.
    return camera && m_pane.ui.playbackMenu && IsAllowed(camera)
        && Start(camera, {begin, end, begin, end - begin}, PaneKind::ByTime);
}

void PanePlayback::MenuOpens(const kest7310::ICamera& camera)
{
    // Asked when the menu opens, so that the answer may be there once an entry is chosen. A plugin
    // brings its own times.
    if (!m_plugin) RecorderClocks::Instance()->AskEarly(camera.GetDeviceID());
}

PanePlayback::Span PanePlayback::FindSpan(const kest7310::IElement& element, int secondsBack)
{
    if (m_plugin)
        return LookBack(secondsBack, {m_plugin->GetBeginTime(), m_plugin->GetEndTime(), m_plugin->GetReferenceTime()});
    const QPointer<QFrame> window = m_pane.Frame();
    const bool needsClock = m_pane.traits.needsClock;
    // Should the answer take 8 seconds and bring no time, the span still counts back from the
    // moment of the choice, not from 8 seconds later.
    const int64_t ours = QDateTime::currentSecsSinceEpoch(); // the answer may come late
    const auto answer = RecorderClocks::Instance()->Ask(window, element.GetDeviceID());
    // The window may have been closed while the recorder was asked, so no member is touched before
    // this check.
    if (answer.isCancelled || !window) return {};
    // Only panes that need the recorder's clock give up here; the others go on with the time of
    // this computer.
    if (!answer.content && needsClock && Fundo::Error::GetLastError() == device::unreachable) {
        ShowInfo(window, m_pane.Text("DeviceOfflineOrConnectionTimeout"));
        return {};
    }
    return LookBack(secondsBack, answer.content.value_or(ours));
}

bool PanePlayback::IsAllowed(const kest7310::IElement* element)
{
    // Where the refusal stands in the window, the host tells it, too: an alarm's window may lie above.
    const bool isEmpty = !m_pane.ui.source->GetElement() && !m_pane.showsPast;
    if (element && HasRight(element->GetID(), Right::RemotePlayback, m_pane.Frame(), isEmpty)) return true;
    const QPointer<QFrame> window = m_pane.Frame();
    m_pane.PlaybackResult(false); // first: what covers an empty window then would pass for a question for a key
    if (!window) return false;
    if (element) m_live.ShowRefusal(m_pane.Text("TheUserHasNoPermission", "recordings"), element);
    else m_live.ShowStartFailure(device::noCamera);
    return false;
}

void PanePlayback::Play(kest7310::IElement* element, const std::function<Span()>& find)
{
    m_cover.ForgetPast(); // now: its key could still start it while a recorder is asked for its time
    if (!m_pane.ui.playbackMenu) return m_pane.PlaybackResult(false);
    if (!IsAllowed(element)) return;
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(element);
    if (camera && camera->GetChannelData().channelKind == device::zeroChannel) return m_pane.PlaybackResult(false);
    // Has neither span nor player yet, but stands for the search during the wait: GetUses counts
    // it, and GiveUpSearch can end it.
    Seek(std::make_unique<Past>(element));
    const QPointer<Past> past = m_sought.get();
    const Span span = find();
    // Another start, or the end of this search, has destroyed it during the wait, and this one
    // must not go on.
    if (!past) return;
    if (!span) return Fail(*past);
    RecorderClocks::Instance()->AskEarly(element->GetDeviceID()); // a download ends now at the latest
    Start(element, *span);
}

void PanePlayback::Start(kest7310::IElement* element, const PlaySpan& span)
{
    // A task keeps its own kind, whatever its device's link is.
    const bool isByTime = element->GetDeviceRecord().linkType == device::byTimeOnly;
    const PaneKind ofCamera = isByTime ? PaneKind::ByTime : PaneKind::Camera;
    Start(element, span, element->GetType() == kest7310::TaskElement ? PaneKind::Task : ofCamera);
}

bool PanePlayback::Start(kest7310::IElement* element, const PlaySpan& span, PaneKind kind)
{
    const QPointer<QFrame> window = m_pane.Frame();
    m_cover.ForgetPast();
    Seek({}); // the next result tells of the new start
    if (kind != m_pane.kind) {
        // Cleared first, else ReturnToLiveView would start a live picture that is about to be
        // replaced.
        m_goesOnLive = false;
        m_live.TellClipEnds();
        const bool isOfCamera = kind != PaneKind::Task && m_pane.ui.source == m_pane.ui.preview;
        if (!isOfCamera) m_live.StopPreview(); // it isn't this one's
        else ReturnToLiveView(true);
        if (!window) return false;
        m_live.Use(kind);
        if (!isOfCamera) m_live.SetWantedCamera(element->GetID()); // what comes if this fails
    }
    // Only now, because a new player is made for the kind set above, and its slot depends on
    // whether something is still shown.
    Player* const player = FindPlayer();
    Seek(std::make_unique<Past>(element, span, player));
    // Before the start, so that a signal sent during StartPlayback is heard, too.
    Hear(*m_sought);
    return player->StartPlayback(element, span.begin, span.end, span.position);
}

void PanePlayback::Seek(std::unique_ptr<Past> past)
{
    // Read before the Past that holds it is destroyed. After ShowSought has taken m_sought over,
    // there is none, so Seek({}) then stops no player.
    Player* const before = m_sought ? m_sought->player : nullptr;
    m_sought = std::move(past); // how the one before ends is no longer heard
    if (m_sought) m_goesOnLive = true;
    m_pane.ui.title->SetSearch({}, {});
    m_hover.ShowHoverControls();
    if (before) before->StopPlayback();
}

static Player* NewPlayer(PaneKind kind, CPlaybackMenuManager* menu, QFrame* pane)
{
    if (kind == PaneKind::Task) return new Player(menu, pane, new TaskPlaybackController(pane));
    if (kind == PaneKind::ByTime) return new AccessPlaybackWnd(menu, pane);
    return new Player(menu, pane);
}

Player* PanePlayback::FindPlayer()
{
    PaneWidgets& ui = m_pane.ui;
    // While a recording is shown, the new one gets the other slot and doesn't disturb it. A player
    // is made once for its slot and used again later.
    Player*& player = m_shown ? ui.otherPlayback : ui.playback;
    if (player) return player;
    QFrame* pane = m_pane.Frame();
    auto* menu = m_shown ? new CPlaybackMenuManager(pane) : ui.playbackMenu; // that is the shown one's
    if (!m_shown) menu->CreateMenu(m_entries);
    QObject::connect(menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered, pane,
        [this](const PlaybackMenuParam& choice) { OnPlaybackMenu(choice.action); });
    player = NewPlayer(m_pane.kind, menu, pane);
    player->hide();
    new StackLevel(player, StackLevel::Past);
    // Bound to the pane and not to a Past, as the player outlasts the recordings it plays.
    const auto on = [&](auto signal, auto act) { QObject::connect(player, signal, pane, act); };
    on(&Player::SignalScaleTypeChanged, [this] { m_hover.UpdateDisplayRect(); });
    on(&Player::SignalRecordChanged, [this](bool isRecording) { // also after its past has gone
        const QPointer<QFrame> window = m_pane.Frame();
        m_live.ShowStates();
        m_pane.ClipChanged(isRecording);
        // If the search went on, its result would replace the picture that is being recorded.
        if (window && isRecording) GiveUpSearch();
    });
    on(&Player::SignalSoundChanged, [this] {
        m_live.ShowStates();
        m_pane.PlaybackSoundChanged();
    });
    on(&Player::SignalSoundValueChanged, [this] { m_pane.PlaybackSoundChanged(); });
    // The pointer is copied: player is a reference to a slot, and ShowSought swaps the slots.
    player->GetPlayer().SetMakeRoom([this, made = player] { return MakeRoom(made); });
    m_hover.UpdateDisplayRect();
    return player;
}

bool PanePlayback::MakeRoom(const Player* player)
{
    // Room is made only for the player that searches, and only if the shown one plays from the
    // same device. True means that the start will be repeated.
    const bool isSought = m_sought && m_sought->player == player;
    if (!isSought || !m_shown || m_shown->element->GetDeviceID() != m_sought->element->GetDeviceID()) return false;
    Player* const seen = m_shown->player;
    if (!seen->IsPlaying()) return false;
    // Keeps the failure of this first try from ending the search, see Hear.
    m_sought->startsAgain = true;
    // Put off until the asking player has returned from its call. If the search ends earlier, its
    // Past takes this with it.
    QTimer::singleShot(0, m_sought.get(), [this, seen, past = QPointer<Past>(m_sought.get())] {
        m_live.TellClipEnds();
        // Marked as failed, so that Fail doesn't count on it staying if the second try fails as
        // well.
        m_shown->hasFailed = true;
        seen->StopPlayback(); // its last picture stays
        // The span is copied, because Start destroys the Past it belongs to.
        if (past) Start(past->element, PlaySpan(past->span));
    });
    return true;
}

void PanePlayback::Hear(Past& past)
{
    const auto on = [&](auto signal, auto act) { QObject::connect(past.player, signal, &past, act); };
    on(&Player::SignalPlaybackStarted, [this, &past] { OnPlaybackStarted(past); });
    on(&Player::SignalStartPlaybackFailed, [this, &past] {
        if (!past.startsAgain) Fail(past);
    });
    on(&Player::signalInputStreamKey, [this, &past] { onPlaybckInputStreamKey(past); });
    const int noticedMs = 500;
    QTimer::singleShot(noticedMs, &past, [this, &past] {
        // A start within half a second shows no search text. A Past that was replaced has taken
        // this timer with it; one that plays by now is m_shown and no longer m_sought.
        if (&past != m_sought.get()) return;
        m_pane.ui.title->SetSearch(QString::fromStdString(past.element->GetName()), m_pane.Text("Searching"));
        m_hover.ShowHoverControls();
    });
}

void PanePlayback::HearShown()
{
    const auto on = [this](auto signal, auto act) { QObject::connect(m_shown->player, signal, m_shown.get(), act); };
    on(&Player::SignalPlaybackStopped, [this] { // the last picture stays
        const int none = 5;
        m_hover.SetState(CStreamPlayStateBar::Sound, false);
        m_hover.SetPlaybackSpeed(none);
    });
    on(&Player::SignalTouched, [this] { m_hover.Select(); });
    on(&Player::SignalZoomChanged, [this] { m_hover.FollowZoom(); });
    on(&Player::SignalPlaySpeedChanged, [this](int level) { m_hover.SetPlaybackSpeed(level); });
    // Remembered for the next player and for the return to the live picture.
    on(&Player::SignalSoundChanged, [this](bool isOpen) { m_isHeard = isOpen; });
    on(&Player::signalAnalyzeResult, [this](const QByteArray& values) {
        Livecast::StreamInfo info;
        // The signal carries the struct as raw bytes, five values of 32 bits or 20 bytes in all.
        // Sender and receiver must agree on that layout.
        static_assert(sizeof info == sizeof(std::array<int32_t, 5>));
        std::memcpy(&info, values.data(), sizeof info);
        m_pane.ui.title->SetStreamInfo(info);
    });
    using Controller = CInstantPlaybackController;
    const Controller* controller = &m_shown->player->GetPlayer();
    QObject::connect(
        controller, &Controller::SignalPlaceChosen, m_shown.get(), [this](time_t place) { KeepPlace(place); });
    QObject::connect(controller, &Controller::SignalUpdateOSDTime, m_shown.get(), [this] { m_hover.FollowZoom(); });
    auto* follow = new QTimer(m_shown.get()); // also while nothing plays: its recorder goes on
    QObject::connect(follow, &QTimer::timeout, m_shown.get(), [this] { FollowPlayer(); });
    follow->start(300);
}

void PanePlayback::FollowPlayer()
{
    const CInstantPlaybackController& player = m_shown->player->GetPlayer();
    const time_t place = player.GetOSDTime();
    const int fastest = 4; // level that one can choose: beyond it, the player hurries to the next scene
    // Counts as seen only if there is a time, it is the player's present place, and the speed is
    // at most level 4.
    const bool isSeen = place != -1 && place == player.GetPlace() && player.GetPlaybackSpeed() <= fastest;
    if (isSeen) m_shown->seen.Follow(place, player.GetFiles());
    TellDownloadSpan();
}

void PanePlayback::KeepPlace(int64_t place)
{
    // Takes the first file that ends after the place. With files from 100 to 200 and from 300 to
    // 400, a place of 250 becomes 300, while 150 stays. Behind the last file, at 450, the old
    // position is kept. The files have to come in order of time.
    for (const Rewindo::CPlaybackFile* file : m_pane.ui.playback->GetPlayer().GetFiles()) {
        if (file->GetFileEndTime() <= place) continue;
        m_shown->span.position = std::max<int64_t>(place, file->GetFileBegTime()); // gaps are jumped over
        m_shown->seen.Choose(m_shown->span.position);
        break;
    }
    TellDownloadSpan();
}

void PanePlayback::OnPlaybackMenu(int entry) // the others are the playback window's
{
    if (m_shown) FollowPlayer(); // it obeys afterwards, and may then go elsewhere
    switch (entry) {
    case PlaybackMenuParam::SwitchToLiveView: return ReturnToLiveView(true);
    case PlaybackMenuParam::Download: return Download({});
    case PlaybackMenuParam::EditTag:
    case PlaybackMenuParam::AddCustomTag: return GiveUpSearch(); // a name that is being typed would be lost
    case PlaybackMenuParam::PrintSnapshot:
    case PlaybackMenuParam::SendCaptureFileEmail:
    case PlaybackMenuParam::CustomCapture: return m_media.TakePast(entry);
    }
}

std::pair<int64_t, int64_t> PanePlayback::GetDownloadSpan() const
{
    const int64_t begin = m_shown->seen.GetBegin();
    const int64_t end = m_shown->seen.GetEnd(m_shown->player->GetPlayer().GetFiles());
    const auto ahead = RecorderClocks::Instance()->GetAhead(m_shown->element->GetDeviceID());
    if (!ahead) return {begin, end}; // nobody knows how late it is there
    // The end isn't later than the recorder's present time, but at least a second after the begin.
    // With a span from 1000 to 2000, 1490 here and a recorder 10 ahead, it ends at 1500; if it
    // were only 900 there, at 1001.
    return {begin, qBound<int64_t>(begin + 1, QDateTime::currentSecsSinceEpoch() + *ahead, end)};
}

void PanePlayback::TellDownloadSpan() // its end may still be to come
{
    const auto [begin, end] = GetDownloadSpan();
    QAction* entry = m_pane.ui.playbackMenu->FindEntry(PlaybackMenuParam::Download);
    if (entry) entry->setToolTip(entry->text() + ' ' + SpanText(begin, end, "HH:mm:ss"));
}

void PanePlayback::Download(const std::string& component)
{
    if (!m_shown) return;
    const auto [begin, end] = GetDownloadSpan();
    m_shown->player->DownloadPlaybackFiles(m_shown->element, begin, end, component);
}

void PanePlayback::OnPlaybackStarted(const Past& past)
{
    const QPointer<QFrame> window = m_pane.Frame();
    // Read now, since ShowSought sets m_shown.
    const bool wasLive = !m_shown;
    if (&past == m_sought.get()) ShowSought();
    else m_shown->hasFailed = false; // it plays again, after its end
    // ShowSought tells others of the change, and one of them may have closed the window.
    if (!window) return;
    CInstantPlaybackController& player = m_pane.ui.playback->GetPlayer();
    // The sound goes over from the live picture or the recording before, if this one has any.
    if (m_isHeard && !player.IsOpenSound() && player.IsSupportAudio()) player.OpenSound();
    if (wasLive) m_pane.PlayTypeChanged(true);
    // If another search runs by now, the result is left to that one.
    if (window && !m_sought) m_pane.PlaybackResult(true);
}

void PanePlayback::ShowSought()
{
    PaneWidgets& ui = m_pane.ui;
    // Leaves m_sought empty. The former Past lives until the end of this method, as its player is
    // still needed below.
    const auto before = std::exchange(m_shown, std::move(m_sought));
    if (before) {
        m_live.TellClipEnds();
        std::swap(ui.playback, ui.otherPlayback);
        // The menus go the other way than the players: the shown player gets ui.playbackMenu,
        // which has the entries, and the unseen one gets the menu the new player was made with.
        CPlaybackMenuManager* const unseen = ui.playback->GetPlayWndMenu();
        ui.playback->SetPlaybackMenuManager(ui.playbackMenu);
        ui.otherPlayback->SetPlaybackMenuManager(unseen);
        m_hover.RemakeToolBar(); // it has the player's time line
    } else {
        // The first recording takes the sound over from the live picture, which is silenced so
        // that both aren't heard.
        m_isHeard = ui.source->IsOpenSound();
        if (m_isHeard) ui.source->CloseSound();
        if (!ui.source->GetElement() || ui.source->IsPlaying()) m_cover.Clear(); // else it tells of the live picture
    }
    HearShown();
    // Stops nothing, as m_sought is empty already; it takes the search text from the title.
    Seek({});
    Show(true);
    ui.title->SetTitleText(QString::fromStdString(m_shown->element->GetName()));
    KeepPlace(m_shown->span.position);
    if (!ui.source->GetElement()) m_live.SetWantedCamera(m_shown->element->GetID());
    // The former player goes last, when the new one is visible, so that no gap is seen between
    // them.
    if (before) before->player->hide();
    if (before) before->player->StopPlayback();
}

void PanePlayback::Fail(const Past& past)
{
    const QPointer<QFrame> window = m_pane.Frame();
    // Found out first, because Seek may destroy the Past that is referred to here.
    const bool isSeen = &past == m_shown.get();
    // The shown one has ended while another is sought: it is only marked, and the outcome of the
    // search decides what is seen next.
    if (isSeen && m_sought) return void(m_shown->hasFailed = true);
    Seek({});
    // A recording that still plays stays when a search beside it fails. If nothing is shown, or
    // the shown one has failed, too, the live picture comes back.
    if (m_returns && (isSeen || !m_shown || m_shown->hasFailed)) ReturnToLiveView(true); // what else is seen stays
    else if (!m_shown) {
        m_goesOnLive = false;
        m_live.FollowSight(); // its time may have been up during the search
    }
    // Told once: Seek has emptied m_sought, so ReturnToLiveView didn't tell it.
    if (window) m_pane.PlaybackResult(false);
}

void PanePlayback::onPlaybckInputStreamKey(const Past& past)
{
    auto* camera = dynamic_cast<kest7310::ICamera*>(past.element);
    if (!camera) return;
    if (&past == m_shown.get() && m_sought) return Fail(past); // nobody wants to see more of it
    const std::string key = camera->GetChannelData().streamKey;
    // Copied, since the Past is destroyed by Start as well as by Seek below.
    const PlaySpan span = past.span;
    // The camera has got another key since this start, so it is tried at once. The new Past
    // remembers it, and the same key isn't tried again without asking.
    if (!key.empty() && key != past.key) return Start(camera, span);
    const QPointer<QFrame> window = m_pane.Frame();
    // Ends the search before the return, which would else tell the result a first time; it is told
    // at the end.
    Seek({});
    m_live.TellClipEnds();
    ReturnToLiveView(true);
    if (!window) return;
    Messages()->ShowEventInformation(PlainText(camera->GetName()) + ' ' + m_pane.Text("VerificationCodeError"));
    // Asked after the return to the live picture, as Show lets the cover follow anew. The answer
    // starts the same span again, unless ForgetPast comes first.
    m_cover.AskForPast(camera, !key.empty(), [=] { Start(camera, span); });
    m_pane.PlaybackResult(false);
}

void PanePlayback::Show(bool isPast)
{
    const PaneWidgets& ui = m_pane.ui;
    m_fisheye.onCloseFisheye(); // the picture that was shown
    m_pane.showsPast = isPast;
    ui.title->SetNote({}); // what the other stream is like
    // Only the way back takes the name from here; for a recording, ShowSought sets the title.
    const kest7310::IElement* live = isPast ? nullptr : ui.preview->FindElement(m_live.GetWantedCamera());
    if (live) ui.title->SetTitleText(QString::fromStdString(live->GetName()));
    ui.liveMenu->HideMenu();
    ui.playbackMenu->HideMenu();
    // One of the two pictures is visible at a time. The player must exist, also on the way back.
    ui.playback->setVisible(isPast);
    ui.live->setHidden(isPast);
    m_cover.Follow();
    m_hover.FollowPlayType();
    m_hover.SetState(CStreamPlayStateBar::Playback, isPast);
    if (isPast) m_hover.SetPlaybackSpeed(ui.playback->GetPlayer().GetPlaybackSpeed());
    m_live.ShowStates();
    m_live.FollowSight(); // a new start may be refused, and whoever hears of it may close the window
}

void PanePlayback::ReturnToLiveView(bool stopsPlayback)
{
    const PaneWidgets& ui = m_pane.ui;
    const QPointer<QFrame> window = m_pane.Frame();
    // Read before the search and the player are stopped, which may change them. The exchange lets
    // the live picture be continued by one call only.
    const bool wasSought = bool(m_sought), isHeard = m_isHeard, goesOnLive = std::exchange(m_goesOnLive, false);
    Seek({});
    if (stopsPlayback && ui.playback) ui.playback->StopPlayback();
    if (!window) return;
    // m_shown is empty before Show runs, and the Past's timer and connections have ended.
    const bool wasPast = bool(std::exchange(m_shown, nullptr));
    if (wasPast) Show(false);
    else if (goesOnLive) m_live.FollowSight(); // its time may have been up during the search
    if (!window) return;
    // A live picture that ran on behind the recording needs no new start.
    if (goesOnLive && !ui.source->GetElement()) m_live.ContinuePlay();
    // The sound comes back only if the recording was heard until now.
    if (window && wasPast && isHeard && ui.source->GetElement()) ui.source->OpenSound();
    if (window && wasPast) m_pane.PlayTypeChanged(false);
    // A search that was cut short still gets its result. Callers that tell it themselves empty
    // m_sought first.
    if (window && wasSought) m_pane.PlaybackResult(false);
}

void PanePlayback::StopPlayback()
{
    const QPointer<QFrame> window = m_pane.Frame();
    GiveUpSearch();
    // The search may have ended with a return to the live picture, or with a closed window; else
    // the shown player stops.
    if (window && m_pane.ui.playback) m_pane.ui.playback->StopPlayback();
}

void PanePlayback::GiveUpSearch()
{
    if (m_sought) Fail(*m_sought);
}

void PanePlayback::ForgetRememberedCamera()
{
    // The first call only forgets that the live picture is to go on, and the recording plays on.
    // If that was forgotten before, or a search runs, the pane goes back at once, without starting
    // the camera again.
    if (!std::exchange(m_goesOnLive, false) || m_sought) ReturnToLiveView(true);
}

void PanePlayback::PreviewStops()
{
    // Both are cleared first, or the return would start the live picture again or open its sound.
    m_goesOnLive = m_isHeard = false;
    ReturnToLiveView(true);
}

void PanePlayback::Close()
{
    // Destroying both ends their timers and connections, without telling a result or showing the
    // live picture.
    m_sought.reset();
    m_shown.reset();
}
