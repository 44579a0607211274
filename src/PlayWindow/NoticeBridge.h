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
    // ArrivesLate: null when nothing does. Opens: the notice is the first of a start; without it, whatever is sent
    // after Begin belongs to the new start.
    NoticeBridge(std::function<void(const Notice&)> deliver, Test arrivesLate, Test opens = nullptr)
        : m_state(std::make_shared<State>())
    {
        m_state->deliver = std::move(deliver);
        m_state->arrivesLate = arrivesLate;
        m_state->opens = opens;
    }
    ~NoticeBridge() { m_state->hasGone = true; }
    NoticeBridge(const NoticeBridge&) = delete;
    NoticeBridge& operator=(const NoticeBridge&) = delete;

    void Begin() { ++m_state->asked; }   // before a start; without opens also after a stop, which has waited
    void Refused() { --m_state->asked; } // with opens: the start was refused and sends nothing
    void Leave() { m_state->asked = ++m_state->begun; } // with opens: from now on another object sends

    void Post(const Notice& notice) // from the object's thread; whoever owns the bridge unregisters before it goes
    {
        State& sent = *m_state;
        if (!sent.opens) sent.begun = sent.asked.load();
        else if (sent.opens(notice)) ++sent.begun;
        CallOnGui([state = std::weak_ptr(m_state), run = sent.begun.load(), notice] {
            const auto now = state.lock(); // holds the function while it runs: it may delete the owner
            if (now && !now->hasGone && (run == now->asked || (now->arrivesLate && now->arrivesLate(notice))))
                now->deliver(notice);
        });
    }

private:
    struct State {
        std::function<void(const Notice&)> deliver;
        Test arrivesLate, opens;
        std::atomic<int> asked{0}, begun{0};
        std::atomic<bool> hasGone{false}; // the function may still run, and wait for the user
    };
    const std::shared_ptr<State> m_state;
};

} // namespace KestPlayWindow
