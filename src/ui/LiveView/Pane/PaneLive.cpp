/*
 * Runs the live picture of one pane: checks the right to see an element, starts its stream, tries
 * again after a refusal and turns the preview's events into title, cover, states and notices.
 * StartPreview ends what ran, changes the tools by kind and starts the source; what comes of it
 * arrives through OnUpdate and Show. m_wanted names the element across refusals, so the retry
 * timer and ContinuePlay know what to start. Notices come before the stop, as they are drawn from
 * what still runs. Several calls may destroy the window, and this object with it, so a QPointer
 * taken beforehand is asked before going on.
 */
#include "ui/LiveView/Pane/PaneLive.h"
#include "Device/DeviceKinds.h"
#include "Linkspan/Linkspan.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/AudioDection/AudioStreamPlayWnd.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/Pane/PaneAudio.h"
#include "ui/LiveView/Pane/PaneBody.h"
#include "ui/LiveView/Pane/PaneCover.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PanePlayback.h"
#include "ui/LiveView/StreamPlayStateBar.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QLabel>
#include <QWindow>

using KestPlayWindow::CLiveViewEvent;
using KestPlayWindow::Right;
using Panelstore::CErrorInfoMgr;

static void AddEvent(const kest7310::IElement& element, const QString& text) // to the host's list
{
    KestPlayWindow::Messages()->ShowEventInformation(KestPlayWindow::PlainText(element.GetName()) + ' ' + text);
}

static QString AnotherPicture() { return QObject::tr("Another picture took its place"); }
static QString AnotherStart() { return QObject::tr("The picture had to start again"); }

PaneLive::PaneLive(PlayPane& pane, const PaneBody& body, PaneHover& hover, PaneCover& cover)
    : PanePart(pane), m_body(body), m_hover(hover), m_cover(cover)
{
    // If the preview is already the source, the cycle brings the next picture by itself, so the
    // old one is only cleared away and the source isn't stopped. If a task or sound is shown, that
    // source is stopped and the camera's tools come back, as the cycle draws with them.
    connect(pane.ui.preview, &CLiveViewController::SignalCycleSteps, this, [this] {
        const QPointer<QFrame> window = m_pane.Frame();
        if (m_pane.ui.source == m_pane.ui.preview) {
            TellEnds(m_body.GetUses(), AnotherPicture());
            EndPicture();
        } else {
            // The pane may be destroyed in here; the local pointer can still be read then, m_pane
            // can't.
            StopPreview(AnotherPicture());
            if (window) Use(PaneKind::Camera);
        }
    });
    connect(pane.ui.preview, &CLiveViewController::SignalStartsAgain, this,
        [this] { TellRecordEnds(QObject::tr("The camera has refused its stream")); });
    // One refusal gives one further try, 3 seconds later. The tries go on only because
    // ShowStartFailure, or TryAgain behind the past, starts the timer anew.
    m_nextTry.setSingleShot(true);
    m_nextTry.setInterval(3000);
    connect(&m_nextTry, &QTimer::timeout, this, [this] { TryAgain(); });
}

bool PaneLive::Event(QEvent* event)
{
    if (event->type() == QEvent::Paint && m_pane.ui.source->IsPlaying()) m_pane.ui.source->RefreshPlay();
    const bool hides = event->type() == QEvent::Hide;
    // A spontaneous hide comes from the window system: the parts are told, but the source still
    // counts as displayed. A hide or show by the program itself goes through FollowSight, which
    // changes that.
    if (hides && event->spontaneous()) TellHidden(); // minimised, it draws nothing by itself
    else if (hides || (event->type() == QEvent::Show && !event->spontaneous())) FollowSight();
    return false;
}

void PaneLive::FollowSight()
{
    const bool isSeen = m_pane.Frame()->isVisible() && !m_pane.showsPast;
    m_pane.ui.source->SetDisplayed(isSeen);
    if (!isSeen) m_pane.ui.live->setUpdatesEnabled(true); // it comes back empty, and the next picture may be late
    // The flag is cleared before the start, because ShowStart comes back to FollowSight and must
    // not find it set.
    if (!isSeen) TellHidden();
    else if (std::exchange(m_isOver, false)) StartAgain();
}

