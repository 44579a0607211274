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
using Window = CInstantPlaybackDisplayWnd;

bool PanePlayback::Event(QEvent* event)
{
    const bool isEscape =
        event->type() == QEvent::KeyPress && static_cast<const QKeyEvent*>(event)->key() == Qt::Key_Escape;
    return isEscape && m_pane.showsPast && m_pane.ui.playback->EndGesture();
}

bool PanePlayback::Act(int entry, const EntryDetails& details)
{
    if (entry != CLiveViewMenuMgr::SwitchToInstantPlayback) return false;
    if (details.seconds > 0) StartInstantPlayback(m_pane.ui.source->GetElement(), details.seconds);
    return true;
}

unsigned PanePlayback::GetUses() const
{
    const bool isClipping = m_pane.ui.playback && m_pane.ui.playback->GetPlayer().IsClips();
    const bool looksBack = m_element || m_pane.showsPast || m_questions;
    return (isClipping ? Recording : Unused) | (looksBack ? LookingBack : Unused);
}

void PanePlayback::StartInstantPlayback(kest7310::IElement* element, int secondsBack)
{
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
    return camera && m_pane.ui.playbackMenu && IsAllowed(camera)
        && Start(camera, {begin, end, begin, end - begin}, PaneKind::ByTime);
}

void PanePlayback::MenuOpens(const kest7310::ICamera& camera)
{
    if (!m_plugin) RecorderClocks::Instance()->AskEarly(camera);
}

PanePlayback::Span PanePlayback::FindSpan(const kest7310::IElement& element, int secondsBack)
{
    if (m_plugin)
        return LookBack(secondsBack, {m_plugin->GetBeginTime(), m_plugin->GetEndTime(), m_plugin->GetReferenceTime()});
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(&element);
    if (!camera) return LookBack(secondsBack, QDateTime::currentSecsSinceEpoch());
    const QPointer<QFrame> window = m_pane.Frame();
    const bool needsClock = m_pane.traits.needsClock;
    const auto answer = RecorderClocks::Instance()->Ask(window, *camera);
    if (answer.isCancelled || !window) return {};
    if (!answer.content && needsClock && Fundo::Error::GetLastError() == device::unreachable) {
        ShowInfo(window, m_pane.Text("DeviceOfflineOrConnectionTimeout"));
        return {};
    }
    return LookBack(secondsBack, answer.content.value_or(QDateTime::currentSecsSinceEpoch()));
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
    const QPointer<QFrame> window = m_pane.Frame();
    const int request = ++m_request;
    ++m_questions;
    const Span span = find();
    if (!window) return;
    --m_questions;
    if (request != m_request) return;
    if (!span) return m_pane.PlaybackResult(false);
    if (camera) RecorderClocks::Instance()->AskEarly(*camera); // a download ends now at the latest
    Start(element, *span);
}

void PanePlayback::Start(kest7310::IElement* element, const PlaySpan& span)
{
    const bool isByTime = element->GetDeviceRecord().linkType == device::byTimeOnly;
    const PaneKind ofCamera = isByTime ? PaneKind::ByTime : PaneKind::Camera;
    Start(element, span, element->GetType() == kest7310::TaskElement ? PaneKind::Task : ofCamera);
}

bool PanePlayback::Start(kest7310::IElement* element, const PlaySpan& span, PaneKind kind)
{
    m_cover.ForgetPast();
    m_live.TellClipEnds(); // by the next start
    m_isAwaited = false;   // the next result tells of the new start
    if (kind != m_pane.kind) {
        const QPointer<QFrame> window = m_pane.Frame();
        m_element = nullptr; // else its live view would come back
        const bool isOfCamera = kind != PaneKind::Task && m_pane.ui.source == m_pane.ui.preview;
        if (!isOfCamera) m_live.StopPreview(); // it isn't this one's
        else ReturnToLiveView(true);
        if (!window) return false;
        m_live.Use(kind);
        if (!isOfCamera) m_live.SetWantedCamera(element->GetID()); // what comes if this fails
    }
    MakeWindow();
    m_isAwaited = true;
    m_element = element;
    m_span = span;
    if (const auto* camera = dynamic_cast<const kest7310::ICamera*>(element))
        m_key = camera->GetChannelData().streamKey;
    const int noticedMs = 500;
    QTimer::singleShot(noticedMs, m_pane.Frame(), [this, request = m_request] {
        if (request == m_request && m_isAwaited && !m_pane.showsPast) TellSearch(true);
    });
    return m_pane.ui.playback->StartPlayback(element, span.begin, span.end, span.position);
}

