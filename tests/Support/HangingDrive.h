#pragma once
#include <condition_variable>
#include <dlfcn.h>
#include <mutex>
#include <sys/statvfs.h>

// While it lives, no drive answers when it is asked for its room.
class HangingDrive {
public:
    HangingDrive() { Set(true); }
    ~HangingDrive() { Set(false); }
    HangingDrive(const HangingDrive&) = delete;

    static void Wait()
    {
        std::unique_lock lock(s_mutex);
        s_changed.wait(lock, [] { return !s_hangs; });
    }

private:
    static void Set(bool hangs)
    {
        {
            std::lock_guard lock(s_mutex);
            s_hangs = hangs;
        }
        s_changed.notify_all();
    }

    static inline std::mutex s_mutex;
    static inline std::condition_variable s_changed;
    static inline bool s_hangs = false;
};

// Of this program and all its libraries, in place of the system's.
extern "C" __attribute__((visibility("default"))) int statvfs(const char* path, struct statvfs* room) noexcept
{
    HangingDrive::Wait();
    static const auto ask = reinterpret_cast<decltype(&statvfs)>(dlsym(RTLD_NEXT, "statvfs"));
    return ask(path, room);
}