void PaneLive::StartAgain()
{
    const std::string task = m_wanted; // the window may go meanwhile
    if (m_pane.kind == PaneKind::Task) m_pane.ui.source->StartLiveView(task, PreviewController::fittingStream);
    else m_pane.ui.preview->StartAgain();
}

// The mask leaves only the talk to be told as ended; a recording goes on while nobody sees the
// picture.
void PaneLive::TellHidden()
{
    TellEnds(m_body.GetUses() & Talking);
    m_body.Tell(&PanePart::PictureHides);
}

bool PaneLive::IsCovered() const { return m_cover.IsShown() && !m_pane.showsPast; }

// True for a refusal such as a wrong login, where no timer runs and the source has no element.
// False after a lost connection, as the source keeps its element and the cover asks nothing. A
// question on the cover counts as waiting even if the source still has an element, unless the
// timer runs.
bool PaneLive::WaitsForUser() const
{
    const bool triesAgain = m_nextTry.isActive() || (m_pane.ui.source->GetElement() && !m_cover.IsQuestion());
    return IsCovered() && !triesAgain;
}

static PaneKind KindOf(const kest7310::IElement& element)
{
    // Whatever is neither camera nor sound is handled as a task, an analysis channel included.
    if (element.GetType() == kest7310::CameraElement) return PaneKind::Camera;
    return element.GetType() == kest7310::AudioElement ? PaneKind::Sound : PaneKind::Task;
}

bool PaneLive::MaySee(const std::string& elementID)
{
    const kest7310::IElement* element = m_pane.ui.preview->FindElement(elementID);
    const auto* channel = dynamic_cast<const kest7310::IAnalyzeChannel*>(element);
    // The right to a channel is looked up under its task's ID; an unknown element is looked up
    // under the ID as given.
    const std::string resourceID = channel ? channel->GetTaskID() : elementID;
    const bool isSound = element && KindOf(*element) == PaneKind::Sound; // the window has words for cameras only
    if (KestPlayWindow::HasRight(resourceID, Right::LiveView, m_pane.Frame(), isSound)) return true;
    if (!isSound) ShowRefusal(m_pane.Text("TheUserHasNoPermission"), element);
    return false;
}

// The right is checked before anything is stopped, so a refusal leaves the running picture alone.
// An ID that can't be shown still goes to the source, whose answer is returned, but nothing is
// stopped for it. elementID must not be a reference to m_wanted, which StopPreview clears.
bool PaneLive::StartPreview(const std::string& elementID, int streamType, HWND hosts)
{
    if (!MaySee(elementID)) {
        if (!m_pane.ui.source->GetElement()) SetWantedCamera(elementID); // it keeps its place
        return false;
    }
    const kest7310::IElement* element = m_pane.ui.preview->FindElement(elementID);
    const bool canShow = element && (KindOf(*element) != PaneKind::Sound || m_body.Find<PaneAudio>());
    if (canShow) { // others go on with what they show
        const QPointer<QFrame> window = m_pane.Frame();
        // This has to be found out before StopPreview, which clears m_wanted. It chooses what a
        // recording is told: the same element starts again, or another one takes its place.
        const bool isSame = m_pane.ui.source->GetElement() && elementID == m_wanted && !m_pane.showsPast;
        StopPreview(isSame ? AnotherStart() : AnotherPicture());
        if (!window) return false;
        // The tools change first, since DrawOn and StartLiveView below must reach the source of
        // the new kind.
        Use(KindOf(*element));
        m_wanted = element->GetID();
        m_pane.ui.source->DrawOn(hosts);
    }
    return m_pane.ui.source->StartLiveView(elementID, streamType);
}

