#include "PlayWindow/InBackground.h"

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

} // namespace KestPlayWindow
