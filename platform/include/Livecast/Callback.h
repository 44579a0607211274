#pragma once
#include "Fundo/Fundo.h"
#include <mutex>

namespace Livecast {

// A function that the user of a player registers with data of his own. Setting another one, or null, returns after a
// running call has ended, or at once from inside that call.
template <class... Args> class Callback {
public:
    using Function = void (*)(Args... args, void* user);

    void Set(Function function, void* user)
    {
        auto next = function ? std::make_shared<Call>(Call{function, user}) : nullptr;
        if (next) m_calls.Add(next.get());
        {
            std::lock_guard lock(m_mutex);
            std::swap(m_call, next);
        }
        if (next) m_calls.Remove(next.get());
    }
    bool IsSet() const
    {
        std::lock_guard lock(m_mutex);
        return m_call != nullptr;
    }
    void operator()(Args... args)
    {
        m_calls.ForEach([&](void* known) {
            const Call call = *static_cast<Call*>(known); // it may clear itself
            call.function(args..., call.user);
        });
    }

private:
    struct Call {
        Function function;
        void* user;
    };
    Fundo::details::ObserverList m_calls;
    mutable std::mutex m_mutex; // guards m_call
    std::shared_ptr<Call> m_call;
};

} // namespace Livecast