// Each kind keeps its own set of tools in m_tools, and m_pane.ui holds a copy of the set in use. A
// set is made when its kind is first needed and is taken from the map afterwards.
void PaneLive::Use(PaneKind kind)
{
    if (kind == m_pane.kind) return;
    PaneTools& shown = m_pane.ui;
    // The set in use is stored before the new one is made, so that make finds the camera's tools
    // in the map on the first change away from a camera. The reference to the chosen entry
    // outlives further insertions, as a std::map doesn't move its elements.
    m_tools[m_pane.kind] = shown;
    PaneTools& chosen = m_tools[kind];
    const auto make = [&](PanePart& part) {
        chosen = part.MakeTools(kind, m_tools[PaneKind::Camera]);
        return bool(chosen.source);
    };
    if (!chosen.source) m_body.Each(make);
    shown = chosen;
    m_pane.kind = kind;
    // The menus may have just been made and not know the host's action yet. If the host has
    // deleted it, the QPointer gives null here.
    SetExtraAction(m_extra);
    m_hover.RemakeToolBar();
}

void PaneLive::SetExtraAction(QAction* action)
{
    m_extra = action;
    m_pane.ui.liveMenu->SetExtraAction(action);
    if (m_pane.ui.playbackMenu) m_pane.ui.playbackMenu->SetExtraAction(action);
}

// When the preview declines the cycle, the window tells one of two reasons: with at least one
// known camera it is the missing permission, with none of them known it is that there is no such
// camera. Lists that are empty or of unequal length return false without a word in the window.
bool PaneLive::StartCycle(const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds)
{
    if (m_pane.ui.preview->StartCycle(cameraIDs, streamTypes, seconds)) return true;
    if (cameraIDs.empty() || cameraIDs.size() != streamTypes.size()) return false; // a mistake of the host's
    const bool isAnyKnown = std::any_of(cameraIDs.begin(), cameraIDs.end(),
        [this](const std::string& cameraID) { return m_pane.ui.preview->FindCamera(cameraID); });
    if (isAnyKnown) ShowRefusal(m_pane.Text("TheUserHasNoPermission"), nullptr);
    else ShowStartFailure(device::noCamera);
    return false;
}

static QString DescribeEnd(const kest7310::IElement* recorded, const QString& reason)
{
    return KestPlayWindow::DescribeEnd(recorded ? recorded->GetName() : "", reason);
}

// The wanted element comes first because a channel that runs is told of as its task. The result
// may be null, and callers check for that.
const kest7310::IElement* PaneLive::FindLive() const
{
    const kest7310::IElement* wanted = m_pane.ui.preview->FindElement(m_wanted);
    return wanted ? wanted : m_pane.ui.source->GetElement(); // it was removed
}

// Recording doesn't say whether the live picture or a clip of the past is being saved, so both are
// asked, and each tells only what it has itself. The notice about a talk is shown without the
// reason.
void PaneLive::TellEnds(unsigned uses, const QString& reason)
{
    if (uses & Recording) {
        TellClipEnds(reason);
        TellRecordEnds(reason);
    }
    const kest7310::IElement* live = FindLive();
    const QString about = live ? KestPlayWindow::About(*live) : QString();
    if (uses & Talking) KestPlayWindow::ShowInfo(m_pane.Frame(), about + QObject::tr("The talk has ended"));
}

void PaneLive::TellClipEnds(const QString& reason)
{
    if (!m_pane.ui.playback) return;
    auto& player = m_pane.ui.playback->GetPlayer();
    if (player.IsClips()) player.TellClipEnds(DescribeEnd(player.GetElement(), reason));
}

// Clears what the pane knows of the picture but doesn't stop the source, so a cycle can go on
// after it; Stop does both. Whoever still needs m_wanted must read it before.
bool PaneLive::EndPicture()
{
    m_isOver = false; // else the end of the past would start it again
    m_wanted.clear(); // and name it
    // False means that this object may be gone as well, so no member is touched after it.
    if (!m_body.Tell(&PanePart::PreviewStops)) return false;
    m_cover.Clear();
    m_pane.ui.title->ClearText();
    m_nextTry.stop();
    m_refusal.reset();
    return true;
}

void PaneLive::Stop()
{
    if (EndPicture()) m_pane.ui.source->StopLiveView();
}

