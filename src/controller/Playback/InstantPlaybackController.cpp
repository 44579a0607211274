/*
 * Plays the records of one element, found by a search or handed over by the caller. StartPlayback
 * clears what was there and starts a search; its success leads to Play, which binds the files to
 * the player and starts it. When playback is wanted again at the end of the files, PlayOn may
 * search for newer ones, and the order waits in m_next until that search succeeds or fails. Files
 * in m_vsFiles take precedence over those of the search. Signals and calls may delete the
 * controller, so many methods check a QPointer to themselves before going on.
 */
#include "controller/Playback/InstantPlaybackController.h"
#include "Device/DeviceKinds.h"
#include "PlayWindow/RecorderClocks.h"

namespace KestPlayWindow {

static bool PlaysFiles(const ElementDeviceRecord& device)
{
    return device.category != kest7310::Device::NoRegion && device.linkType != device::byTimeOnly;
}

CInstantPlaybackController::CInstantPlaybackController(QObject* parent)
    : CInstantPlaybackController(parent, std::make_unique<Rewindo::CPlaybackCamera>(false))
{
}

CInstantPlaybackController::CInstantPlaybackController(QObject* parent, std::unique_ptr<Rewindo::CBasePlayback> player)
    : CBaseCameraWithSearchController(parent, std::move(player)), m_search(new CSearchCameraFileController(this)),
      m_tags(new CSearchLabelFileController(this)), m_rules(new RuleSearch(this))
{
    using Search = CSearchCameraFileController;
    SetSearchFileController(m_search);
    connect(m_search, &Search::SignalSearchFileFailed, this, &CInstantPlaybackController::OnNotFound);
    connect(m_search, &Search::SignalSearchFileInterrupt, this, [this] {
        if (m_search->GetElement()) OnNotFound(); // else nobody wants to know any more
    });
    connect(m_search, &Search::SignalSearchFileSucc, this, &CInstantPlaybackController::OnSearchFileSucc);
    connect(m_search, &Search::SignalPlinqPlay, this, &CInstantPlaybackController::PlinqPlayCallback);

    using Tags = CSearchLabelFileController;
    SetSearchLabelController(m_tags);
    connect(this, &CInstantPlaybackController::SignalPlayStateChanged, this, &CInstantPlaybackController::SearchTags);
    const auto relay = [this](auto* from, auto signal) {
        connect(from, signal, this, &CInstantPlaybackController::SignalMomentsChanged);
    };
    relay(m_tags, &Tags::SignalSearchFileComplete);
    relay(m_tags, &Tags::SignalInsertLabelFile);
    relay(m_tags, &Tags::SignalDeleteLabelFile);
    relay(m_tags, &Tags::SignalModifyLabelName);
    relay(m_rules, &RuleSearch::SignalHitsChanged);
}

bool CInstantPlaybackController::StartPlayback(
    QWidget* window, kest7310::IElement* camera, time_t begin, time_t end, time_t play)
{
    const QPointer<QObject> self = this;
    Clear();
    if (!self) return false;
    m_tmPlay = play;
    // True if the span ends with a local day: an end at 23:59:59 gives midnight, one at 23:30:00
    // does not. SearchNewer needs this to know if the span can grow.
    m_isDay = QDateTime::fromSecsSinceEpoch(end + 1).time() == QTime(0, 0);
    SetDisplayWnd(window);
    InitCameraAbility(dynamic_cast<const kest7310::ICamera*>(camera)); // while it searches
    if (camera && begin <= end) return m_search->SearchRecordFilesByDays(camera, begin, end, false);
    emit SignalSearchCameraFileFailed(); // no search would tell
    return false;
}

bool CInstantPlaybackController::StartPlaybackWithFiles(
    QWidget* window, kest7310::IElement* element, const Rewindo::PlaybackFiles& files, time_t play)
{
    const QPointer<QObject> self = this;
    Clear();
    if (!self) return false;
    m_tmPlay = play;
    m_vsFiles = files;
    SetDisplayWnd(window);
    // For a device that PlaysFiles rules out, the files are bound and the place is set, but
    // playback is not started here. The result then tells only that there are files and they were
    // bound.
    return Play(element, element && PlaysFiles(element->GetDeviceRecord()));
}

void CInstantPlaybackController::SetPlayTime(time_t play)
{
    m_tmPlay = play;
    if (!IsPlaybacking()) SetPlace(play);
}

void CInstantPlaybackController::OnNotFound()
{
    if (!std::exchange(m_next, {})) emit SignalSearchCameraFileFailed(); // else there are those that were found before
}

void CInstantPlaybackController::OnSearchFileSucc()
{
    // A waiting order means that this search was for newer records, so the time and files of the
    // first start must not be used again.
    if (const auto order = std::exchange(m_next, {})) return PlayNewer(*order);
    m_begin = m_search->GetBeginTime();
    kest7310::IElement* element = m_search->GetElement();
    if (element && element->GetType() != kest7310::AudioElement) Play(element, true);
}

// SignalSearchFileSucc tells that the files were bound, even if there are none or the start fails;
// the signal of the failure then follows it.
bool CInstantPlaybackController::Play(kest7310::IElement* element, bool starts)
{
    const QPointer<QObject> self = this;
    const Rewindo::PlaybackFiles files = GetFiles();
    SetPlinqSession(m_search->GetSession());
    const bool isBound = SetPlaybackParams(element, files, false, true);
    if (!self) return false;
    if (isBound) SetPlace(m_tmPlay);
    const bool isStarted = isBound && !files.empty() && (!starts || StartSequencePlayback(m_tmPlay));
    if (self && isBound) emit SignalSearchFileSucc();
    if (self && !isStarted) emit SignalSignalStartPlaybackFailed();
    return isStarted;
}

void CInstantPlaybackController::SearchTags() // whether there can be any is known soon after the files, or before
{
    // Runs at every change of the play state, so a search that already has its camera must not be
    // started again.
    if (m_tags->GetCamera() || !IsSupportTag()) return;
    auto* camera = dynamic_cast<kest7310::ICamera*>(GetElement());
    if (camera) m_tags->SearchLabelFiles(camera, GetFiles());
}

void CInstantPlaybackController::Play(bool isReverse)
{
    PlayOrder order = GetOrder();
    // Only a run in the wanted direction can simply go on. A forward run with a smaller picture is
    // started anew without it, unless it is paused, when it just resumes.
    const bool goesOn = IsPlaybacking() && !IsRestarting() && order.isReverse == isReverse;
    if (goesOn && IsPause()) return void(Pause(false));
    if (goesOn && (IsFrame() || isReverse || !order.smaller)) return void(Normal());
    order.smaller.reset();
    order.Run(isReverse);
    PlayOn(order);
}

void CInstantPlaybackController::PlayOrPause(bool isReverse)
{
    if (IsNormalPlaying() && GetOrder().isReverse == isReverse) Pause(true);
    else Play(isReverse);
}

void CInstantPlaybackController::PlaySmaller(const SmallerPicture& picture)
{
    PlayOrder order = GetOrder();
    order.Run(false);
    order.smaller = picture;
    PlayOn(order);
}

void CInstantPlaybackController::PlayOn(const PlayOrder& order)
{
    const time_t place = GetPlace();
    if (IsPlaybacking()) return void(Start(order, place));
    // The last order wins; no second search is started.
    if (m_next) return void(m_next = order); // they are on their way
    time_t begin = 0, end = 0;
    if (!GetFileTimeRange(begin, end)) return;
    const Rewindo::PlaybackFiles files = GetFiles();
    const time_t last = EndOf(files);
    if (order.isReverse) return void(Start(order, place <= files.front()->GetFileBegTime() ? end : place));
    // With files that end at 1000, a place of 998 plays on from there, while 999 counts as the
    // end. The place then moves to 1000, so that newer records continue without repeating the last
    // second.
    if (place < last - 1) return void(Start(order, place)); // a second is told by its beginning
    SetPlace(std::max(place, last));
    m_begin = begin;
    if (!SearchNewer(order)) Start(order, begin);
}

// Returns true if it has taken over the order, played or waiting; with false, the caller plays
// from the beginning again.
bool CInstantPlaybackController::SearchNewer(const PlayOrder& order)
{
    kest7310::IElement* element = GetElement();
    if (!element) return false;
    Rewindo::PlaybackFiles found;
    const bool areFound = m_search->GetFiles(found) && EndOf(found) > EndOf(GetFiles());
    if (areFound) return PlayNewer(order), true; // while somebody looked at another place
    const bool isSound = element->GetType() == kest7310::AudioElement;
    const QDate today = RecorderClocks::Instance()->GetToday(element->GetDeviceID());
    const time_t end = isSound ? EndOf(GetFiles()) - 1 : m_search->GetEndTime();
    const QDate last = QDateTime::fromSecsSinceEpoch(end).date();
    // A search over a full day that is complete cannot bring more. Sound has no such mark here, so
    // its last day is compared with the recorder's today.
    const bool mayCome = isSound ? last >= today : m_search->GetElement() && !(m_isDay && m_search->IsComplete());
    if (!mayCome) return false;
    m_next = order;
    m_vsFiles = GetFiles();                                   // the player has them until it gets the newer ones
    // A span that ended at 23:30 yesterday is searched to the end of today, as one day is added.
    // If its last day is still today, the search reaches the end of that day only.
    const bool goesOn = !isSound && !m_isDay && last < today; // past midnight
    const time_t until = last.addDays(goesOn).endOfDay().toSecsSinceEpoch();
    if (isSound) m_search->SearchAudioRecordFiles(element, m_begin, until);
    else m_search->SearchRecordFilesByDays(element, m_begin, until, true);
    return true;
}

void CInstantPlaybackController::PlayNewer(const PlayOrder& order)
{
    if (IsPlaybacking()) return; // somebody has chosen another place meanwhile
    const QPointer<QObject> self = this;
    const time_t place = GetPlace();
    m_vsFiles.clear(); // the search has them, too
    const Rewindo::PlaybackFiles files = GetFiles();
    time_t begin = 0, end = 0;
    GetFileTimeRange(begin, end);
    // Compares with the place and not with the old end, as somebody may have moved it during the
    // search. With nothing after it, a complete search lets playback begin again, while an
    // incomplete one starts at the place.
    const bool isNew = place < EndOf(files);
    if (!isNew) return void(Start(order, m_search->IsComplete() ? begin : place)); // there it tells that nothing is

    // What is new may have tags, too.
    m_tags->ClearSearch();
    if (self && SetPlaybackParams(m_search->GetElement(), files, false, true)) Start(order, place);
    if (self) emit SignalSearchFileSucc();
}

void CInstantPlaybackController::PlayFrom(time_t time)
{
    const QPointer<QObject> self = this;
    emit SignalPlaceChosen(time);
    if (self) Jump(time);
}

bool CInstantPlaybackController::GoTo(time_t time)
{
    const QPointer<QObject> self = this;
    emit SignalPlaceChosen(time);
    if (!self) return false;
    // Looks only at the end of the last file, so a time in a gap between files counts as recorded,
    // too.
    const bool isRecorded = time < EndOf(GetFiles());
    if (IsPlaybacking() && isRecorded) SetPlaybackTime(time);
    else if (isRecorded) Start({}, time);
    else if (!IsPlaybacking()) SetPlace(time); // it plays from there when somebody wants it
    return isRecorded;
}

// Files include their beginning but not their end. With files of 100 to 200 and 300 to 400, a time
// of 250 gives 300 forward and 200 in reverse; 450 forward finds nothing and comes back unchanged.
time_t CInstantPlaybackController::FindRecorded(time_t time) const
{
    const bool isReverse = IsPlaybacking() && GetOrder().isReverse;
    std::optional<time_t> nearest;
    for (const Rewindo::CPlaybackFile* file : GetFiles()) {
        const time_t begin = file->GetFileBegTime(), end = file->GetFileEndTime();
        if (begin <= time && time < end) return time;
        if (isReverse && end <= time) nearest = std::max(end, nearest.value_or(end));
        if (!isReverse && time < begin) nearest = std::min(begin, nearest.value_or(begin));
    }
    return nearest.value_or(time);
}

void CInstantPlaybackController::Jump(time_t time)
{
    const QPointer<QObject> self = this;
    PlayOrder order = GetOrder();
    // A forward run only needs a new time, and then leaves single frames or pause. Reverse,
    // stopped or restarting playback needs a new start.
    const bool goesOn = IsPlaybacking() && !IsRestarting() && !order.isReverse;
    if (goesOn) {
        SetPlaybackTime(time);
        if (self && IsFrame()) Normal();
        if (self && IsPause()) Pause(false);
        return;
    }
    order.Run(false);
    Start(order, time);
}

void CInstantPlaybackController::StopPlayback()
{
    const QPointer<QObject> self = this;
    Clear();
    if (!self) return;
    // Clear leaves the session alone, so that another start can use it; here it ends, after the
    // player has let go of the files.
    m_search->FreeSession();
    SetPlinqSession({});
}

void CInstantPlaybackController::Clear()
{
    const QPointer<QObject> self = this;
    CBaseCameraWithSearchController::Clear(); // the player lets go of the files first
    if (!self) return;
    m_next.reset();
    m_vsFiles.clear();
    m_rules->Clear();
    if (self) m_tags->ClearSearch();
    if (self) m_search->ClearSearch();
}

Rewindo::PlaybackFiles CInstantPlaybackController::GetFiles() const
{
    Rewindo::PlaybackFiles files = m_vsFiles;
    if (files.empty()) m_search->GetFiles(files);
    return files;
}

time_t CInstantPlaybackController::EndOf(const Rewindo::PlaybackFiles& files)
{
    time_t end = 0;
    // The file that begins last need not end last, so all are compared. An empty list gives 0.
    for (const Rewindo::CPlaybackFile* file : files) end = std::max<time_t>(end, file->GetFileEndTime());
    return end;
}

bool CInstantPlaybackController::GetFileTimeRange(time_t& begin, time_t& end) const
{
    const Rewindo::PlaybackFiles files = GetFiles();
    if (files.empty()) return false;
    begin = files.front()->GetFileBegTime();
    end = EndOf(files);
    if (!m_search->GetElement()) return true;
    begin = std::max(begin, m_begin);
    // The search's end is the last second included, hence the 1. Files from 90 to 210 with m_begin
    // 100 and a search end of 199 give 100 to 200. Without a search element, the files' own range
    // stands.
    end = std::min<time_t>(end, m_search->GetEndTime() + 1);
    return true;
}

} // namespace KestPlayWindow
