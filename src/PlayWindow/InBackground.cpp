#include "PlayWindow/InBackground.h"
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QTimer>
#include <algorithm>
#include <vector>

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

static std::vector<std::function<bool()>> s_awaited;

static void AwaitAll()
{
    const auto isOpen = [](const std::function<bool()>& isDone) { return !isDone(); };
    const QDeadlineTimer patience(4000);
    // All are asked: some begin their end by that.
    while (std::count_if(s_awaited.begin(), s_awaited.end(), isOpen) && !patience.hasExpired()) {
        QEventLoop wait;
        QTimer::singleShot(10, &wait, &QEventLoop::quit);
        wait.exec();
    }
}

void AwaitAtEnd(const std::function<bool()>& isDone)
{
    if (s_awaited.empty()) QObject::connect(qApp, &QCoreApplication::aboutToQuit, AwaitAll);
    s_awaited.push_back(isDone);
}

} // namespace KestPlayWindow
