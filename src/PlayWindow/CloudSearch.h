#pragma once
#include "PlayWindow/NoticeBridge.h"
#include "Rewindo/Search.h"

namespace KestPlayWindow {

// Searches what was recorded of a camera in the cloud, for a session of its own, in which it can be fetched.
class CloudSearch : Rewindo::CSearchObserver {
public:
    using Tell = std::function<void(int kind, int errorModule, int errorCode)>;        // kind 0: a failure
    using Follow = std::function<void(const Rewindo::CSearchObserver::Param& notice)>; // that it begins, or ends
    explicit CloudSearch(const Tell& tell, const Follow& follow = {})
        : m_notices([=](const Param& notice) { Hear(notice, tell, follow); }, nullptr)
    {
        m_search.RegisterObserver(this);
    }
    ~CloudSearch() override { m_search.AsyncUnregisterObserver(this); }

    bool Start(kest7310::IElement* camera, int64_t begin, int64_t end) // comes back at once
    {
        Begin();
        return camera && m_search.SearchRecordFiles({camera, begin, end});
    }
    bool Finish(kest7310::IElement* camera, int64_t begin, int64_t end) // comes back when it has ended
    {
        Begin();
        return camera && m_search.SearchPlinqRecordFilesSync({camera, begin, end});
    }
    std::string GetSession() const { return m_search.GetPlinqSession(); }
    void FreeSession() { m_search.FreeSession(); }

private:
    void Begin() // whatever belonged to the last search ends here, also when this one is refused
    {
        m_notices.Begin();
        FreeSession();
    }
    void UpdateSearchState(const Param& notice) override { m_notices.Post(notice); }
    static void Hear(const Param& notice, const Tell& tell, const Follow& follow)
    {
        const int failure = 12, last = 14; // the cloud's own notices
        if (follow && notice.state < failure) follow(notice);
        if (notice.state < failure || notice.state > last) return;
        const bool isFailure = notice.state == failure;
        tell(notice.state - failure, isFailure ? notice.error.module : 0, isFailure ? notice.error.code : 0);
    }

    NoticeBridge<Param> m_notices;
    Rewindo::CSearchFileCamera m_search;
};

} // namespace KestPlayWindow