void PaneLive::StopPreview(const QString& reason)
{
    TellEnds(m_body.GetUses(), reason);
    Stop();
}

// Taking the Recording bit out of the mask leaves the notice about a talk.
void PaneLive::CloseByHost()
{
    TellEnds(m_body.GetUses() & ~unsigned(Recording));
    Stop();
}

void PaneLive::TellRecordEnds(const QString& reason)
{
    if (m_pane.ui.source->IsLocalRecording()) m_pane.ui.source->TellRecordEnds(DescribeEnd(FindLive(), reason));
}

void PaneLive::StopRecord(const QString& reason)
{
    // Told first, because the notice is given only while the source still records.
    TellRecordEnds(reason);
    m_pane.ui.source->StopRecord();
}

// What is shown goes before what is sought. The second comparison is by address: when a task runs
// through a channel, the channel's ID differs from m_wanted, but its past isn't another one's.
const kest7310::IElement* PaneLive::FindOthersPast() const
{
    const auto* playback = m_body.Find<PanePlayback>();
    for (const kest7310::IElement* past : {playback->GetShown(), playback->GetSought()})
        if (past && past->GetID() != m_wanted && past != m_pane.ui.source->GetElement()) return past;
    return nullptr;
}

// In a cycle the preview takes the camera out itself, and only if that fails does the picture end
// here. Outside a cycle, an element that isn't wanted here changes nothing.
void PaneLive::StopCamera(const std::string& elementID)
{
    if (m_cover.AsksForPast() && m_cover.GetPast()->GetID() == elementID) m_cover.GiveUpPast();
    CLiveViewController* preview = m_pane.ui.preview;
    if (preview->IsCycling() ? preview->RemoveCamera(elementID) : m_wanted != elementID) return;
    const QString reason = QObject::tr("It was removed");
    const kest7310::IElement* past = FindOthersPast();
    if (!past) return StopPreview(reason);
    // The steps of StopPreview are done singly here: its EndPicture would send PreviewStops to the
    // parts, which ends the past as well.
    StopRecord(reason); // the past plays on
    m_cover.Clear();
    m_pane.ui.source->StopLiveView();
    // Must come before SetWantedCamera, which does nothing while the timer runs.
    m_nextTry.stop();
    SetWantedCamera(m_pane.showsPast ? past->GetID() : std::string()); // as if nothing had been live
}

// While the timer runs, m_wanted is what TryAgain will start, so another name must not replace it.
void PaneLive::SetWantedCamera(const std::string& cameraID)
{
    if (!m_nextTry.isActive()) m_wanted = cameraID;
}

void PaneLive::StopByUser()
{
    if (m_cover.AsksForPast() && !m_wanted.empty()) return m_cover.GiveUpPast(); // what is live stays
    const QPointer<QFrame> window = m_pane.Frame();
    auto* playback = m_body.Find<PanePlayback>();
    // Only a past that is on the screen and belongs to another element is closed by itself, and
    // the live picture returns. If the pane shows the past of its own camera while another one's
    // is sought, the two differ and all of it stops.
    const bool staysLive = playback->GetShown() && playback->GetShown() == FindOthersPast();
    if (staysLive) playback->ReturnToLiveView(true);
    else Stop();
    if (window) m_hover.Select();
    // The pointer is asked a second time because Select may close the window. The host hears of a
    // closing only if the live picture was stopped, too.
    if (window && !staysLive) m_pane.ClosedByUser();
}

bool PaneLive::Act(int entry, const EntryDetails&)
{
    if (entry != CLiveViewMenuMgr::StopLiveView) return false;
    StopByUser();
    return true;
}

void PaneLive::ContinuePlay()
{
    if (m_pane.ui.preview->IsCycling()) return void(m_pane.ui.preview->StartAgain());
    if (!m_wanted.empty())
        StartPreview(std::string(m_wanted), PreviewController::fittingStream); // it clears m_wanted first
}

static bool IsAnyOf(std::initializer_list<device::Error> errors, const device::Error& error)
{
    return std::find(errors.begin(), errors.end(), error) != errors.end();
}

