// The way to work off the GUI thread: for whatever waits for a device or a disk.
#pragma once
#include "Fundo/Fundo.h"
#include "PlayWindow/CallOnGui.h"
#include <QPointer>
#include <QThreadPool>
#include <QtConcurrentRun>
#include <memory>

namespace KestPlayWindow {

// For work that knows nothing but values. Never Qt's global pool, which scales pictures. It is never deleted: nobody
// waits for a device that hangs, neither whoever closes a window nor the end of the program.
class DevicePool : public QThreadPool {
public:
    static DevicePool* Instance();

private:
    DevicePool();
};

// GUI thread. At the program's end answers go on arriving until this is done, and whatever else is awaited; what hangs
// costs 4 seconds, however much it is.
void AwaitAtEnd(const std::function<bool()>& isDone);

template <class Work> void InBackground(Work work) // for work without an answer
{
    QtConcurrent::run(DevicePool::Instance(), work);
}

// GUI thread. The work gets and returns values and runs in the DevicePool. The answer gets its result on the GUI
// thread, the worker's last error set, unless the owner has gone.
template <class Work, class Answer> void InBackground(QObject* owner, Work work, Answer answer)
{
    QtConcurrent::run(DevicePool::Instance(), [owner = QPointer<QObject>(owner), work, answer] {
        const auto result = work();
        CallOnGui([=, error = Fundo::Error::GetLastError()] {
            Fundo::Error::SetLastError(error);
            if (owner) answer(result);
        });
    });
}

// Owns what is asked for as long as somebody wants the answer: InBackground and connect drop what comes later.
class AnswerOwner {
public:
    QObject* Renew() // for a new question; answers to earlier ones aren't wanted any more
    {
        m_owner = std::make_unique<QObject>();
        return m_owner.get();
    }
    void End() { m_owner.reset(); }
    bool IsWaiting() const { return m_owner != nullptr; } // until End: the answer itself ends nothing

private:
    std::unique_ptr<QObject> m_owner;
};

} // namespace KestPlayWindow
