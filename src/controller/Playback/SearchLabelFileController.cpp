#include "controller/Playback/SearchLabelFileController.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/AskDevice.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/FilePointers.h"

namespace KestPlayWindow {

CSearchLabelFileController::CSearchLabelFileController(QObject* parent)
    : CAbstractSearchFileController(parent), m_search(std::make_shared<Search>())
{
    m_search->RegisterObserver(this);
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
    m_isOutdated = m_isOrdering; // an order counts the tags of the last search
    return m_isOrdering || SearchAgain();
}

bool CSearchLabelFileController::SearchAgain()
{
    m_isOutdated = false;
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

void CSearchLabelFileController::Forget()
{
    m_camera = nullptr;
    m_isOutdated = false;
}

CSearchLabelFileController::Change CSearchLabelFileController::Order(
    const std::function<bool(Search&)>& order, const char* done, const char* failure)
{
    if (!m_camera || m_isOrdering) return Failed;
    const QPointer<QObject> self = this;
    const QPointer<QWidget> window = KestGUIToolkit::GetParentWindow(this);
    const std::string name = m_camera->GetName();
    const QString text = tr(done), failed = tr(failure);
    m_isOrdering = true;
    m_isOutdated = IsSearching(); // it may not find what is ordered now
    const auto answer = AskDevice<bool>(
        window, {},
        [order, search = m_search](const auto&) { return order(*search) ? std::optional(true) : std::nullopt; },
        OnCancel::Await);
    if (answer.content) ShowInfo(window, PlainText(name) + ": " + text);
    else TellFailure(window, name, failed);
    if (!self) return Failed;
    m_isOrdering = false;
    if (m_areKept) ClearFiles();
    const bool isOutdated = m_isOutdated || !m_camera; // it was cleared meanwhile
    if (m_isOutdated) SearchAgain();
    return !answer.content ? Failed : isOutdated ? Outdated : Changed;
}

uint32_t CSearchLabelFileController::AddLabel(int64_t time, int streamHandle, const std::string& name)
{
    const auto index = std::make_shared<uint32_t>(noTag);
    const auto add = [=](Search& search) {
        *index = uint32_t(search.InsertLabelFile(time, streamHandle, name));
        return *index != noTag;
    };
    if (Order(add, "TagAdded", "AddingTagFailed") == Changed) emit SignalInsertLabelFile(*index);
    return *index;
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