void PanePlayback::TellSearch(bool isLong)
{
    if (std::exchange(m_pane.seeksPast, isLong) == isLong) return;
    m_pane.ui.title->SetNote(isLong ? m_pane.Text("Searching") : QString());
    m_hover.FollowPlayType();
}

static Window* NewWindow(PaneKind kind, CPlaybackMenuManager* menu, QFrame* pane)
{
    if (kind == PaneKind::Task) return new Window(menu, pane, new TaskPlaybackController(pane));
    if (kind == PaneKind::ByTime) return new AccessPlaybackWnd(menu, pane);
    return new Window(menu, pane);
}

void PanePlayback::MakeWindow()
{
    PaneWidgets& ui = m_pane.ui;
    if (ui.playback) return;
    ui.playbackMenu->CreateMenu(m_entries);
    QFrame* pane = m_pane.Frame();
    Window* window = ui.playback = NewWindow(m_pane.kind, ui.playbackMenu, pane);
    window->hide();
    new StackLevel(window, StackLevel::Past);
    m_hover.UpdateDisplayRect();
    const auto on = [=](auto signal, auto act) { QObject::connect(window, signal, pane, act); };
    on(&Window::SignalPlaybackStarted, [this] { OnPlaybackStarted(); });
    on(&Window::SignalStartPlaybackFailed, [this] { OnPlaybackFailed(); });
    on(&Window::SignalPlaybackStopped, [this] { OnStopped(); });
    on(&Window::SignalTouched, [this] { m_hover.Select(); });
    on(&Window::signalInputStreamKey, [this] { onPlaybckInputStreamKey(); });
    on(&Window::SignalScaleTypeChanged, [this] { m_hover.UpdateDisplayRect(); });
    on(&Window::SignalZoomChanged, [this] { m_hover.FollowZoom(); });
    on(&Window::SignalPlaySpeedChanged, [this](int level) {
        if (m_pane.showsPast) m_hover.SetPlaybackSpeed(level);
    });
    on(&Window::SignalRecordChanged, [this](bool isRecording) {
        m_live.ShowStates();
        m_pane.ClipChanged(isRecording);
    });
    on(&Window::SignalSoundChanged, [this](bool isOpen) {
        m_isHeard = isOpen;
        m_live.ShowStates();
        m_pane.PlaybackSoundChanged();
    });
    on(&Window::SignalSoundValueChanged, [this] { m_pane.PlaybackSoundChanged(); });
    on(&Window::signalAnalyzeResult, [this](const QByteArray& values) {
        Livecast::StreamInfo info;
        static_assert(sizeof info == sizeof(std::array<int32_t, 5>));
        std::memcpy(&info, values.data(), sizeof info);
        if (m_pane.showsPast) m_pane.ui.title->SetStreamInfo(info);
    });
    QObject::connect(ui.playbackMenu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered, pane,
        [this](const PlaybackMenuParam& choice) { OnPlaybackMenu(choice.action); });
    HearPlayer();
}

void PanePlayback::HearPlayer()
{
    using Player = CInstantPlaybackController;
    Player* player = &m_pane.ui.playback->GetPlayer();
    QObject::connect(player, &Player::SignalPlaceChosen, m_pane.Frame(), [this](time_t place) { KeepPlace(place); });
    QObject::connect(player, &Player::SignalUpdateOSDTime, m_pane.Frame(), [this] {
        TellDownloadSpan();
        m_hover.FollowZoom();
    });
}

void PanePlayback::KeepPlace(int64_t place)
{
    for (const Rewindo::CPlaybackFile* file : m_pane.ui.playback->GetPlayer().GetFiles()) {
        if (file->GetFileEndTime() <= place) continue;
        m_span.position = std::max<int64_t>(place, file->GetFileBegTime()); // gaps are jumped over
        return TellDownloadSpan();
    }
}

void PanePlayback::OnPlaybackMenu(int entry) // the others are the playback window's
{
    switch (entry) {
    case PlaybackMenuParam::SwitchToLiveView: return ReturnToLiveView(true);
    case PlaybackMenuParam::Download: return Download({});
    case PlaybackMenuParam::PrintSnapshot:
    case PlaybackMenuParam::SendCaptureFileEmail:
    case PlaybackMenuParam::CustomCapture: return m_media.TakePast(entry);
    }
}

std::pair<int64_t, int64_t> PanePlayback::GetDownloadSpan() const
{
    const int64_t begin = m_span.position, end = begin + m_span.length;
    const auto ahead = m_element ? RecorderClocks::Instance()->GetAhead(m_element->GetDeviceID()) : std::nullopt;
    if (!ahead) return {begin, end}; // nobody knows how late it is there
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
    if (!m_element || !m_pane.ui.playback) return;
    const auto [begin, end] = GetDownloadSpan();
    m_pane.ui.playback->DownloadPlaybackFiles(m_element, begin, end, component);
}

