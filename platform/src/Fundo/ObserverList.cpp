#include "Fundo/Fundo.h"
#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

namespace Fundo::details {

struct ObserverList::State {
    struct Call {
        void* observer;
        std::thread::id thread;
        bool operator==(const Call& other) const { return observer == other.observer && thread == other.thread; }
    };
    std::mutex mutex;
    std::condition_variable callEnded;
    std::vector<void*> observers;
    std::vector<Call> running;

    bool isRegistered(void* observer) const
    {
        return std::find(observers.begin(), observers.end(), observer) != observers.end();
    }
};

ObserverList::ObserverList() : m_state(std::make_unique<State>()) {}
ObserverList::~ObserverList() = default;

void ObserverList::Add(void* observer)
{
    std::lock_guard lock(m_state->mutex);
    if (observer && !m_state->isRegistered(observer)) m_state->observers.push_back(observer);
}

void ObserverList::Remove(void* observer)
{
    State& s = *m_state;
    std::unique_lock lock(s.mutex);
    s.observers.erase(std::remove(s.observers.begin(), s.observers.end(), observer), s.observers.end());
    const State::Call ours{observer, std::this_thread::get_id()};
    if (std::find(s.running.begin(), s.running.end(), ours) != s.running.end()) return; // it would wait for itself
    s.callEnded.wait(lock, [&] {
        return std::none_of(s.running.begin(), s.running.end(), [&](auto& call) { return call.observer == observer; });
    });
}

void ObserverList::ForEach(const std::function<void(void*)>& call)
{
    State& s = *m_state;
    std::unique_lock lock(s.mutex);
    const std::vector<void*> observers = s.observers;
    for (void* observer : observers) {
        if (!s.isRegistered(observer)) continue; // gone since the round began
        const State::Call ours{observer, std::this_thread::get_id()};
        s.running.push_back(ours);
        lock.unlock();
        call(observer);
        lock.lock();
        s.running.erase(std::find(s.running.begin(), s.running.end(), ours));
        s.callEnded.notify_all();
    }
}

} // namespace Fundo::details