static bool StaysSo(const device::Error& error) // whoever tries again hears the same; a device may even lock its user
{
    return IsAnyOf({device::elementRemoved, device::wrongLogin, device::wrongStreamKey, device::notSupported,
                       device::neverSupported, device::streamNotSupported},
        error);
}

// Sorts a refused start: an unknown element is told without a name, one that may succeed later is
// tried again, and the others stay on the cover until the user or the host acts.
void PaneLive::ShowStartFailure(const device::Error& error)
{
    const QString reason = CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code);
    const kest7310::IElement* element = m_pane.ui.preview->FindElement(m_wanted);
    const bool isUnknown = IsAnyOf({device::noCamera, device::noMicrophone, device::noTask}, error);
    // No further try if the source still has an element: then something runs, and the refusal was
    // for another start. In a cycle the element may be null; then the timer stays off and the next
    // turn takes over.
    const bool triesAgain = (element || m_pane.ui.preview->IsCycling()) // the next turn does it by itself
        && !isUnknown && !StaysSo(error) && !m_pane.ui.source->GetElement();
    if (triesAgain && element) m_nextTry.start();
    // The same refusal is told once in a row. With A, A, B, the second A returns here, and B is
    // told because the exchange gives back A. The first one finds the optional empty, which equals
    // no error. ShowStart and EndPicture empty it again.
    if (triesAgain && std::exchange(m_refusal, error) == error) return; // it was told
    const bool isSound = m_pane.kind == PaneKind::Sound;
    if (isUnknown) ShowRefusal(reason, nullptr);
    else if (triesAgain) ShowRefusal(DescribeFailure(error, false), element);
    else
        ShowRefusal(
            (isSound ? m_pane.Text("ConnectingFailed") : QObject::tr("LiveViewFailed") + ". ") + reason, element);
    m_pane.FailureShown(error.module, error.code);
}

void PaneLive::TryAgain()
{
    // The timer fires once, so without this start the tries would end while the past is seen.
    if (m_pane.showsPast) return m_nextTry.start(); // the title tells of that
    // Goes straight to the source: StartPreview would run EndPicture, which forgets m_refusal, and
    // the same refusal would be told every 3 seconds. The ID is copied because m_wanted may change
    // during the start. If the right has been lost, the timer isn't started again here.
    if (MaySee(m_wanted)) m_pane.ui.source->StartLiveView(std::string(m_wanted), PreviewController::fittingStream);
}

void PaneLive::ShowRefusal(const QString& text, const kest7310::IElement* element)
{
    const QString name = element ? KestPlayWindow::PlainText(element->GetName()) : QString();
    // An example: the timer waits for one camera while the host asks for a cycle of unknown ones.
    // That refusal becomes a passing notice, and the cover keeps telling of the camera that is
    // tried.
    const bool isTriedFor = m_nextTry.isActive() && (!element || element->GetID() != m_wanted); // for another one
    if (m_pane.ui.source->GetElement() || m_pane.showsPast || isTriedFor) // it tells about itself in the window
        return KestPlayWindow::ShowInfo(m_pane.Frame(), element ? name + ": " + text : text);
    m_pane.ui.title->ClearText();
    m_pane.ui.title->SetTitleText(name);
    if (element) AddEvent(*element, text);
    m_cover.ShowTip(text);
}

void PaneLive::OnUpdate(const CLiveViewEvent& event)
{
    kest7310::IElement* element = m_pane.ui.preview->FindElement(event.GetCameraID());
    if (!element) {
        // Without an element there is nothing to name, so other events are taken as the end of the
        // picture. New stream information alone doesn't mean that.
        if (event.GetState() != CLiveViewEvent::StreamInfoChanged) OnLiveViewStopped(nullptr);
        return;
    }
    const QPointer<QFrame> window = m_pane.Frame();
    Show(event, *element);
    if (window && event.GetState() == CLiveViewEvent::Lost)
        m_pane.FailureShown(event.GetFirstErrorCode(), event.GetSecondErrorCode());
    // Asked again, as both Show and FailureShown may have closed the window.
    if (window) m_pane.LiveViewChanged(event);
}

