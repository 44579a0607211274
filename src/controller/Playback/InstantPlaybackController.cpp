#include "controller/Playback/InstantPlaybackController.h"
#include "Device/DeviceKinds.h"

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
    connect(m_search, &Search::SignalSearchFileFailed, this, &CInstantPlaybackController::SignalSearchCameraFileFailed);
    connect(m_search, &Search::SignalSearchFileInterrupt, this, [this] {
        if (m_search->GetElement()) emit SignalSearchCameraFileFailed(); // else nobody wants to know any more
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
    SetDisplayWnd(window);
    InitCameraAbility(dynamic_cast<const kest7310::ICamera*>(camera)); // while it searches
    return m_search->SearchRecordFilesByDays(camera, begin, end, false);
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
    return Play(element, element && PlaysFiles(element->GetDeviceRecord()));
}

void CInstantPlaybackController::OnSearchFileSucc()
{
    kest7310::IElement* element = m_search->GetElement();
    if (element && element->GetType() != kest7310::AudioElement) Play(element, true);
}

bool CInstantPlaybackController::Play(kest7310::IElement* element, bool starts)
{
    const QPointer<QObject> self = this;
    const Rewindo::PlaybackFiles files = GetFiles();
    SetPlinqSession(m_search->GetSession());
    const bool isBound = SetPlaybackParams(element, files, false, true);
    if (!self) return false;
    const bool isStarted = isBound && !files.empty() && (!starts || StartSequencePlayback(m_tmPlay, true));
    if (self && isBound) emit SignalSearchFileSucc();
    if (self && !isStarted) emit SignalSignalStartPlaybackFailed();
    return isStarted;
}

void CInstantPlaybackController::SearchTags() // whether there can be any is known soon after the files, or before
{
    if (m_tags->GetCamera() || !IsSupportTag()) return;
    auto* camera = dynamic_cast<kest7310::ICamera*>(GetElement());
    if (camera) m_tags->SearchLabelFiles(camera, GetFiles());
}

void CInstantPlaybackController::PlayFrom(time_t time)
{
    const QPointer<QObject> self = this;
    emit SignalPlaceChosen(time);
    if (self) Jump(time);
}

void CInstantPlaybackController::GoTo(time_t time)
{
    const QPointer<QObject> self = this;
    emit SignalPlaceChosen(time);
    if (!self) return;
    if (IsPlaybacking()) SetPlaybackTime(time);
    else StartSequencePlayback(time, true);
}

void CInstantPlaybackController::Jump(time_t time)
{
    const QPointer<QObject> self = this;
    if (!IsSequencePlaybacking()) return void(StartSequencePlayback(time, true));
    SetPlaybackTime(time);
    if (self && IsFrame()) Normal();
    if (self && IsPause()) Pause(false);
}

void CInstantPlaybackController::StopPlayback()
{
    const QPointer<QObject> self = this;
    Clear();
    if (!self) return;
    m_search->FreeSession();
    SetPlinqSession({});
}

void CInstantPlaybackController::Clear()
{
    const QPointer<QObject> self = this;
    CBaseCameraWithSearchController::Clear(); // the player lets go of the files first
    if (!self) return;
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
    begin = std::max<time_t>(begin, m_search->GetBeginTime());
    end = std::min<time_t>(end, m_search->GetEndTime() + 1);
    return true;
}

} // namespace KestPlayWindow
