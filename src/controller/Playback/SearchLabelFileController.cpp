/*
 * Searches the tags of a camera and has them added, renamed or deleted by the device. A search
 * keeps camera, files and text, so that SearchAgain can repeat it after a change. Changes go
 * through Order, one at a time, which works on the search object that was current when it began.
 * If another search is needed meanwhile, LeaveSearch puts a new object in its place and leaves the
 * old one to the order.
 */
#include "controller/Playback/SearchLabelFileController.h"
#include "Device/Errors.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/AskDevice.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/FilePointers.h"

namespace KestPlayWindow {

CSearchLabelFileController::CSearchLabelFileController(QObject* parent)
    : CAbstractSearchFileController(parent), m_search(std::make_shared<Search>())
{
    Hear(*m_search);
}

CSearchLabelFileController::~CSearchLabelFileController()
{
    ClearSearch();
    m_search->AsyncUnregisterObserver(this);
}

bool CSearchLabelFileController::SearchLabelFiles(
    kest7310::ICamera* camera, const Rewindo::PlaybackFiles& files, const std::string& text)
{
    if (files.empty()) return false;
    std::vector<Rewindo::CPlaybackFile> copies;
    // Copies, because SearchAgain needs the files long after the caller's pointers may have become
    // invalid.
    for (const Rewindo::CPlaybackFile* file : files) copies.push_back(*file);
    if (!ClearSearch()) return false;
    // Set after clearing, since Forget makes it null.
    m_camera = camera;
    m_files = std::move(copies);
    m_text = text;
    return SearchAgain();
}

bool CSearchLabelFileController::SearchAgain()
{
    if (m_isOrdering) LeaveSearch();
    return CAbstractSearchFileController::Search(m_camera ? m_camera->GetName() : std::string(),
        [&] { return m_search->SearchLabelFiles(m_camera, PointTo(m_files), m_text); });
}

bool CSearchLabelFileController::GetFiles(Rewindo::PlaybackFiles& files) const
{
    files.clear();
    return !IsSearching() && m_search->GetFiles(files);
}

void CSearchLabelFileController::ClearFiles()
{
    if (m_isOrdering) LeaveSearch();
    else m_search->ClearFiles();
}

void CSearchLabelFileController::LeaveSearch()
{
    // Keeps the old search alive until Hear has turned to the new one; after that, only an order
    // that shares it does.
    const auto left = std::exchange(m_search, std::make_shared<Search>());
    Hear(*m_search);
}

bool CSearchLabelFileController::Order(const std::function<bool(Search&)>& order, const std::function<void()>& tellList,
    const char* done, const char* failure)
{
    if (!m_camera || m_isOrdering) return false;
    // This object may be destroyed while the order waits. What runs later therefore holds copies
    // and this guarded pointer, never a bare this.
    const QPointer<CSearchLabelFileController> self = this;
    const QPointer<QWidget> window = KestGUIToolkit::GetParentWindow(this);
    const QString text = tr(done), failed = tr(failure);
    const auto tell = [=, name = m_camera->GetName()](bool isDone) {
        if (isDone) ShowInfo(window, PlainText(name) + ": " + text);
        else TellFailure(window, name, failed);
    };
    const auto searchAgain = [self, camera = m_camera] {
        // If another camera was searched meanwhile, its list has nothing to do with this change.
        if (self && self->m_camera == camera) self->SearchAgain();
    };
    const auto late = [=](bool isDone) {
        tell(isDone);
        searchAgain();
    };
    const auto counted = m_search;
    const bool wasSearching = IsSearching(); // that search may not find what is ordered now
    m_isOrdering = true;
    const std::optional<bool> isDone = OrderDevice(
        window, {}, [=] { return order(*counted); }, late);
    // An empty result also differs from false, so this is true for done, for still under way, and
    // for a failure without an answer, where the device may have made the change. Other failures
    // leave the list as it is.
    const bool mayBeDone = isDone != false || Fundo::Error::GetLastError() == device::noAnswer;
    if (isDone) tell(*isDone);
    if (!self) return false;
    // Must be reset before searchAgain, or SearchAgain would put away the search once more.
    m_isOrdering = false;
    if (!isDone) LeaveSearch();
    // The list can be changed in place only if it is the one the order counted in and it was
    // complete; otherwise the tags are read again.
    if (isDone == true && m_search == counted && !wasSearching) tellList();
    else if (mayBeDone) searchAgain();
    return isDone == true;
}

uint32_t CSearchLabelFileController::AddLabel(int64_t time, int streamHandle, const std::string& name)
{
    // Shared with the order, which may write it after this method has returned.
    const auto index = std::make_shared<uint32_t>(noTag);
    const auto add = [=](Search& search) {
        *index = uint32_t(search.InsertLabelFile(time, streamHandle, name));
        return *index != noTag;
    };
    const auto tellList = [=] { emit SignalInsertLabelFile(*index); };
    return Order(add, tellList, "TagAdded", "AddingTagFailed") ? *index : noTag; // a late order may still set it
}

bool CSearchLabelFileController::ModifyLabel(uint32_t index, const std::string& name)
{
    if (IsSearching()) return false;
    const auto rename = [=](Search& search) { return search.ModifyLabelFile(index, name); };
    // The order holds copies as it may run on, but this one may use references: it is called
    // before Order returns, or not at all.
    return Order(
        rename, [&] { emit SignalModifyLabelName(index, name); }, "TagModified", "ModifyingTagFailed");
}

bool CSearchLabelFileController::DeleteLabel(uint32_t index)
{
    if (IsSearching()) return false;
    const auto remove = [=](Search& search) { return search.DeleteLabelFiles(index); };
    return Order(
        remove, [&] { emit SignalDeleteLabelFile(index); }, "TagDeleted", "FailedToDeleteTag");
}

} // namespace KestPlayWindow
