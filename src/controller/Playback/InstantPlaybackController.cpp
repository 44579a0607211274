#include "controller/Playback/InstantPlaybackController.h"
#include "Device/DeviceKinds.h"

namespace KestPlayWindow {

static bool PlaysFiles(const ElementDeviceRecord& device)
{
    return device.category != kest7310::Device::NoRegion && device.linkType != device::byTimeOnly;
}

CInstantPlaybackController::CInstantPlaybackController(QObject* parent)
    : CBaseCameraWithSearchController(parent, false), m_search(new CSearchCameraFileController(this))
{
    using Search = CSearchCameraFileController;
    SetSearchFileController(m_search);
    connect(m_search, &Search::SignalSearchFileFailed, this, &CInstantPlaybackController::SignalSearchCameraFileFailed);
    connect(m_search, &Search::SignalSearchFileInterrupt, this, [this] {
        if (m_search->GetElement()) emit SignalSearchCameraFileFailed(); // else nobody wants to know any more
    });
    connect(m_search, &Search::SignalSearchFileSucc, this, &CInstantPlaybackController::OnSearchFileSucc);
    connect(m_search, &Search::SignalPlinqPlay, this, &CInstantPlaybackController::PlinqPlayCallback);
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
    if (auto* camera = dynamic_cast<kest7310::ICamera*>(m_search->GetElement())) Play(camera, true);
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
    m_search->ClearSearch();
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
