#include "PlayWindow/InBackground.h"
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QTimer>

namespace KestPlayWindow {

DevicePool::DevicePool()
{
    setMaxThreadCount(1000); // they only wait, and each device that hangs keeps some of them for a while
}

DevicePool* DevicePool::Instance()
{
    static DevicePool* const pool = new DevicePool;
    return pool;
}

void AwaitAtEnd(const std::function<bool()>& isDone, int longest)
{
    for (const QDeadlineTimer patience(longest); !isDone() && !patience.hasExpired();) {
        QEventLoop wait;
        QTimer::singleShot(10, &wait, &QEventLoop::quit);
        wait.exec();
    }
}

} // namespace KestPlayWindow
