// The locks of the host's runtime. Whatever is marked as linked is in each library that includes this: hosts link it by
// name, out of the plug-in.
#pragma once
#include <QSemaphore>
#include <memory>
#include <mutex>

#define OSL_LINKED __attribute__((used, visibility("default")))

class OSL_Mutex { // copies are the same lock; an unlock too many does nothing
public:
    OSL_LINKED OSL_Mutex& operator=(const OSL_Mutex& other)
    {
        m_handle = other.m_handle;
        return *this;
    }
    void Lock() { m_handle->lock(); }
    void Unlock() { m_handle->unlock(); }

private:
    std::shared_ptr<std::recursive_mutex> m_handle = std::make_shared<std::recursive_mutex>();
};

class OSL_Sema { // copies are the same semaphore
public:
    OSL_LINKED OSL_Sema& operator=(const OSL_Sema& other)
    {
        m_handle = other.m_handle;
        return *this;
    }
    void Wait() { m_handle->acquire(); }
    void Post() { m_handle->release(); }

private:
    std::shared_ptr<QSemaphore> m_handle = std::make_shared<QSemaphore>();
};

class OSL_Guard {
public:
    OSL_LINKED explicit OSL_Guard(OSL_Mutex* mutex) : m_mutex(mutex) { m_mutex->Lock(); }
    OSL_LINKED ~OSL_Guard() { Release(); }
    OSL_LINKED OSL_Guard& operator=(const OSL_Guard& other) // locks and unlocks nothing
    {
        m_mutex = other.m_mutex;
        return *this;
    }
    OSL_LINKED void Release()
    {
        if (m_mutex) m_mutex->Unlock();
        m_mutex = nullptr;
    }

private:
    OSL_Mutex* m_mutex;
};
