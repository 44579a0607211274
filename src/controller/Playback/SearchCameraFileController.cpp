/*
 * Searches for the records of a camera, microphone or analysis task, and remembers which days are
 * covered, so that a later request by days can ask for a gap alone. Apart from those in the cloud,
 * searches end in SearchRecords or SearchAudioRecordFiles, which note element and times, pick one
 * of three searches with Hear and start it through the base class. m_element then decides which of
 * the three answers for files and sizes. Days enter m_known before their search starts, and
 * m_asked holds them until success confirms them or a failure or interruption takes them out.
 */
#include "controller/Playback/SearchCameraFileController.h"
#include "PlayWindow/RecorderClocks.h"
#include <algorithm>

namespace KestPlayWindow {

static QDate DayOf(int64_t time) { return QDateTime::fromSecsSinceEpoch(time).date(); }
static int64_t BeginOf(const QDate& day) { return day.startOfDay().toSecsSinceEpoch(); }
// The end is the last whole second, 23:59:59, and belongs to the day: ranges include both ends.
static int64_t EndOf(const QDate& day) { return day.endOfDay().toSecsSinceEpoch(); }

CSearchCameraFileController::CSearchCameraFileController(QObject* parent) : CAbstractSearchFileController(parent)
{
    connect(
        this, &CSearchCameraFileController::SignalSearchFileFailed, this, &CSearchCameraFileController::ForgetAsked);
    connect(
        this, &CSearchCameraFileController::SignalSearchFileInterrupt, this, &CSearchCameraFileController::ForgetAsked);
    connect(this, &CSearchCameraFileController::SignalSearchFileSucc, this, [this] { m_asked = {}; }); // they are known
}

CSearchCameraFileController::~CSearchCameraFileController()
{
    // Virtual calls still reach the overrides of this class here; in the base class's destructor
    // they would not, and the searches would be gone.
    ClearSearch();
    for (auto* search : m_searches) search->AsyncUnregisterObserver(this);
}

bool CSearchCameraFileController::SearchRecordFiles(kest7310::IElement* element, int64_t begin, int64_t end)
{
    // Null is refused before ClearSearch runs, so such a call leaves the former results alone.
    if (!element || !ClearSearch()) return false;
    SetClearFilesAll();
    return SearchRecords({element, begin, end});
}

bool CSearchCameraFileController::SearchRecordFilesByATMInfo(kest7310::IElement* camera, int64_t begin, int64_t end,
    int fileType, int infoType, const QString& text, int transactionType, uint32_t machine)
{
    if (!camera || !ClearSearch()) return false;
    SetClearFilesAll();
    // Kinds outside 1 to 10 become 0: 10 is passed on, 11 is not.
    const int transaction = transactionType >= 1 && transactionType <= 10 ? transactionType : 0, anyLock = 255;
    return SearchRecords(
        {camera, begin, end, 0, fileType, anyLock, infoType, text.toStdString(), transaction, machine});
}

CloudSearch& CSearchCameraFileController::Cloud()
{
    if (!m_cloud)
        m_cloud = std::make_unique<CloudSearch>(
            [this](int kind, int errorModule, int errorCode) { emit SignalPlinqPlay(kind, errorModule, errorCode); },
            [this](const Notice& notice) {
                if (!IsSearching()) Tell(CSearchFileEvent(notice)); // else it would pass for the end of that search
            });
    return *m_cloud;
}

bool CSearchCameraFileController::SearchPlinqRecordFiles(kest7310::IElement* camera, int64_t begin, int64_t end)
{
    // Element, times and known days stay those of the last search on the recorder.
    return Cloud().Start(camera, begin, end);
}

bool CSearchCameraFileController::SearchPlinqRecordFilesSync(kest7310::IElement* camera, int64_t begin, int64_t end)
{
    return Cloud().Finish(camera, begin, end);
}

void CSearchCameraFileController::FreePlinqSession()
{
    // Doesn't go through Cloud(), which would create a search just to free its session.
    if (m_cloud) m_cloud->FreeSession();
}

bool CSearchCameraFileController::SearchAudioRecordFiles(kest7310::IElement* element, int64_t begin, int64_t end)
{
    if (!element) return false;
    // Set before Search, as GetElementName reads it. From now on GetSearch goes by this element
    // too.
    m_element = element;
    m_begin = begin;
    m_end = end;
    Hear(m_audioSearch);
    return Search(GetElementName(), [&] { return m_audioSearch.SearchRecordFiles({element, begin, end}); });
}

bool CSearchCameraFileController::SearchByDays(
    kest7310::IElement* element, int64_t begin, int64_t end, bool incremental, bool isSound)
{
    const int64_t year10000 = 253402300800; // no calendar has some later days
    begin = std::max<int64_t>(begin, 0);    // nothing is older, and known days are kept one by one
    if (!element || begin > end || end >= year10000) return false;
    // The days of the running search are no longer sure to be found, so they must count as unknown
    // before the gap is worked out.
    if (IsSearching()) ForgetAsked(); // this search takes its place
    const QDate first = DayOf(begin), last = DayOf(end);
    const QDate today = RecorderClocks::Instance()->GetToday(element->GetDeviceID());
    m_known.erase(m_known.lower_bound(today), m_known.end()); // its clock may not have been known
    QDate from = first, to = last;
    if (incremental) {
        while (m_known.count(from)) from = from.addDays(1);
        if (from > last) return false;
        // The gap ends before the next known day. With days 1 to 5 wanted and 1, 2 and 4 known,
        // from is 3 and next is 4, so day 3 is searched now and day 5 is left to the next call.
        const auto next = m_known.upper_bound(from);
        if (next != m_known.end() && *next <= last) to = next->addDays(-1);
        begin = BeginOf(from);
        end = EndOf(to);
    } else {
        if (!ClearSearch()) return false;
        SetClearFilesAll();
    }
    // The range is that of the whole request, not of the gap, and the known days are cut to it as
    // well: a day outside it has to be searched again when it is next wanted.
    for (auto* search : m_searches) search->setDateTimeRange(BeginOf(first), EndOf(last));
    m_known.erase(m_known.begin(), m_known.lower_bound(first));
    m_known.erase(m_known.upper_bound(last), m_known.end());
    // A day of which only a part was searched is not known, nor is one that is not over.
    if (BeginOf(from) < begin) from = from.addDays(1);
    // If end is noon of day 5, the search still runs until noon, but day 4 is the last that
    // becomes known.
    if (EndOf(to) > end) to = to.addDays(-1);
    // Yesterday is the latest day that can become known, since today may still get records. The
    // first day may then lie after the last, which means none.
    m_asked = {from, std::min(to, today.addDays(-1))};
    // Must come before the search starts: if it fails, ForgetAsked has to find these days in order
    // to take them out.
    for (QDate day = from; day <= m_asked.second; day = day.addDays(1)) m_known.insert(day);
    return isSound ? SearchAudioRecordFiles(element, begin, end) : SearchRecords({element, begin, end});
}

bool CSearchCameraFileController::IsComplete() const
{
    const QDate last = DayOf(m_end);
    // Compared with the recorder's today once more, as its clock may have become known only after
    // the search.
    return m_element && m_known.count(last) && last < RecorderClocks::Instance()->GetToday(m_element->GetDeviceID());
}

bool CSearchCameraFileController::SearchRecords(Rewindo::SearchCameraRecordFilesParam param)
{
    if (param.element->GetType() == kest7310::AudioElement)
        return SearchAudioRecordFiles(param.element, param.begin, param.end);
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(param.element);
    m_element = param.element;
    const int mainStream = 0, subStream = 1;
    // An element that isn't a camera, or a camera with another playback type, gets the main
    // stream.
    m_streamType = camera && camera->GetStreamRecord().playbackType == subStream ? subStream : mainStream;
    m_begin = param.begin;
    m_end = param.end;
    param.streamType = m_streamType;
    auto* task = dynamic_cast<kest7310::ITask*>(param.element);
    // Has to choose the same search that is started below, or its result would not be heard.
    if (task) Hear(m_taskSearch);
    else Hear(m_search);
    return Search(GetElementName(), [&] {
        return task ? m_taskSearch.SearchRecordFiles({task, param.begin, param.end})
                    : m_search.SearchRecordFiles(param);
    });
}

void CSearchCameraFileController::ForgetAsked()
{
    ForgetDays(m_asked.first, m_asked.second);
    m_asked = {};
}

void CSearchCameraFileController::ForgetDays(const QDate& first, const QDate& last)
{
    // The days are reversed when none was asked for; erase would then get a range that runs
    // backwards, which is undefined.
    if (first <= last) m_known.erase(m_known.lower_bound(first), m_known.upper_bound(last));
}

const Rewindo::CBaseSearchFile& CSearchCameraFileController::GetSearch() const
{
    // With no element the camera search answers, so the reference is valid even before the first
    // search.
    switch (m_element ? m_element->GetType() : kest7310::CameraElement) {
    case kest7310::AudioElement: return m_audioSearch;
    case kest7310::TaskElement: return m_taskSearch;
    default: return m_search;
    }
}

void CSearchCameraFileController::InterruptSearch()
{
    for (auto* search : m_searches) search->InterruptSearch();
}

void CSearchCameraFileController::ClearFiles()
{
    for (auto* search : m_searches) search->ClearFiles();
    // Must go together with the files, else an incremental search would skip days whose files are
    // no longer there.
    m_known.clear();
}

void CSearchCameraFileController::ClearFilesByTime(int64_t begin, int64_t end)
{
    for (auto* search : m_searches) search->ClearFilesByTime(begin, end);
    // A day that is cleared in part is forgotten as a whole. The end is cut to the present, so
    // that a far-off one needn't be turned into a date.
    ForgetDays(DayOf(begin), DayOf(std::min<int64_t>(end, QDateTime::currentSecsSinceEpoch())));
}

void CSearchCameraFileController::SetClearFilesAll()
{
    for (auto* search : m_searches) search->SetClearFilesAll();
}

void CSearchCameraFileController::Forget()
{
    m_element = nullptr;
    m_streamType = 0;
    m_begin = m_end = -1;
}

bool CSearchCameraFileController::GetFiles(Rewindo::PlaybackFiles& files) const
{
    files.clear();
    return m_element && !IsSearching() && GetSearch().GetFiles(files);
}

bool CSearchCameraFileController::GetAudioFiles(Rewindo::PlaybackFiles& files) const
{
    files.clear();
    return !IsSearching() && m_audioSearch.GetFiles(files);
}

bool CSearchCameraFileController::HasFileInTimeRange(int64_t begin, int64_t end) const
{
    Rewindo::PlaybackFiles files;
    // The result needn't be checked: files is empty while a search runs or after none, and the
    // answer is then false.
    GetFiles(files);
    return std::any_of(files.begin(), files.end(), [=](const Rewindo::CPlaybackFile* file) {
        // Touching is enough: a file from 100 to 200 is in the range from 200 to 300.
        return file->GetFileBegTime() <= end && file->GetFileEndTime() >= begin;
    });
}

uint64_t CSearchCameraFileController::CalculateTotalSizeByTime(int64_t begin, int64_t end) const
{
    return m_element ? GetSearch().CalculateTotalSizeByTime(begin, end) : 0;
}

uint64_t CSearchCameraFileController::CalculateTotalSizeByTime(bool& isWhole, int64_t begin, int64_t end) const
{
    // Set first, so that the caller gets a defined answer when nothing was searched.
    isWhole = false;
    return m_element ? GetSearch().CalculateTotalSizeByTime(isWhole, begin, end) : 0;
}

} // namespace KestPlayWindow
