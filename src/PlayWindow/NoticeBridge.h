// Takes the notices of a host object from its thread to its owner on the GUI thread.
#pragma once
#include "PlayWindow/CallOnGui.h"
#include <atomic>
#include <memory>

namespace KestPlayWindow {

// A notice of an earlier start is dropped, unless it reports an end or a result. Once the bridge has gone nothing
// arrives.
template <class Notice> class NoticeBridge {
public:
    using Test = bool (*)(const Notice& notice);
    NoticeBridge(std::function<void(const Notice&)> deliver, Test arrivesLate) : m_state(std::make_shared<State>())
    {
        m_state->deliver = std::move(deliver);
        m_state->arrivesLate = arrivesLate;
    }

    void Begin() { ++m_state->run; } // before a start, after a stop: the object has sent all that belongs before

    void Post(const Notice& notice) // from the object's thread; whoever owns the bridge unregisters before it goes
    {
        CallOnGui([state = std::weak_ptr(m_state), run = m_state->run.load(), notice] {
            const auto now = state.lock(); // holds the function while it runs: it may delete the owner
            if (now && (run == now->run || now->arrivesLate(notice))) now->deliver(notice);
        });
    }

private:
    struct State {
        std::function<void(const Notice&)> deliver;
        Test arrivesLate;
        std::atomic<int> run{0};
    };
    const std::shared_ptr<State> m_state;
};

} // namespace KestPlayWindow
