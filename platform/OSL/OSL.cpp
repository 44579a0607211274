#include "OSL/OSL.h"

OSL_Mutex::OSL_Mutex() : m_handle(std::make_shared<std::recursive_mutex>()) {}
void OSL_Mutex::Lock() { m_handle->lock(); }
void OSL_Mutex::Unlock() { m_handle->unlock(); }

OSL_Guard::OSL_Guard(OSL_Mutex* mutex) : m_mutex(mutex) { m_mutex->Lock(); }
OSL_Guard::~OSL_Guard() { Release(); }
void OSL_Guard::Release()
{
    if (m_mutex) m_mutex->Unlock();
    m_mutex = nullptr;
}
