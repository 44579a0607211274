// The host's portable runtime: plain handles without a namespace.
#pragma once
#include <memory>
#include <mutex>

struct OSL_Mutex { // recursive; a copy shares the lock of its source
    OSL_Mutex();
    void Lock();
    void Unlock();

private:
    std::shared_ptr<std::recursive_mutex> m_handle;
};

struct OSL_Sema { // only carried and copied; a copy shares the handle
private:
    std::shared_ptr<void> m_handle;
};

struct OSL_Guard {
    explicit OSL_Guard(OSL_Mutex* mutex); // locks
    ~OSL_Guard();                         // unlocks, unless released
    void Release();                       // unlocks once
    OSL_Guard(const OSL_Guard&) = delete;

private:
    OSL_Mutex* m_mutex;
};
