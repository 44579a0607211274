#pragma once
#include "PlayWindow/NoticeBridge.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "Rewindo/Search.h"
#include <QObject>

namespace KestPlayWindow {

// A search for what was recorded. It is used on the GUI thread and tells there how it goes.
class CAbstractSearchFileController : public QObject, protected Rewindo::CSearchObserver {
    Q_OBJECT

public:
    explicit CAbstractSearchFileController(QObject* parent);
    bool IsSearching() const { return m_isSearching; } // any thread may ask
    virtual void InterruptSearch() = 0;                // comes back at once; the signals follow
    virtual void ClearFiles() = 0;
    // False while it searches. The files belong to the search and are valid until ClearFiles.
    virtual bool GetFiles(Rewindo::PlaybackFiles& files) const = 0;
    bool ClearSearch(); // false: a listener has deleted this
    virtual uint64_t CalculateTotalSizeByTime(int64_t begin, int64_t end) const = 0; // in bytes
    virtual QString GetSearchFailedText() const = 0;
    void SetTellsOfFailures(bool tells) { m_tellsOfFailures = tells; } // with a message; else whoever hears of one does

signals:
    void SignalAboutToClearSearch();
    void SignalClearSearch();
    // Each search raises Start, then Failed, Succ or Interrupt, then Complete, unless another search takes its place.
    void SignalSearchFileStart();
    void SignalSearchFileFailed();
    void SignalSearchFileSucc();
    void SignalSearchFileInterrupt();
    void SignalSearchFileComplete();
    void SignalPlinqPlay(int iType, int iErrorModule, int iErrorCode); // the cloud tells; type 0: a failure

protected:
    void Hear(Rewindo::CBaseSearchFile& search); // and no other one any more: its end would pass for this one's
    // Runs search, which answers false when it is refused, and then sends nothing.
    bool Search(const std::string& name, const std::function<bool()>& search);
    using Notice = Rewindo::CSearchObserver::Param;
    void Tell(const CSearchFileEvent& event); // that a search has begun, or how it has ended

private:
    enum State { Started = 1, Interrupted, Failed, Succeeded, CloudFailure };
    virtual void Forget() {} // forgets what was searched
    using End = void (CAbstractSearchFileController::*)();
    void UpdateSearchState(const Notice& notice) override { m_notices.Post(notice); }
    void OnSearchFileEvent(const CSearchFileEvent& event);
    void ShowFailure(const std::string& name); // with the last error
    void TellEnd(End end);

    NoticeBridge<Notice> m_notices;
    Rewindo::CBaseSearchFile* m_heard = nullptr;
    std::atomic<bool> m_isSearching{false};
    bool m_tellsOfFailures = true;
};

} // namespace KestPlayWindow
