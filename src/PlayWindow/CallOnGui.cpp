#include "PlayWindow/CallOnGui.h"
#include <QCoreApplication>
#include <QEvent>
#include <deque>
#include <mutex>

namespace KestPlayWindow {

namespace {
// The calls wait in a list of its own, and each posts an empty event: their order is then one that the thread sanitizer
// sees.
class Relay : public QObject {
public:
    Relay() { moveToThread(QCoreApplication::instance()->thread()); } // whichever thread calls first
    void Add(std::function<void()> call)
    {
        {
            std::lock_guard lock(s_mutex);
            m_calls.push_back(std::move(call));
        }
        QCoreApplication::postEvent(this, new QEvent(QEvent::User));
    }

private:
    void customEvent(QEvent*) override
    {
        std::function<void()> call;
        {
            std::lock_guard lock(s_mutex);
            call = std::move(m_calls.front());
            m_calls.pop_front();
        }
        call();
    }

    static inline std::mutex s_mutex; // guards m_calls; older than the relay, which any thread makes
    std::deque<std::function<void()>> m_calls;
};
}

void CallOnGui(std::function<void()> call)
{
    static Relay* const relay = new Relay; // never deleted: work that was left behind may end at any time
    relay->Add(std::move(call));
}

} // namespace KestPlayWindow