void PaneLive::Show(const CLiveViewEvent& event, kest7310::IElement& element)
{
    const PaneWidgets& ui = m_pane.ui;
    const QString reason = CErrorInfoMgr::GetErrorInfoByCode(event.GetFirstErrorCode(), event.GetSecondErrorCode());
    const auto tell = [&](const char* key) {
        KestPlayWindow::ShowInfo(m_pane.Frame(), KestPlayWindow::About(element) + m_pane.Text(key) + reason);
    };
    switch (event.GetState()) {
    case CLiveViewEvent::Started: return ShowStart(element);
    case CLiveViewEvent::Stopped: return OnLiveViewStopped(&element);
    case CLiveViewEvent::Lost:
    case CLiveViewEvent::ConnectFailed: return ShowFailure(event, element);
    case CLiveViewEvent::Restored:
    // The ground stops painting before the cover goes, so that it doesn't paint over the preview's
    // picture.
    case CLiveViewEvent::Playing: LeaveGroundToPreview(); return m_cover.Clear();
    case CLiveViewEvent::PictureSizeKnown: return m_hover.UpdateDisplayRect();
    case CLiveViewEvent::StreamInfoChanged:
        if (m_pane.showsPast) return;
        LeaveGroundToPreview(); // it has a picture again
        return ui.title->SetStreamInfo(event.GetValueBlock(), ui.source->GetLastStreamType(),
            element.GetDeviceRecord().accessMode == device::cloud);
    case CLiveViewEvent::RecordStarted:
    case CLiveViewEvent::RecordStopped:
    case CLiveViewEvent::SoundOpened:
    case CLiveViewEvent::SoundClosed: return ShowStates();
    case CLiveViewEvent::StreamKeyWrong:
    case CLiveViewEvent::StreamKeyNeeded: return AskForKey(element, event.GetState() == CLiveViewEvent::StreamKeyWrong);
    case CLiveViewEvent::TwoWayAudioFailed: return tell("Two-wayAudioError");
    case CLiveViewEvent::PTZException: return tell("PTZException");
    case CLiveViewEvent::PTZFailed: return tell("ControllingPTZFailed");
    case CLiveViewEvent::DiskFull:
        // A recording is told as ended with its file only if the file was kept.
        if (!event.IsFileLost()) ui.source->TellRecordEnds(DescribeEnd(&element, {}));
        return;
    case CLiveViewEvent::RestartRequested:
        if (!event.GetValue() || WaitsForReturn(AnotherStart())) return;
        // In a cycle ContinuePlay only lets the preview start again and tells nothing, so the
        // recording is ended here. Otherwise it goes through StartPreview, which finds the same
        // element and gives the same reason.
        if (ui.preview->IsCycling()) StopRecord(AnotherStart()); // else the start tells it
        return ContinuePlay();
    case CLiveViewEvent::TimeLimitReached: return ShowCloudLimitNotice(element, event.GetValue());
    }
}

// Both states are read afresh instead of being taken from the event, so it can be called at any
// time. Sound is that of what is seen, live or past.
void PaneLive::ShowStates()
{
    m_hover.SetState(CStreamPlayStateBar::ManualRecord, m_body.GetUses() & Recording);
    m_hover.SetState(CStreamPlayStateBar::Sound, m_pane.GetSeen().IsOpenSound());
}

void PaneLive::ShowStart(const kest7310::IElement& element)
{
    m_refusal.reset();
    // Has to be cleared before FollowSight below, which would otherwise start the picture again
    // that has just started.
    m_isOver = false;
    // Only a camera renews m_wanted and is announced to the parts. For a channel, m_wanted keeps
    // the task, whose name the title takes below.
    if (const auto* camera = dynamic_cast<const kest7310::ICamera*>(&element)) {
        m_wanted = camera->GetID(); // it may have its turn
        m_body.Tell(&PanePart::PreviewStarted, *camera);
    }
    FollowSight();
    if (!m_pane.showsPast) { // else the title tells whose that is
        const kest7310::IElement* wanted = m_pane.ui.preview->FindElement(m_wanted); // a channel is told of as its task
        m_pane.ui.title->ClearText();
        m_pane.ui.title->SetTitleText(QString::fromStdString((wanted ? wanted : &element)->GetName()));
    }
    ShowNoPicture();
}