void PanePlayback::OnPlaybackStarted()
{
    const QPointer<QFrame> window = m_pane.Frame();
    const PaneWidgets& ui = m_pane.ui;
    CInstantPlaybackController& player = ui.playback->GetPlayer();
    const bool wasLive = !m_pane.showsPast;
    TellSearch(false);
    if (!m_element) return; // it was stopped meanwhile
    m_isAwaited = false;
    if (wasLive) {
        m_isHeard = ui.source->IsOpenSound();
        if (m_isHeard) ui.source->CloseSound();
        if (!ui.source->GetElement() || ui.source->IsPlaying()) m_cover.Clear(); // else it tells of the live picture
        Show(true);
    } else m_hover.SetPlaybackSpeed(player.GetPlaybackSpeed()); // again, after its end
    ui.title->SetTitleText(QString::fromStdString(m_element->GetName()));
    TellDownloadSpan();
    if (!ui.source->GetElement()) m_live.SetWantedCamera(m_element->GetID());
    if (m_isHeard && !player.IsOpenSound() && player.IsSupportAudio()) player.OpenSound();
    if (wasLive) m_pane.PlayTypeChanged(true);
    if (window) m_pane.PlaybackResult(true);
}

void PanePlayback::OnPlaybackFailed()
{
    const QPointer<QFrame> window = m_pane.Frame();
    m_isAwaited = false;
    TellSearch(false);
    if (m_returns) ReturnToLiveView(true);
    else if (!m_pane.showsPast) m_element = nullptr; // nobody looks back
    if (window) m_pane.PlaybackResult(false);
}

void PanePlayback::OnStopped()
{
    const int none = 5;
    if (m_pane.showsPast) m_hover.SetState(CStreamPlayStateBar::Sound, false);
    if (m_pane.showsPast) m_hover.SetPlaybackSpeed(none);
}

void PanePlayback::onPlaybckInputStreamKey()
{
    auto* camera = dynamic_cast<kest7310::ICamera*>(m_element);
    if (!camera) return; // it was stopped meanwhile
    const std::string key = camera->GetChannelData().streamKey;
    if (!key.empty() && key != m_key) return Start(camera, m_span);
    const QPointer<QFrame> window = m_pane.Frame();
    m_isAwaited = false;
    ReturnToLiveView(true);
    if (!window) return;
    Messages()->ShowEventInformation(PlainText(camera->GetName()) + ' ' + m_pane.Text("VerificationCodeError"));
    m_cover.AskForPast(camera, !key.empty(), [=, span = m_span] { Start(camera, span); });
    m_pane.PlaybackResult(false);
}

void PanePlayback::Show(bool isPast)
{
    const PaneWidgets& ui = m_pane.ui;
    m_fisheye.onCloseFisheye(); // the picture that was shown
    m_pane.showsPast = isPast;
    ui.title->SetNote({}); // what the other stream is like
    const kest7310::IElement* live = isPast ? nullptr : ui.preview->FindElement(m_live.GetWantedCamera());
    if (live) ui.title->SetTitleText(QString::fromStdString(live->GetName()));
    ui.liveMenu->HideMenu();
    ui.playbackMenu->HideMenu();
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
    const bool isWanted = std::exchange(m_element, nullptr), isGivenUp = std::exchange(m_isAwaited, false);
    const bool isHeard = m_isHeard;
    ++m_request;
    if (stopsPlayback && ui.playback) ui.playback->StopPlayback();
    if (!window) return;
    TellSearch(false);
    const bool wasPast = m_pane.showsPast;
    if (wasPast) Show(false);
    else if (isWanted) m_live.FollowSight(); // its time may have been up during the search
    if (!window) return;
    if (isWanted && !ui.source->GetElement()) m_live.ContinuePlay();
    if (window && wasPast && isHeard && ui.source->GetElement()) ui.source->OpenSound();
    if (window && wasPast) m_pane.PlayTypeChanged(false);
    if (window && isGivenUp) m_pane.PlaybackResult(false);
}

void PanePlayback::GiveUpSearch()
{
    if (!m_pane.showsPast) ReturnToLiveView(true);
}

void PanePlayback::ForgetRememberedCamera()
{
    if (!std::exchange(m_element, nullptr)) ReturnToLiveView(true);
}

void PanePlayback::PreviewStops()
{
    m_element = nullptr; // else its live view would come back
    m_isHeard = false;
    ReturnToLiveView(true);
}

void PanePlayback::Close()
{
    ++m_request;
    if (m_pane.ui.playback) m_pane.ui.playback->disconnect(m_pane.Frame());
}
