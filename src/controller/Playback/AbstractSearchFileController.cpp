/*
 * Starts and clears file searches and turns their notices into signals. A flag marks the search
 * that runs: Search sets it, and the first notice of an end takes it back, so that later ends are
 * told as interruptions. An end is followed by a signal of completion as long as the object still
 * lives. Slots may delete it, hence the guarded pointers that are asked before members are used
 * again.
 */
#include "controller/Playback/AbstractSearchFileController.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/ShowInfo.h"
#include <QPointer>

namespace KestPlayWindow {

CAbstractSearchFileController::CAbstractSearchFileController(QObject* parent)
    : QObject(parent), m_notices([this](const Notice& notice) { OnSearchFileEvent(CSearchFileEvent(notice)); }, nullptr,
                           [](const Notice& notice) { return notice.state == 0; })
{
}

void CAbstractSearchFileController::Hear(Rewindo::CBaseSearchFile& search)
{
    // Nothing changes for a search that is heard already; otherwise the old one is left and the
    // flag cleared before the new one is heard.
    if (m_heard == &search) return;
    if (m_heard) m_heard->AsyncUnregisterObserver(this);
    m_notices.Leave();
    m_isSearching = false;
    m_heard = &search;
    search.RegisterObserver(this);
}

bool CAbstractSearchFileController::Search(const std::string& name, const std::function<bool()>& search)
{
    m_notices.Begin();
    m_isSearching = true; // before it can have ended
    if (search()) return true;
    m_notices.Refused();
    m_isSearching = false;
    ShowFailure(name);
    const QPointer<QObject> self = this;
    // A search refused at once still tells of start, failure and completion, as one that fails
    // later does.
    emit SignalSearchFileStart();
    if (self) TellEnd(&CAbstractSearchFileController::SignalSearchFileFailed);
    return false;
}

bool CAbstractSearchFileController::ClearSearch()
{
    const QPointer<QObject> self = this;
    InterruptSearch();
    emit SignalAboutToClearSearch();
    // This object has been deleted meanwhile, so its members must not be touched; the caller
    // learns it from false.
    if (!self) return false;
    ClearFiles();
    Forget();
    emit SignalClearSearch();
    return self;
}

void CAbstractSearchFileController::OnSearchFileEvent(const CSearchFileEvent& event)
{
    const int state = event.GetState();
    // States from CloudFailure on leave the running search as it is: they are passed on counted
    // from 0, and only 0 carries error codes.
    if (state >= CloudFailure)
        emit SignalPlinqPlay(state - CloudFailure, state == CloudFailure ? event.GetFirstErrorCode() : 0,
            state == CloudFailure ? event.GetSecondErrorCode() : 0);
    else if (state == Started || m_isSearching.exchange(false)) Tell(event);
    else TellEnd(&CAbstractSearchFileController::SignalSearchFileInterrupt); // what it found is cleared already
}

void CAbstractSearchFileController::Tell(const CSearchFileEvent& event)
{
    switch (event.GetState()) {
    case Started: emit SignalSearchFileStart(); break;
    case Interrupted: TellEnd(&CAbstractSearchFileController::SignalSearchFileInterrupt); break;
    case Succeeded: TellEnd(&CAbstractSearchFileController::SignalSearchFileSucc); break;
    case Failed:
        Fundo::Error::SetLastError({event.GetFirstErrorCode(), event.GetSecondErrorCode()}); // for whoever hears of it
        ShowFailure(event.GetFileRecord().name);
        TellEnd(&CAbstractSearchFileController::SignalSearchFileFailed);
    }
}

void CAbstractSearchFileController::ShowFailure(const std::string& name)
{
    if (m_tellsOfFailures) TellFailure(KestGUIToolkit::GetParentWindow(this), name, GetSearchFailedText());
}

void CAbstractSearchFileController::TellEnd(End end)
{
    const QPointer<QObject> self = this;
    emit(this->*end)();
    if (self) emit SignalSearchFileComplete();
}

} // namespace KestPlayWindow