// Also called with null, for an element that can't be found; the parts then get a null camera.
// m_wanted is left as it is, so ContinuePlay can still start the element.
void PaneLive::OnLiveViewStopped(const kest7310::IElement* element)
{
    if (m_pane.ui.source->GetElement()) return; // the next one runs already
    TellEnds(m_body.GetUses() & Talking);
    m_body.Tell(&PanePart::PreviewEnded, dynamic_cast<const kest7310::ICamera*>(element));
    if (!m_cover.IsShown() && !m_pane.showsPast) m_pane.ui.title->ClearText(); // else it tells of whom
    ShowNoPicture();
}

// Not before its ground is on the screen: a preview plays as soon as the camera answers, but draws its first picture
// once the window is there, and until then the place would show what was below it.
void PaneLive::LeaveGroundToPreview()
{
    const QWindow* window = m_pane.ui.live->windowHandle();
    // Updates go off only if the frame is visible and the native window exists and is exposed;
    // then Qt no longer paints its ground over the preview. An event that comes too early leaves
    // them on, and a later one, such as new stream information, does it.
    m_pane.ui.live->setUpdatesEnabled(!(m_pane.Frame()->isVisible() && window && window->isExposed()));
}

void PaneLive::ShowNoPicture() // an old one must not look live
{
    // Enabling updates makes Qt repaint the widget, and so the ground covers the last picture.
    m_pane.ui.live->setUpdatesEnabled(true);
    m_hover.ShowHoverControls();
}

// A device that waits gets no reason after the text, the other errors do. For sound the text is
// the same whether the stream was lost or never came.
QString PaneLive::DescribeFailure(const device::Error& error, bool isLost) const
{
    const QString what = m_pane.kind == PaneKind::Sound
        ? KestPlayWindow::AudioStreamPlayWnd::tr("Reconnecting") + ". "
        : m_pane.Text(!isLost                  ? "ConnectingToTheDevice"
                : error == device::deviceWaits ? "Kest-7310_Client.8e2cadb8763f48229e0844fb85515672.msg"
                                               : "Reconnecting");
    return error == device::deviceWaits ? what : what + CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code);
}

void PaneLive::ShowFailure(const CLiveViewEvent& event, kest7310::IElement& element)
{
    const device::Error error{event.GetFirstErrorCode(), event.GetSecondErrorCode()};
    const bool isLost = event.GetState() == CLiveViewEvent::Lost;
    // Goes first because the source of a sound has no element left by then, and the next check
    // would drop the failure without a word.
    if (m_pane.kind == PaneKind::Sound && !isLost) return ShowStartFailure(error); // its preview has ended
    if (!m_pane.ui.source->GetElement()) return; // another stream was tried and refused, as the window tells
    const QString text = DescribeFailure(error, isLost);
    ShowNoPicture();
    if (!m_pane.showsPast) m_pane.ui.title->SetNote({}); // what the stream was like
    // A wrong key leads to a question instead of a text about connecting, since only the user can
    // give the right one.
    if (error == device::wrongStreamKey) return AskForKey(element, true);
    AddEvent(element, text);
    m_cover.ShowTip(text);
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(&element);
    // A picture that was lost had been running, so only a failed connection leads to the question
    // whether the camera still exists.
    if (!isLost && camera) CloseIfRemoved(*camera);
}

