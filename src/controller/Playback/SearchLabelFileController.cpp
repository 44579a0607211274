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
    for (const Rewindo::CPlaybackFile* file : files) copies.push_back(*file);
    if (!ClearSearch()) return false;
    m_camera = camera;
    m_files = std::move(copies);
    m_text = text;
    return SearchAgain();
}

bool CSearchLabelFileController::SearchAgain()
{
    m_isOutdated = m_isOrdering;
    if (m_isOrdering) return true;
    return CAbstractSearchFileController::Search(m_camera ? m_camera->GetName() : std::string(),
        [&] { return m_search->SearchLabelFiles(m_camera, PointTo(m_files), m_text); });
}

bool CSearchLabelFileController::GetFiles(Rewindo::PlaybackFiles& files) const
{
    files.clear();
    return !IsSearching() && !m_areKept && m_search->GetFiles(files);
}

void CSearchLabelFileController::ClearFiles()
{
    m_areKept = m_isOrdering;
    if (!m_areKept) m_search->ClearFiles();
}

void CSearchLabelFileController::LeaveSearch()
{
    const auto left = std::exchange(m_search, std::make_shared<Search>());
    Hear(*m_search);
}

void CSearchLabelFileController::Forget()
{
    m_camera = nullptr;
    m_isOutdated = false;
}

CSearchLabelFileController::Change CSearchLabelFileController::Order(
    const std::function<bool(Search&)>& order, const char* done, const char* failure)
{
    if (!m_camera || m_isOrdering) return Failed;
    const QPointer<CSearchLabelFileController> self = this;
    const QPointer<QWidget> window = KestGUIToolkit::GetParentWindow(this);
    const std::string name = m_camera->GetName(), id = m_camera->GetID();
    const QString text = tr(done), failed = tr(failure);
    const auto tell = [=](bool isDone) {
        if (isDone) ShowInfo(window, PlainText(name) + ": " + text);
        else TellFailure(window, name, failed);
    };
    const auto late = [=](bool isDone) {
        tell(isDone);
        if (self && self->m_camera && self->m_camera->GetID() == id) self->SearchAgain();
    };
    const auto work = [order, search = m_search] { return order(*search); };
    m_isOrdering = true;
    m_isOutdated = IsSearching(); // it may not find what is ordered now
    const std::optional<bool> isDone = OrderDevice(window, {}, work, late);
    const bool isLost = isDone == false && Fundo::Error::GetLastError() == device::noAnswer; // it may have been done
    if (isDone) tell(*isDone);
    if (!self) return Failed;
    m_isOrdering = false;
    if (!isDone) LeaveSearch();
    if (!isDone || isLost) m_isOutdated = m_camera;
    if (m_areKept) ClearFiles();
    const bool isOutdated = m_isOutdated || !m_camera; // it was cleared meanwhile
    if (m_isOutdated) SearchAgain();
    return isDone != true ? Failed : isOutdated ? Outdated : Changed;
}

uint32_t CSearchLabelFileController::AddLabel(int64_t time, int streamHandle, const std::string& name)
{
    const auto index = std::make_shared<uint32_t>(noTag);
    const auto add = [=](Search& search) {
        *index = uint32_t(search.InsertLabelFile(time, streamHandle, name));
        return *index != noTag;
    };
    const Change change = Order(add, "TagAdded", "AddingTagFailed");
    if (change == Failed) return noTag; // the order may still be under way
    const uint32_t added = *index;
    if (change == Changed) emit SignalInsertLabelFile(added);
    return added;
}

bool CSearchLabelFileController::ModifyLabel(uint32_t index, const std::string& name)
{
    const auto rename = [=](Search& search) { return search.ModifyLabelFile(index, name); };
    const Change change = Order(rename, "TagModified", "ModifyingTagFailed");
    if (change == Changed) emit SignalModifyLabelName(index, name);
    return change != Failed;
}

bool CSearchLabelFileController::DeleteLabel(uint32_t index)
{
    const auto remove = [=](Search& search) { return search.DeleteLabelFiles(index); };
    const Change change = Order(remove, "TagDeleted", "FailedToDeleteTag");
    if (change == Changed) emit SignalDeleteLabelFile(index);
    return change != Failed;
}

} // namespace KestPlayWindow