void PaneLive::CloseIfRemoved(const kest7310::ICamera& camera)
{
    // The address marks the one camera that is being asked about, so further failures during the
    // request don't start a second one.
    if (std::exchange(m_askedFor, &camera) == &camera) return; // a camera that hangs fails again and again
    KestPlayWindow::InBackground(
        this,
        [deviceID = camera.GetDeviceID(), cameraID = camera.GetID()] {
            // The worker gets copies of the IDs, not the camera, which may go meanwhile. True
            // needs both a failed request and the error for a removed element, so a mere network
            // failure closes nothing.
            protocol::ChannelInfoData channel;
            return !linkspan::CGetChannelInfoComm::request(channel, deviceID, cameraID)
                && Fundo::Error::GetLastError() == device::elementRemoved;
        },
        [this, &camera](bool isRemoved) {
            if (m_askedFor == &camera) m_askedFor = nullptr;
            // Until this comparison the captured camera is used only as an address, because it may
            // have been deleted during the request. It is read only if the preview still has it.
            if (!isRemoved || m_pane.ui.preview->GetPreviewCamera() != &camera) return;
            KestPlayWindow::ShowInfo(m_pane.Frame(), KestPlayWindow::About(camera) + CErrorInfoMgr::GetErrorInfo());
            // In a cycle only this camera leaves, and the past of another one plays on. Otherwise
            // the pane closes as if by the user, and the host is told.
            if (m_pane.ui.preview->IsCycling() || FindOthersPast()) StopCamera(camera.GetID());
            else StopByUser();
        });
}

void PaneLive::AskForKey(kest7310::IElement& element, bool isKnownOneWrong)
{
    AddEvent(element, m_pane.Text("VerificationCodeError"));
    ShowNoPicture();
    if (auto* camera = dynamic_cast<kest7310::ICamera*>(&element)) m_cover.AskForKey(camera, isKnownOneWrong);
    else m_cover.ShowTip(m_pane.Text("VerificationCodeError")); // of a camera that isn't named
}

// With the past on, only the recording ends now. m_isOver makes FollowSight start the picture
// again once the live view is seen.
bool PaneLive::WaitsForReturn(const QString& reason)
{
    if (!(m_body.Find<PanePlayback>()->GetUses() & LookingBack)) return false;
    m_isOver = true;
    StopRecord(reason);
    return true;
}

void PaneLive::ShowCloudLimitNotice(const kest7310::IElement& element, int minutes)
{
    const QString timeIsUp = QObject::tr("The cloud's time limit was reached");
    if (WaitsForReturn(timeIsUp)) return;
    CLiveViewController& preview = *m_pane.ui.preview;
    const bool hasOthers = preview.GetCycleQueue().size() > 1;
    const QPointer<QFrame> window = m_pane.Frame();
    // With three cameras in a running cycle, the next one takes over and no notice appears. If the
    // step fails and the window is still there, or the cycle is paused, the offer below is made
    // instead.
    if (hasOthers && !preview.IsCyclePaused() && (preview.NextCycle() || !window)) return; // it has had its turn
    const kest7310::IElement* wanted = preview.FindElement(m_wanted); // a channel is told of as its task
    // Found before the picture ends, because EndPicture clears m_wanted.
    const kest7310::IElement& shown = wanted ? *wanted : element;
    if (hasOthers) { // the others wait
        // EndPicture doesn't stop the source, so the recording needs its own order. The source
        // isn't stopped as a whole, which leaves the cycle in place for ContinuePlay.
        StopRecord(timeIsUp);
        TellEnds(m_body.GetUses());
        EndPicture();
    } else {
        StopPreview(timeIsUp);
    }
    if (window) OfferToGoOn(shown, minutes);
}

void PaneLive::OfferToGoOn(const kest7310::IElement& element, int minutes)
{
    // The end of the picture has cleared the name, and ContinuePlay needs it to start this
    // element.
    m_wanted = element.GetID();
    m_cover.OfferToGoOn();
    const int usual = 5;
    const QString reason = m_pane.Text("Kest-7310_Client.35af2e5612ca495d85e468991fe1f653.msg");
    m_pane.ui.title->SetTitleText(QString::fromStdString(element.GetName()));
    // A limit of 30 is told as 30; 0 or less is told as 5.
    m_pane.ui.title->SetNote(reason.arg(minutes > 0 ? minutes : usual));
}
